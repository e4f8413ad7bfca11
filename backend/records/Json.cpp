/*
 * Turns values into JSON and back by walking their Description, so that no record needs code of
 * its own. Writer builds an ordered tree from a value, and Reader fills an existing value from a
 * tree of either kind. Text passes through Receive first, which checks the depth and then parses.
 * ParsedJson keeps such a tree and hands it, or a part of it, to the same Reader later. A Place
 * travels down with the recursion, so that a misfit becomes a JsonError that names the record and
 * member. A read that fails midway leaves in the value what was already filled in.
 */
#include "backend/records/Json.h"

#include "backend/records/Marks.h"
#include "backend/records/ParsedJson.h"
#include "base/Base64.h"
#include "base/Text.h"

#include <nlohmann/json.hpp>

#include <charconv>
#include <cmath>

using Json = nlohmann::ordered_json;
using Form = Description::Form;

namespace {

/// The member that is being worked on, for the error's text.
struct Place {
    std::string_view record, member;

    // Gives "Record.member: what", "Record: what" while no member is being worked on, and the bare
    // reason when both names are empty, as for a ParsedJson made from text.
    [[noreturn]] void Fail(std::string_view what) const
    {
        std::string text(record);
        if (!member.empty()) text += '.' + std::string(member);
        throw JsonError(text + (text.empty() ? "" : ": ") + std::string(what));
    }
};

// Neither cast is checked. The caller must have picked T by the form, and by the size where a form
// has several.
template<class T> T* As(void* value) { return static_cast<T*>(value); }
template<class T> const T& As(const void* value) { return *static_cast<const T*>(value); }

class Writer {
public:
    explicit Writer(JsonNames names) : names(names) {}

    // Elements of optionals, lists and maps get the place of the field that holds them; only
    // WriteRecord sets a new one.
    Json Write(const Description& type, const void* value, Place place) const
    {
        switch (type.form) {
        case Form::Bool:
            return As<bool>(value);
        case Form::Integer:
        case Form::Enumeration:
            // Taken as uint64_t, a value above INT64_MAX stays positive in the text.
            if (type.size == 8 && !type.isSigned) return As<uint64_t>(value);
            return ReadInteger(type, value);
        case Form::Real:
            return WriteReal(type.size == 4 ? Widen(As<float>(value)) : As<double>(value), place);
        case Form::Text:
            // The library's dump would throw an exception of its own for such bytes, without a
            // place. Checked here, it is a JsonError that names the member.
            if (!IsUtf8(As<std::string>(value))) place.Fail("the text is not UTF-8");
            return As<std::string>(value);
        case Form::Bytes:
            return ToBase64(As<std::vector<uint8_t>>(value));
        case Form::Guid:
            return As<Guid>(value).ToString();
        case Form::DateTime:
            return As<DateTime>(value).ToString();
        case Form::TimeSpan:
            return As<TimeSpan>(value).ToString();
        case Form::Optional:
            // An absent value becomes null, which WriteRecord then tests against the field's
            // marks.
            return type.count(value) ? Write(type.element(), type.at(value, 0), place) : Json();
        case Form::List: {
            // Begun as an array, so that an empty list is written as [] and not as null.
            Json list = Json::array();
            for (size_t i = 0; i < type.count(value); ++i) list.push_back(Write(type.element(), type.at(value, i), place));
            return list;
        }
        case Form::Map: {
            // It must be an object before the first push: only then does a pair of text and value
            // become a member. An empty map is written as {}.
            Json map = Json::object();
            for (size_t i = 0; i < type.count(value); ++i)
                map.push_back(
                    {WriteKey(type.key(), type.keyAt(value, i), place), Write(type.element(), type.at(value, i), place)});
            return map;
        }
        case Form::Record:
            return WriteRecord(type, value);
        case Form::Other:
            break;
        }
        place.Fail("this type has no JSON");
    }

private:
    Json WriteRecord(const Description& type, const void* record) const
    {
        Json object = Json::object();
        for (const FieldDescription& field : type.fields()) {
            const Place place{type.name, field.name};
            Json value = Write(field.type(), field.In(record), place);
            // Required is tested before OmittedWhenAbsent, so a field with both marks fails
            // instead of vanishing. With neither mark the null is written.
            if (value.is_null() && field.Get<Required>()) place.Fail("a value is required");
            if (value.is_null() && field.Get<OmittedWhenAbsent>()) continue;
            // Only the names of fields change their form. The keys of a map are data and go out as
            // they are.
            object.push_back(
                {names == JsonNames::CamelCase ? ToCamelCase(field.name) : std::string(field.name), std::move(value)});
        }
        return object;
    }
    static std::string WriteKey(const Description& type, const void* key, Place place)
    {
        if (type.form == Form::Text) return As<std::string>(key);
        // Object names must be texts in JSON, so the key 3 becomes "3". AddKey turns it back.
        if (type.form == Form::Integer || type.form == Form::Enumeration) return std::to_string(ReadInteger(type, key));
        place.Fail("a map's keys are texts or numbers");
    }
    static Json WriteReal(double value, Place place)
    {
        // JSON has no infinity or NaN, and the library would silently write null.
        if (!std::isfinite(value)) place.Fail("the number is not finite");
        return value;
    }
    /// The double that is written with as few digits as the float.
    static double Widen(float value)
    {
        // Plain widening turns 0.1f into 0.10000000149011612. Its shortest digits are "0.1", and
        // reading those as a double gives 0.1. They fit well within 32 characters.
        char digits[32];
        const auto end = std::to_chars(digits, digits + sizeof digits, value).ptr;
        double wide = value;
        std::from_chars(digits, end, wide);
        return wide;
    }

