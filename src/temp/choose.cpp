#include "temp/choose.h"
#include "datawindow/datastore.h"
#include "runtime/sqlca.h"
#include "temp/picklist.h"
#include <QApplication>
#include <QPointer>

using namespace Qt::StringLiterals;

QStringList partyNames(const QString &flag)
{
    return SQLCA.selectTexts(u"SELECT khmc FROM clientml WHERE coalesce(?, '') IN ('', flag)"_s, flag);
}

bool needsProductChoice(const QString &typed)
{
    const QString part = u'%' + typed + u'%';
    return SQLCA.selectValue<int>(u"SELECT (SELECT COUNT(*) FROM commod WHERE spmc = ?) <> 1 "
                                  "AND EXISTS (SELECT 1 FROM commod WHERE spmc LIKE ? OR spbh LIKE ?)"_s,
                                  typed, part, part);
}

/** True if the text is a part of a party's name, but not a whole name. Whole names include those of deleted parties
 * that documents still contain. */
static bool isPartOfParty(const QString &typed)
{
    return SQLCA.selectValue<int>(u"SELECT EXISTS (SELECT 1 FROM clientml WHERE khmc LIKE ?) AND NOT EXISTS (SELECT 1 "
                                  "FROM (SELECT khmc FROM clientml UNION ALL SELECT khmc FROM cash_bill "
                                  "UNION ALL SELECT khmc FROM cred_debt) WHERE khmc = nullif(?, ''))"_s,
                                  u'%' + typed + u'%', typed);
}

/** Opens the pick list W and returns what read() makes of the chosen row, or nothing if none was chosen. */
template <class W, class Read, class... More> static auto choose(const QString &keyword, Read read, const More &...more)
{
    W list(keyword, more...);
    list.setAttribute(Qt::WA_DeleteOnClose, false);
    list.showWindow(true);
    return list.chosen() < 0 ? std::nullopt : std::optional(read(list.rows(), list.chosen()));
}

std::optional<FoundProduct> chooseProduct(const QString &typed, const QString &spbh)
{
    const auto read = [](const DataStore &rows, int row) {
        return FoundProduct{.spmc = rows.text(row, u"spmc"_s),
                            .spbh = rows.text(row, u"spbh"_s),
                            .ggxh = rows.text(row, u"ggxh"_s),
                            .spdw = rows.text(row, u"spdw"_s),
                            .spys = rows.text(row, u"spys"_s),
                            .splb = rows.text(row, u"splb"_s),
                            .spjj = rows.number(row, u"spjj"_s),
                            .spsj1 = rows.number(row, u"spsj1"_s)};
    };
    return choose<w_ware_stock_spmc_find>(typed, read, spbh);
}

std::optional<QString> chooseParty(const QString &name)
{
    // The window and the text for which the operator closed the list last. If he presses Enter on the same text again,
    // he means it as a new name.
    static std::pair<QPointer<QWidget>, QString> declined;
    const std::pair asked(QPointer(QApplication::activeWindow()), name);
    if (asked != declined)
        declined = {};
    if ((!name.isEmpty() && asked == declined) || !isPartOfParty(name))
        return name;
    const auto chosen = choose<w_gysml_find>(name, [](auto &rows, int row) { return rows.text(row, u"khmc"_s); });
    if (!chosen)
        declined = asked;
    return chosen;
}

std::optional<Value> chooseBarcode(const QString &spmc)
{
    return choose<w_ware_stock_sptm_find>(spmc, [](auto &rows, int row) { return rows.value(row, u"sptm"_s); });
}

std::optional<Value> chooseSalePrice(const QString &spmc)
{
    return choose<w_commod_lsjchoose>( // a price that is missing in the catalogue counts as 0
        spmc, [](auto &rows, int row) { return Value(rows.number(row, u"spsj"_s).value_or(0)); });
}

std::optional<Value> chooseCostPrice(const QString &spmc)
{
    return choose<w_commod_cbjchoose>(spmc, [](auto &rows, int row) { return rows.value(row, u"spjj"_s); });
}
