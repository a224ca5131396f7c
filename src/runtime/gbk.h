#pragma once
#include <QByteArray>

/** Encodes a text in GBK, in which passwords are hashed. A text with characters that GBK lacks is encoded in GB18030,
 * so that different texts always have different bytes. */
QByteArray gbkBytes(const QString &text);
QString gbkText(const QByteArray &bytes); // decodes GBK only, not the GB18030 of gbkBytes()
