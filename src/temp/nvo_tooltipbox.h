#pragma once
#include <QColor>
#include <QString>

class QWidget;

/** A tip where the operator has clicked. There is only one at a time: a new text takes the place of the old one. */
class nvo_tooltipbox
{
public:
    void show(QWidget *owner, const QString &text) const;

    QString title;
    QColor color, background;
};
extern const nvo_tooltipbox stock_tip; // a product's stock, at its line in a goods document
