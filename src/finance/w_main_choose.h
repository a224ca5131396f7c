#pragma once
#include "runtime/window.h"
#include <QMap>

/** The navigation sheet in the main window: a tile for each everyday task. It offers a backup when it closes. */
class w_main_choose : public Window
{
    Q_OBJECT
public:
    explicit w_main_choose(const QMap<int, QAction *> &tiles);

protected:
    bool closing() override;
};
