#include "temp/w_sptm_temp.h"
#include "finance/operator.h"
#include "runtime/sqlca.h"
#include "runtime/theme.h"
#include "temp/barcodelist.h"
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>

using namespace Qt::StringLiterals;

w_sptm_temp::w_sptm_temp(int id) : barcodes(add<BarcodeList>("dw_1"))
{
    setWindowTitle(u"商品条形码"_s);
    unsaved = u"您所修改的信息尚未保存数据，是否保存?"_s;
    auto *form = new QFormLayout(this);
    const std::pair<const char *, QString> fields[] = {
        {"st_8", u"类别"_s},  {"st_9", u"商品名称"_s}, {"st_10", u"货号"_s},  {"st_11", u"规格"_s},
        {"st_12", u"单位"_s}, {"st_16", u"颜色"_s},    {"st_13", u"进货价"_s}};
    Statement product(u"SELECT splb, spmc, spbh, ggxh, spdw, spys, spjj FROM commod WHERE id = ?"_s);
    product.expect(std::vector(std::size(fields), ColumnType::Text));
    product.execute({id});
    if (product.fetch()) {
        spmc = product.value(1).text();
        spbh = product.value(2).text();
        for (int column = 0; const auto &[name, caption] : fields) {
            auto *label = add<QLabel>(name, product.value(column++).text());
            label->setTextFormat(Qt::PlainText);
            form->addRow(caption, label);
        }
    }
    auto *count = add<QLabel>("st_14");
    auto *saveButton = add<QPushButton>("cb_1", icon("save"), u"保存(&S)"_s);
    form->addRow(barcodes);
    form->addRow(count, saveButton);
    if (auto *spjj = findChild<QLabel *>(u"st_13"_s))
        form->setRowVisible(spjj, !costPricesHidden());

    connect(barcodes, &BarcodeList::countChanged, count, &QLabel::setText);
    barcodes->read(id);
    barcodes->setFocus();
    connect(saveButton, &QPushButton::clicked, this, &w_sptm_temp::saveAndClose);
}

bool w_sptm_temp::isChanged() const { return barcodes->store().isChanged(); }
void w_sptm_temp::acceptText() { barcodes->acceptText(); }

bool w_sptm_temp::save()
{
    const bool done = store([this] {
        try {
            barcodes->write(spmc, spbh);
        } catch (const SqlError &) {
            throw Refusal{u"错误"_s, u"保存失败!"_s, QMessageBox::Critical};
        }
    });
    if (done)
        barcodes->store().resetUpdate();
    return done;
}
