#pragma once
#include <QString>
#include <string>

/**
 * The look of a cell: font, number format, alignment, borders and colours. A new object looks like an empty cell.
 * Colours are indexes of the workbook's palette, 8 to 63, or one of the constants below.
 */
class n_xls_format
{
public:
    static constexpr int systemForeground = 0x40, systemBackground = 0x41, automatic = 0x7FFF;

    /**
     * A colour as the setters take it: its index in the palette, 8 to 63, or its English name. The numbers 0 to 7 stand
     * for the indexes 8 to 15; larger numbers and unknown names become automatic.
     */
    struct Color {
        int index;
        Color(int index);
        Color(const QString &name) : Color(of_get_color_by_name(name)) {}
    };
    static int of_get_color_by_name(const QString &name);

    int num_format_index = 0; // the index of a built-in number format; 0: num_format is used
    QString num_format = QStringLiteral("General");

    QString font_name = QStringLiteral("宋体");
    int font_size = 10; // points
    int font_weight = 400;
    int font_color = automatic;
    int font_underline = 0; // 1: single, 2: double
    int font_script = 0;    // 1: superscript, 2: subscript
    int font_family = 0;
    int font_charset = 134; // simplified Chinese
    bool font_italic = false, font_strikeout = false, font_outline = false, font_shadow = false;

    bool cell_hidden = false, cell_locked = true; // these take effect only on a protected sheet
    int h_align = 0; // 0: by content, 1: left, 2: centre, 3: right, 4: fill, 5: justify, 6: centre over several cells
    int v_align = 2; // 0: top, 1: centre, 2: bottom, 3: justify, 4: distribute
    bool text_wrap = false, text_justlast = false;
    // 5 to 90: degrees upwards; 91 to 180: 1 to 90 degrees downwards; 1 or 255: stacked letters; 2: as 90; 3: as 180
    int text_rotation = 0;

    int fg_color = systemForeground, bg_color = systemBackground;
    int fill_pattern = 0;                                                     // 1: solid
    int border_left = 0, border_right = 0, border_top = 0, border_bottom = 0; // 1: thin, 2: medium, 3: dashed, …
    int border_left_color = systemForeground, border_right_color = systemForeground;
    int border_top_color = systemForeground, border_bottom_color = systemForeground;
    bool key_flag = false; // true: stored apart from the format that differs only in this flag

    bool operator==(const n_xls_format &) const = default;

    // The fields may also be set directly. Setters that return false have refused the value.
    void of_set_font_name(const QString &name) { font_name = name; }
    void of_set_font_size(int points) { font_size = points; }
    void of_set_bold(bool bold) { font_weight = bold ? 700 : 400; }
    void of_set_font_italic(bool italic) { font_italic = italic; }
    void of_set_font_underline(int underline) { font_underline = underline; }
    void of_set_font_strikeout(bool strikeout) { font_strikeout = strikeout; }
    void of_set_font_outline(bool outline) { font_outline = outline; }
    bool of_set_font_script(int script) { return setWithin(font_script, script, 0, 2); }
    void of_set_font_color(Color color) { font_color = color.index; }
    void of_set_num_format(int index) { num_format_index = index; }
    void of_set_num_format(const QString &mask) { num_format = mask, num_format_index = 0; }
    void of_set_hidden(bool hidden) { cell_hidden = hidden; }
    void of_set_locked(bool locked) { cell_locked = locked; }
    void of_set_h_align(int align) { h_align = align; }
    void of_set_v_align(int align) { v_align = align; }
    void of_set_merge() { of_set_h_align(6); }
    bool of_set_align(const QString &keyword); // "left", "vcenter", …
    void of_set_text_wrap(bool wrap) { text_wrap = wrap; }
    void of_set_text_justlast() { text_justlast = true; }
    bool of_set_text_rotation(int degrees) { return setWithin(text_rotation, degrees, 0, degrees == 255 ? 255 : 180); }
    void of_set_fg_color(Color color) { fg_color = color.index; }
    void of_set_bg_color(Color color) { bg_color = color.index; }
    bool of_set_fill_pattern(int pattern) { return setWithin(fill_pattern, pattern, 0, 18); }
    void of_set_border_left(int line) { border_left = line; }
    void of_set_border_right(int line) { border_right = line; }
    void of_set_border_top(int line) { border_top = line; }
    void of_set_border_bottom(int line) { border_bottom = line; }
    void of_set_border(int line) { border_left = border_right = border_top = border_bottom = line; }
    void of_set_border_left_color(Color color) { border_left_color = color.index; }
    void of_set_border_right_color(Color color) { border_right_color = color.index; }
    void of_set_border_top_color(Color color) { border_top_color = color.index; }
    void of_set_border_bottom_color(Color color) { border_bottom_color = color.index; }
    void of_set_border_color(Color color)
    {
        border_left_color = border_right_color = border_top_color = border_bottom_color = color.index;
    }
    void of_set_distinct_xf() { key_flag = true; }

    // Return the data of the records that describe the format in the file: Font and Xf.
    std::string of_get_font() const;
    std::string of_get_xf(int font_index, bool isStyle = false) const;

private:
    static bool setWithin(int &field, int value, int least, int most)
    {
        if (value < least || value > most)
            return false;
        field = value;
        return true;
    }
};

quint32 of_hash(const n_xls_format &format);
