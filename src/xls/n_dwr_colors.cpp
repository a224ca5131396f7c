#include "xls/n_dwr_colors.h"
#include "datawindow/definition.h"
#include "xls/n_xls_workbook.h"

namespace
{
constexpr int buttonFace = 0x4000000, workspace = 0x10000000, firstScreenColor = 0x8000000;

// The system colours: scroll bar, desktop, captions, menu, window, frame, … They are fixed, since a report on paper
// doesn't follow the theme of the screen.
constexpr int screenColors[] = {
    0xC8D0D4, 0xA56E3A, 0x6A240A, 0x808080, 0xC8D0D4, 0xFFFFFF, 0x000000, 0x000000, 0x000000,
    0xFFFFFF, 0xC8D0D4, 0xC8D0D4, 0x808080, 0x6A240A, 0xFFFFFF, 0xC8D0D4, 0x808080, 0x808080,
    0x000000, 0xC8D0D4, 0xFFFFFF, 0x404040, 0xC8D0D4, 0x000000, 0xE1FFFF,
};
} // namespace

int n_dwr_colors::of_to_rgb(int color)
{
    if (color <= 0xFFFFFF || color == transparent)
        return color;
    const int part = color == buttonFace ? 15 : color == workspace ? 12 : color - firstScreenColor;
    return part >= 0 && part < int(std::size(screenColors)) ? screenColors[part] : 0;
}

static int distance(int a, int b)
{
    int sum = 0;
    for (int shift : {0, 8, 16}) {
        const int difference = (a >> shift & 255) - (b >> shift & 255);
        sum += difference * difference;
    }
    return sum;
}

int n_dwr_colors::of_get_color_index(int rgb)
{
    if (rgb == transparent)
        return n_xls_format::systemBackground;
    // The first five colours of the palette (black, white, red, green and blue) are fixed. Any other colour replaces an
    // entry of the palette, beginning with the last one. When all are replaced, the most similar colour is used.
    constexpr int first = 8, end = 64, fixed = 5;
    const auto &palette = workbook.colors();
    const auto entry = std::ranges::find(palette, rgb) - palette.begin();
    if (entry < fixed)
        return first + int(entry);
    if (const int position = customColors.of_find_value(rgb))
        return end - position;
    if (customColors.of_count() < end - first - fixed)
        return workbook.of_set_custom_color(end - customColors.of_add_value(rgb), rgb & 255, rgb >> 8 & 255,
                                            rgb >> 16 & 255);
    const auto similar = std::ranges::min_element(palette, {}, [rgb](int color) { return distance(color, rgb); });
    return first + int(similar - palette.begin());
}
