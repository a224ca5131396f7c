#pragma once
#include <QMap>
#include <QMenuBar>

/**
 * The main menu. The table at the top of m_main.cpp holds every entry, and which of them stand on the frame's toolbar
 * and on the navigation sheet as well.
 */
class m_main : public QMenuBar
{
    Q_OBJECT
public:
    explicit m_main(QWidget *parent = nullptr);
    const QList<QAction *> &toolbar() const { return buttons; }
    const QMap<int, QAction *> &tiles() const { return numbered; }

private:
    QList<QAction *> buttons;
    QMap<int, QAction *> numbered;
};
