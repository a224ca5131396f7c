#pragma once
#include <QColor>
#include <QString>

class QWidget;

/** A tooltip with a title, shown where the operator has clicked. A new one replaces the one before. */
class nvo_tooltipbox
{
public:
    void show(QWidget *owner, const QString &text) const;

    QString title;
    QColor color, background;
};
extern const nvo_tooltipbox stock_tip; // shows a product's stock when its line in a document is clicked
