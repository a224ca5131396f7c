#include "xls/n_cst_sst.h"

int n_cst_sst::of_add_string(const QString &text)
{
    ++total_count;
    return strings.numberOf(text);
}

/** How much of a text fits into that many bytes, without cutting a character in two. */
static qsizetype fitting(QStringView text, size_t bytes)
{
    const auto units = qsizetype(bytes / 2);
    if (units >= text.size())
        return text.size();
    return units > 0 && text[units - 1].isHighSurrogate() ? units - 1 : units;
}

void n_cst_sst::of_write_sst(n_xls_data &globals)
{
    constexpr size_t head = 3; // of a text: its length and a byte of options
    constexpr quint8 wide = 1; // the options: characters of 16 bits
    constexpr int mostBuckets = 128;
    bucket_size = std::max(8, strings.entry_count() / mostBuckets + 1);
    buckets.clear();
    const auto continueRecord = [&globals] {
        globals.end();
        globals.begin(Record::Continue);
    };

    globals.begin(Record::Sst);
    globals.add(quint32(total_count));
    globals.add(quint32(strings.entry_count()));
    for (int i = 0; i < strings.entry_count(); ++i) {
        QStringView text = this->text(i);
        if (globals.room() < head || (!text.isEmpty() && fitting(text, globals.room() - head) == 0))
            continueRecord();
        if (i % bucket_size == 0)
            buckets.push_back({quint32(globals.size()), quint16(globals.offset())});
        globals.add(text.size());
        globals.add(wide);
        for (;;) {
            const qsizetype count = fitting(text, globals.room());
            globals.add(text.first(count));
            text = text.sliced(count);
            if (text.isEmpty())
                break;
            continueRecord();
            globals.add(wide); // each record that goes on with a text says again how it is stored
        }
    }
    globals.end();
}

void n_cst_sst::of_write_extsst(n_xls_data &globals) const
{
    globals.begin(Record::ExtSst);
    globals.add(bucket_size);
    for (const Bucket &bucket : buckets) {
        globals.add(bucket.stream_position);
        globals.add(bucket.record_offset);
        globals.add(0);
    }
    globals.end();
}
