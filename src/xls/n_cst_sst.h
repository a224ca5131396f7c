#pragma once
#include "xls/n_cst_hash.h"
#include "xls/n_cst_unicode.h"
#include "xls/n_xls_data.h"

/** The texts of a workbook's cells. Those that cells refer to in the end stand in the file, each once. */
class n_cst_sst
{
public:
    int of_add_string(const QString &text) { return strings.numberOf(text); } // its number, from 0
    int of_add_text(const QByteArray &text) { return of_add_string(of_to_unicode(text)); }
    const QString &text(int number) const { return *strings.of_get_keys()[size_t(number)]; }
    int refer(int number); // for a cell; the text's place in the file, from 0

    void of_write_sst(n_xls_data &globals);
    void of_write_extsst(n_xls_data &globals) const; // right after of_write_sst

private:
    struct Bucket { // where every bucket_size-th text begins, so that readers need not pass through all of them
        quint32 stream_position;
        quint16 record_offset;
    };
    n_cst_unicode_hash_long strings; // with their numbers
    std::vector<int> places;         // of each text, -1 until a cell refers to it
    std::vector<int> referred;       // texts in the order of the file
    int total_count = 0;             // of references
    int bucket_size = 8;
    std::vector<Bucket> buckets;
};