    JsonNames names;
};

/// The members of an object that has been read, as they came. The usual ones look for an equal name before each new one, and a
/// long text from outside could keep them busy for hours.
template<class Name, class Value, class, class Allocator> struct Members
    : nlohmann::ordered_map<Name, Value, std::equal_to<>, Allocator> {
    // Appends without looking, so equal names stay side by side and Find must choose among them.
    // It is no lookup: using it on a finished object adds a member.
    Value& operator[](const Name& name) { return this->emplace_back(name, Value()).second; }
};
using ReceivedJson = nlohmann::basic_json<Members>;

template<class Json> class Reader {
public:
    // Writes straight into the value. What the JSON does not mention inside a record stays as it
    // was.
    static void Read(const Description& type, void* value, const Json& json, Place place)
    {
        switch (type.form) {
        case Form::Bool:
            // Nothing is converted: 1 and "true" are refused.
            if (!json.is_boolean()) place.Fail("a truth value is expected");
            *As<bool>(value) = json.template get<bool>();
            return;
        case Form::Integer:
        case Form::Enumeration:
            return ReadWhole(type, value, json, place);
        case Form::Real:
            return ReadReal(type, value, json, place);
        case Form::Text:
            *As<std::string>(value) = TextOf(json, place);
            return;
        case Form::Bytes:
            return ReadParsed(value, FromBase64(TextOf(json, place)), "Base64 is expected", place);
        case Form::Guid:
            return ReadParsed(value, Guid::Parse(TextOf(json, place)), "an identifier is expected", place);
        case Form::DateTime:
            return ReadParsed(value, DateTime::Parse(TextOf(json, place)), "a date is expected", place);
        case Form::TimeSpan:
            return ReadParsed(value, TimeSpan::Parse(TextOf(json, place)), "a time span is expected", place);
        case Form::Optional:
            // Cleared before the test for null, so that null also removes a default that was
            // there.
            type.clear(value);
            if (!json.is_null()) Read(type.element(), type.add(value, nullptr), json, place);
            return;
        case Form::List:
            if (!json.is_array()) place.Fail("a list is expected");
            type.clear(value);
            // add makes an empty element and returns its address, which Read then fills.
            for (const Json& element : json) Read(type.element(), type.add(value, nullptr), element, place);
            return;
        case Form::Map:
            if (!json.is_object()) place.Fail("an object is expected");
            type.clear(value);
            for (const auto& [name, element] : json.items())
                Read(type.element(), AddKey(type, value, name, place), element, place);
            return;
        case Form::Record:
            return ReadRecord(type, value, json, place);
        case Form::Other:
            place.Fail("this type has no JSON");
        }
    }
    /// The last one counts, as it does among members with the very same name.
    static const Json* Find(const Json& object, std::string_view name)
    {
        // Goes through to the end, so {"gameId":1,"GameId":2} gives 2. The caller must have made
        // sure that this is an object.
        const Json* found = nullptr;
        for (const auto& [key, value] : object.template get_ref<const typename Json::object_t&>())
            if (EqualIgnoringAsciiCase(key, name)) found = &value;
        return found;
    }

private:
    static void ReadRecord(const Description& type, void* record, const Json& json, Place outer)
    {
        if (!json.is_object()) outer.Fail("an object is expected");
        for (const FieldDescription& field : type.fields()) {
            const Place place{type.name, field.name};
            const Json* member = Find(json, field.name);
            // Required refuses both a missing member and null, Present only a missing one. A field
            // without marks keeps its value when the member is missing.
            if (field.Get<Required>() && (!member || member->is_null())) place.Fail("a value is required");
            if (field.Get<Present>() && !member) place.Fail("the member is missing");
            if (member) Read(field.type(), field.In(record), *member, place);
        }
    }
    static void* AddKey(const Description& type, void* map, const std::string& name, Place place)
    {
        const Description& key = type.key();
        if (key.form == Form::Text) return type.add(map, &name);
        // narrow lends its eight bytes to a key of whatever width, and WriteInteger fills as many
        // as the key's type has.
        int64_t number = 0, narrow = 0;
        const char* end = name.data() + name.size();
        const auto [rest, error] = std::from_chars(name.data(), end, number);
        // The whole name must be the number: "", "12a" and " 12" are refused, as is "300" for a
        // key of one byte.
        if (error != std::errc() || rest != end || !WriteInteger(key, &narrow, number)) place.Fail("a key is not a number");
        return type.add(map, &narrow);
    }
    static void ReadWhole(const Description& type, void* value, const Json& json, Place place)
    {
        // The parser makes 5.0, 1e3 and integers too long for 64 bits floating-point numbers, so
        // all of these are refused here.
        if (!json.is_number_integer()) place.Fail("a whole number is expected");
        const bool isWide = type.size == 8 && !type.isSigned;
        // As int64_t, 18446744073709551615 would turn into -1 and seem to fit. The test below
        // stops it before that conversion.
        const bool isAboveSigned = json.is_number_unsigned() && json.template get<uint64_t>() > INT64_MAX;
        // The parser keeps a number without a minus sign as unsigned, so a signed one from a text
        // has a minus and does not fit a uint64_t.
        if (isWide && json.is_number_unsigned())
            *As<uint64_t>(value) = json.template get<uint64_t>();
        else if (isWide || isAboveSigned || !WriteInteger(type, value, json.template get<int64_t>()))
            place.Fail("the number does not fit");
    }
    static void ReadReal(const Description& type, void* value, const Json& json, Place place)
    {
        if (!json.is_number()) place.Fail("a number is expected");
        const auto number = json.template get<double>();
        // A float takes the nearest value it has; a number beyond its range, such as 1e39, fails.
        if (type.size == 8)
            *As<double>(value) = number;
        else if (std::isfinite(static_cast<float>(number)))
            *As<float>(value) = static_cast<float>(number);
        else
            place.Fail("the number does not fit");
    }
    // The reference points into the tree and lasts only as long as that does.
    static const std::string& TextOf(const Json& json, Place place)
    {
        if (!json.is_string()) place.Fail("a text is expected");
        return json.template get_ref<const std::string&>();
    }
    // T follows from what the parser returns, so that must be the very type the form stands for.
    template<class T> static void ReadParsed(void* value, std::optional<T> parsed, std::string_view expectation, Place place)
    {
        if (!parsed) place.Fail(expectation);
        *As<T>(value) = std::move(*parsed);
    }
};

/// Asked before the text is taken apart: copying what is nested without end would overrun the stack.
bool IsTooDeep(std::string_view text)
{
    // One pass without recursion that stops at the first bracket too many. Brackets that do not
    // match are left for the parser to refuse.
    int depth = 0;
    bool isInText = false;
    for (size_t i = 0; i < text.size() && depth <= ParsedJson::MAX_DEPTH; ++i) {
        const char letter = text[i];
        if (letter == '"')
            isInText = !isInText;
        else if (isInText)
            i += letter == '\\';
        else
            depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
    }
    return depth > ParsedJson::MAX_DEPTH;
}

ReceivedJson Receive(std::string_view text, Place place)
{
    if (IsTooDeep(text)) place.Fail("the text is nested too deeply");
    // With false the parser returns a discarded value instead of throwing its own exception, and
    // the next line makes a JsonError of it.
    auto json = ReceivedJson::parse(text, nullptr, false);
    if (json.is_discarded()) place.Fail("the text is not JSON");
    return json;
}

} // namespace

