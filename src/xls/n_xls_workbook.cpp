#include "xls/n_xls_workbook.h"
#include "runtime/messages.h"
#include "xls/compound_file.h"
#include <QFileInfo>
#include <QRegularExpression>
#include <QStorageInfo>

using namespace Qt::StringLiterals;
using enum Record;

static constexpr std::array<int, 56> usualPalette = {
    0x000000, 0xFFFFFF, 0x0000FF, 0x00FF00, 0xFF0000, 0x00FFFF, 0xFF00FF, 0xFFFF00, 0x000080, 0x008000,
    0x800000, 0x008080, 0x800080, 0x808000, 0xC0C0C0, 0x808080, 0xFF9999, 0x663399, 0xCCFFFF, 0xFFFFCC,
    0x660066, 0x8080FF, 0xCC6600, 0xFFCCCC, 0x800000, 0xFF00FF, 0x00FFFF, 0xFFFF00, 0x800080, 0x000080,
    0x808000, 0xFF0000, 0xFFCC00, 0xFFFFCC, 0xCCFFCC, 0x99FFFF, 0xFFCC99, 0xCC99FF, 0xFF99CC, 0x99CCFF,
    0xFF6633, 0xCCCC33, 0x00CC99, 0x00CCFF, 0x0099FF, 0x0066FF, 0x996666, 0x969696, 0x663300, 0x669933,
    0x003300, 0x003333, 0x003399, 0x663399, 0x993333, 0x333333,
};

n_xls_workbook::n_xls_workbook() : palette(usualPalette) {}

bool n_xls_workbook::of_open_file(const QString &path)
{
    const auto refuse = [](const QString &text) {
        inform(u"提示"_s, text, QMessageBox::Critical);
        return false;
    };
    if (path.isEmpty())
        return refuse(u"必须指定文件名称!"_s);
    if (!file_closed)
        return refuse(u"当前文件还没有被保存!"_s);
    storage.setFileName(path);
    file_closed = !storage.open(QIODevice::WriteOnly);
    return !file_closed || refuse(u"可能其它程序正在打开该文件!\r\n打开文件失败!"_s);
}

n_xls_worksheet *n_xls_workbook::of_add_named_worksheet(const QString &given)
{
    const auto refuse = [](const QString &text) {
        inform(u"Error"_s, text, QMessageBox::Critical);
        return nullptr;
    };
    const int index = int(sheets.size()) + 1;
    const QString name = given.trimmed().isEmpty() ? u"Sheet%1"_s.arg(index) : given;
    if (given.size() > 31)
        return refuse(u"Length of Worksheet name must be less then 31 symbols"_s);
    static const QRegularExpression invalid(u"[:*?/\\\\\\[\\]]|^'|'$"_s);
    if (name.contains(invalid))
        return refuse(u"Invalid worksheet name"_s);
    for (const auto &sheet : sheets)
        if (sheet->of_get_name().compare(name, Qt::CaseInsensitive) == 0)
            return refuse(u"Duplicate worksheet name"_s);
    return sheets.emplace_back(std::make_unique<n_xls_worksheet>(*this, name, index)).get();
}

int n_xls_workbook::of_set_custom_color(int index, int red, int green, int blue)
{
    const auto refuse = [](const QString &text) {
        inform(u"Error"_s, text);
        return -1;
    };
    if (index < 8 || index > 63)
        return refuse(u"Color index %1 outside range: 8 <= index <= 64"_s.arg(index));
    if (std::min({red, green, blue}) < 0 || std::max({red, green, blue}) > 255)
        return refuse(u"Color component outside range: 0 <= color <= 255"_s);
    palette[size_t(index - 8)] = red | green << 8 | blue << 16;
    return index;
}

bool n_xls_workbook::of_close()
{
    if (file_closed)
        return true;
    if (!stored)
        stored = of_store_workbook();
    return *stored;
}

