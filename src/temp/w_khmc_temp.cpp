#include "temp/w_khmc_temp.h"
#include "runtime/fields.h"
#include "runtime/namebox.h"
#include "runtime/sqlca.h"
#include "temp/choose.h"

using namespace Qt::StringLiterals;

static const CatalogueEditorKind partyEditor{
    .table = u"clientml"_s,
    .name = u"khmc"_s,
    .adding = u"客户资料新增"_s,
    .changing = u"客户资料修改"_s,
    .nameTaken = u"客户资料目录已经存在相同单位名称，请勿重复添加！"_s,
    .askIfRenamed = u"单位名称被修改，是否更新全部单据中的单位名称?\r选‘是’更新所有单据；选‘否’仅更新客户资料目录。"_s,
    .askIfUnchanged = {},
    .merges = true,
};

w_khmc_temp::w_khmc_temp(DataStore &parties, int row) : CatalogueEditor(partyEditor, "st_10", parties, row)
{
    nameBox =
        addNames("ddlb_2", u"khmc"_s, partyNames(), u"提示：输入客户名称关键字可快速查询，新客户名称直接填写。"_s);
    addChoice("ddlb_1", u"flag"_s, {u"客户"_s, u"供货商"_s, u"收支科目"_s});
    addText("sle_2", u"linkman"_s, u"提示：此栏填写联系人。"_s);
    addText("sle_3", u"tel"_s, u"提示：此栏填写联系电话。"_s);
    addText("sle_4", u"fax"_s, u"提示：此栏填写传真电话。"_s);
    addText("sle_1", u"address"_s, u"提示：此栏填写联系地址。"_s);
    addText("sle_6", u"bank"_s, u"提示：此栏填写开户银行。"_s);
    addText("sle_5", u"tax"_s, u"提示：此栏填写税号。"_s);
    addText("sle_7", u"demo"_s, u"提示：备注栏。"_s);
    showEntry();
    nameBox->setFocus();

    connect(nameBox->findChild<FieldEvents *>(), &FieldEvents::picked, this, &w_khmc_temp::load);
}

/** Fills the fields with the stored data of the party with that name, if there is one. */
void w_khmc_temp::load(const QString &khmc)
{
    Statement reading(u"SELECT khmc, flag, address, tel, linkman, bank, fax, tax, demo FROM clientml WHERE khmc = ?"_s);
    const QStringList columns = reading.columnNames();
    reading.expect(std::vector(size_t(columns.size()), ColumnType::Text));
    reading.execute({khmc});
    if (!reading.fetch())
        return;
    for (int i = 0; i < columns.size(); ++i)
        entry.setItem(0, columns[i], reading.value(i));
    showEntry();
}

void w_khmc_temp::enterPressed(QWidget *field)
{
    if (field == nameBox) {
        const auto khmc = chooseParty(nameBox->currentText());
        if (!khmc)
            return;
        nameBox->setCurrentText(*khmc);
    }
    CatalogueEditor::enterPressed(field);
}

void w_khmc_temp::updateDocuments(const QString &before)
{
    for (const QString &table : {u"bill_head"_s, u"cash_bill"_s, u"cred_debt"_s, u"bill_in_ex"_s})
        SQLCA.execute(u"UPDATE %1 SET khmc = ? WHERE khmc = ?"_s.arg(table), entry.value(0, u"khmc"_s), before);
}
