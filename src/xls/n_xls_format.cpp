#include "xls/n_xls_format.h"
#include "xls/n_xls_subroutines.h"
#include <QHash>

using namespace Qt::StringLiterals;

n_xls_format::Color::Color(int given) : index(given < 8 ? given + 8 : given > 63 ? automatic : given) {}

int n_xls_format::of_get_color_by_name(const QString &name)
{
    static const QHash<QString, int> colors = {
        {u"black"_s, 8},    {u"white"_s, 9},    {u"red"_s, 10},    {u"lime"_s, 11}, {u"blue"_s, 12},  {u"yellow"_s, 13},
        {u"magenta"_s, 14}, {u"fuchsia"_s, 14}, {u"aqua"_s, 15},   {u"cyan"_s, 15}, {u"brown"_s, 16}, {u"green"_s, 17},
        {u"navy"_s, 18},    {u"purple"_s, 20},  {u"silver"_s, 22}, {u"gray"_s, 23}, {u"grey"_s, 23},  {u"orange"_s, 53},
    };
    return colors.value(name.trimmed().toLower(), automatic);
}

bool n_xls_format::of_set_align(const QString &keyword)
{
    static const QHash<QString, int> horizontal = {
        {u"left"_s, 1}, {u"centre"_s, 2},  {u"center"_s, 2}, {u"right"_s, 3},
        {u"fill"_s, 4}, {u"justify"_s, 5}, {u"merge"_s, 6},  {u"equal_space"_s, 7},
    };
    static const QHash<QString, int> vertical = {
        {u"top"_s, 0},    {u"vcentre"_s, 1},  {u"vcenter"_s, 1},
        {u"bottom"_s, 2}, {u"vjustify"_s, 3}, {u"vequal_space"_s, 4},
    };
    const QString word = keyword.trimmed().toLower();
    h_align = horizontal.value(word, h_align);
    v_align = vertical.value(word, v_align);
    return horizontal.contains(word) || vertical.contains(word);
}

/** Returns `color` if spreadsheet programs accept it as a palette index; if not, returns `otherwise`. */
static int paletteIndex(int color, int otherwise)
{
    return color >= 8 && color <= n_xls_format::systemBackground ? color : otherwise;
}

std::string n_xls_format::of_get_font() const
{
    static const n_xls_format usual;
    const int points = font_size >= 1 && font_size <= 409 ? font_size : usual.font_size;
    const int weight = font_weight >= 100 && font_weight <= 1000 ? font_weight : usual.font_weight;
    const QString name = (font_name.isEmpty() ? usual.font_name : font_name).left(31);
    const int options = font_italic * 2 + font_strikeout * 8 + font_outline * 16 + font_shadow * 32;
    return packed(points * 20, options, paletteIndex(font_color, automatic), weight, font_script, byte(font_underline),
                  byte(font_family), byte(font_charset), byte(0), byte(name.size()), byte(1), name);
}

std::string n_xls_format::of_get_xf(int font_index, bool isStyle) const
{
    const bool isAligned = h_align != 0 || v_align != 2 || text_wrap;
    const bool hasBorder = border_left || border_right || border_top || border_bottom;
    const bool isFilled = fg_color != systemForeground || bg_color != systemBackground || fill_pattern != 0;
    const bool isProtected = cell_hidden || !cell_locked;
    const int differs = (num_format_index != 0) * 0x04 + (font_index != 0) * 0x08 + isAligned * 0x10 +
                        hasBorder * 0x20 + isFilled * 0x40 + isProtected * 0x80;

    // If only one of the two colours is set, and no pattern but solid, the cell is filled with that colour.
    int foreground = paletteIndex(fg_color, systemForeground), background = paletteIndex(bg_color, systemBackground);
    int pattern = fill_pattern;
    if (pattern <= 1 && (foreground == systemForeground) != (background == systemBackground)) {
        if (foreground == systemForeground)
            foreground = background;
        background = systemForeground;
        pattern = 1;
    }

    const auto lineColor = [](int line, int color) { return line ? paletteIndex(color, systemForeground) : 0; };
    const quint32 lines = border_left + border_right * 0x10 + border_top * 0x100 + border_bottom * 0x1000 +
                          lineColor(border_left, border_left_color) * 0x10000 +
                          lineColor(border_right, border_right_color) * 0x800000;
    const quint32 linesAndFill = lineColor(border_top, border_top_color) +
                                 lineColor(border_bottom, border_bottom_color) * 0x80 + quint32(pattern) * 0x4000000;
    const int rotation = text_rotation == 1   ? 255
                         : text_rotation == 2 ? 90
                         : text_rotation == 3 ? 180
                         : text_rotation >= 5 ? text_rotation
                                              : 0;

    return packed(font_index, num_format_index, isStyle ? 0xFFF5 : cell_locked + cell_hidden * 2,
                  byte(h_align + text_wrap * 8 + v_align * 16 + text_justlast * 128), byte(rotation), byte(0),
                  byte(differs), lines, linesAndFill, foreground + background * 0x80);
}

quint32 of_hash(const n_xls_format &format)
{
    auto hash = quint32(qHash(format.num_format));
    for (int part : {format.font_size, format.font_weight, format.font_color, format.h_align, format.bg_color,
                     format.border_left, format.border_right, format.border_top, format.border_bottom})
        hash = hash * 31 + quint32(part); // the fields in which the formats of a report mostly differ
    return hash;
}
