#pragma once
#include "xls/n_cst_hash.h"
#include "xls/n_cst_unicode.h"
#include "xls/n_xls_data.h"

/**
 * The texts of a workbook's cells. The file contains only those that a cell still has when the workbook is written,
 * and each of them once.
 */
class n_cst_sst
{
public:
    int of_add_string(const QString &text) { return strings.numberOf(text); } // returns the text's number, from 0
    int of_add_text(const QByteArray &text) { return of_add_string(of_to_unicode(text)); } // for a text in GBK
    const QString &text(int number) const { return *strings.of_get_keys()[size_t(number)]; }
    int refer(int number); // called for each cell with this text; returns the text's index in the file, from 0

    void of_write_sst(n_xls_data &globals);
    void of_write_extsst(n_xls_data &globals) const; // must follow of_write_sst() directly

private:
    struct Bucket { // where every bucket_size-th text begins, so that a text can be found without reading all
        quint32 stream_position;
        quint16 record_offset;
    };
    n_cst_unicode_hash_long strings; // each text with its number
    std::vector<int> places;         // by text number: the index in the file, -1 until a cell refers to the text
    std::vector<int> referred;       // the numbers of the texts, in the order of the file
    int total_count = 0;             // cells with a text
    int bucket_size = 8;
    std::vector<Bucket> buckets;
};
