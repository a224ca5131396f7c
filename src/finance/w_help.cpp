#include "finance/w_help.h"
#include <QFile>
#include <QPushButton>
#include <QTextBrowser>
#include <QTextTable>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

w_help::w_help()
{
    setWindowTitle(u"操作帮助"_s);
    resize(640, 620);
    auto *guide = add<QTextBrowser>("guide");
    QFile text(u":/help/guide.md"_s);
    if (text.open(QFile::ReadOnly))
        guide->setMarkdown(QString::fromUtf8(text.readAll()));
    for (QTextFrame *frame : guide->document()->rootFrame()->childFrames())
        if (auto *table = qobject_cast<QTextTable *>(frame)) {
            QTextTableFormat format = table->format();
            format.setCellPadding(4);
            format.setBorderCollapse(true);
            table->setFormat(format);
        }
    buttons = new QHBoxLayout;
    buttons->addStretch();
    addClose("cb_1");
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(guide);
    layout->addLayout(buttons);
}
