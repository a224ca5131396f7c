"""Prints what an independent reader finds in a workbook: a line for each sheet, merged range and cell."""
import json
import sys

import xlrd

book = xlrd.open_workbook(sys.argv[1], formatting_info=True, ragged_rows=True)


def color(index):
    return "%02x%02x%02x" % book.colour_map[index]


def look(cell):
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
    lines = xf.border.left_line_style, xf.border.top_line_style, xf.border.right_line_style, xf.border.bottom_line_style
    if any(lines):
        yield "lines %d%d%d%d" % lines


for sheet in book.sheets():
    print("sheet", sheet.name)
    for top, bottom, left, right in sheet.merged_cells:
        print("merged", top + 1, left + 1, bottom, right)
    for row in range(sheet.nrows):
        for column, cell in enumerate(sheet.row(row)):
            if cell.ctype != xlrd.XL_CELL_EMPTY:
                print(row + 1, column + 1, json.dumps(cell.value, ensure_ascii=False), ", ".join(look(cell)))
