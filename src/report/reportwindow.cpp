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

QString ReportWindow::withoutAccessKey(const QString &caption) { return caption.section(u'(', 0, 0); }

void ReportWindow::addPeriod()
{
    firstDay = add<uo_comctl_datetime>("uo_1");
    lastDay = add<uo_comctl_datetime>("uo_2");
    firstDay->selectAll(); // if the window opens with the focus here, typing replaces the date
    place(fields, u"日期(&T)"_s, firstDay);
    place(fields, u"至"_s, lastDay);
    conditions.push_back([this] {
        return allDays ? QString()
                       : u"日期：%1 至 %2"_s.arg(firstDay->date().toString(Qt::ISODate),
                                                 lastDay->date().toString(Qt::ISODate));
    });
}

QDate ReportWindow::periodBegin() const { return allDays ? QDate() : firstDay->date(); }
QDate ReportWindow::periodEnd() const { return allDays ? QDate() : lastDay->date().addDays(1); }

void ReportWindow::addBox(QComboBox *box, const QString &caption)
{
    place(fields, caption, box);
    conditions.push_back([=] {
        const QString said = box->currentText();
        return said.isEmpty() ? said : withoutAccessKey(caption) + u'：' + said;
    });
}

NameBox *ReportWindow::addNames(const char *name, const QString &caption, const QStringList &names)
{
    auto *box = add<NameBox>(name);
    box->offer(names);
    box->setMinimumContentsLength(10);
    addBox(box, caption);
    fields->setStretchFactor(box, 1); // a wide window shows long names in full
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
    lists->addWidget(list, lists->count() ? 2 : 3); // the upper list gets more of the height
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
    fields->addStretch(1); // the constructors of derived windows have added all fields and buttons by now
    keepFocusInList();
    return true;
}

void ReportWindow::addQuery(const char *name, const std::function<void()> &before)
{
    QPushButton *button = addButton(name, "search", u"查询(&Q)"_s, [=, this] {
        resetUnchangedDates();
        if (before)
            before();
        query();
        listInSight()->setFocus();
    });
    fields->addWidget(button); // beside the fields, not below the lists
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
        printer.setPageLayout(pageFor(listInSight()->store())); // the preview can change it
        QPrintPreviewDialog preview(&printer, this);
        preview.setWindowState(Qt::WindowMaximized); // large enough to read a page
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
        const BusyMessage message(u"正在统计,请稍候....."_s);
        list->store().retrieve({periodBegin(), periodEnd()});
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
            requireValidText(*day);
}

void ReportWindow::resetUnchangedDates()
{
    requireDays();
    if (!lastDay || lastDay->isModified())
        return; // the operator has set the last day, so the first one belongs to his period and stays as well
    for (DateBox *day : {firstDay, lastDay})
        if (!day->isModified())
            day->setDate(today());
}

void ReportWindow::query()
{
    noteDatabaseState();
    read();
    updatePrintedConditions();
    listInSight()->setEmptyText(u"没有符合条件的记录。"_s);
    if (!hideQuestion.isEmpty() && ask(u"提示"_s, hideQuestion, QMessageBox::Warning))
        listInSight()->store().filter(hideFilter);
}

void ReportWindow::keepUpToDate()
{
    query();
    setRefresh([this] { listInSight()->refreshWith(read); });
}

void ReportWindow::updatePrintedConditions()
{
    QStringList said;
    for (const auto &condition : conditions)
        said << condition();
    said.removeAll(QString());
    fieldTexts = said.join(u"　"_s);
    addedText.clear();
}

void ReportWindow::queryEverything()
{
    allDays = true;
    const auto limited = qScopeGuard([this] { allDays = false; });
    query();
    listInSight()->setFocus();
}

void ReportWindow::onRowActivated(DataWindow *list, const std::function<void(int row)> &choose, Reach reach)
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
