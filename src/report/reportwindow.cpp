#include "report/reportwindow.h"
#include "datawindow/printing.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "temp/choose.h"
#include "xls/n_cst_vu2duvur.h"
#include "xls/w_tipsabc.h"
#include <QLabel>
#include <QPrintPreviewDialog>
#include <QPrinter>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

ReportWindow::ReportWindow(const QString &title)
    : fields(new QHBoxLayout), layout(new QVBoxLayout(this)), lists(new QVBoxLayout)
{
    setWindowTitle(title);
    buttons = new QHBoxLayout;
    layout->addLayout(fields);
    layout->addLayout(lists, 1);
    layout->addLayout(buttons);
    buttons->addStretch();
}

QSize ReportWindow::sizeHint() const
{
    const QMargins around = layout->contentsMargins();
    QSize size = Window::sizeHint().expandedTo({0, 640});
    for (int i = 0; i < lists->count(); ++i)
        size = size.expandedTo({lists->itemAt(i)->widget()->sizeHint().width() + around.left() + around.right(), 0});
    return size;
}

QString ReportWindow::plain(const QString &caption) { return caption.section(u'(', 0, 0); }

void ReportWindow::addPeriod()
{
    firstDay = add<uo_comctl_datetime>("uo_1");
    lastDay = add<uo_comctl_datetime>("uo_2");
    firstDay->selectAll(); // where it has the focus first, typing replaces today
    place(fields, u"日期(&T)"_s, firstDay);
    place(fields, u"至"_s, lastDay);
    conditions.push_back([this] {
        return everyDay ? QString()
                        : u"日期：%1 至 %2"_s.arg(firstDay->date().toString(Qt::ISODate),
                                                  lastDay->date().toString(Qt::ISODate));
    });
}

QDate ReportWindow::from() const { return everyDay ? QDate() : firstDay->date(); }
QDate ReportWindow::end() const { return everyDay ? QDate() : lastDay->date().addDays(1); }

void ReportWindow::addBox(QComboBox *box, const QString &caption)
{
    place(fields, caption, box);
    conditions.push_back([=] {
        const QString said = box->currentText();
        return said.isEmpty() ? said : plain(caption) + u'：' + said;
    });
}

NameBox *ReportWindow::addNames(const char *name, const QString &caption, const QStringList &names)
{
    auto *box = add<NameBox>(name);
    box->offer(names);
    box->setMinimumContentsLength(10);
    addBox(box, caption);
    fields->setStretchFactor(box, 1); // long names show where there is room
    return box;
}

QComboBox *ReportWindow::addChoice(const char *name, const QString &caption, const QStringList &choices)
{
    auto *box = add<QComboBox>(name);
    box->addItems(choices);
    addBox(box, caption);
    return box;
}

void ReportWindow::addText(const char *name, QStringList texts)
{
    texts.removeIf([](const QString &text) { return text.isEmpty() || text == u"--"; });
    const QString text = texts.join(u"　"_s);
    auto *label = add<QLabel>(name, text);
    label->setTextFormat(Qt::PlainText);
    fields->addWidget(label);
    conditions.push_back([text] { return text; });
}

DataWindow *ReportWindow::addList(const char *name, const QString &dataobject, const QStringList &secret)
{
    auto *list = add<DataWindow>(name);
    list->setDataObject(dataobject);
    list->setReadOnly(true);
    for (const QString &column : secret)
        list->setColumnVisible(column, !costPricesHidden());
    lists->addWidget(list, lists->count() ? 2 : 3); // the upper one leads
    return list;
}

void ReportWindow::showOnly(const std::vector<DataWindow *> &these)
{
    for (int i = 0; i < lists->count(); ++i) {
        QWidget *list = lists->itemAt(i)->widget();
        list->setVisible(std::ranges::count(these, list));
    }
}

DataWindow *ReportWindow::listInSight() const
{
    int i = 0;
    while (lists->itemAt(i)->widget()->isHidden())
        ++i;
    return static_cast<DataWindow *>(lists->itemAt(i)->widget());
}

HintLine *ReportWindow::addHint(const char *name, const QString &text)
{
    auto *hint = add<HintLine>(name, text);
    layout->insertWidget(2, hint); // below the lists
    return hint;
}

