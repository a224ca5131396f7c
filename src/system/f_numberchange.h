#pragma once
#include <QString>

/** An amount of money in capitals, as documents show it: "10.50" is 拾元伍角整. Too large: a message, and nothing. */
QString f_numberchange(const QString &amount);
