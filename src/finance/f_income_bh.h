#pragma once
#include <QString>

/** Takes the next product number, ten digits. "full" when none is left, which the operator has then been told. */
QString f_income_bh();
