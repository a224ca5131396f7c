#include "datawindow/expression.h"
#include "datawindow/datastore.h"
#include "datawindow/format.h"
#include "runtime/clock.h"
#include <QRegularExpression>
#include <array>
#include <span>

using namespace Qt::StringLiterals;

namespace
{
using Node = Expression::Node;

struct Arguments {
    const Value *const *values;
    const Value &operator[](size_t i) const { return *values[i]; }
};

template <class Work> Node computed(DataType::Kind type, Work work)
{
    return {type, [work = std::move(work)](const DataStore &store, int row, Value &room) -> const Value & {
                return room = work(store, row);
            }};
}

/** True if two characters match in "like". As in the database, only the letters A to Z match in either case. */
bool isSame(QChar a, QChar b)
{
    const auto folded = [](char16_t c) { return c >= u'A' && c <= u'Z' ? char16_t(c + 32) : c; };
    return folded(a.unicode()) == folded(b.unicode());
}

/** "%" stands for any text, "_" for any character. */
bool isLike(QStringView text, QStringView pattern)
{
    qsizetype t = 0, p = 0, star = -1, resume = 0;
    while (t < text.size()) {
        if (p < pattern.size() && pattern[p] == u'%') {
            star = p++;
            resume = t;
        } else if (p < pattern.size() && (pattern[p] == u'_' || isSame(pattern[p], text[t]))) {
            ++p;
            ++t;
        } else if (star >= 0) {
            p = star + 1;
            t = ++resume;
        } else {
            return false;
        }
    }
    return pattern.sliced(p).count(u'%') == pattern.size() - p;
}

Decimal numberIn(const Value &value) { return value.number().value_or(0); }
int countIn(const Value &value) { return int(numberIn(value).toInteger()); }

/** An operator or function. If one of its arguments is null, the result is null, and work() isn't called. */
struct Operation {
    QStringView name;
    std::string_view takes; // one letter for each argument; n: a number, t: a text, *: anything
    DataType::Kind gives;
    Value (*work)(Arguments);
};
constexpr auto Text = DataType::Text, Number = DataType::Number;

const Operation comparisons[] = {
    {u"=", "**", Number, [](Arguments a) { return Value(a[0] == a[1]); }},
    {u"<>", "**", Number, [](Arguments a) { return Value(!(a[0] == a[1])); }},
    {u"<", "**", Number, [](Arguments a) { return Value(a[0] < a[1]); }},
    {u">", "**", Number, [](Arguments a) { return Value(a[1] < a[0]); }},
    {u"<=", "**", Number, [](Arguments a) { return Value(!(a[1] < a[0])); }},
    {u">=", "**", Number, [](Arguments a) { return Value(!(a[0] < a[1])); }},
    {u"like", "tt", Number, [](Arguments a) { return Value(isLike(a[0].view(), a[1].view())); }},
};
const Operation sums[] = {
    {u"+", "nn", Number, [](Arguments a) { return Value(numberIn(a[0]) + numberIn(a[1])); }},
    {u"+", "tt", Text, [](Arguments a) { return Value(QString(a[0].text() + a[1].text())); }},
    {u"-", "nn", Number, [](Arguments a) { return Value(numberIn(a[0]) - numberIn(a[1])); }},
};
const Operation products[] = {
    {u"*", "nn", Number, [](Arguments a) { return Value(numberIn(a[0]) * numberIn(a[1])); }},
    {u"/", "nn", Number,
     [](Arguments a) { return numberIn(a[1]).isZero() ? Value() : Value(numberIn(a[0]) / numberIn(a[1])); }},
};
const Operation signs[] = {
    {u"-", "n", Number, [](Arguments a) { return Value(-numberIn(a[0])); }},
};
const Operation negations[] = {
    {u"not", "n", Number, [](Arguments a) { return Value(numberIn(a[0]).isZero()); }},
};
const Operation functions[] = {
    {u"abs", "n", Number, [](Arguments a) { return Value(numberIn(a[0]).abs()); }},
    {u"round", "nn", Number, [](Arguments a) { return Value(numberIn(a[0]).rounded(countIn(a[1]))); }},
    {u"len", "t", Number, [](Arguments a) { return Value(int(a[0].view().size())); }},
    {u"mod", "nn", Number,
     [](Arguments a) {
         const Decimal of = numberIn(a[0]), by = numberIn(a[1]);
         return by.isZero() ? Value() : Value(of - by * (of / by).toInteger());
     }},
    {u"pos", "tt", Number, [](Arguments a) { return Value(int(a[0].view().indexOf(a[1].view())) + 1); }},
    {u"left", "tn", Text, [](Arguments a) { return Value(a[0].text().left(countIn(a[1]))); }},
    {u"right", "tn", Text, [](Arguments a) { return Value(a[0].text().right(countIn(a[1]))); }},
    {u"mid", "tn", Text, [](Arguments a) { return Value(a[0].text().mid(countIn(a[1]) - 1)); }},
    {u"mid", "tnn", Text, [](Arguments a) { return Value(a[0].text().mid(countIn(a[1]) - 1, countIn(a[2]))); }},
    {u"trim", "t", Text, [](Arguments a) { return Value(a[0].text().trimmed()); }},
    {u"upper", "t", Text, [](Arguments a) { return Value(a[0].text().toUpper()); }},
    {u"lower", "t", Text, [](Arguments a) { return Value(a[0].text().toLower()); }},
    {u"string", "*", Text, [](Arguments a) { return Value(formatted(a[0])); }},
    {u"string", "*t", Text, [](Arguments a) { return Value(formatted(a[0], a[1].view())); }},
    {u"today", "", DataType::Date, [](Arguments) { return Value(today()); }},
};

bool fits(char wanted, DataType::Kind kind)
{
    return wanted == '*' || (wanted == 't' && kind == Text) || (wanted == 'n' && kind == Number);
}

/** Compiles the text of an expression by recursive descent, with a function for each level of precedence. */
class Compiler
{
public:
    Compiler(const QString &text, const Definition &definition) : source(text), definition(definition)
    {
        static const QRegularExpression word(
            uR"('(?:~.|[^'~])*'|"(?:~.|[^"~])*"|\d+(?:\.\d+)?|\w+|<>|<=|>=|[-+*/=<>(),]|\S)"_s,
            QRegularExpression::UseUnicodePropertiesOption);
        for (const auto &match : word.globalMatch(source))
            words.push_back(match.capturedView());
    }
    Node compile()
    {
        Node whole = either();
        if (next != words.size())
            fail(u"'%1' was not expected"_s.arg(words[next]));
        return whole;
    }

private:
    [[noreturn]] void fail(const QString &reason) const { throw ExpressionError(u"%1, in: %2"_s.arg(reason, source)); }
    bool take(QStringView word)
    {
        const bool found = next < words.size() && words[next].compare(word, Qt::CaseInsensitive) == 0;
        next += found;
        return found;
    }
    void expect(QStringView word)
    {
        if (!take(word))
            fail(u"'%1' is missing"_s.arg(word));
    }

    Node either()
    {
        Node left = both();
        while (take(u"or"))
            left = joined(left, both(), true);
        return left;
    }
    Node both()
    {
        Node left = negation();
        while (take(u"and"))
            left = joined(left, negation(), false);
        return left;
    }
    /** Joins two conditions: with "or" if decides is true, with "and" if it is false. The right one is evaluated only
     * if the left one doesn't decide the result. */
    Node joined(const Node &left, const Node &right, bool decides)
    {
        if (left.type != Number || right.type != Number)
            fail(u"'and' and 'or' join conditions"_s);
        return computed(Number, [=](auto &store, int row) {
            const Value first = left.at(store, row);
            if (!first.isNull() && numberIn(first).isZero() != decides)
                return Value(decides);
            const Value second = right.at(store, row);
            if (!second.isNull() && numberIn(second).isZero() != decides)
                return Value(decides);
            return first.isNull() || second.isNull() ? Value() : Value(!decides);
        });
    }
    Node negation() { return take(u"not") ? apply(negations, u"not", {negation()}) : comparison(); }
    Node comparison()
    {
        Node left = sum();
        for (const Operation &operation : comparisons)
            if (take(operation.name)) {
                Node right = sum();
                if (left.type != right.type && (left.type <= Number || right.type <= Number))
                    fail(u"a text, a number and a date can't be compared"_s);
                return apply(comparisons, operation.name, {std::move(left), std::move(right)});
            }
        return left;
    }
    Node sum() { return chain(sums, &Compiler::product); }
    Node product() { return chain(products, &Compiler::sign); }
    Node chain(std::span<const Operation> operations, Node (Compiler::*part)())
    {
        Node left = (this->*part)();
        for (;;) {
            const auto found =
                std::ranges::find_if(operations, [this](auto &operation) { return take(operation.name); });
            if (found == operations.end())
                return left;
            left = apply(operations, found->name, {std::move(left), (this->*part)()});
        }
    }
    Node sign() { return take(u"-") ? apply(signs, u"-", {sign()}) : term(); }

    Node term()
    {
        if (next == words.size())
            fail(u"something is missing at the end"_s);
        const QStringView word = words[next++];
        if (word == u'(') {
            Node inner = either();
            expect(u")");
            return inner;
        }
        if ((word.front() == u'\'' || word.front() == u'"') && word.size() > 1)
            return constant(Text, unquoted(word));
        if (word.front().isDigit())
            return constant(Number, Decimal::parse(word));
        if (!word.front().isLetter() && word.front() != u'_')
            fail(u"'%1' was not expected"_s.arg(word));
        return take(u"(") ? call(word.toString().toLower()) : named(word);
    }
    static Node constant(DataType::Kind type, const Value &value)
    {
        return {type, [value](auto &, int, Value &) -> const Value & { return value; }};
    }
    static QString unquoted(QStringView word)
    {
        QString text = u""_s; // a null QString would become a null Value
        for (qsizetype i = 1; i < word.size() - 1; ++i) {
            i += word[i] == u'~';
            text += word[i];
        }
        return text;
    }

    int columnNamed(QStringView name) const
    {
        const auto same = [name](const Column &column) { return column.name.compare(name, Qt::CaseInsensitive) == 0; };
        const auto found = std::ranges::find_if(definition.columns, same);
        return found == definition.columns.end() ? -1 : int(found - definition.columns.begin());
    }

    static Node of(const Expression &other)
    {
        return computed(other.type(), [other](auto &store, int row) { return other.evaluate(store, row); });
    }

    Node named(QStringView name)
    {
        const int column = columnNamed(name);
        if (column >= 0 && !definition.columns[size_t(column)].expression)
            return {definition.columns[size_t(column)].type.kind,
                    [column](auto &store, int row, Value &) -> const Value & { return store.stored(row, column); }};
        if (column >= 0)
            return of(definition.columns[size_t(column)].expression);
        for (const Item &item : definition.items)
            if (item.type == Item::Compute && item.name.compare(name, Qt::CaseInsensitive) == 0)
                return of(item.expression);
        fail(u"there is no column '%1'"_s.arg(name));
    }

    Node call(const QString &name)
    {
        static const std::pair<QStringView, Aggregate::Function> aggregates[] = {{u"sum", Aggregate::Sum},
                                                                                 {u"avg", Aggregate::Avg},
                                                                                 {u"count", Aggregate::Count},
                                                                                 {u"min", Aggregate::Min},
                                                                                 {u"max", Aggregate::Max}};
        for (const auto &[word, function] : aggregates)
            if (word == name)
                return aggregate(function);

        if (name == "lookupdisplay"_L1 && next < words.size()) {
            const int column = columnNamed(words[next++]);
            expect(u")");
            if (column < 0)
                fail(u"'lookupdisplay' takes a column"_s);
            return computed(Text, [column](auto &store, int row) { return Value(store.lookUpDisplay(row, column)); });
        }
        std::vector<Node> arguments;
        if (!take(u")")) {
            do
                arguments.push_back(either());
            while (take(u","));
            expect(u")");
        }
        if (name == "if"_L1 && arguments.size() == 3) {
            if (arguments[0].type != Number || arguments[1].type != arguments[2].type)
                fail(u"'if' takes a condition and two values of one kind"_s);
            return computed(arguments[1].type, [arguments](auto &store, int row) {
                const bool holds = !numberIn(arguments[0].at(store, row)).isZero();
                return arguments[holds ? 1 : 2].at(store, row);
            });
        }
        if (name == "isnull"_L1 && arguments.size() == 1)
            return computed(Number,
                            [of = arguments[0]](auto &store, int row) { return Value(of.at(store, row).isNull()); });
        static const std::pair<QStringView, Value (*)(const DataStore &, int)> places[] = {
            {u"getrow", [](auto &, int row) { return Value(row + 1); }},
            {u"rowcount", [](auto &store, int) { return Value(store.rowCount()); }},
            {u"page", [](auto &store, int) { return Value(store.page()); }},
            {u"pagecount", [](auto &store, int) { return Value(store.pageCount()); }}};
        for (const auto &[word, number] : places)
            if (word == name && arguments.empty())
                return computed(Number, number);
        return apply(functions, name, arguments);
    }

    Node aggregate(Aggregate::Function function)
    {
        Node of = either();
        int level = 0;
        if (take(u"for") && !take(u"all")) {
            expect(u"group");
            level = next < words.size() ? words[next++].toInt() : 0;
            if (level < 1 || level > int(definition.groups.size()))
                fail(u"there is no such group"_s);
        }
        expect(u")");
        if ((function == Aggregate::Sum || function == Aggregate::Avg) && of.type != Number)
            fail(u"only numbers have a sum"_s);
        const DataType::Kind type = function == Aggregate::Count ? Number : of.type;
        const auto what = std::make_shared<const Aggregate>(function, std::move(of), level);
        return computed(type, [what](auto &store, int row) { return store.aggregate(what, row); });
    }

    /** Returns the call of the operation that has this name and takes arguments of these types. */
    Node apply(std::span<const Operation> operations, QStringView name, const std::vector<Node> &arguments)
    {
        for (const Operation &operation : operations) {
            const auto matches = [](char wanted, const Node &node) { return fits(wanted, node.type); };
            if (operation.name == name && std::ranges::equal(operation.takes, arguments, matches))
                return computed(operation.gives, [work = operation.work, arguments](auto &store, int row) {
                    std::array<Value, 3> rooms;
                    std::array<const Value *, 3> values;
                    for (size_t i = 0; i < arguments.size(); ++i) {
                        values[i] = &arguments[i].value(store, row, rooms[i]);
                        if (values[i]->isNull())
                            return Value();
                    }
                    return work({values.data()});
                });
        }
        fail(u"'%1' can't be used like this"_s.arg(name));
    }

    const QString source;
    const Definition &definition;
    std::vector<QStringView> words;
    size_t next = 0;
};
} // namespace

QString quoted(const QString &text)
{
    return u'\'' + QString(text).replace(u'~', "~~"_L1).replace(u'\'', "~'"_L1) + u'\'';
}

Expression::Expression(const QString &text, const Definition &definition)
    : node(std::make_shared<const Node>(Compiler(text, definition).compile()))
{
}

Value Aggregate::over(const DataStore &store, int from, int end) const
{
    Value extreme, room;
    Decimal sum;
    int count = 0;
    for (int row = from; row < end; ++row) {
        const Value &value = of.value(store, row, room);
        if (value.isNull())
            continue;
        ++count;
        if (function == Sum || function == Avg)
            sum += numberIn(value);
        else if (function != Count && (count == 1 || (function == Min ? value < extreme : extreme < value)))
            extreme = value;
    }
    switch (function) {
    case Count:
        return count;
    case Sum:
        return sum;
    case Avg:
        return count ? Value(sum / count) : Value();
    default:
        return extreme;
    }
}
