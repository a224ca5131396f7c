#pragma once
#include <QString>

/** Reserves and returns the next product number, ten digits. If none is left, tells the operator and returns "full". */
QString f_income_bh();
