#pragma once

#include "base/Description.h"

#include <stdexcept>

/// The way in which templates and data files write values, and a field=value for everything that has a list of fields:
///
///     12  yes  Name  "two words"  #FF3300CC       numbers, yes or no, names, texts, colours
///     (0 0.5)                                     the fields of a record in their order
///     12  (28 16)                                 for Vec2 and Edges: all alike; for Edges: at the sides, and above and below
///     {price=5 name="Ring"}                       the same by name; also a map
///     [a b c]                                     a list
///     <lists/Row>                                 another template
///
/// A # that is followed by a blank begins a remark. A value may go on over several lines as long as a bracket is open.
struct Notation {
    struct Value;
    struct Assignment;
    struct Line;

    /// Reads a text; the name stands in the messages of its errors.
    static std::vector<Line> Read(std::string_view text, const std::string& name);
};

/// Something in a text file is wrong. The message names the file, the line, and what was probably meant.
class NotationError : public std::runtime_error {
public:
    NotationError(const std::string& file, int line, const std::string& message)
        : std::runtime_error(file + ':' + std::to_string(line) + ": " + message)
    {}
};

struct Notation::Value {
    enum class Form : uint8_t { Word, Text, Tuple, List, Record, Template, None };

    Form form = Form::Word;
    int line = 0;
    std::string text;               // of a word, a text and a template
    std::vector<Value> elements;    // of a tuple and a list
    std::vector<Assignment> fields; // of a record

    std::string ToString() const;
};

/// A name that stands alone is a short form: its value has the form None.
struct Notation::Assignment {
    std::string name;
    Value value;
};

/// Name:, +Name:, Name: <template>, Class field=value …, or only field=value …
struct Notation::Line {
    int number = 0;
    int indent = 0;
    bool isObject = false;
    bool isAdded = false; // it began with +
    std::string head;     // the name or the class; empty when there are only fields
    std::string base;     // the template that an object starts from
    std::vector<Assignment> fields;
};

/// Puts values into whatever has a description.
class NotationReader {
public:
    explicit NotationReader(std::string file) : file(std::move(file)) {}
    virtual ~NotationReader() = default;

    void Read(const Description& type, void* into, const Notation::Value& value) const;
    void ReadField(const Description& record, void* into, const Notation::Assignment& field) const;
    [[noreturn]] void Fail(int line, const std::string& message) const { throw NotationError(file, line, message); }
    /// A word that is none of the known ones.
    [[noreturn]] void FailName(int line, const std::string& message, std::string_view word,
                               const std::vector<std::string_view>& known) const;

protected:
    /// A reference; only templates know what it can point to.
    virtual void ReadReference(const Description& type, void*, const Notation::Value& value) const;

private:
    int64_t FindEntry(const Description& enumeration, const Notation::Value& value) const;
    void ReadRecord(const Description& record, void* into, const Notation::Value& value) const;
    void ReadEntry(const Description& map, void* into, const Notation::Assignment& entry) const;

    std::string file;
};
