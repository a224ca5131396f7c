#pragma once
#include "runtime/window.h"
#include <QMap>

/** The navigation sheet: a tile for each thing that operators do all day. Asks for a backup when it closes. */
class w_main_choose : public Window
{
    Q_OBJECT
public:
    explicit w_main_choose(const QMap<int, QAction *> &tiles);

protected:
    bool closing() override;
};
