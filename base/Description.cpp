/*
 * Compares, prints and finds differences between values known only by a pointer and a Description,
 * and reads and writes integers of any width. Each walk first swaps a base's description for that
 * of the record's real kind, then goes by the form and calls itself for fields, elements and keys.
 * Finding differences builds on the other two: AreEqual decides where to descend, Print supplies
 * the texts. The pointers must really lead to values of the described type, as nothing here can
 * check that.
 */
#include "base/Description.h"

#include "base/Format.h"

#include <cstring>

using Form = Description::Form;

namespace {

// Copies the bytes, so an enumeration can be read as the integer of its width without breaking the
// aliasing rules.
template<class T> T Load(const void* value)
{
    T copy;
    std::memcpy(&copy, value, sizeof copy);
    return copy;
}

template<class T> bool Store(void* value, int64_t number)
{
    // Converts there and back to see whether the number survives: 300 as uint8_t becomes 44, so it
    // is refused before anything is written.
    const T narrow = static_cast<T>(number);
    if (static_cast<int64_t>(narrow) != number) return false;
    std::memcpy(value, &narrow, sizeof narrow);
    return true;
}

/// What the record is, seen as one of its base.
const Description& ActualType(const Description& type, const void* value) { return type.actual ? type.actual(value) : type; }

// Goes down as long as both sides have the same shape and records a difference at the deepest
// place it can name.
class Comparison {
public:
    std::vector<Difference> found;

    void Compare(const Description& type, const void* a, const void* b, const std::string& path)
    {
        if (AreEqual(type, a, b)) return;
        // Describe keeps one description per type, so equal addresses mean the same kind.
        const bool areOneKind = &ActualType(type, a) == &ActualType(type, b);
        if (areOneKind && &ActualType(type, a) != &type) return Compare(ActualType(type, a), a, b, path);
        const std::string stem = path.empty() ? "" : path + ".";
        if (type.form == Form::Record && areOneKind) {
            for (const FieldDescription& field : type.fields()) {
                const std::string name = stem + std::string(field.name);
                // A differing credential is reported by name, but neither side's value gets into
                // the result.
                if (!field.Get<Credential>())
                    Compare(field.type(), field.In(a), field.In(b), name);
                else if (!AreEqual(field.type(), field.In(a), field.In(b)))
                    found.push_back({name, "***", "***"});
            }
        } else if (type.count && type.count(a) == type.count(b) && type.count(a) > 0 && HaveSameKeys(type, a, b)) {
            // Reached only with equal counts and keys, so each place exists on both sides. Lists
            // [1 2] and [1 3] differ at [1]; [1 2] and [1] are reported whole by the branch below.
            for (size_t i = 0; i < type.count(a); ++i) {
                // An optional adds nothing to the path, so its content is named like the field
                // itself.
                const std::string place = type.form == Form::Optional ? ""
                                          : type.form == Form::Map    ? "[" + Print(type.key(), type.keyAt(a, i)) + "]"
                                                                      : "[" + std::to_string(i) + "]";
                Compare(type.element(), type.at(a, i), type.at(b, i), path + place);
            }
        } else
            found.push_back({path, Print(type, a), Print(type, b)});
    }

private:
    static bool HaveSameKeys(const Description& type, const void* a, const void* b)
    {
        // Goes place by place and relies on the caller having compared the counts; anything but a
        // map passes at once.
        for (size_t i = 0; type.form == Form::Map && i < type.count(a); ++i)
            if (!AreEqual(type.key(), type.keyAt(a, i), type.keyAt(b, i))) return false;
        return true;
    }
};

} // namespace

int64_t ReadInteger(const Description& type, const void* value)
{
    // Folds width and sign into one number: -2 is a signed integer of two bytes. Eight bytes of
    // either sign go to the default, where an unsigned value above INT64_MAX comes out negative.
    switch (type.size * (type.isSigned ? -1 : 1)) {
    case -1:
        return Load<int8_t>(value);
    case -2:
        return Load<int16_t>(value);
    case -4:
        return Load<int32_t>(value);
    case 1:
        return Load<uint8_t>(value);
    case 2:
        return Load<uint16_t>(value);
    case 4:
        return Load<uint32_t>(value);
    default:
        return Load<int64_t>(value);
    }
}

bool WriteInteger(const Description& type, void* value, int64_t number)
{
    switch (type.size) {
    case 1:
        return type.isSigned ? Store<int8_t>(value, number) : Store<uint8_t>(value, number);
    case 2:
        return type.isSigned ? Store<int16_t>(value, number) : Store<uint16_t>(value, number);
    case 4:
        return type.isSigned ? Store<int32_t>(value, number) : Store<uint32_t>(value, number);
    default:
        // Always fits; for an unsigned type a negative number is stored as its bit pattern, which
        // ReadInteger gives back unchanged.
        return Store<int64_t>(value, number);
    }
}

