#pragma once
#include <QProcess>
#include <gtest/gtest.h>

/** Reads workbooks with another program, and returns a line for each sheet, merged range, cell and so on. */
inline QStringList readWorkbooks(const QStringList &paths)
{
    QProcess reader;
    reader.start(QStringLiteral("/usr/bin/python3"),
                 QStringList(QStringLiteral(TESTS_FOLDER "/xls/read_workbook.py")) + paths);
    reader.waitForFinished(-1);
    EXPECT_EQ(reader.readAllStandardError().toStdString(), "");
    return QString::fromUtf8(reader.readAllStandardOutput()).split(u'\n', Qt::SkipEmptyParts);
}
