#pragma once
#include "runtime/decimal.h"

Decimal stockOf(const QString &spmc); // what was bought less what was sold

/**
 * What one unit of a product cost: the average price of the latest purchases that the present stock can come from.
 * Without stock, the catalogue's purchase price.
 */
Decimal f_cbj_info(const QString &spmc);
