#pragma once
#include "datawindow/datastore.h"
#include <QRectF>

class QPainter;

/** How many pixels a dataobject's unit is, across and down, where an inch has 96. */
std::pair<double, double> pixelsOf(Definition::Units units);

/** Every page has the header with each of its levels; "header.1" comes with each group. */
bool isFixed(const Band &band, QStringView name);

/** A band as it comes in a report, for that row. */
struct BandRow {
    const Band *band;
    int row, rows;        // of a detail band: how many it shows side by side
    bool newPage = false; // begins one
};
/** All bands but header and footer, from the first row to the last: what screen, paper and workbook have in common. */
std::vector<BandRow> bandRows(const DataStore &store);

QFont fontOf(const DataStore &store, const Item &item, int row, double scale);
/** Makes the letters as much smaller as the text needs to fit, as far as it stays readable. */
void narrow(QPainter &painter, const QString &text, double width);
/** What a text that wraps needs below its first line. */
double moreHeight(const DataStore &store, const Item &item, int row, double scale);

/**
 * A report laid out for a screen or for paper: its bands one below the other, from the first row to the last.
 * Header and footer stand apart, since every page has them. All lengths are pixels of the device.
 */
class Report
{
public:
    struct Strip : BandRow {
        double top, bottom;
    };

    Report(const DataStore &store, double scale); // 1 is a device with 96 pixels an inch

    double width() const;
    double height() const { return strips.empty() ? 0 : strips.back().bottom; }
    double headerHeight() const { return fixedHeight(u"header"); }
    double footerHeight() const { return fixedHeight(u"footer"); }

    const Strip *stripAt(double y) const; // null: above or below all
    const Strip *stripOf(int row) const;  // the row's detail band
    int lastRowAbove(double y) const;
    const Item *itemAt(const Strip &strip, QPointF position) const;
    QRectF place(const Item &item, int row) const; // in its band
    int rowOf(const Item &item, int row) const;    // the row that it shows in the row's band; -1: there is none

    void paint(QPainter &painter, double from, double to) const; // `from` comes to the painter's origin
    void paintHeader(QPainter &painter, int row = 0) const { paintFixed(painter, u"header", row); }
    void paintFooter(QPainter &painter, int row) const { paintFixed(painter, u"footer", row); }

    /** Where each page begins. A band is cut only if it is higher than the page. */
    std::vector<double> pages(double room) const;

private:
    double heightOf(const Band &band, int row) const;
    bool isListed(const Item &item) const;
    bool wraps(const Item &item, int row) const;
    double fixedHeight(QStringView name) const;
    void paintFixed(QPainter &painter, QStringView name, int row) const;
    void paintBand(QPainter &painter, const Band &band, int row, double height) const;
    void paintItem(QPainter &painter, const Item &item, int row, double bandHeight) const;
    void paintText(QPainter &painter, const Item &item, int row, const QRectF &box) const;

    const DataStore &store;
    const Definition &d;
    double scale, unitX, unitY;
    std::vector<const Item *> growing; // what may need more room than its band has: reports inside this one, long texts
    std::vector<Strip> strips;
};
