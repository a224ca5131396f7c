#include "xls/compound_file.h"

/*
 * A compound file consists of sectors of 512 bytes. The first one is the header; the others are numbered from 0. For
 * each of these, a table (FAT) names the sector that follows it in its stream. The FAT takes sectors itself: the header
 * lists the first 109 of them, and a second table (DIFAT) lists the others.
 * The sectors are written in this order: header, DIFAT, FAT, directory, stream.
 */
namespace
{
constexpr quint32 sectorSize = 512, sectorsPerFat = 128, fatsInHeader = 109, fatsPerDifat = 127;
constexpr quint32 isFree = 0xFFFFFFFF, isLast = 0xFFFFFFFE, isFat = 0xFFFFFFFD, isDifat = 0xFFFFFFFC;
constexpr quint32 shortest = 4096; // bytes; a shorter stream would need another layout, so it is padded to this size

constexpr quint32 sectorsFor(quint32 count, quint32 perSector) { return (count + perSector - 1) / perSector; }

std::string directoryEntry(const QString &name, int type, quint32 child, quint32 firstSector, quint32 size)
{
    std::string entry = packed(name);
    entry.resize(64);
    of_pack(entry, name.isEmpty() ? 0 : name.size() * 2 + 2);
    entry += packed(byte(type), byte(1), isFree, isFree, child) + std::string(36, '\0');
    return entry + packed(firstSector, size, quint32(0));
}
} // namespace

bool writeCompoundFile(QIODevice &file, const QString &streamName, const std::vector<const n_xls_data *> &parts)
{
    quint32 size = 0;
    for (const n_xls_data *part : parts)
        size += quint32(part->size());
    const quint32 streamSectors = sectorsFor(std::max(size, shortest), sectorSize);

    quint32 fats = 1, difats = 0;
    while (fats * sectorsPerFat < difats + fats + 1 + streamSectors) {
        ++fats;
        difats = fats > fatsInHeader ? sectorsFor(fats - fatsInHeader, fatsPerDifat) : 0;
    }
    const quint32 directory = difats + fats, stream = directory + 1;

    n_xls_data tables;
    tables.add(of_hex_to_blob(u"D0CF11E0A1B11AE1") + std::string(16, '\0') + packed(0x3E, 3, 0xFFFE, 9, 6) +
               std::string(10, '\0') +
               packed(fats, directory, quint32(0), shortest, isLast, quint32(0), difats ? 0 : isLast, difats));
    const auto addFatSectors = [&](quint32 first, quint32 count) {
        for (quint32 fat = first; fat < first + count; ++fat)
            tables.add(fat < fats ? difats + fat : isFree);
    };
    addFatSectors(0, fatsInHeader);
    for (quint32 difat = 0; difat < difats; ++difat) {
        addFatSectors(fatsInHeader + difat * fatsPerDifat, fatsPerDifat);
        tables.add(difat + 1 < difats ? difat + 1 : isLast);
    }

    const auto addEntries = [&tables](quint32 count, quint32 entry) {
        while (count-- > 0)
            tables.add(entry);
    };
    addEntries(difats, isDifat);
    addEntries(fats, isFat);
    addEntries(1, isLast); // the directory
    for (quint32 sector = stream + 1; sector < stream + streamSectors; ++sector)
        tables.add(sector);
    addEntries(1, isLast);
    addEntries(fats * sectorsPerFat - stream - streamSectors, isFree);

    tables.add(directoryEntry(QStringLiteral("Root Entry"), 5, 1, isLast, 0));
    tables.add(directoryEntry(streamName, 2, isFree, stream, std::max(size, shortest)));
    tables.add(directoryEntry({}, 0, isFree, 0, 0) + directoryEntry({}, 0, isFree, 0, 0));

    n_xls_data padding;
    padding.add(std::string(streamSectors * sectorSize - size, '\0'));
    return tables.of_write_to(file) &&
           std::ranges::all_of(parts, [&](const n_xls_data *part) { return part->of_write_to(file); }) &&
           padding.of_write_to(file);
}
