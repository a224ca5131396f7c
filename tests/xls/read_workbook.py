"""Prints what an independent reader finds in workbooks: a line for each sheet, page, merged range, cell, …"""
import json
import sys

import xlrd


def look(book, cell):
    def color(index):
        return "%02x%02x%02x" % book.colour_map[index]

    xf = book.xf_list[cell.xf_index]
    font = book.font_list[xf.font_index]
    yield book.format_map[xf.format_key].format_str
    yield "%s %d" % (font.name, font.height / 20)
    if font.weight == 700:
        yield "bold"
    if font.italic:
        yield "italic"
    if font.colour_index != 0x7FFF:
        yield "text " + color(font.colour_index)
    if xf.background.fill_pattern == 1:
        yield "fill " + color(xf.background.pattern_colour_index)
    if xf.alignment.vert_align == 0:
        yield "top"
    lines = xf.border.left_line_style, xf.border.top_line_style, xf.border.right_line_style, xf.border.bottom_line_style
    if any(lines):
        yield "lines %d%d%d%d" % lines


for path in sys.argv[1:]:
    book = xlrd.open_workbook(path, formatting_info=True, ragged_rows=True)
    for name in book.name_obj_list:
        if name.name == "Print_Area":
            print("printed", name.result.text.partition("!")[2])
    for sheet in book.sheets():
        print("sheet", sheet.name)
        if sheet.panes_are_frozen:
            print("frozen", sheet.horz_split_pos)
        for row, *_ in sheet.horizontal_page_breaks:
            print("page", row + 1)
        for column, info in sheet.colinfo_map.items():
            print("width", column + 1, info.width // 256)
        for row, info in sheet.rowinfo_map.items():
            print("height", row + 1, info.height / 20)
        for top, bottom, left, right in sheet.merged_cells:
            print("merged", top + 1, left + 1, bottom, right)
        for row in range(sheet.nrows):
            for column, cell in enumerate(sheet.row(row)):
                if cell.ctype != xlrd.XL_CELL_EMPTY:
                    value = json.dumps(cell.value, ensure_ascii=False)
                    print(row + 1, column + 1, value, ", ".join(look(book, cell)))