// Lowers the leading capitals, the first in any case. In URLPath, U, R and L are followed by
// capitals and are lowered; P is followed by a small letter and stays, which gives urlPath.
std::string ToCamelCase(std::string_view name)
{
    const auto isCapital = [](char letter) { return letter >= 'A' && letter <= 'Z'; };
    std::string camel(name);
    for (size_t i = 0; i < name.size() && isCapital(name[i]); ++i) {
        if (i > 0 && i + 1 < name.size() && !isCapital(name[i + 1])) break; // the last capital begins the next word
        camel[i] = static_cast<char>(name[i] + ('a' - 'A'));
    }
    return camel;
}

Json WriteJson(const Description& type, const void* value, JsonNames names)
{
    return Writer(names).Write(type, value, {type.name, {}});
}

void ReadJson(const Description& type, void* value, const Json& json) { Reader<Json>::Read(type, value, json, {type.name, {}}); }

// The text is compact, without line breaks or indentation.
std::string ToJson(const Description& type, const void* value, JsonNames names) { return WriteJson(type, value, names).dump(); }

void FromJson(const Description& type, void* value, std::string_view text)
{
    // The tree is a temporary that lives until Read has returned, so the references that TextOf
    // gives stay valid.
    Reader<ReceivedJson>::Read(type, value, Receive(text, {type.name, {}}), {type.name, {}});
}

