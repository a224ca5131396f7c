#include "finance/w_about.h"
#include "finance/settings.h"
#include "finance/w_main.h"
#include "runtime/theme.h"
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

w_about::w_about()
{
    setWindowTitle(u"关于"_s);
    auto *picture = add<QLabel>("p_1");
    picture->setPixmap(icon("quorvast").pixmap(72, 72));
    auto *title = add<QLabel>("st_1", programName);
    title->setFont(QFont(font().family(), 17, QFont::Medium));
    auto *version = add<QLabel>("st_4", u"版本 "_s + QStringLiteral(QUORVAST_VERSION));
    auto *purpose = add<QLabel>("st_9", u"采购、销售、库存与现金账"_s);
    auto link = [this](const char *name, const QString &caption, const QUrl &target) {
        auto *label = add<QLabel>(name, u"<a href=\"%1\">%2</a>"_s.arg(target.toString(QUrl::FullyEncoded), caption));
        label->setOpenExternalLinks(true);
        label->setTextInteractionFlags(Qt::TextBrowserInteraction); // links also open by keyboard
        label->setHidden(target.isEmpty());
        return label;
    };

    auto *programFrame = add<QGroupBox>("gb_1");
    auto *program = new QGridLayout(programFrame);
    program->setColumnMinimumWidth(1, 220);
    program->addWidget(picture, 0, 0, 3, 1);
    program->addWidget(title, 0, 1);
    program->addWidget(version, 1, 1);
    program->addWidget(purpose, 2, 1);
    auto *moreFrame = add<QGroupBox>("gb_2", u"更多"_s);
    auto *more = new QVBoxLayout(moreFrame);
    more->addWidget(link("shl_1", u"帮助网页"_s, settings::helpPage()));
    more->addWidget(link("shl_2", u"备份文件夹"_s, QUrl::fromLocalFile(settings::backupFolder())));
    auto *column = new QVBoxLayout(this);
    column->addWidget(programFrame);
    column->addWidget(moreFrame);
}
