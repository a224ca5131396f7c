#include "temp/picklist.h"
#include "datawindow/datawindow.h"
#include "finance/operator.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include <QKeyEvent>
#include <QLineEdit>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

const PickListKind PickListKind::products{u"dw_ware_stock_spmc_find"_s, u"选择商品"_s, Anywhere, u"spmc"_s, {}};
const PickListKind PickListKind::barcodes{u"dw_ware_stock_sptm_find"_s, u"选择条形码"_s, None, {}, {}};
const PickListKind PickListKind::parties{u"dw_gysml_find"_s, u"选择客户、供货商"_s, Beginning, u"khmc"_s, {}};
const PickListKind PickListKind::salePrices{
    u"dw_commod_lsjchoose"_s, u"选择销售价格"_s, None, {}, u"商品目录中没有找到符合条件的商品信息！"_s};
const PickListKind PickListKind::costPrices{
    u"dw_commod_cbjchoose"_s, u"选择进货价格"_s, None, {}, u"没有找到符合条件的进货记录！"_s};

PickList::PickList(const PickListKind &kind, const QString &keyword, const QString &spbh)
    : kind(kind), keyword(keyword), spbh(spbh), list(add<DataWindow>("dw_1")), search(add<QLineEdit>("sle_1"))
{
    setWindowTitle(kind.title);
    list->setDataObject(kind.dataobject);
    if (list->store().definition().column(u"spjj") >= 0)
        list->setColumnVisible(u"spjj"_s, !costPricesHidden());

    auto *layout = new QVBoxLayout(this);
    layout->addWidget(search);
    layout->addWidget(list);
    layout->addWidget(add<HintLine>("st_1", u"提示：用上下键移动，按回车键或双击选定，按 Esc 键返回。"_s));
    if (kind.search == PickListKind::None) {
        search->hide();
        list->setFocus();
    } else { // the focus stays in this field: typing, also with an input method, narrows the list
        search->setPlaceholderText(kind.search == PickListKind::Anywhere ? u"输入名称或货号中的关键字，缩小范围"_s
                                                                         : u"输入名称开头的字，缩小范围"_s);
        search->setFocus();
        connect(list, &DataWindow::clicked, search, qOverload<>(&QWidget::setFocus));
    }

    connect(search, &QLineEdit::textEdited, this, &PickList::narrow);
    connect(list, &DataWindow::doubleClicked, this, &PickList::choose);
    connect(list, &DataWindow::enterPressed, this, &PickList::choose);
}

const DataStore &PickList::rows() const { return list->store(); }

bool PickList::opening()
{
    narrow({});
    if (!kind.name.isEmpty()) { // preselects the row whose whole name is the keyword
        const QString named = kind.name + u" = "_s + quoted(keyword);
        const int own = spbh.isEmpty() ? -1 : rows().find(named + u" and spbh = "_s + quoted(spbh));
        list->setCurrent(own < 0 ? rows().find(named) : own);
    }
    if (list->store().rowCount() == 0 && !kind.nothingFound.isEmpty()) {
        inform({}, kind.nothingFound);
        return false;
    }
    return true;
}

/** Lists the rows that match the text from the search field or, if it is empty, the caller's keyword. In a list that
 * can be searched, the keyword may stand anywhere in a name: Beginning applies only to typed text. */
void PickList::narrow(const QString &text)
{
    const QString typed = text.trimmed(), part = typed.isEmpty() ? keyword : typed;
    const bool whole = kind.search == PickListKind::None;
    const bool beginning = kind.search == PickListKind::Beginning && !typed.isEmpty();
    list->store().retrieve({whole ? part : beginning ? part + u'%' : u'%' + part + u'%'});
}

void PickList::choose(int row)
{
    taken = row;
    if (row >= 0)
        close();
}

/** Gets the keys that the search field doesn't handle: those that move in the list, and Enter. */
void PickList::keyPressEvent(QKeyEvent *event)
{
    switch (event->key()) {
    case Qt::Key_Up:
        return moveBy(-1);
    case Qt::Key_Down:
        return moveBy(1);
    case Qt::Key_PageUp:
        return moveBy(-10);
    case Qt::Key_PageDown:
        return moveBy(10);
    case Qt::Key_Return:
    case Qt::Key_Enter:
        return choose(list->currentRow());
    default:
        Window::keyPressEvent(event);
    }
}

void PickList::moveBy(int rows) { list->setCurrent(list->currentRow() + rows); }
