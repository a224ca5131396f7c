#pragma once
#include "xls/n_xls_data.h"
#include "xls/numbered.h"

/** The texts of a workbook's cells. Each stands in the file once, and the cells refer to it by its number. */
class n_cst_sst
{
public:
    int of_add_string(const QString &text); // its number, from 0
    const QString &text(int number) const { return strings[number]; }

    void of_write_sst(n_xls_data &globals);
    void of_write_extsst(n_xls_data &globals) const; // right after of_write_sst

private:
    struct Bucket { // where every bucket_size-th text begins, so that readers need not pass through all of them
        quint32 stream_position;
        quint16 record_offset;
    };
    Numbered<QString> strings;
    int total_count = 0; // with repetitions
    int bucket_size = 8;
    std::vector<Bucket> buckets;
};
