#include "system/w_system.h"
#include "finance/database.h"
#include "finance/settings.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "xls/w_tipsabc.h"
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

// These statements leave their tables as database/schema.sql creates them. Operators and rights are kept, so that
// somebody can log in.
// clang-format off
static const QStringList business{
    u"DELETE FROM bill_head"_s,
    u"DELETE FROM ware_sales"_s,
    u"DELETE FROM ware_stock"_s,
    u"DELETE FROM cash_bill"_s,
    u"DELETE FROM bill_in_ex"_s,
    u"DELETE FROM cred_debt"_s,
    u"UPDATE fph_register SET last_no = '0000', last_day = '00000000'"_s,
};
static const QStringList catalogues{
    u"DELETE FROM clientml"_s,
    u"DELETE FROM commod"_s,
    u"DELETE FROM commod_sptm"_s,
    u"UPDATE spbh_register SET spbh = '0000000000'"_s,
    u"DELETE FROM stock_ggdw"_s,
    u"DELETE FROM stock_mdmc"_s,
    u"DELETE FROM stock_spys"_s,
    u"INSERT INTO stock_ggdw (ggdw) VALUES ('个')"_s,
    u"INSERT INTO stock_mdmc (mdmc) VALUES ('仓库')"_s,
    u"INSERT INTO stock_spys (spys) VALUES ('--')"_s,
};
// clang-format on

w_system::w_system()
{
    setWindowTitle(u"初始化数据库"_s);
    auto *frame = add<QGroupBox>("gb_1");
    auto *texts = new QVBoxLayout(frame);
    texts->addWidget(
        add<QLabel>("st_1", u"清除全部单据、库存和账目；基本资料可以保留或一起清除。\n操作员和权限不受影响。"_s));
    texts->addWidget(add<QLabel>("st_2", u"初始化之前会自动备份数据到：\n"_s + settings::backupFolder()));
    buttons = new QHBoxLayout;
    buttons->addStretch();
    addButton("cb_2", "database", u"初始化(&I)"_s, [this] { initialise(); });
    addClose("cb_1")->setFocus();
    auto *layout = new QVBoxLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(frame);
    layout->addLayout(buttons);
}

void w_system::initialise()
{
    if (!ask({}, u"初始化操作将会清除数据库中所有数据，是否继续?"_s, QMessageBox::Warning))
        return;
    const bool everything =
        ask(u"提示"_s, u"初始化全部数据选 [ 是 ]；仅保留基本资料（客户资料、商品目录等）选 [ 否 ]。"_s,
            QMessageBox::Warning);
    backUp();
    {
        const BusyMessage message(u"正在初始化,请稍候....."_s);
        Transaction clearing;
        for (const QString &statement : everything ? business + catalogues : business)
            SQLCA.execute(statement);
        clearing.commit();
    }
    inform(u"初始化成功"_s, u"请关闭软件重新登录！"_s);
}
