#pragma once
#include "datawindow/datastore.h"
#include <QRectF>

class QPainter;

/** Returns the width and height of a dataobject's unit in pixels, of which an inch has 96. */
std::pair<double, double> pixelsOf(Definition::Units units);

/** True if the band is the page's "header" or "footer", whichever `name` says, or a strip of it such as "header[1]".
 * False for "header.1", which belongs to a group. */
bool isPageBand(const Band &band, QStringView name);

/** One occurrence of a band in a report. */
struct BandRow {
    const Band *band;
    int row, rows;        // the row whose values it shows, and how many from there on side by side
    bool newPage = false; // whether it begins a new page
};
/** Returns the bands of a report from top to bottom, without the page's header and footer. The screen, prints and
 * exported workbooks all follow this list. */
std::vector<BandRow> bandRows(const DataStore &store);

QFont fontOf(const DataStore &store, const Item &item, int row, double scale);
/** Makes the painter's font smaller if the text is wider than `width`, but only as far as it stays readable. */
void narrow(QPainter &painter, const QString &text, double width);
/** Returns the height that a wrapped text needs below its first line. */
double moreHeight(const DataStore &store, const Item &item, int row, double scale);

/**
 * A report laid out for a screen or for paper: its bands one below the other, from the first row to the last.
 * Heights count from the top of the first band. The header and footer aren't among these bands, since every page has
 * them. All lengths are pixels of the device.
 */
class Report
{
public:
    struct Strip : BandRow {
        double top, bottom;
    };

    Report(const DataStore &store, double scale); // scale 1: for a device with 96 pixels an inch

    double width() const;
    double height() const { return strips.empty() ? 0 : strips.back().bottom; }
    double headerHeight() const { return fixedHeight(u"header"); }
    double footerHeight() const { return fixedHeight(u"footer"); }

    const Strip *stripAt(double y) const; // null if y is above or below all bands
    const Strip *stripOf(int row) const;  // the row's detail band
    int lastRowAbove(double y) const;
    /** Returns the item at a position, measured from the top left of the strip, or null. */
    const Item *itemAt(const Strip &strip, QPointF position) const;
    QRectF boxOf(const Item &item, int row) const; // the item's box, measured from the top left of its band
    /** Returns the row that the item shows in a band whose first row is `row`, or -1 if the band has too few rows. */
    int rowOf(const Item &item, int row) const;

    void paint(QPainter &painter, double from, double to) const; // `from` is painted at the painter's origin
    void paintHeader(QPainter &painter, int row = 0) const { paintFixed(painter, u"header", row); }
    void paintFooter(QPainter &painter, int row) const { paintFixed(painter, u"footer", row); }

    /** Returns where each page begins if a page has `room` for bands. A band is cut only if it doesn't fit on a page
     * together with the group headings right above it. */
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
    std::vector<const Item *> growing; // items that may make their band higher: reports inside this one, long texts
    std::vector<Strip> strips;
};
