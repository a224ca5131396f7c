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
    closeButton->setFocusPolicy(Qt::TabFocus); // a click must not leave the field: that would enter half a barcode

    auto *layout = new QVBoxLayout(this);
    layout->addWidget(barcode);
    layout->addWidget(closeButton, 0, Qt::AlignRight);

    connect(new FieldEvents(barcode), &FieldEvents::modified, this, &w_sptm_query::scan);
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);
}

namespace
{
/** Collects what is typed while a message is open, since the operator may go on scanning before he closes it. */
class TypedMeanwhile : public QObject
{
public:
    TypedMeanwhile() { qApp->installEventFilter(this); }
    QString text;

protected:
    bool eventFilter(QObject *target, QEvent *event) override
    {
        // Each key press arrives twice: at the window, then at a control.
        if (event->type() == QEvent::KeyPress && target->isWindowType())
            text += static_cast<QKeyEvent *>(event)->text();
        return false;
    }
};
} // namespace

void w_sptm_query::scan()
{
    if (barcode->text().isEmpty())
        return;
    const FoundProduct product = productWithBarcode(barcode->text()).value_or(FoundProduct{.sptm = barcode->text()});
    emit scanned(product);
    TypedMeanwhile typed;
    if (product.spmc.isEmpty())
        inform({}, u"没有找到符合条形码的商品信息！"_s);
    else
        barcode->clear();
    barcode->setFocus();
    barcode->selectAll(); // the next barcode replaces an unknown one
    // Scanners end a barcode with Tab or Return.
    static const QRegularExpression ended(u"([^\\t\\r]+)[\\t\\r]"_s);
    for (const auto &next : ended.globalMatch(typed.text)) {
        barcode->setText(next.captured(1));
        scan();
    }
}
