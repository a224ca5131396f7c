#pragma once
#include <QString>

/**
 * Returns an amount of money in Chinese capitals, as documents show it: 拾元伍角整 for "10.50". For an amount of 10^12
 * or more, it shows a message and returns an empty text.
 */
QString f_numberchange(const QString &amount);
