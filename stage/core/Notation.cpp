/*
 * Turns notation text into lines of heads, fields and values, and then writes such values into
 * described C++ objects. Scanner does the first half without knowing the types: at and number are
 * its place in the text, and a bracketed value calls ReadValue again for what it holds.
 * NotationReader does the second half: Read chooses by the form of the target's Description and
 * calls itself for elements, fields and keys. Errors in the notation are thrown with a line
 * number, which is why each value that is read carries its own.
 */
#include "stage/core/Notation.h"

#include "base/Text.h"
#include "stage/system/Files.h"

#include <algorithm>
#include <charconv>

using Form = Description::Form;
using Value = Notation::Value;
using Assignment = Notation::Assignment;

namespace {

/// Goes through the text once, from left to right.
class Scanner {
public:
    Scanner(std::string_view text, const std::string& file) : text(text), file(file) {}

    std::vector<Notation::Line> Read()
    {
        std::vector<Notation::Line> lines;
        while (at < text.size()) {
            const size_t start = at;
            SkipBlanks();
            if (AtLineEnd()) {
                NextLine();
                continue;
            }
            Notation::Line line;
            // Taken before ReadLine, because a bracketed value may run over further lines and move
            // number on.
            line.number = number;
            line.indent = static_cast<int>(at - start);
            ReadLine(line);
            lines.push_back(std::move(line));
            NextLine();
        }
        return lines;
    }

private:
    void ReadLine(Notation::Line& line)
    {
        line.isAdded = Peek() == '+';
        if (line.isAdded) ++at;
        const size_t start = at;
        std::string head = Peek() == '"' ? ReadText() : std::string(ReadWord(" \t\r\n:="));
        if (Peek() == ':') {
            ++at;
            line.isObject = true;
            line.head = std::move(head);
            SkipBlanks();
            if (Peek() == '<') line.base = ReadValue().text;
        } else {
            // An = behind the first word means that the line has no head and the word was a
            // field's name. The scanner goes back to start, so that for x=3 y=4 ReadAssignment
            // meets x again.
            if (Peek() == '=')
                at = start;
            else
                line.head = std::move(head);
            for (SkipBlanks(); !AtLineEnd(); SkipBlanks()) line.fields.push_back(ReadAssignment());
        }
        SkipBlanks();
        if (!AtLineEnd()) Fail("nothing may follow here, but there is '" + std::string(ReadWord("\n")) + "'");
    }

    Assignment ReadAssignment()
    {
        Assignment assignment;
        assignment.name = ReadWord(" \t\r\n=(){}[]<>\"");
        // A word without = is let through with the form None, and ReadField refuses it if it gets
        // there. As a blank ends the name, x =3 gives a lone x and then fails at the =.
        if (!assignment.name.empty() && (Peek() == ' ' || AtLineEnd())) {
            assignment.value = {Value::Form::None, number};
            return assignment;
        }
        if (assignment.name.empty() || Peek() != '=')
            Fail("expected field=value, but there is '" + assignment.name + std::string(ReadWord(" \t\r\n")) + "'");
        ++at;
        assignment.value = ReadValue();
        return assignment;
    }

    Value ReadValue()
    {
        Value value;
        value.line = number;
        switch (Peek()) {
        case '"':
            value.form = Value::Form::Text;
            value.text = ReadText();
            break;
        case '<':
            ++at;
            value.form = Value::Form::Template;
            value.text = ReadWord(">\n");
            Close('>');
            break;
        case '(':
            value.form = Value::Form::Tuple;
            ReadAll(')', [&] { value.elements.push_back(ReadValue()); });
            break;
        case '[':
            value.form = Value::Form::List;
            ReadAll(']', [&] { value.elements.push_back(ReadValue()); });
            break;
        case '{':
            value.form = Value::Form::Record;
            ReadAll('}', [&] { value.fields.push_back(ReadAssignment()); });
            break;
        default:
            value.text = ReadWord(" \t\r\n()[]{}<>\"=");
            if (value.text.empty()) Fail("a value is missing");
        }
        return value;
    }

    template<class F> void ReadAll(char end, F readOne)
    {
        // Remembered for the error: a missing bracket is noticed at the end of the text, perhaps
        // far from the line where it was opened.
        const int start = number;
        ++at;
        for (;;) {
            SkipBlanks();
            // Elements may stand on several lines, with empty lines and remarks between them,
            // since AtLineEnd is true at both.
            while (at < text.size() && AtLineEnd()) {
                NextLine();
                SkipBlanks();
            }
            if (at >= text.size()) throw NotationError(file, start, std::string("'") + end + "' is missing");
            if (Peek() == end) break;
            readOne();
        }
        ++at;
    }

    std::string ReadText()
    {
        std::string read;
        // Past the end Peek gives a zero, which is no quote, so the loop is entered once more and
        // the check inside reports the missing end.
        for (++at; Peek() != '"'; ++at) {
            if (at >= text.size() || Peek() == '\n') Fail("'\"' is missing");
            if (Peek() == '\\' && at + 1 < text.size()) {
                const char letter = text[++at];
                read += letter == 'n' ? '\n' : letter;
            } else
                read += text[at];
        }
        ++at;
        return read;
    }

