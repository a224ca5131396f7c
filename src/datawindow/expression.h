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
    int size = 0; // of a text: the most characters, 0 for any; of a number: the digits behind the point, -1 for any
    friend bool operator==(const DataType &, const DataType &) = default;
};

class ExpressionError : public std::runtime_error
{
public:
    explicit ExpressionError(const QString &text) : std::runtime_error(text.toStdString()) {}
};

/**
 * What a filter, a computed field or a property works out for a row. It is compiled once, with the types of the
 * dataobject's columns. Yes and no are the numbers 1 and 0; what is made of nothing is nothing.
 */
class Expression
{
public:
    Expression() = default;
    Expression(const QString &text, const Definition &definition); // throws ExpressionError

    Value at(const DataStore &store, int row) const { return node->at(store, row); }
    const Value &at(const DataStore &store, int row, Value &room) const { return node->value(store, row, room); }
    bool holds(const DataStore &store, int row) const { return !at(store, row).number().value_or(0).isZero(); }
    DataType::Kind type() const { return node->type; }
    explicit operator bool() const { return bool(node); }

    struct Node {
        DataType::Kind type = DataType::Text;
        /** Answers with a value that stands in the store, or puts one into `room`: comparing copies no text. */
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

/** The text as a constant of an expression, whatever it holds. */
QString quoted(const QString &text);

/** "sum(xsje for group 1)": one value for all rows of a group. */
struct Aggregate {
    enum Function { Sum, Avg, Count, Min, Max };
    Function function;
    Expression::Node of;
    int level; // of the group; 0: all rows

    Value over(const DataStore &store, int from, int end) const;
};
