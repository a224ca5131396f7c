#pragma once
#include <QByteArray>

/** A text's bytes in the program's code page. A text with characters beyond GBK is written in GB18030, so that no two
 * texts have the same bytes. */
QByteArray gbkBytes(const QString &text);
QString gbkText(const QByteArray &bytes);