    std::string_view ReadWord(std::string_view ends)
    {
        const size_t start = at;
        at = std::min(text.size(), text.find_first_of(ends, at));
        return text.substr(start, at - start);
    }

    char Peek() const { return at < text.size() ? text[at] : '\0'; }
    void SkipBlanks()
    {
        while (Peek() == ' ' || Peek() == '\t' || Peek() == '\r') ++at;
    }
    /// Also at a remark: a # with a blank behind it, which no colour has.
    bool AtLineEnd() const
    {
        if (at >= text.size() || text[at] == '\n') return true;
        // A second # counts too: ## opens a remark, while #FF3300 is read as a value. ReadWord
        // does not stop at #, so a remark behind a word needs a blank before it.
        return text[at] == '#' &&
               (at + 1 >= text.size() || std::string_view(" \t\r\n#").find(text[at + 1]) != std::string_view::npos);
    }
    void NextLine()
    {
        at = std::min(text.size(), text.find('\n', at));
        if (at < text.size()) {
            ++at;
            ++number;
        }
    }
    void Close(char end)
    {
        if (Peek() != end) Fail(std::string("'") + end + "' is missing");
        ++at;
    }
    [[noreturn]] void Fail(const std::string& message) const { throw NotationError(file, number, message); }

    std::string_view text;
    const std::string& file;
    size_t at = 0;
    int number = 1;
};

std::vector<std::string_view> NamesOfFields(const Description& record)
{
    std::vector<std::string_view> names;
    for (const FieldDescription& field : record.fields()) names.push_back(field.name);
    return names;
}

template<class T> bool ReadReal(void* into, const std::string& text)
{
    T number{};
    // The end must be reached as well: 12px gives 12 but stops at p, so it is refused. The target
    // is written after these checks, so a refused text leaves it as it was.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    *static_cast<T*>(into) = number;
    return true;
}

template<class T> bool ReadParsed(void* into, const std::string& text)
{
    const std::optional<T> parsed = T::Parse(text);
    if (parsed) *static_cast<T*>(into) = *parsed;
    return parsed.has_value();
}

/// What can be written as one word or text. False when it is no such value.
bool ReadPlain(const Description& type, void* into, const std::string& text)
{
    switch (type.form) {
    case Form::Bool:
        if (text != "yes" && text != "no") return false;
        *static_cast<bool*>(into) = text == "yes";
        return true;
    case Form::Integer: {
        int64_t number = 0;
        // Read at full width first; WriteInteger then decides whether the number fits the type.
        return ReadReal<int64_t>(&number, text) && WriteInteger(type, into, number);
    }
    case Form::Real:
        return type.size == 4 ? ReadReal<float>(into, text) : ReadReal<double>(into, text);
    case Form::Text:
        *static_cast<std::string*>(into) = text;
        return true;
    case Form::Guid:
        return ReadParsed<Guid>(into, text);
    case Form::DateTime:
        return ReadParsed<DateTime>(into, text);
    case Form::TimeSpan:
        return ReadParsed<TimeSpan>(into, text);
    case Form::Other:
        return type.read && type.read(into, text);
    default:
        return false;
    }
}

const char* WhatItIs(Form form)
{
    switch (form) {
    case Form::Bool:
        return "yes or no";
    case Form::Integer:
        return "a whole number that fits";
    case Form::Real:
        return "a number";
    case Form::List:
        return "a list: [a b]";
    case Form::Map:
        return "{key=value}";
    default:
        return "another kind of value";
    }
}

} // namespace

std::vector<Notation::Line> Notation::Read(std::string_view text, const std::string& name) { return Scanner(text, name).Read(); }

std::string Value::ToString() const
{
    // The form's number is the index, so the order here must follow that of Value::Form. Those
    // without brackets give the bare text.
    static constexpr std::string_view BRACKETS[] = {"", "\"\"", "()", "[]", "{}", "<>", ""};
    const std::string_view brackets = BRACKETS[static_cast<size_t>(form)];
    if (brackets.empty()) return text;
    // What is inside stays folded: [1 2] becomes […], while an empty list gives [].
    return brackets[0] + (elements.empty() && fields.empty() ? text : "…") + brackets[1];
}

void NotationReader::FailName(int line, const std::string& message, std::string_view word,
                              const std::vector<std::string_view>& known) const
{
    // A near name is offered by itself. Otherwise the known names are listed, but with 17 or more
    // of them the message ends without a list.
    const std::string_view nearest = FindNearest(word, known);
    if (!nearest.empty()) Fail(line, message + "; did you mean '" + std::string(nearest) + "'?");
    constexpr size_t MOST_LISTED = 16;
    std::string choices;
    if (known.size() <= MOST_LISTED)
        for (const std::string_view name : known) choices += (choices.empty() ? "; there are: " : ", ") + std::string(name);
    Fail(line, message + choices);
}

