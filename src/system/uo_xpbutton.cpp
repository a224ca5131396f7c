#include "system/uo_xpbutton.h"
#include "runtime/theme.h"
#include <QEvent>
#include <QPainter>
#include <QStyleOptionFocusRect>
#include <array>
#include <qdrawutil.h>

using namespace Qt::StringLiterals;

namespace
{
/** A picture of faces side by side: normal, pressed, disabled, hot, default; in xp_toolbar hot, pressed, checked. */
struct Skin {
    QLatin1StringView name;
    int border; // width of a face's border, which isn't stretched
};
constexpr std::array<Skin, 12> skins{{{"RESOURCE_XP_Corona"_L1, 5},
                                      {"RESOURCE_XP_Platinum"_L1, 5},
                                      {"RESOURCE_XP_homested"_L1, 5},
                                      {"RESOURCE_XP_darkred"_L1, 5},
                                      {"RESOURCE_XP_blue"_L1, 5},
                                      {"xp_button"_L1, 3},
                                      {"xp_button1"_L1, 4},
                                      {"xp_buttonmsn"_L1, 4},
                                      {"xp_buttonRizade"_L1, 9},
                                      {"none"_L1, 0},
                                      {"xp_Cotabbtn"_L1, 5},
                                      {"xp_toolbar"_L1, 5}}};
constexpr int toolbar = 11;

QPixmap load(const QString &picture)
{
    QPixmap file(picture);
    if (file.isNull() && picture.contains(u'!'))
        return icon(QString(picture).remove(u'!').toLatin1().constData()).pixmap(64);
    // In a .bmp file, the colour of the first pixel stands for transparency.
    if (picture.endsWith(".bmp"_L1, Qt::CaseInsensitive) && !file.isNull())
        file.setMask(file.createMaskFromColor(file.toImage().pixelColor(0, 0)));
    return file;
}
} // namespace

void uo_xpbutton::of_set_checked(bool checked)
{
    ib_checked = checked;
    update();
}

void uo_xpbutton::ue_refresh()
{
    const bool known = ii_theme >= 0 && ii_theme < int(skins.size());
    skin = known ? QPixmap(u":/skins/"_s + skins[size_t(ii_theme)].name + u".svg"_s) : QPixmap();
    picture = load(is_picture);
    update();
}

bool uo_xpbutton::event(QEvent *event)
{
    if (event->type() == QEvent::Polish) {
        emit ue_init();
        ue_refresh();
    }
    return (event->type() == QEvent::ToolTip && ii_tip_style != 1 && ii_tip_style != 2) || QPushButton::event(event);
}

int uo_xpbutton::face() const
{
    if (ii_theme == toolbar)
        return ib_checked ? (isEnabled() ? 2 : -1) : isDown() ? 1 : isHot() ? 0 : -1;
    return !isEnabled() ? 2 : isDown() ? 1 : isHot() ? 3 : isDefault() ? 4 : 0;
}

void uo_xpbutton::drawFace(QPainter &painter) const
{
    if (skin.isNull() || face() < 0) {
        if (isDown() || isHot())
            qDrawShadePanel(&painter, rect(), palette(), isDown());
        return;
    }
    const int width = skin.width() / (ii_theme == toolbar ? 3 : 5), border = skins[size_t(ii_theme)].border;
    const QMargins margins(border, border, border, border);
    qDrawBorderPixmap(&painter, rect(), margins, skin, {face() * width, 0, width, skin.height()}, margins);
}

void uo_xpbutton::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    drawFace(painter);
    const QPoint shift = isDown() ? QPoint(1, 1) : QPoint();
    QRect caption = rect();
    if (!picture.isNull()) {
        const int size = ii_picture_size, left = text().isEmpty() ? (width() - size) / 2 : size < 20 ? 22 - size : 4;
        QIcon(picture).paint(&painter, QRect(QPoint(left, (height() - size) / 2 + 1) + shift, QSize(size, size)),
                             Qt::AlignCenter, isEnabled() ? QIcon::Normal : QIcon::Disabled);
        caption.setLeft(size + 3);
    }
    QPalette colors = palette();
    const bool hotIsDark = ii_theme == 5 || ii_theme == 8 || (ii_theme == 10 && !isDown());
    if ((isHot() && hotIsDark) || (isEnabled() && isDefault() && ii_theme == 5))
        colors.setColor(QPalette::ButtonText, Qt::white);
    style()->drawItemText(&painter, caption.translated(shift), Qt::AlignCenter | Qt::TextShowMnemonic, colors,
                          isEnabled(), text(), QPalette::ButtonText);
    if (hasFocus() && (ib_focus_rect || ii_theme == 1)) {
        QStyleOptionFocusRect mark;
        mark.initFrom(this);
        mark.rect.adjust(4, 4, -4, -4);
        style()->drawPrimitive(QStyle::PE_FrameFocusRect, &mark, &painter, this);
    }
}
