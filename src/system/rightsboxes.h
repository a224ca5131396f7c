#pragma once
#include "finance/operator.h"
#include <QWidget>

class QCheckBox;

/** A check box for each right of an operator, in groups. */
class RightsBoxes : public QWidget
{
    Q_OBJECT
public:
    explicit RightsBoxes(QWidget *parent);
    void tick(const str_login &granted);
    str_login ticked() const; // "Y" or "N" each

private:
    std::array<QCheckBox *, std::tuple_size_v<decltype(rights)>> boxes; // in the order of `rights`
};