void NotationReader::ReadField(const Description& record, void* into, const Assignment& assignment) const
{
    if (assignment.value.form == Value::Form::None)
        Fail(assignment.value.line, "expected field=value, but there is '" + assignment.name + "'");
    const auto fields = record.fields();
    const auto field = std::find_if(fields.begin(), fields.end(), [&](const auto& f) { return f.name == assignment.name; });
    if (field == fields.end())
        FailName(assignment.value.line, std::string(record.name) + " has no field '" + assignment.name + "'", assignment.name,
                 NamesOfFields(record));
    Read(field->type(), field->In(into), assignment.value);
}

/// The declared names first, then those that the rules have added.
int64_t NotationReader::FindEntry(const Description& enumeration, const Value& value) const
{
    // A declared name wins over an added one of the same spelling. Both kinds are gathered in
    // names, so that FailName can suggest from either.
    if (const auto* const entry = enumeration.names().Find(value.text)) return entry->value;
    const std::vector<EnumNames::Entry> added = enumeration.registry().AddedEntries();
    std::vector<std::string_view> names;
    for (const auto& known : enumeration.names().Entries()) names.push_back(known.name);
    for (const auto& known : added) {
        if (known.name == value.text) return known.value;
        names.push_back(known.name);
    }
    FailName(value.line, "there is no '" + value.text + "' here", value.text, names);
}

void NotationReader::Read(const Description& type, void* into, const Value& value) const
{
    const auto fail = [&] { Fail(value.line, "expected " + std::string(WhatItIs(type.form)) + ", not " + value.ToString()); };
    switch (type.form) {
    case Form::Optional:
        // Cleared first, so that none leaves it empty; otherwise add makes the element and gives
        // the place to read into. The bare word counts, not "none" in quotes, which an optional
        // text can therefore hold.
        type.clear(into);
        if (value.form != Value::Form::Word || value.text != "none") Read(type.element(), type.add(into, nullptr), value);
        return;
    case Form::List:
        if (value.form != Value::Form::List) fail();
        type.clear(into);
        for (const Value& element : value.elements) Read(type.element(), type.add(into, nullptr), element);
        return;
    case Form::Map:
        if (value.form != Value::Form::Record) fail();
        type.clear(into);
        for (const Assignment& entry : value.fields) ReadEntry(type, into, entry);
        return;
    case Form::Record:
        return ReadRecord(type, into, value);
    case Form::Enumeration:
        if (!type.names) fail();
        WriteInteger(type, into, FindEntry(type, value));
        return;
    case Form::Other:
        if (type.point) return ReadReference(type, into, value);
        break;
    default:
        break;
    }
    if (!value.elements.empty() || !value.fields.empty()) fail();
    // A type's own read may need a file. Its FileError is turned into an error that names the line
    // of this value.
    try {
        if (ReadPlain(type, into, value.text)) return;
    } catch (const FileError&) {
        Fail(value.line, "there is no template " + value.ToString());
    }
    if (type.choices)
        FailName(value.line, "there is no " + std::string(type.name) + " '" + value.text + "'", value.text, type.choices());
    fail();
}

void NotationReader::ReadRecord(const Description& record, void* into, const Value& value) const
{
    if (value.form == Value::Form::Record) {
        // Fields that are not named here keep what they had.
        for (const Assignment& field : value.fields) ReadField(record, into, field);
        return;
    }
    const auto fields = record.fields();
    // These two may be given with fewer numbers, which then go round: Edges from 8 has 8 on all
    // four sides, and from (8 4) it has left 8, bottom 4, right 8, top 4. Three for Edges fail, as
    // 4 % 3 is 1.
    const bool repeats = record.name == "Vec2" || record.name == "Edges";
    if (value.form != Value::Form::Tuple && !(repeats && value.form == Value::Form::Word))
        Fail(value.line, "expected (a b) or {field=value}, not " + value.ToString());
    const std::span<const Value> given = value.form == Value::Form::Tuple ? std::span(value.elements) : std::span(&value, 1);
    if (given.size() != fields.size() && !(repeats && !given.empty() && fields.size() % given.size() == 0))
        Fail(value.line,
             std::string(record.name) + " has " + std::to_string(fields.size()) + " fields, not " + std::to_string(given.size()));
    for (size_t i = 0; i < fields.size(); ++i) Read(fields[i].type(), fields[i].In(into), given[i % given.size()]);
}

void NotationReader::ReadEntry(const Description& map, void* into, const Assignment& entry) const
{
    // The name before the = is made into a value of its own, so the key goes through Read like
    // other values and the key of an enumeration is found by its name.
    Value key;
    key.line = entry.value.line;
    key.text = entry.name;
    std::string text;
    int64_t number = 0; // wide enough for every other kind of key
    // The key is read into a local of the right kind, and add takes it from there. As number
    // starts at 0, bytes that a narrower key does not write are 0.
    void* const place = map.key().form == Form::Text ? static_cast<void*>(&text) : &number;
    Read(map.key(), place, key);
    Read(map.element(), map.add(into, place), entry.value);
}

// Read comes here before it tries any plain reading, and this function refuses whatever the value
// is.
void NotationReader::ReadReference(const Description&, void*, const Value& value) const
{
    Fail(value.line, "only components can point to something");
}
