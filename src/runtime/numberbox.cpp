#include "runtime/numberbox.h"
#include "runtime/fields.h"
#include <QFocusEvent>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

static QString inPlainDigits(const QString &text)
{
    return text.normalized(QString::NormalizationForm_KC).replace(u'。', u'.').trimmed();
}

std::optional<Decimal> typedNumber(const QString &text)
{
    static const QRegularExpression form(u"^[-+]?(\\d*|\\d{1,3}(,\\d{3})+)(\\.\\d{0,7})?$"_s);
    const QString plain = inPlainDigits(text);
    const auto number = form.match(plain).hasMatch() ? Decimal::parse(QString(plain).remove(u',')) : std::nullopt;
    return number && number->abs() < qint64(1'000'000'000'000) ? number : std::nullopt;
}

NumberBox::NumberBox(QWidget *parent) : QLineEdit(parent)
{
    setAlignment(Qt::AlignRight);
    setMaxLength(100);
    setTextRule(*this, [](const QString &text) {
        // Characters that occur in no number can't be typed or pasted.
        static const QRegularExpression parts(u"^[-+\\d,.][\\d,.]*$"_s);
        return text.isEmpty() || typedNumber(text)           ? QValidator::Acceptable
               : parts.match(inPlainDigits(text)).hasMatch() ? QValidator::Intermediate
                                                             : QValidator::Invalid;
    });
}

Decimal NumberBox::value()
{
    requireValidText(*this);
    return typedNumber(text()).value_or(0);
}

/** Switches the input method off. A composed word would delete the selected number and then be refused itself. */
QVariant NumberBox::inputMethodQuery(Qt::InputMethodQuery query) const
{
    return query == Qt::ImEnabled ? false : QLineEdit::inputMethodQuery(query);
}

/** Ignores the space bar, which ends each word of Chinese input and is easily pressed once too often. After "1 " the
 * field would accept no further digit. */
void NumberBox::keyPressEvent(QKeyEvent *event)
{
    if (event->key() != Qt::Key_Space)
        QLineEdit::keyPressEvent(event);
}

void NumberBox::focusInEvent(QFocusEvent *event)
{
    QLineEdit::focusInEvent(event);
    clickedInto = event->reason() == Qt::MouseFocusReason;
}

void NumberBox::mouseReleaseEvent(QMouseEvent *event)
{
    QLineEdit::mouseReleaseEvent(event);
    if (std::exchange(clickedInto, false) && !hasSelectedText())
        selectAll();
}
