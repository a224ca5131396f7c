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

bool isPartOfProduct(const QString &typed)
{
    const QString part = u'%' + typed + u'%';
    return SQLCA.selectValue<int>(u"SELECT (SELECT COUNT(*) FROM commod WHERE spmc = ?) <> 1 "
                                  "AND EXISTS (SELECT 1 FROM commod WHERE spmc LIKE ? OR spbh LIKE ?)"_s,
                                  typed, part, part);
}

/** Whether a text is only a part of a party's name. One that was deleted is still named whole: documents keep him. */
static bool isPartOfParty(const QString &typed)
{
    return SQLCA.selectValue<int>(u"SELECT EXISTS (SELECT 1 FROM clientml WHERE khmc LIKE ?) AND NOT EXISTS (SELECT 1 "
                                  "FROM (SELECT khmc FROM clientml UNION ALL SELECT khmc FROM cash_bill "
                                  "UNION ALL SELECT khmc FROM cred_debt) WHERE khmc = nullif(?, ''))"_s,
                                  u'%' + typed + u'%', typed);
}

/** Runs the list, and reads the row that was taken. */
template <class W, class Read, class... More> static auto choose(const QString &keyword, Read read, const More &...more)
{
    W list(keyword, more...);
    list.setAttribute(Qt::WA_DeleteOnClose, false);
    list.openUp(true);
    return list.chosen() < 0 ? std::nullopt : std::optional(read(list.rows(), list.chosen()));
}

std::optional<ChosenProduct> chooseProduct(const QString &typed, const QString &spbh)
{
    const auto read = [](const DataStore &rows, int row) {
        return ChosenProduct{.spmc = rows.text(row, u"spmc"_s),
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
    // A new name: its operator has closed the list of those that hold it. It is none in another window.
    static std::pair<QPointer<QWidget>, QString> meant;
    const std::pair asked(QPointer(QApplication::activeWindow()), name);
    if (asked != meant)
        meant = {};
    if ((!name.isEmpty() && asked == meant) || !isPartOfParty(name))
        return name;
    const auto chosen = choose<w_gysml_find>(name, [](auto &rows, int row) { return rows.text(row, u"khmc"_s); });
    if (!chosen)
        meant = asked;
    return chosen;
}

std::optional<Value> chooseBarcode(const QString &spmc)
{
    return choose<w_ware_stock_sptm_find>(spmc, [](auto &rows, int row) { return rows.value(row, u"sptm"_s); });
}

std::optional<Value> chooseSalePrice(const QString &spmc)
{
    return choose<w_commod_lsjchoose>( // one that the catalogue lacks is 0
        spmc, [](auto &rows, int row) { return Value(rows.number(row, u"spsj"_s).value_or(0)); });
}

std::optional<Value> chooseCostPrice(const QString &spmc)
{
    return choose<w_commod_cbjchoose>(spmc, [](auto &rows, int row) { return rows.value(row, u"spjj"_s); });
}
