#include "xls/n_xls_formats.h"
#include <QHash>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace
{
// The first 15 formats in the file are for styles; cells use the ones after them. The first five fonts have the numbers
// 0 to 3 and 5, since the file format has no font 4. Number formats below 164 are built into spreadsheet programs.
constexpr int firstXf = 15, firstFont = 6, firstNumFormat = 164;
// Limits of spreadsheet programs
constexpr int mostXfs = 4000, mostFonts = 500, mostNumFormats = 200, longestNumFormat = 255;
} // namespace

n_xls_formats::n_xls_formats()
{
    of_register_format(keep({}));
    n_xls_format hyperlink;
    hyperlink.of_set_font_color(u"blue"_s);
    hyperlink.of_set_font_underline(1);
    of_register_format(keep(hyperlink));
}

int n_xls_formats::keep(const n_xls_format &format)
{
    const int kept = formats.numberOf(format);
    xf_indexes.resize(size_t(formats.entry_count()));
    return kept;
}

int n_xls_formats::of_register_format(int kept)
{
    int &index = xf_indexes[size_t(kept)];
    if (index == 0 && xfs.size() == mostXfs)
        index = firstXf;
    if (index == 0) {
        n_xls_format format = (*this)[kept];
        format.num_format_index = numFormatIndex(format);
        xfs.push_back(format.of_get_xf(fontIndex(format)));
        index = firstXf + int(xfs.size()) - 1;
    }
    return index;
}

int n_xls_formats::fontIndex(const n_xls_format &format)
{
    const std::string font = format.of_get_font();
    return firstFont + (fonts.entry_count() < mostFonts || fonts.of_exists(font) ? fonts.numberOf(font) : 0);
}

int n_xls_formats::numFormatIndex(const n_xls_format &format)
{
    static const QHash<QString, int> known = {{u"0"_s, 1},  {u"0.00"_s, 2},   {u"#,##0"_s, 3}, {u"#,##0.00"_s, 4},
                                              {u"0%"_s, 9}, {u"0.00%"_s, 10}, {u"@"_s, 49}};
    const QString &mask = format.num_format;
    const bool isGeneral =
        mask.trimmed().isEmpty() || mask == u"?" || mask == u"!" || mask.compare(u"general", Qt::CaseInsensitive) == 0;
    static const QRegularExpression whole(uR"(^(?:\\.|"[^"]*"|[^"\\])*+$)"_s); // every quote is closed
    if (format.num_format_index != 0 || isGeneral || !whole.match(mask).hasMatch() || mask.size() > longestNumFormat)
        return format.num_format_index;
    if (const auto index = known.find(mask); index != known.end())
        return *index;
    const bool fits = num_formats.entry_count() < mostNumFormats || num_formats.of_exists(mask);
    return fits ? firstNumFormat + num_formats.numberOf(mask) : 0;
}

void n_xls_formats::of_write_fonts(n_xls_data &globals) const
{
    const auto &known = fonts.of_get_keys();
    for (int copy = 0; copy < 5; ++copy)
        globals.of_append(Record::Font, *known.front());
    for (const std::string *font : known)
        globals.of_append(Record::Font, *font);
}

void n_xls_formats::of_write_formats(n_xls_data &globals) const
{
    int index = firstNumFormat;
    for (const QString *mask : num_formats.of_get_keys())
        globals.of_append(Record::Format, index++, mask->size(), byte(1), *mask);
}

void n_xls_formats::of_write_xfs(n_xls_data &globals) const
{
    const std::string style = (*this)[0].of_get_xf(0, true);
    for (int i = 0; i < firstXf; ++i)
        globals.of_append(Record::Xf, style);
    for (const std::string &xf : xfs)
        globals.of_append(Record::Xf, xf);
}
