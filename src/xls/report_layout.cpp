#include "xls/report_layout.h"
#include "datawindow/report.h"
#include "runtime/messages.h"
#include "xls/n_dwr_colors.h"
#include <QFontMetricsF>

using namespace Qt::StringLiterals;

static bool isLeftOut(const Item &item, const Definition &d, const ExportOptions &options)
{
    const bool isSkipped =
        item.type == Item::Line && !options.skip_line_tag.isEmpty() && item.tag == options.skip_line_tag;
    return isSkipped || !d.isShown(item);
}

/** Returns the border style of cells that looks like a line of this thickness, in pixels. */
static int of_convert_units(double thickness, Item::Pen pen)
{
    constexpr int thin = 1, medium = 2, dashed = 3, dotted = 4, thick = 5;
    if (pen != Item::Solid)
        return pen == Item::Dash ? dashed : dotted;
    return thickness > 2.5 ? thick : thickness > 1.25 ? medium : thin;
}

static void tellUnitsDiffer(const QString &object, Definition::Units outer, Definition::Units inner)
{
    inform(
        u"错误提示"_s,
        u"当前报表的子数据窗口或嵌套数据窗口的计量单位不一致!\r\n\r\n对象名称：:%1\r\n报表的计量类型：%2\r\n对象的计量类型：%3"_s
            .arg(object)
            .arg(outer)
            .arg(inner));
}

static PlacedItem placedItem(const Item &item, const QRectF &place, const DataStore &design, int row, bool isInner)
{
    QFont font = fontOf(design, item, row, 1);
    const bool wraps = item.wrap || place.height() >= 2 * QFontMetricsF(font).height();
    const bool isBoxed = item.border == Item::Box || (isInner && design.definition().style == Definition::Grid);
    font.setBold(true); // a blank is wider in bold letters
    return {.item = &item,
            .place = place,
            .blankWidth = QFontMetricsF(font).horizontalAdvance(u' '),
            .isTitle = !isInner && item.name == "report_title"_L1,
            .isBoxed = isBoxed,
            .wraps = wraps};
}

ReportLayout of_collect_objects(const DataStore &store, int row, const ExportOptions &options, n_dwr_colors &colors,
                                const QRectF *inside)
{
    constexpr int lowestBand = 10; // in the report's units; bands that aren't higher keep only their lines
    const Definition &d = store.definition();
    const auto [across, down] = pixelsOf(d.units);
    ReportLayout report = {d.style};
    for (const Band &band : d.bands)
        report.bands.push_back({&band, band.height * down});

    for (const Item &item : d.items) {
        BandLayout &band = report.bands[size_t(d.band(item.band) - d.bands.data())];
        QRectF place(store.propertyAt(row, item.x) * across, store.propertyAt(row, item.y) * down,
                     store.propertyAt(row, item.width) * across, store.propertyAt(row, item.height) * down);
        const bool fits = place.top() <= band.height && (!inside || place.left() <= inside->width());
        if (!fits || isLeftOut(item, d, options) || (band.band->height <= lowestBand && item.type != Item::Line))
            continue;
        if (inside)
            place.translate(inside->left(), 0);
        if (item.type == Item::Line) {
            const int color = colors.of_get_color_index(n_dwr_colors::of_to_rgb(store.propertyAt(row, item.color)));
            band.lines.push_back({&item, place.normalized(), of_convert_units(item.thickness * down, item.pen), color});
        } else if (item.type == Item::Report) {
            const auto design = std::make_shared<const DataStore>(item.report);
            if (design->definition().units != d.units) {
                tellUnitsDiffer(item.name, d.units, design->definition().units);
                continue;
            }
            band.reports.push_back({placedItem(item, place, store, row, inside), design,
                                    of_collect_objects(*design, row, options, colors, &place)});
        } else {
            band.objects.push_back(placedItem(item, place, store, row, inside));
            band.grows |= item.wrap;
        }
    }
    return report;
}
