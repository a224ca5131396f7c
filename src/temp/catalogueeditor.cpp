#include "temp/catalogueeditor.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "runtime/sqlca.h"
#include <QApplication>
#include <QFormLayout>
#include <QMetaProperty>
#include <QPushButton>

using namespace Qt::StringLiterals;

static std::vector<Value> valuesOf(const DataStore &list, int row)
{
    std::vector<Value> values;
    for (int column = 0; column < list.columnCount(); ++column)
        values.push_back(list.stored(row, column));
    return values;
}

CatalogueEditor::CatalogueEditor(const CatalogueEditorKind &kind, const char *hintLine, DataStore &list, int row)
    : entry(list.definition().name),
      body(new QHBoxLayout),
      hint(add<HintLine>(hintLine, u"\n"_s)), // two lines high, for the longest hints
      kind(kind),
      list(list),
      before(list.text(row, kind.name))
{
    setWindowTitle(row < 0 ? kind.adding : kind.changing);
    if (row < 0)
        entry.insertRow();
    else
        entry.setRows({valuesOf(list, row)});

    hint->setMinimumHeight(hint->sizeHint().height());
    hint->setAlignment(Qt::AlignTop);
    buttons = new QHBoxLayout;
    buttons->addStretch();
    saveButton = addButton("cb_1", "save", u"保存(&S)"_s, [this] { saveAndClose(); });
    addClose("cb_2", u"取消(&C)"_s);
    connect(qApp, &QApplication::focusChanged, this, [this](const QWidget *, const QWidget *now) {
        if (isAncestorOf(now))
            hint->say(hintOf(*now));
    });
    addColumn();
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(body);
    layout->addWidget(hint);
    layout->addLayout(buttons);
}

void CatalogueEditor::addColumn()
{
    form = new QFormLayout;
    body->addLayout(form, 1);
}

void CatalogueEditor::addField(QWidget *field, const QString &column, const QString &text)
{
    const int there = entry.columnOf(column);
    form->addRow(entry.headerData(there, Qt::Horizontal, Qt::DisplayRole).toString(), field);
    fields.emplace_back(field, there);
    field->setWhatsThis(text);
    connect(new FieldEvents(field), &FieldEvents::enterPressed, this, [=, this] { enterPressed(field); });
}

void CatalogueEditor::enterPressed(QWidget *field)
{
    if (field == fields.back().first)
        saveButton->setFocus();
    else
        focusNextChild();
}

void CatalogueEditor::addText(const char *name, const QString &column, const QString &text)
{
    auto *field = add<QLineEdit>(name);
    field->setMaxLength(entry.definition().columns[size_t(entry.columnOf(column))].type.size);
    addField(field, column, text);
}

NumberBox *CatalogueEditor::addNumber(const char *name, const QString &column, const QString &text)
{
    auto *field = add<NumberBox>(name);
    addField(field, column, text);
    return field;
}

void CatalogueEditor::addChoice(const char *name, const QString &column, const QStringList &choices)
{
    auto *field = add<QComboBox>(name);
    field->addItems(choices);
    addField(field, column, {});
}

NameBox *CatalogueEditor::addNames(const char *name, const QString &column, const QStringList &names,
                                   const QString &text)
{
    auto *field = add<NameBox>(name);
    field->setMinimumContentsLength(20);
    field->offer(names);
    addField(field, column, text);
    return field;
}

void CatalogueEditor::showEntry()
{
    for (const auto &[field, column] : fields) {
        // numbers are formatted as in the list
        const int as = qobject_cast<NumberBox *>(field) ? Qt::DisplayRole : Qt::EditRole;
        field->metaObject()->userProperty().write(field, entry.index(0, column).data(as));
        if (auto *text = qobject_cast<QLineEdit *>(field))
            text->home(false); // shows the beginning of a long text
    }
}

void CatalogueEditor::acceptText()
{
    for (const auto &[field, column] : fields) {
        // A number is read only if its text was changed, since the field may show it rounded.
        auto *number = qobject_cast<NumberBox *>(field);
        if (!number)
            entry.setItem(0, column, field->metaObject()->userProperty().read(field).toString());
        else if (number->text() != entry.index(0, column).data().toString())
            entry.setItem(0, column, number->value());
    }
}

bool CatalogueEditor::save()
{
    const QString name = entry.text(0, kind.name);
    const bool isNew = entry.rowState(0) == DataStore::RowState::New, renamed = !isNew && name != before;
    if (renamed && name.isEmpty()) { // updateDocuments() would put the empty name into the documents, too
        const int column = entry.columnOf(kind.name);
        inform({}, entry.headerData(column, Qt::Horizontal, Qt::DisplayRole).toString() + u"不能空缺!"_s);
        fields.front().first->setFocus();
        return false;
    }
    const bool merges = renamed && kind.merges;
    const auto isTaken = [&] {
        return SQLCA.selectValue<int>(u"SELECT EXISTS (SELECT 1 FROM %1 WHERE %2 = ?)"_s.arg(kind.table, kind.name),
                                      name) != 0;
    };
    const auto refuseDouble = [&] {
        if (!isTaken())
            return;
        fields.front().first->setFocus(Qt::TabFocusReason); // with this reason Qt selects the name
        throw Refusal{{}, kind.nameTaken, QMessageBox::Information};
    };
    if (renamed && !merges && !store(refuseDouble)) // refuse the name before asking about the documents
        return false;
    const QString question = isNew ? QString() : renamed ? kind.askIfRenamed : kind.askIfUnchanged;
    const bool everywhere = !question.isEmpty() && ask({}, question, QMessageBox::Warning);
    const bool done = store([&] {
        list.update(); // the list's unsaved deletions may free the name
        if (isNew)
            refuseDouble();
        if (everywhere)
            updateDocuments(before);
        if (merges && isTaken())
            SQLCA.execute(u"DELETE FROM %1 WHERE id = ?"_s.arg(kind.table), entry.value(0, u"id"_s));
        else
            entry.update();
        storeRelated();
    });
    if (done)
        emit stored(kind.name + u" = "_s + quoted(name));
    return done;
}
