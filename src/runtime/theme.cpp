#include "runtime/theme.h"
#include <QApplication>
#include <QPainter>
#include <QProxyStyle>
#include <QStyleOption>

using namespace Qt::StringLiterals;

namespace
{
const QColor ink(0x22, 0x2d, 0x38), paper(0xff, 0xff, 0xff), desk(0xf2, 0xf5, 0xf8), line(0xb9, 0xc5, 0xd0),
    paleLine(0xdd, 0xe4, 0xea), accent(0x1d, 0x6f, 0xb8), accentLight(0xdc, 0xea, 0xf7), faded(0x8c, 0x98, 0xa3);

QPalette colors()
{
    QPalette palette(ink, desk, paper, line, faded, ink, paper, paper, desk);
    palette.setColor(QPalette::AlternateBase, QColor(0xf7, 0xf9, 0xfb));
    palette.setColor(QPalette::Highlight, accent);
    palette.setColor(QPalette::HighlightedText, paper);
    palette.setColor(QPalette::Link, accent);
    palette.setColor(QPalette::PlaceholderText, faded);
    palette.setColor(QPalette::ToolTipBase, paper);
    palette.setColor(QPalette::ToolTipText, ink);
    for (QPalette::ColorRole role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        palette.setColor(QPalette::Disabled, role, faded);
    palette.setColor(QPalette::Disabled, QPalette::Base, desk);
    return palette;
}

/** Qt's Fusion style with flat buttons, larger controls and a thick frame around the focused one. */
class Style : public QProxyStyle
{
public:
    Style() : QProxyStyle(u"fusion"_s) {}

    using QProxyStyle::polish;
    void polish(QWidget *widget) override
    {
        QProxyStyle::polish(widget);
        if (widget->focusPolicy() == Qt::WheelFocus)
            widget->setFocusPolicy(Qt::StrongFocus); // the wheel must not take the cursor to a box that it scrolls past
    }

    int pixelMetric(PixelMetric metric, const QStyleOption *option, const QWidget *widget) const override
    {
        switch (metric) {
        case PM_LayoutLeftMargin:
        case PM_LayoutTopMargin:
        case PM_LayoutRightMargin:
        case PM_LayoutBottomMargin:
            return 12;
        case PM_LayoutHorizontalSpacing:
        case PM_LayoutVerticalSpacing:
            return 8;
        case PM_FocusFrameHMargin: // beside the text of a list's cell
            return 5;
        case PM_ToolBarIconSize:
            return 22;
        case PM_SmallIconSize:
        case PM_ButtonIconSize:
            return 18;
        default:
            return QProxyStyle::pixelMetric(metric, option, widget);
        }
    }

    QSize sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &contents,
                           const QWidget *widget) const override
    {
        const QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
        switch (type) {
        case CT_PushButton:
            return size.expandedTo({88, 32});
        case CT_LineEdit:
        case CT_ComboBox:
        case CT_SpinBox:
            return {size.width() + 8, std::max(30, option->fontMetrics.height() + 8)};
        case CT_MenuItem:
            return size + QSize(8, size.height() > 10 ? 8 : 0); // a separator stays thin
        case CT_MenuBarItem:
            return size + QSize(8, 8);
        case CT_ItemViewItem: // a NameBox's list, which is a window, shortens long names instead of scrolling sideways
            return widget && widget->isWindow() ? QSize(0, size.height()) : size;
        default:
            return size;
        }
    }

    QRect subElementRect(SubElement element, const QStyleOption *option, const QWidget *widget) const override
    {
        const QRect rect = QProxyStyle::subElementRect(element, option, widget);
        const auto *frame = qstyleoption_cast<const QStyleOptionFrame *>(option);
        return element == SE_LineEditContents && frame && frame->lineWidth > 0 ? rect.adjusted(3, 0, -3, 0) : rect;
    }

    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter,
                       const QWidget *widget) const override
    {
        if (element == PE_PanelButtonCommand)
            return drawButton(option, painter);
        if (element == PE_FrameFocusRect)
            return drawFrame(option->rect, QPen(accent, 1), Qt::NoBrush, painter);
        QProxyStyle::drawPrimitive(element, option, painter, widget);
        if (element == PE_FrameLineEdit)
            markFocus(option, painter);
    }