// No type is known yet, so the place is empty. Whether the content fits a type shows only in Read.
ParsedJson::ParsedJson(std::string_view text) : json(std::make_shared<ReceivedJson>(Receive(text, {}))) {}

bool ParsedJson::IsNull() const { return As<ReceivedJson>(json.get()).is_null(); }

bool ParsedJson::IsList() const { return As<ReceivedJson>(json.get()).is_array(); }

std::optional<ParsedJson> ParsedJson::Member(std::string_view name) const
{
    const auto& object = As<ReceivedJson>(json.get());
    // Find needs an object, so anything else has no members. A member that is null is still found,
    // and differs from a missing one.
    const ReceivedJson* member = object.is_object() ? Reader<ReceivedJson>::Find(object, name) : nullptr;
    return member ? std::optional(ParsedJson(*this, member)) : std::nullopt;
}

std::vector<ParsedJson> ParsedJson::Elements() const
{
    std::vector<ParsedJson> elements;
    // Structured means lists and objects alike: an object gives the values of its members without
    // their names. Null and plain values give nothing.
    if (const auto& whole = As<ReceivedJson>(json.get()); whole.is_structured())
        for (const ReceivedJson& element : whole) elements.push_back(ParsedJson(*this, &element));
    return elements;
}

void ParsedJson::Read(const Description& type, void* value) const
{
    Reader<ReceivedJson>::Read(type, value, As<ReceivedJson>(json.get()), {type.name, {}});
}