bool n_xls_workbook::of_store_workbook()
{
    if (sheets.empty())
        of_add_worksheet();
    if (active_sheet == 0)
        sheets.front()->of_select();
    for (const auto &sheet : sheets)
        sheet->of_close_sheet(); // first, because this determines which formats and texts the file needs
    const auto selected = std::ranges::count_if(sheets, [](const auto &sheet) { return sheet->selected; });
    std::vector<int> pictures;
    for (const auto &sheet : sheets)
        pictures.push_back(int(sheet->pictures.size()));

    n_xls_data globals;
    constexpr int utf16 = 1200, width = 9660, height = 5490, scrollBarsAndTabs = 0x0038, tabsWidth = 600;
    globals.of_write_bof(0x0005);
    globals.of_append(CodePage, utf16);
    globals.of_append(Window1, 0, 0, width, height, scrollBarsAndTabs, std::max(active_sheet - 1, 0),
                      std::max(first_sheet - 1, 0), selected, tabsWidth);
    globals.of_append(DateMode, 0); // days count from 1900
    formats.of_write_fonts(globals);
    formats.of_write_formats(globals);
    formats.of_write_xfs(globals);
    globals.of_append(Style, 0x8000, byte(0), byte(0xFF));
    globals.begin(Palette);
    globals.add(palette.size());
    for (int color : palette)
        globals.add(quint32(color));
    globals.end();
    if (!bitmaps.empty())
        of_write_bitmaps(globals, bitmaps, pictures);
    sst.of_write_sst(globals);
    sst.of_write_extsst(globals);
    std::vector<size_t> references; // where the sheets' positions are filled in later
    for (const auto &sheet : sheets) {
        references.push_back(globals.size() + 4);
        globals.of_append(BoundSheet, quint32(0), 0, byte(sheet->sheet_name.size()), byte(1), sheet->sheet_name);
    }
    constexpr int thisWorkbook = 0x0401;
    globals.of_append(SupBook, sheets.size(), thisWorkbook);
    globals.begin(ExternSheet);
    globals.add(sheets.size());
    for (size_t sheet = sheets.size(); sheet-- > 0;)
        globals.add(packed(0, sheet, sheet));
    globals.end();
    of_write_names(globals);
    globals.of_append(Eof);

    std::vector<const n_xls_data *> parts = {&globals};
    size_t position = globals.size();
    for (size_t i = 0; i < sheets.size(); ++i) {
        globals.replace(references[i], quint32(position));
        for (const n_xls_data *data : {&sheets[i]->head_buffer, &sheets[i]->body_buffer}) {
            parts.push_back(data);
            position += data->size();
        }
    }
    // flush() is needed, since commit() doesn't report an error that occurs when it writes the last buffered bytes.
    return writeCompoundFile(storage, u"Workbook"_s, parts) && storage.flush() && storage.commit();
}

QString n_xls_workbook::errorText() const
{
    // If the disk gets full in the middle of a write, storage.errorString() doesn't say so.
    const qint64 room = QStorageInfo(QFileInfo(storage.fileName()).path()).bytesAvailable(); // -1: unknown
    const bool isFull = room >= 0 && room < 4096;
    return isFull ? u"磁盘空间不足!"_s : storage.errorString();
}

/** Writes the print areas, and the rows and columns repeated on every page, as formulas with built-in names. */
void n_xls_workbook::of_write_names(n_xls_data &globals) const
{
    constexpr int printArea = 6, printTitles = 7;
    constexpr quint8 areaToken = 0x3B, partsToken = 0x29, unionToken = 0x10;
    const int count = int(sheets.size());
    const auto area = [&](int sheet, const n_xls_range &range) { // ExternSheet lists the sheets from last to first
        return packed(areaToken, count - 1 - sheet, range.first_row, range.last_row, range.first_col, range.last_col);
    };
    const auto write = [&](int sheet, int name, const std::string &formula) {
        constexpr int builtIn = 0x0020;
        globals.of_append(Name, builtIn, byte(0), byte(1), formula.size(), sheet, sheet + 1, quint32(0), byte(0),
                          byte(name), formula);
    };
    for (int i = 0; i < count; ++i)
        if (const auto &printed = sheets[size_t(i)]->print_area)
            write(i, printArea, area(i, *printed));
    for (int i = 0; i < count; ++i) {
        const auto &rows = sheets[size_t(i)]->title_rows, &columns = sheets[size_t(i)]->title_cols;
        if (rows && columns) {
            const std::string both = area(i, *columns) + area(i, *rows) + packed(unionToken);
            write(i, printTitles, packed(partsToken, both.size(), both));
        } else if (rows || columns) {
            write(i, printTitles, area(i, rows ? *rows : *columns));
        }
    }
}
