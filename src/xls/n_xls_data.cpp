#include "xls/n_xls_data.h"

void n_xls_data::begin(Record kind)
{
    record = bytes.size();
    of_pack(bytes, kind);
    of_pack(bytes, 0); // the length, which end() fills in
}

void n_xls_data::end()
{
    if (offset() > 4 + record_limit)
        return of_add_continue();
    const auto length = quint16(offset() - 4);
    std::memcpy(&bytes[record + 2], &length, sizeof length);
}

void n_xls_data::of_add_continue()
{
    const std::string rest = bytes.substr(record + 4 + record_limit);
    bytes.resize(record + 4 + record_limit);
    end();
    for (size_t next = 0; next < rest.size(); next += record_limit)
        of_append(Record::Continue, rest.substr(next, record_limit));
}

void n_xls_data::replace(size_t position, quint32 number) { std::memcpy(&bytes[position], &number, sizeof number); }

bool n_xls_data::of_write_to(QIODevice &file) const
{
    // On a full disk, write() may store only a part.
    return file.write(bytes.data(), qint64(bytes.size())) == qint64(bytes.size());
}
