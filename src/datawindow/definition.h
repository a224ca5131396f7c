#pragma once
#include "datawindow/expression.h"
#include <QColor>
#include <stdexcept>
#include <vector>

/** A dataobject can't be used; the text names the file, the line and the reason. */
class DefinitionError : public std::runtime_error
{
public:
    explicit DefinitionError(const QString &text) : std::runtime_error(text.toStdString()) {}
};

struct Argument {
    QString name;
    DataType type;
};

/** How an operator changes a cell, and what is shown for a stored value. */
struct Edit {
    enum Style { Text, List, Child, CheckBox };
    Style style = Text;
    std::vector<std::pair<QString, QString>> values; // List: stored and shown; CheckBox: on, then off
    QString dataobject, data, display;               // Child: rows of that list, the columns stored and shown
};

struct Column {
    QString name;
    DataType type;
    Value initial;
    Edit edit;
    bool visible = true;   // false: hidden, and with it whatever belongs to it
    int tab = 0;           // the order in which Enter passes the columns; 0: the operator can't get there
    Expression expression; // of a computed column, which is neither retrieved nor stored
};

/** What something on the screen is like: always the same, or as an expression finds for the row. */
template <class T> struct Property {
    T value{};
    Expression expression = {};
    Property &operator=(const T &fixed)
    {
        value = fixed;
        expression = {};
        return *this;
    }
};

/** What a property is when its expression gives that number. */
template <class T> T fromNumber(qint64 number) { return T(number); }
template <> inline Qt::AlignmentFlag fromNumber(qint64 number)
{
    constexpr Qt::AlignmentFlag known[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter, Qt::AlignJustify};
    return number > 0 && number < std::ssize(known) ? known[number] : Qt::AlignLeft;
}

constexpr int transparent = 0x20000000;
/** Colours are counted as red + 256 green + 65536 blue. */
inline QColor toColor(int color)
{
    return color == transparent ? QColor(Qt::transparent) : QColor(color & 255, color >> 8 & 255, color >> 16 & 255);
}

struct Font {
    Property<QString> face = {QStringLiteral("宋体")};
    Property<int> size = {9}; // points
    Property<bool> bold, italic;
};

/** Something that stands in a band. Lengths are in the dataobject's units, from the left edge and the band's top. */
struct Item {
    enum Type { Text, Column, Compute, Line, Report };
    enum Border { NoBorder = 0, Shadow = 1, Box = 2, Lowered = 5, Raised = 6 };
    enum Pen { Solid, Dash, Dot };

    Type type = Text;
    QString name, band, tag;
    Property<int> x, y, width, height; // of a line: from x, y to x + width, y + height
    Property<bool> visible = {true};
    bool wrap = false;   // a text takes as many lines as it needs, and its band grows with it
    int rowInDetail = 1; // which of the rows that share a detail band it shows

    Property<QString> text;            // Text
    int column = -1;                   // the dataobject's column that it shows, heads or sums up
    int with = -1;                     // it is hidden with that one, too
    Expression expression;             // Compute
    QString report;                    // Report: the dataobject, shown for each row
    std::vector<Expression> arguments; // and what it is retrieved with

    DataType valueType; // of a column or a computed field
    Property<QString> format = {QStringLiteral("[general]")};
    Property<Qt::AlignmentFlag> align = {Qt::AlignLeft};
    Property<int> color = {0}, background = {transparent};
    Border border = NoBorder;
    Font font;

    Pen pen = Solid; // of a line
    int thickness = 1;
};

struct Band {
    QString name; // header, header.1 …, detail, trailer.1 …, summary, footer; levels of the header: header[1] …
    int height = 0;
    Property<int> color = {transparent};
};

struct SortKey {
    Expression of;
    bool descending = false;
};
/** "khmc, rq D" */
std::vector<SortKey> sortKeys(const QString &criterion, const Definition &definition);

struct Group {
    std::vector<int> columns; // a new group begins where one of these changes
    bool newPage = false;
};

/** Where rows are stored. */
struct Update {
    QString table;
    std::vector<int> key;
    std::vector<int> checked; // nobody may have changed these in a row that is written or deleted; none named: any
};

struct PrintSetup {
    int paper = 9; // A4
    bool landscape = false;
    int left = 60, right = 60, top = 60, bottom = 60;
};

/** A list or report as its file describes it. */
struct Definition {
    enum Style { Grid, Form, Crosstab };
    enum Units {
        Unit,
        Pixel,
        Inch,
        Centimetre
    }; // the last two in thousandths; 32 units are 7 pixels across, 4 are 1 down

    QString name;
    Style style = Grid;
    Units units = Pixel;
    bool readOnly = true;  // no column can be typed in, or the window doesn't want that
    int rowsPerDetail = 1; // rows that share a detail band, as on a sheet of labels
    Font font;
    PrintSetup print;

    std::vector<Argument> arguments; // of a retrieval
    QString select;                  // with "?" for each place that takes an argument
    std::vector<int> places;         // which argument each "?" takes
    Update update;
    std::vector<int> key; // what tells a row from all others

    std::vector<Column> columns;
    Expression filter;
    std::vector<SortKey> sort;
    std::vector<Group> groups;
    std::vector<int> sparse; // columns that show a value only where it changes
    std::vector<Band> bands; // from top to bottom
    std::vector<Item> items; // in the order of the file

    /** Reads, once, `:/dataobjects/<name>.toml`. */
    static Definition load(const QString &name);
    static Definition parse(const QByteArray &toml, const QString &name);

    int column(QStringView name) const;  // -1: none
    const Item *field(int column) const; // where the detail band shows it; null: nowhere
    const Band *band(QStringView name) const;
    const Item *item(QStringView name) const; // the heading of a column is called <column>_t
    bool isShown(const Item &item) const;     // for some row at least: it goes with its column
};
