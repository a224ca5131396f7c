#pragma once
#include <QIcon>

class QApplication;

/** How every window looks: colours, type, sizes, and the marks of the keyboard focus. */
void applyTheme(QApplication &application);

/** A picture of the program's own family, such as "save": src/runtime/icons holds them all. */
QIcon icon(const char *name);