bool ReportWindow::opening()
{
    fields->addStretch(1);
    leaveKeyboardInList();
    return true;
}

void ReportWindow::addQuery(const char *name, const std::function<void()> &before)
{
    QPushButton *button = addButton(name, "search", u"查询(&Q)"_s, [=, this] {
        showToday();
        if (before)
            before();
        query();
        listInSight()->setFocus();
    });
    fields->addWidget(button); // beside what it asks for
}

void ReportWindow::addSort(const char *name, const QString &criterion)
{
    addButton(name, "list", u"排序(&S)"_s, [=, this] { listInSight()->store().sort(criterion); });
}

void ReportWindow::addFind(const char *name, const QString &column)
{
    addButton(name, "search", u"查找(&F)"_s, [=, this] { locateRow(listInSight(), column); });
}

void ReportWindow::addPrint(const char *name, const QString &title)
{
    paperTitle = title;
    addButton(name, "print", u"打印(&P)"_s, [this] { listInSight()->print(pageTitle()); });
}

void ReportWindow::addPreview(const char *name)
{
    addButton(name, "documents", u"预览(&V)"_s, [this] {
        QPrinter printer(QPrinter::HighResolution);
        printer.setPageLayout(pageFor(listInSight()->store())); // until the operator turns it
        QPrintPreviewDialog preview(&printer, this);
        preview.setWindowState(Qt::WindowMaximized); // a page can be read
        connect(&preview, &QPrintPreviewDialog::paintRequested, this,
                [this](QPrinter *paper) { listInSight()->print(*paper, pageTitle()); });
        preview.exec();
    });
}

void ReportWindow::addExport(const char *name)
{
    addButton(name, "export", u"导出(&E)"_s, [this] { of_export(*listInSight(), pageTitle()); });
}

void ReportWindow::setQuery(DataWindow *list)
{
    setQuery([=, this] {
        const Wait wait(u"正在统计,请稍候....."_s);
        list->store().retrieve({from(), end()});
    });
}

void ReportWindow::offerToHide(const QString &question, const QString &filter)
{
    hideQuestion = question;
    hideFilter = filter;
}

void ReportWindow::requireDays()
{
    for (DateBox *day : {firstDay, lastDay})
        if (day)
            requireSense(*day);
}

void ReportWindow::showToday()
{
    requireDays();
    if (!lastDay || lastDay->isModified())
        return; // a period whose end he has set keeps its beginning
    for (DateBox *day : {firstDay, lastDay})
        if (!day->isModified())
            day->setDate(today());
}

void ReportWindow::query()
{
    noteState();
    read();
    noteConditions();
    listInSight()->setEmptyText(u"没有符合条件的记录。"_s);
    if (!hideQuestion.isEmpty() && ask(u"提示"_s, hideQuestion, QMessageBox::Warning))
        listInSight()->store().filter(hideFilter);
}

void ReportWindow::keepAnswered()
{
    query();
    follow([this] { listInSight()->renew(read); });
}

void ReportWindow::noteConditions()
{
    QStringList said;
    for (const auto &condition : conditions)
        said << condition();
    said.removeAll(QString());
    answered = said.join(u"　"_s);
    chosen.clear();
}

void ReportWindow::queryEverything()
{
    everyDay = true;
    const auto limited = qScopeGuard([this] { everyDay = false; });
    query();
    listInSight()->setFocus();
}

void ReportWindow::onChoice(DataWindow *list, const std::function<void(int row)> &choose, Reach reach)
{
    const auto chosen = [=](int clicked) {
        const int row = clicked < 0 && reach == Anywhere ? list->currentRow() : clicked;
        if (row >= 0)
            choose(row);
    };
    connect(list, &DataWindow::doubleClicked, this, chosen);
    connect(list, &DataWindow::enterPressed, this, chosen);
}

void ReportWindow::editDocument(DataWindow *list, OpenedFrom from)
{
    if (const auto document = currentDocument(*list))
        openDocument(*document, from);
}

bool ReportWindow::deleteDocument(const StoredDocument &document, const QString &refusal, const QString &questionTitle)
{
    requireDays();
    return ::deleteDocument(document, refusal, questionTitle);
}
