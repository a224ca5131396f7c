#pragma once
#include "datawindow/expression.h"
#include <QColor>
#include <stdexcept>
#include <vector>

/** Thrown for a dataobject that is missing or has a mistake. The text tells the reason, and where a mistake is. */
class DefinitionError : public std::runtime_error
{
public:
    explicit DefinitionError(const QString &text) : std::runtime_error(text.toStdString()) {}
};

struct Argument {
    QString name;
    DataType type;
};

/** How the cells of a column are edited, and which word is shown for a stored code. */
struct Edit {
    enum Style { Text, List, Lookup, CheckBox };
    Style style = Text;
    std::vector<std::pair<QString, QString>> values; // List: code and shown word; CheckBox: codes for on and off
    QString dataobject, data, display;               // Lookup: the offered list, its columns to store and to show
};

struct Column {
    QString name;
    DataType type;
    Value initial;
    Edit edit;
    bool visible = true;   // false: hidden, with its heading and totals
    int tab = 0;           // place in the order in which Enter passes the columns; 0: can't be typed in
    Expression expression; // of a computed column, which is neither retrieved nor stored
};

/** A property of the layout, such as a colour or a width: a fixed value, or an expression that is evaluated for each
 * row. Where the expression gives null, the fixed value applies. */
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

/** Converts the number that a property's expression gives into the property's type. */
template <class T> T fromNumber(qint64 number) { return T(number); }
template <> inline Qt::AlignmentFlag fromNumber(qint64 number)
{
    constexpr Qt::AlignmentFlag known[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter, Qt::AlignJustify};
    return number > 0 && number < std::ssize(known) ? known[number] : Qt::AlignLeft;
}

constexpr int transparent = 0x20000000;
/** Converts a colour of a dataobject, which is the number red + 256 * green + 65536 * blue. */
inline QColor toColor(int color)
{
    return color == transparent ? QColor(Qt::transparent) : QColor(color & 255, color >> 8 & 255, color >> 16 & 255);
}

struct Font {
    Property<QString> face = {QStringLiteral("宋体")};
    Property<int> size = {9}; // points
    Property<bool> bold, italic;
};

/** An object of the layout: a text, a field, a line or a report inside this one. It stands in a band; positions are
 * measured from the left edge and from the band's top, in the dataobject's units. */
struct Item {
    enum Type { Text, Column, Compute, Line, Report };
    enum Border { NoBorder = 0, Shadow = 1, Box = 2, Lowered = 5, Raised = 6 };
    enum Pen { Solid, Dash, Dot };

    Type type = Text;
    QString name, band, tag;
    Property<int> x, y, width, height; // a line runs from x, y to x + width, y + height
    Property<bool> visible = {true};
    bool wrap = false;   // a text takes as many lines as it needs, and its band grows with it
    int rowInDetail = 1; // which of the rows side by side in a detail band it shows, from 1

    Property<QString> text;            // of a Text
    int column = -1;                   // the column that it shows, or whose heading or total it is; -1: none
    int hiddenWith = -1;               // another column with which it is hidden; -1: none
    Expression expression;             // of a Compute
    QString report;                    // of a Report: its dataobject
    std::vector<Expression> arguments; // of a Report: what it is retrieved with, evaluated for the row

    DataType valueType; // of a Column or a Compute
    Property<QString> format = {QStringLiteral("[general]")};
    Property<Qt::AlignmentFlag> align = {Qt::AlignLeft};
    Property<int> color = {0}, background = {transparent};
    Border border = NoBorder;
    Font font;

    Pen pen = Solid; // of a Line
    int thickness = 1;
};

/**
 * A horizontal strip of the layout. Its name says where it comes: "header" and "footer" on each page, "detail" for each
 * row, "header.1" and "trailer.1" around each group of level 1, "summary" after the last row. A page header may
 * consist of several strips, "header[1]", "header[2]" …
 */
struct Band {
    QString name;
    int height = 0;
    Property<int> color = {transparent};
};

struct SortKey {
    Expression of;
    bool descending = false;
};
/** Reads a sort criterion: "khmc, rq D" sorts by khmc, then by rq, descending. Throws ExpressionError. */
std::vector<SortKey> sortKeys(const QString &criterion, const Definition &definition);

struct Group {
    std::vector<int> columns; // a new group begins where one of these changes
    bool newPage = false;
};

/** How DataStore::update() writes rows. */
struct Update {
    QString table;
    std::vector<int> key;
    std::vector<int> checked; // a save is refused if somebody else has changed one of these in the row; empty: all
};

struct PrintSetup {
    int paper = 9; // A4; other numbers: see QPageSize::id()
    bool landscape = false;
    int left = 60, right = 60, top = 60, bottom = 60; // margins, in the dataobject's units
};

/** A dataobject: a list or report as its file describes it. Columns are given by their index in `columns`. */
struct Definition {
    enum Style { Grid, Form, Crosstab };
    /** Inch and Centimetre count in thousandths. 32 Units are 7 pixels across, 4 Units are 1 pixel down. */
    enum Units { Unit, Pixel, Inch, Centimetre };

    QString name;
    Style style = Grid;
    Units units = Pixel;
    bool readOnly = true;  // true if no column can be typed in, or the window has forbidden it
    int rowsPerDetail = 1; // rows side by side in each detail band, as on a sheet of labels
    Font font;
    PrintSetup print;

    std::vector<Argument> arguments; // of a retrieval
    QString select;                  // with "?" for each place that takes an argument
    std::vector<int> argumentOrder;  // the index of the argument for each "?"
    Update update;
    std::vector<int> key; // the columns that identify a row

    std::vector<Column> columns;
    Expression filter;
    std::vector<SortKey> sort;
    std::vector<Group> groups;
    std::vector<int> sparse; // columns that show a value only where it changes
    std::vector<Band> bands; // from top to bottom
    std::vector<Item> items; // in the order in which they are painted

    /** Returns the dataobject from the resource `:/dataobjects/<name>.toml`, which is read only once. */
    static Definition load(const QString &name);
    static Definition parse(const QByteArray &toml, const QString &name);

    int column(QStringView name) const;  // the column's index, or -1
    const Item *field(int column) const; // the item that shows the column in the detail band, or null
    const Band *band(QStringView name) const;
    const Item *item(QStringView name) const; // the heading of a column is called <column>_t
    bool isShown(const Item &item) const;     // false if it is hidden in all rows, or with its column
};
