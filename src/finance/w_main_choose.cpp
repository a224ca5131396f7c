#include "finance/w_main_choose.h"
#include "finance/database.h"
#include "finance/settings.h"
#include "finance/w_main.h"
#include "runtime/theme.h"
#include <QAction>
#include <QButtonGroup>
#include <QDesktopServices>
#include <QGridLayout>
#include <QProcess>
#include <QStandardPaths>
#include <QStyleOptionToolButton>
#include <QStylePainter>
#include <QToolButton>

using namespace Qt::StringLiterals;

namespace
{
/** Plays quorvast/acle.wav, if the installation has this file. */
void playPointingSound()
{
    static const QString sound = QStandardPaths::locate(QStandardPaths::GenericDataLocation, u"quorvast/acle.wav"_s);
    if (!sound.isEmpty() && !QProcess::startDetached(u"paplay"_s, {sound}))
        QProcess::startDetached(u"aplay"_s, {u"-q"_s, sound});
}

class Tile : public QToolButton
{
public:
    Tile(const QString &name, int pictureSize, int textSize, QWidget *sheet) : QToolButton(sheet)
    {
        setObjectName(name);
        setIconSize({pictureSize, pictureSize});
        setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
        setFont(QFont(font().family(), textSize));
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    }

    // On a small screen a tile may shrink to 5/8 of its height, and its picture with it.
    QSize sizeHint() const override { return {176, iconSize().height() + 4 * font().pointSize() + 24}; }
    QSize minimumSizeHint() const override { return {176, sizeHint().height() * 5 / 8}; }

protected:
    void enterEvent(QEnterEvent *event) override
    {
        QToolButton::enterEvent(event);
        playPointingSound();
    }

    void paintEvent(QPaintEvent *) override
    {
        QStylePainter painter(this);
        QStyleOptionToolButton option;
        initStyleOption(&option);
        if (!autoRaise() || underMouse())
            painter.drawPrimitive(QStyle::PE_PanelButtonTool, option);
        const double part = std::min(1.0, double(height()) / sizeHint().height());
        option.iconSize *= part;
        option.rect.adjust(0, int(12 * part), 0, -4); // the style would put the picture right under the edge
        painter.drawControl(QStyle::CE_ToolButtonLabel, option);
    }
};
} // namespace

w_main_choose::w_main_choose(const QMap<int, QAction *> &tiles)
{
    setWindowTitle(u"导航图"_s);
    auto *grid = new QGridLayout(this);
    grid->setSpacing(16);
    grid->setAlignment(Qt::AlignCenter);
    auto *group = new QButtonGroup(this); // lets the arrow keys move from tile to tile
    group->setExclusive(false);

    auto *title = new Tile(u"p_14"_s, 64, 16, this);
    title->setIcon(icon("quorvast"));
    title->setText(programName);
    title->setAutoRaise(true);
    title->setFocusPolicy(Qt::NoFocus);
    grid->addWidget(title, 0, 0, 1, 12);
    for (auto [number, action] : tiles.asKeyValueRange()) {
        const bool large = number <= 8; // two rows of four, then one of three
        auto *tile = new Tile(u"p_%1"_s.arg(number), large ? 64 : 32, large ? 13 : 10, this);
        tile->setDefaultAction(action);
        tile->setToolTip({});
        tile->setFocusPolicy(Qt::StrongFocus);
        group->addButton(tile, number);
        if (large)
            grid->addWidget(tile, 1 + (number - 1) / 4, (number - 1) % 4 * 3, 1, 3);
        else
            grid->addWidget(tile, 3, (number - 9) * 4, 1, 4);
    }
    connect(group->button(9), &QToolButton::clicked, this, [] { // the help tile also opens a web page
        if (const QUrl page = settings::helpPage(); !page.isEmpty())
            QDesktopServices::openUrl(page);
    });
    setFocusProxy(group->button(1));
}

bool w_main_choose::closing() { return offerBackup(); }
