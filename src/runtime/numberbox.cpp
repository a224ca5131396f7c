#include "runtime/numberbox.h"
#include "runtime/fields.h"
#include <QFocusEvent>
#include <QRegularExpression>
#include <QValidator>

using namespace Qt::StringLiterals;

static QString inPlainDigits(const QString &text)
{
    return text.normalized(QString::NormalizationForm_KC).replace(u'。', u'.').trimmed();
}

std::optional<Decimal> typedNumber(const QString &text)
{
    static const QRegularExpression form(u"^[-+]?(\\d*|\\d{1,3}(,\\d{3})+)(\\.\\d*)?$"_s);
    const QString plain = inPlainDigits(text);
    const auto number = form.match(plain).hasMatch() ? Decimal::parse(QString(plain).remove(u',')) : std::nullopt;
    return number && number->abs() < qint64(1'000'000'000'000) ? number : std::nullopt;
}

namespace
{
/** Keeps out what no number has in it. */
class NumberValidator : public QValidator
{
public:
    using QValidator::QValidator;
    State validate(QString &text, int &) const override
    {
        static const QRegularExpression parts(u"^[-+]?[\\d,.]*$"_s);
        const QString plain = inPlainDigits(text);
        return plain.isEmpty() || typedNumber(plain) ? Acceptable
               : parts.match(plain).hasMatch()       ? Intermediate
                                                     : Invalid;
    }
};
} // namespace

NumberBox::NumberBox(QWidget *parent) : QLineEdit(parent)
{
    setAlignment(Qt::AlignRight);
    setMaxLength(100);
    setValidator(new NumberValidator(this));
    connect(this, &QLineEdit::textChanged, this, [this] {
        QPalette colors;
        if (!hasAcceptableInput())
            colors.setColor(QPalette::Text, Qt::red);
        setPalette(colors);
    });
}

Decimal NumberBox::value()
{
    requireSense(*this);
    return typedNumber(text()).value_or(0);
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
