#include "xls/n_cst_sst.h"

int n_cst_sst::refer(int number)
{
    ++total_count;
    places.resize(size_t(strings.entry_count()), -1);
    int &place = places[size_t(number)];
    if (place < 0) {
        place = int(referred.size());
        referred.push_back(number);
    }
    return place;
}

/** Returns how many UTF-16 units of a text fit into the given number of bytes, without splitting a surrogate pair. */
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
    constexpr quint8 wide = 1; // the options of a text with 16 bits per character
    constexpr int mostBuckets = 128;
    const int count = int(referred.size());
    bucket_size = std::max(8, count / mostBuckets + 1);
    buckets.clear();
    const auto continueRecord = [&globals] {
        globals.end();
        globals.begin(Record::Continue);
    };

    globals.begin(Record::Sst);
    globals.add(quint32(total_count));
    globals.add(quint32(count));
    for (int i = 0; i < count; ++i) {
        const QString &stored = this->text(referred[size_t(i)]);
        const QString whole = stored.isValidUtf16() ? stored : QString::fromUtf8(stored.toUtf8()); // no lone surrogates
        QStringView text = whole;
        if (globals.room() < head || (!text.isEmpty() && fitting(text, globals.room() - head) == 0))
            continueRecord();
        if (i % bucket_size == 0)
            buckets.push_back({quint32(globals.size()), quint16(globals.offset())});
        globals.add(text.size());
        globals.add(wide);
        for (;;) {
            const qsizetype part = fitting(text, globals.room());
            globals.add(text.first(part));
            text = text.sliced(part);
            if (text.isEmpty())
                break;
            continueRecord();
            globals.add(wide); // a Continue record that begins inside a text repeats the text's options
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
