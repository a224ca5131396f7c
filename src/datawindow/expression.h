#pragma once
#include "runtime/value.h"
#include <functional>
#include <memory>
#include <stdexcept>

class DataStore;
struct Definition;

struct DataType {
    enum Kind { Text, Number, Date, DateTime };
    Kind kind = Text;
    int size = 0; // of a text: maximum number of characters, 0: any; of a number: decimal places, -1: any
    friend bool operator==(const DataType &, const DataType &) = default;
};

class ExpressionError : public std::runtime_error
{
public:
    explicit ExpressionError(const QString &text) : std::runtime_error(text.toStdString()) {}
};

/**
 * A formula that is evaluated for a row: a filter, a computed field or a property of the layout. It is compiled once,
 * for the columns of a dataobject. Conditions give the numbers 1 and 0; an operation on a null value gives null.
 */
class Expression
{
public:
    Expression() = default;
    Expression(const QString &text, const Definition &definition); // throws ExpressionError

    Value evaluate(const DataStore &store, int row) const { return node->at(store, row); }
    const Value &evaluate(const DataStore &store, int row, Value &room) const { return node->value(store, row, room); }
    bool holds(const DataStore &store, int row) const { return !evaluate(store, row).number().value_or(0).isZero(); }
    DataType::Kind type() const { return node->type; }
    explicit operator bool() const { return bool(node); }

    struct Node {
        DataType::Kind type = DataType::Text;
        /** Returns a reference to a stored or constant value. A computed value is put into `room`, and the reference is
         * to that. Comparisons can thus do without copies of texts. */
        std::function<const Value &(const DataStore &, int row, Value &room)> value;

        Value at(const DataStore &store, int row) const
        {
            Value room;
            return value(store, row, room);
        }
    };

private:
    std::shared_ptr<const Node> node;
};

/** Returns the text as a constant for an expression: in quotes, and with its own quotes escaped. */
QString quoted(const QString &text);

/** A function over all rows of a group, such as "sum(xsje for group 1)". */
struct Aggregate {
    enum Function { Sum, Avg, Count, Min, Max };
    Function function;
    Expression::Node of;
    int level; // of the group; 0: all rows

    Value over(const DataStore &store, int from, int end) const;
};
