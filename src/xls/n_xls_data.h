#pragma once
#include "xls/n_xls_subroutines.h"
#include <QIODevice>

/** The records of a workbook, by their numbers in the file. */
enum class Record : quint16 {
    Eof = 0x000A,
    Protect = 0x0012,
    Password = 0x0013,
    Header = 0x0014,
    Footer = 0x0015,
    ExternSheet = 0x0017,
    Name = 0x0018,
    VerticalPageBreaks = 0x001A,
    HorizontalPageBreaks = 0x001B,
    Selection = 0x001D,
    DateMode = 0x0022,
    LeftMargin = 0x0026,
    RightMargin = 0x0027,
    TopMargin = 0x0028,
    BottomMargin = 0x0029,
    PrintHeaders = 0x002A,
    PrintGridlines = 0x002B,
    Font = 0x0031,
    Continue = 0x003C,
    Window1 = 0x003D,
    Pane = 0x0041,
    CodePage = 0x0042,
    DefColWidth = 0x0055,
    Obj = 0x005D,
    ColInfo = 0x007D,
    WsBool = 0x0081,
    GridSet = 0x0082,
    HCenter = 0x0083,
    VCenter = 0x0084,
    BoundSheet = 0x0085,
    Palette = 0x0092,
    Scl = 0x00A0,
    Setup = 0x00A1,
    Xf = 0x00E0,
    MergedCells = 0x00E5,
    MsoDrawingGroup = 0x00EB,
    MsoDrawing = 0x00EC,
    Sst = 0x00FC,
    LabelSst = 0x00FD,
    ExtSst = 0x00FF,
    SupBook = 0x01AE,
    Dimensions = 0x0200,
    Blank = 0x0201,
    Number = 0x0203,
    Row = 0x0208,
    Window2 = 0x023E,
    Style = 0x0293,
    Format = 0x041E,
    Bof = 0x0809,
};

/** A part of the file, built in memory: mostly a sequence of records. */
class n_xls_data
{
public:
    static constexpr size_t record_limit = 8224; // the most bytes of data that a record may have

    /** Appends a record with these fields. The C++ type of a field decides how many bytes it takes: see of_pack(). */
    template <class... Field> void of_append(Record kind, const Field &...field)
    {
        begin(kind);
        (of_pack(bytes, field), ...);
        end();
    }
    void of_write_bof(int substream) // 5: the workbook, 16: a sheet
    {
        of_append(Record::Bof, 0x0600, substream, 6319, 1997, quint32(0x4041), quint32(0x0106));
    }

    // These write a record step by step: begin(), then add() for each field, then end().
    void begin(Record kind);
    template <class Field> void add(const Field &field) { of_pack(bytes, field); }
    void end();
    size_t room() const { return record + 4 + record_limit - bytes.size(); } // data bytes left in the last record
    size_t offset() const { return bytes.size() - record; }                  // offset of the next field in that record

    size_t size() const { return bytes.size(); }
    void replace(size_t position, quint32 number);
    bool of_write_to(QIODevice &file) const; // returns false if not all was written

private:
    void of_add_continue(); // moves the data beyond record_limit into Continue records

    std::string bytes;
    size_t record = 0; // the position at which the last record begins
};