bool AreEqual(const Description& type, const void* a, const void* b)
{
    const Description& actual = ActualType(type, a);
    // Records of different kinds are unequal even if their common fields agree; past this line b
    // can be read with a's description.
    if (&actual != &ActualType(type, b)) return false;
    if (&actual != &type) return AreEqual(actual, a, b);
    const auto same = [&]<class T>(const T* typed) { return *typed == *static_cast<const T*>(b); };
    switch (type.form) {
    case Form::Bool:
        return same(static_cast<const bool*>(a));
    case Form::Integer:
    case Form::Enumeration:
        return std::memcmp(a, b, type.size) == 0;
    case Form::Real:
        // Compared as numbers, not bytes: 0.0 equals -0.0, and a NaN makes a record unequal even
        // to its own copy.
        return type.size == 4 ? same(static_cast<const float*>(a)) : same(static_cast<const double*>(a));
    case Form::Text:
        return same(static_cast<const std::string*>(a));
    case Form::Bytes:
        return same(static_cast<const std::vector<uint8_t>*>(a));
    case Form::Guid:
        return same(static_cast<const Guid*>(a));
    case Form::DateTime:
        return same(static_cast<const DateTime*>(a));
    case Form::TimeSpan:
        return same(static_cast<const TimeSpan*>(a));
    case Form::Other:
        return type.equal(a, b);
    case Form::Record:
        for (const FieldDescription& field : type.fields())
            if (!AreEqual(field.type(), field.In(a), field.In(b))) return false;
        return true;
    case Form::Optional:
    case Form::List:
    case Form::Map: {
        const size_t count = type.count(a);
        // Must come before the loop, which would otherwise ask b for places it does not have.
        if (count != type.count(b)) return false;
        for (size_t i = 0; i < count; ++i) {
            // Only maps have keyAt. Entries are matched by place, not looked up by key.
            if (type.keyAt && !AreEqual(type.key(), type.keyAt(a, i), type.keyAt(b, i))) return false;
            if (!AreEqual(type.element(), type.at(a, i), type.at(b, i))) return false;
        }
        return true;
    }
    }
    return false;
}

std::string Print(const Description& type, const void* value)
{
    const Description& actual = ActualType(type, value);
    // The name of the real kind goes in front of the braces, as the fields alone would not tell
    // it.
    if (&actual != &type) return std::string(actual.name) + Print(actual, value);
    switch (type.form) {
    case Form::Bool:
        return *static_cast<const bool*>(value) ? "true" : "false";
    case Form::Integer:
        // ReadInteger would show the largest uint64_t as -1, so this one case is loaded directly.
        return type.size == 8 && !type.isSigned ? std::to_string(Load<uint64_t>(value))
                                                : std::to_string(ReadInteger(type, value));
    case Form::Enumeration:
        return EnumText(type.names ? &type.names() : nullptr, ReadInteger(type, value));
    case Form::Real:
        return type.size == 4 ? Format("{0}", Load<float>(value)) : Format("{0}", Load<double>(value));
    case Form::Text:
        return '"' + *static_cast<const std::string*>(value) + '"';
    case Form::Bytes:
        return Format("{0} bytes", static_cast<const std::vector<uint8_t>*>(value)->size());
    case Form::Guid:
        return static_cast<const Guid*>(value)->ToString();
    case Form::DateTime:
        return static_cast<const DateTime*>(value)->ToString();
    case Form::TimeSpan:
        return static_cast<const TimeSpan*>(value)->ToString();
    case Form::Other:
        return type.print(value);
    case Form::Optional:
        return type.count(value) ? Print(type.element(), type.at(value, 0)) : "none";
    case Form::Record: {
        std::string text = "{";
        for (const FieldDescription& field : type.fields()) {
            if (text.size() > 1) text += ' ';
            // The mark is asked first, so a credential is never turned into text.
            text += std::string(field.name) + '=' + (field.Get<Credential>() ? "***" : Print(field.type(), field.In(value)));
        }
        return text + '}';
    }
    case Form::List:
    case Form::Map: {
        std::string text = "[";
        for (size_t i = 0; i < type.count(value); ++i) {
            if (i) text += ' ';
            // Map entries read key:value, and text keys keep their quotes: ["a":1 "b":2].
            if (type.keyAt) text += Print(type.key(), type.keyAt(value, i)) + ':';
            text += Print(type.element(), type.at(value, i));
        }
        return text + ']';
    }
    }
    return {};
}

std::vector<Difference> FindDifferences(const Description& type, const void* a, const void* b)
{
    Comparison comparison;
    comparison.Compare(type, a, b, "");
    // A member is not moved out by a plain return, so without std::move the list would be copied.
    return std::move(comparison.found);
}
