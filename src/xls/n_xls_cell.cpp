#include "xls/n_xls_cell.h"
#include "xls/n_xls_workbook.h"
#include <cmath>

static const QDate firstDay(1899, 12, 30);
static constexpr double secondsPerDay = 86400;

n_xls_cell::Content &n_xls_cell::content() const
{
    return cell_sheet->rows[size_t(cell_row - 1)][size_t(cell_col - 1)];
}

Value n_xls_cell::value() const
{
    const Content &cell = content();
    switch (cell.kind) {
    case Text:
        return cell_sheet->workbook.sst.text(int(cell.value));
    case Number:
        return Decimal::parse(QString::number(cell.value, 'g', 15));
    case Moment: {
        const double day = std::floor(cell.value);
        const int seconds = int(std::lround((cell.value - day) * secondsPerDay));
        return {firstDay.addDays(qint64(day)), QTime(0, 0).addSecs(seconds)};
    }
    default:
        return {};
    }
}

/** Cuts a text to the length that a cell can hold, without splitting a surrogate pair. */
static QString clipped(const QString &text)
{
    constexpr int longest = 32767;
    if (text.size() <= longest)
        return text;
    return text.first(text[longest - 1].isHighSurrogate() ? longest - 1 : longest);
}

void n_xls_cell::setValue(const Value &value)
{
    Content &cell = content();
    cell.kind = Blank;
    if (value.isText() && !value.text().isEmpty()) {
        cell.kind = Text;
        cell.value = cell_sheet->workbook.sst.of_add_string(clipped(of_fix_linebreaks(value.text())));
    } else if (value.isNumber()) {
        cell.kind = Number;
        cell.value = value.number()->toDouble();
    } else if (value.isMoment()) {
        cell.kind = Moment;
        cell.value = double(firstDay.daysTo(value.day())) + value.time().msecsSinceStartOfDay() / 1000 / secondsPerDay;
    }
}

const n_xls_format &n_xls_cell::format() const { return cell_sheet->workbook.formats[content().format]; }

void n_xls_cell::setFormat(const n_xls_format &format) { content().format = cell_sheet->workbook.formats.keep(format); }

void n_xls_cell::setSpan(int lastRow, int lastColumn)
{
    content().moreRows = quint16(std::clamp(lastRow, cell_row, n_xls_worksheet::max_rows) - cell_row);
    content().moreColumns = quint8(std::clamp(lastColumn, cell_col, n_xls_worksheet::max_cols) - cell_col);
}
