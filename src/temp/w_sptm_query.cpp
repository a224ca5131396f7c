#include "temp/w_sptm_query.h"
#include "runtime/fields.h"
#include "runtime/messages.h"
#include "runtime/theme.h"
#include "temp/products.h"
#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpression>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

w_sptm_query::w_sptm_query() : barcode(add<QLineEdit>("sle_1"))
{
    setWindowTitle(u"条形码录入"_s);
    barcode->setPlaceholderText(u"扫描或输入条形码，按回车键确认"_s);
    barcode->setMinimumWidth(320);
    barcode->setFocus();
    auto *closeButton = add<QPushButton>("cb_1", icon("close"), u"关闭(&C)"_s);
    closeButton->setFocusPolicy(Qt::TabFocus); // a click doesn't take the half-typed barcode for a complete one

    auto *layout = new QVBoxLayout(this);
    layout->addWidget(barcode);
    layout->addWidget(closeButton, 0, Qt::AlignRight);

    connect(new FieldEvents(barcode), &FieldEvents::modified, this, &w_sptm_query::scan);
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);
}

namespace
{
/** Keeps what is typed while a notice is open: a scanner doesn't wait until somebody has read it. */
class TypedMeanwhile : public QObject
{
public:
    TypedMeanwhile() { qApp->installEventFilter(this); }
    QString text;

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        if (event->type() == QEvent::KeyPress && target->isWindowType()) // comes here before any control gets it
            text += static_cast<QKeyEvent *>(event)->text();
        return false;
    }
};
} // namespace

void w_sptm_query::scan()
{
    if (barcode->text().isEmpty())
        return;
    const ChosenProduct product = productWithBarcode(barcode->text()).value_or(ChosenProduct{.sptm = barcode->text()});
    emit scanned(product);
    TypedMeanwhile typed;
    if (product.spmc.isEmpty())
        inform({}, u"没有找到符合条形码的商品信息！"_s);
    else
        barcode->clear();
    barcode->setFocus();
    barcode->selectAll();                                             // the next barcode replaces an unknown one
    static const QRegularExpression ended(u"([^\\t\\r]+)[\\t\\r]"_s); // scanners send one or the other
    for (const auto &next : ended.globalMatch(typed.text)) {
        barcode->setText(next.captured(1));
        scan();
    }
}
