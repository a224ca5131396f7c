#include "xls/n_xls_picture.h"
#include "runtime/messages.h"
#include <QCryptographicHash>
#include <QFile>
#include <QtEndian>

using namespace Qt::StringLiterals;

std::optional<n_xls_bitmap> of_read_bitmap(const QString &path)
{
    const auto refuse = [](const QString &text) {
        inform(u"Error"_s, text, QMessageBox::Critical);
        return std::nullopt;
    };
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return refuse(u"Couldn't open "_s + path);
    constexpr int fileHeader = 14, headers = 54;
    const QByteArray content = file.readAll();
    if (content.isEmpty())
        return {};
    if (content.size() <= headers)
        return refuse(path + u" doesn't contain enough data"_s);
    const auto number = [&content](int at) { return qFromLittleEndian<qint32>(content.data() + at); };
    const int pixels = number(10), width = number(18), height = number(22), compression = number(30);
    const int planes = number(26) & 0xFFFF, bits = number(26) >> 16;
    if (!content.startsWith("BM") || pixels != headers || width < 1 || height < 1)
        return refuse(path + u" doesn't appear to to be a valid bitmap image"_s);
    if (width > 65535)
        return refuse(path + u": largest image width supported is 65535"_s);
    if (height > 65535)
        return refuse(path + u": largest image height supported is 65535"_s);
    if (bits != 24)
        return refuse(path + u" isn't a 24bit true color bitmap"_s);
    if (planes != 1)
        return refuse(path + u": only 1 plane supported in bitmap image"_s);
    if (compression != 0)
        return refuse(path + u": compression not supported in bitmap image"_s);
    return n_xls_bitmap{content.mid(fileHeader).toStdString(), width, height};
}

namespace
{
// The records MsoDrawingGroup and MsoDrawing contain trees of parts. These are the kinds of parts.
enum PartKind {
    DrawingGroup = 0xF000,
    Bitmaps = 0xF001,
    Drawing = 0xF002,
    Shapes = 0xF003,
    Shape = 0xF004,
    GroupFacts = 0xF006,
    BitmapEntry = 0xF007,
    DrawingFacts = 0xF008,
    ShapeBounds = 0xF009,
    ShapeFacts = 0xF00A,
    ShapeOptions = 0xF00B,
    ShapeAnchor = 0xF010,
    ShapeData = 0xF011,
    Bitmap = 0xF01F,
};
constexpr int branch = 0xF; // the version number of a part that contains other parts

std::string part(PartKind kind, int version, int instance, const std::string &content)
{
    return packed(version | instance << 4, kind, quint32(content.size())) + content;
}

constexpr quint32 shapeId(size_t sheet, size_t shape) { return quint32(sheet * 1024 + shape); }
} // namespace

void of_write_bitmaps(n_xls_data &globals, const std::vector<std::string> &bitmaps, const std::vector<int> &perSheet)
{
    std::string entries;
    for (const std::string &bitmap : bitmaps) {
        constexpr int kind = 7, format = 0x7A8; // both mean: stored as in a .bmp file
        const std::string id = QCryptographicHash::hash(bitmap, QCryptographicHash::Md5).toStdString();
        const std::string content = part(Bitmap, 0, format, packed(id, byte(0xFF), bitmap));
        entries += part(BitmapEntry, 2, kind,
                        packed(byte(kind), byte(kind), id, 0xFF, quint32(content.size()), quint32(1), quint32(0),
                               quint32(0), content));
    }
    std::string sheets;
    quint32 shapes = 0, drawings = 0;
    for (size_t sheet = 1; sheet <= perSheet.size(); ++sheet) {
        const bool isUsed = perSheet[sheet - 1] > 0;
        const quint32 count = isUsed ? quint32(perSheet[sheet - 1]) + 1 : 0; // plus the shape that contains them
        sheets += packed(quint32(isUsed ? sheet : 0), count);
        shapes += count;
        drawings += isUsed;
    }
    const size_t end = perSheet.size() + 1;
    const std::string facts = packed(shapeId(end, 0), quint32(end), shapes, drawings, sheets);
    globals.of_append(Record::MsoDrawingGroup,
                      part(DrawingGroup, branch, 0,
                           part(GroupFacts, 0, 0, facts) + part(Bitmaps, branch, int(bitmaps.size()), entries)));
}

static void of_write_picture_obj(n_xls_data &body, size_t number)
{
    constexpr int common = 0x15, picture = 8, options = 0x6011, clipboard = 0x07, pictureOptions = 0x08;
    body.of_append(Record::Obj, common, 18, picture, number, options, std::string(12, '\0'), clipboard, 2, 0xFFFF,
                   pictureOptions, 2, 1, 0, 0);
}

void of_write_pictures(n_xls_data &body, int sheet, const std::vector<n_xls_picture> &pictures)
{
    std::vector<std::string> shapes;
    std::string all;
    for (const auto &[number, from, to] : pictures) {
        constexpr int frame = 75, bitmapNumber = 0x4104;
        constexpr quint32 isAnchored = 0x0A00;
        const std::string anchor = packed(0, from.column, from.columnPart, from.row, from.rowPart, to.column,
                                          to.columnPart, to.row, to.rowPart);
        shapes.push_back(part(Shape, branch, 0,
                              part(ShapeFacts, 2, frame, packed(shapeId(sheet, shapes.size() + 1), isAnchored)) +
                                  part(ShapeOptions, 3, 1, packed(bitmapNumber, quint32(number))) +
                                  part(ShapeAnchor, 0, 0, anchor) + part(ShapeData, 0, 0, {})));
        all += shapes.back();
    }
    constexpr quint32 holdsAll = 0x0005;
    const std::string holder = part(Shape, branch, 0,
                                    part(ShapeBounds, 1, 0, std::string(16, '\0')) +
                                        part(ShapeFacts, 2, 0, packed(shapeId(sheet, 0), holdsAll)));
    const std::string facts = packed(quint32(shapes.size() + 1), shapeId(sheet, shapes.size()));
    const std::string drawing =
        part(Drawing, branch, 0, part(DrawingFacts, 0, sheet, facts) + part(Shapes, branch, 0, holder + all));

    // The drawing is cut after each shape, since the shape's Obj record must follow there.
    size_t begin = 0, end = drawing.size() - all.size();
    for (size_t i = 0; i < shapes.size(); ++i) {
        end += shapes[i].size();
        body.of_append(Record::MsoDrawing, drawing.substr(begin, end - begin));
        begin = end;
        of_write_picture_obj(body, i + 1);
    }
}
