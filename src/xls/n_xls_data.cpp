#include "xls/n_xls_data.h"

void n_xls_data::begin(Record kind)
{
    record = bytes.size();
    of_pack(bytes, kind);
    of_pack(bytes, 0); // the length, until end() knows it
}

void n_xls_data::end()
{
    std::string rest;
    if (bytes.size() > record + 4 + record_limit) {
        rest = bytes.substr(record + 4 + record_limit);
        bytes.resize(record + 4 + record_limit);
    }
    const auto length = quint16(bytes.size() - record - 4);
    std::memcpy(&bytes[record + 2], &length, sizeof length);
    for (size_t next = 0; next < rest.size(); next += record_limit)
        of_append(Record::Continue, rest.substr(next, record_limit));
}

void n_xls_data::replace(size_t position, quint32 number) { std::memcpy(&bytes[position], &number, sizeof number); }
