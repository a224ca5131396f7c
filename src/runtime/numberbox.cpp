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
    setSense(*this, [](const QString &text) {
        // A key that no number has does nothing. Nor does a space: every Chinese word ends with one, or one too many.
        static const QRegularExpression parts(u"^[-+\\d,.][\\d,.]*$"_s);
        return text.isEmpty() || typedNumber(text)           ? QValidator::Acceptable
               : parts.match(inPlainDigits(text)).hasMatch() ? QValidator::Intermediate
                                                             : QValidator::Invalid;
    });
}

Decimal NumberBox::value()
{
    requireSense(*this);
    return typedNumber(text()).value_or(0);
}

/** No input method: a word would take the place of the number, and vanish. */
QVariant NumberBox::inputMethodQuery(Qt::InputMethodQuery query) const
{
    return query == Qt::ImEnabled ? false : QLineEdit::inputMethodQuery(query);
}

/** The space bar does nothing: behind "1 " no further digit would be accepted. */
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
