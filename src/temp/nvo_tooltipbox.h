#pragma once
#include <QColor>
#include <QString>

class QWidget;

/** A tip at the pointer. There is only one at a time: a new text takes the place of the old one. */
class nvo_tooltipbox
{
public:
    /** Call it when the mouse button has been released, since pressing and releasing hide tips. */
    void show(QWidget *owner, const QString &text) const;

    QString title;
    QColor color, background;
};
extern const nvo_tooltipbox stock_tip; // a product's stock, at its line in a goods document