    void drawControl(ControlElement element, const QStyleOption *option, QPainter *painter,
                     const QWidget *widget) const override
    {
        if (element == CE_HeaderSection) {
            painter->fillRect(option->rect, option->palette.button()); // a list may colour its headings
            painter->setPen(line);
            painter->drawLine(option->rect.bottomLeft(), option->rect.bottomRight());
            painter->drawLine(option->rect.topRight(), option->rect.bottomRight());
        } else if (element == CE_ToolBar) {
            painter->fillRect(option->rect, desk);
            painter->setPen(paleLine);
            painter->drawLine(option->rect.bottomLeft(), option->rect.bottomRight());
        } else if (const auto *entry = qstyleoption_cast<const QStyleOptionMenuItem *>(option);
                   element == CE_MenuBarItem && option->state & State_Selected) {
            QStyleOptionMenuItem marked(*entry); // Fusion highlights it only while its menu is open
            marked.palette.setColor(QPalette::Window, accentLight);
            QProxyStyle::drawControl(element, &marked, painter, widget);
        } else {
            QProxyStyle::drawControl(element, option, painter, widget);
        }
    }

    void drawComplexControl(ComplexControl control, const QStyleOptionComplex *option, QPainter *painter,
                            const QWidget *widget) const override
    {
        QProxyStyle::drawComplexControl(control, option, painter, widget);
        if (control == CC_ComboBox || control == CC_SpinBox)
            markFocus(option, painter);
    }

    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *answer) const override
    {
        return hint == SH_ComboBox_AllowWheelScrolling ? false // the wheel must not change a box that it scrolls past
                                                       : QProxyStyle::styleHint(hint, option, widget, answer);
    }

    QIcon standardIcon(StandardPixmap picture, const QStyleOption *option, const QWidget *widget) const override
    {
        switch (picture) {
        case SP_MessageBoxQuestion:
            return icon("help");
        case SP_MessageBoxInformation:
            return icon("about");
        case SP_MessageBoxWarning:
            return icon("warning");
        case SP_MessageBoxCritical:
            return icon("stop");
        default:
            return QProxyStyle::standardIcon(picture, option, widget);
        }
    }

private:
    static void drawFrame(const QRect &rect, const QPen &pen, const QBrush &face, QPainter *painter)
    {
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setPen(pen);
        painter->setBrush(face);
        const qreal half = pen.widthF() / 2;
        painter->drawRoundedRect(QRectF(rect).adjusted(half, half, -half, -half), 3, 3);
        painter->restore();
    }

    static void markFocus(const QStyleOption *option, QPainter *painter)
    {
        if (option->state & State_HasFocus)
            drawFrame(option->rect, QPen(accent, 2), Qt::NoBrush, painter);
    }

    static void drawButton(const QStyleOption *option, QPainter *painter)
    {
        const QStyle::State state = option->state;
        const bool enabled = state & State_Enabled;
        drawFrame(option->rect, QPen(enabled ? line : paleLine, 1),
                  !enabled                            ? desk
                  : state & (State_Sunken | State_On) ? accentLight.darker(108)
                  : state & State_MouseOver           ? accentLight
                                                      : paper,
                  painter);
        markFocus(option, painter);
    }
};
} // namespace

void applyTheme(QApplication &application)
{
    application.setStyle(new Style);
    application.setPalette(colors());
    QFont font(u"Noto Sans CJK SC"_s);
    font.setPointSizeF(10.5);
    application.setFont(font);
    application.setWindowIcon(icon("quorvast"));
}

QIcon icon(const char *name) { return QIcon(u":/icons/"_s + QLatin1String(name) + u".svg"_s); }
