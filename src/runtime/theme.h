#pragma once
#include <QIcon>

class QApplication;

/** Sets how all windows look: colours, font, sizes, and the frame around the focused control. */
void applyTheme(QApplication &application);

/** Returns an icon by its file name in src/runtime/icons: "save" for save.svg. */
QIcon icon(const char *name);
