#pragma once

#include "base/DateTime.h"
#include "base/EnumCache.h"
#include "base/Fields.h"
#include "base/Guid.h"
#include "base/SmallMap.h"

#include <array>
#include <bit>
#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

/// What a value is made of, as data. Code over descriptions serves every record there is and is compiled once, where a template
/// would be compiled for each record anew.
///
///     const Description& type = Describe<UnitState>();
///     for (const FieldDescription& field : type.fields()) use(field.name, field.type(), field.In(&unit));
struct FieldDescription;
class Owner;

struct Description {
    enum class Form : uint8_t {
        Bool,
        Integer,     // size and isSigned tell which
        Real,        // float or double, by size
        Enumeration, // like Integer; names() where they are declared
        Text,        // std::string
        Bytes,       // std::vector<uint8_t>
        Guid,
        DateTime,
        TimeSpan,
        Optional, // holds one element or none: std::optional and the owning pointers
        List,     // std::vector and the like
        Map,      // SmallMap
        Record,   // has fields()
        Other,    // known only to who described it; can be compared and printed
    };

    Form form;
    uint8_t size = 0;
    bool isSigned = false;
    const EnumNames& (*names)() = nullptr;
    NameRegistry& (*registry)() = nullptr; // beside the names, for what the rules data adds

    // Optional, List and Map. The pointers are to the container and to its elements, in their order.
    const Description& (*element)() = nullptr;
    const Description& (*key)() = nullptr;
    size_t (*count)(const void*) = nullptr;
    const void* (*at)(const void*, size_t place) = nullptr;
    const void* (*keyAt)(const void*, size_t place) = nullptr;
    void (*clear)(void*) = nullptr;
    void* (*add)(void*, const void* key) = nullptr; // a new element, at the end or for the key of a map

    std::span<const FieldDescription> (*fields)() = nullptr;
    std::string_view name = "";                          // of a record, or of what a reference points to
    const Description& (*actual)(const void*) = nullptr; // of one of many kinds: what this one really is

    // Other.
    bool (*equal)(const void*, const void*) = nullptr;
    std::string (*print)(const void*) = nullptr;
    bool (*read)(void*, std::string_view text) = nullptr; // false, and nothing changed, when that is no such value
    std::vector<std::string_view> (*choices)() = nullptr; // the names that read knows
    bool (*point)(void*, Owner* to) = nullptr;            // of a reference; false when that is not what it points to
};

template<class T> const Description& Describe();

template<class Mark> inline constexpr char MARK_KIND = 0; // its address stands for the type

struct FieldDescription {
    std::string_view name;
    const Description& (*type)();
    std::ptrdiff_t offset; // of the member in its record
    const void* field;     // its entry in the record's list
    const void* (*findMark)(const void* field, const void* kind);

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
    /// The mark, or null.
    template<class Mark> const Mark* Get() const
    {
        return findMark ? static_cast<const Mark*>(findMark(field, &MARK_KIND<Mark>)) : nullptr;
    }
};

/// Whole numbers of any width.
int64_t ReadInteger(const Description& type, const void* value);
/// False, and nothing written, when the number does not fit.
bool WriteInteger(const Description& type, void* value, int64_t number);

/// Field by field, down to the last.
bool AreEqual(const Description& type, const void* a, const void* b);
template<HasFields T> bool HaveEqualFields(const T& a, const T& b) { return AreEqual(Describe<T>(), &a, &b); }

/// A text for people who look for faults: {health=10 owner=2 effects=[Frozen]}. Credentials are ***.
std::string Print(const Description& type, const void* value);
template<HasFields T> std::string PrintFields(const T& record) { return Print(Describe<T>(), &record); }

struct Difference {
    std::string path; // players[2].currency
    std::string a, b;

    std::string ToString() const { return path + ": " + a + " / " + b; }
};
std::vector<Difference> FindDifferences(const Description& type, const void* a, const void* b);
template<HasFields T> std::vector<Difference> FindDifferences(const T& a, const T& b)
{
    return FindDifferences(Describe<T>(), &a, &b);
}

// ---- How each type is described. A type of one's own adds a Describer with a function Make.

template<class T> struct Describer;

template<class T> const Description& Describe()
{
    static constexpr Description DESCRIPTION = Describer<T>::Make();
    return DESCRIPTION;
}

template<class T>
requires std::is_arithmetic_v<T> || std::is_enum_v<T>
struct Describer<T> {
    static constexpr Description Make()
    {
        Description d{std::same_as<T, bool>         ? Description::Form::Bool
                      : std::is_enum_v<T>           ? Description::Form::Enumeration
                      : std::is_floating_point_v<T> ? Description::Form::Real
                                                    : Description::Form::Integer,
                      sizeof(T)};
        if constexpr (std::is_enum_v<T>)
            d.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
        else
            d.isSigned = std::is_signed_v<T>;
        if constexpr (NamedEnumeration<T>) {
            d.names = &NamesOf<T>;
            d.registry = &EnumCache<T>::Registry;
        }
        return d;
    }
};

template<Description::Form FORM> struct PlainDescriber {
    static constexpr Description Make() { return {FORM}; }
};
template<> struct Describer<std::string> : PlainDescriber<Description::Form::Text> {};
template<> struct Describer<std::vector<uint8_t>> : PlainDescriber<Description::Form::Bytes> {};
template<> struct Describer<Guid> : PlainDescriber<Description::Form::Guid> {};
template<> struct Describer<DateTime> : PlainDescriber<Description::Form::DateTime> {};
template<> struct Describer<TimeSpan> : PlainDescriber<Description::Form::TimeSpan> {};

/// A type with a text of its own: ToString(), and Parse(text), which gives an optional. Where its values have names, Names()
/// lists them and WHAT says what they are, for messages.
template<class T> struct TextDescriber {
    static constexpr Description Make()
    {
        Description d{Description::Form::Other};
        d.equal = [](const void* a, const void* b) { return *static_cast<const T*>(a) == *static_cast<const T*>(b); };
        d.print = [](const void* value) { return static_cast<const T*>(value)->ToString(); };
        d.read = [](void* value, std::string_view text) {
            const std::optional<T> parsed = T::Parse(text);
            if (parsed) *static_cast<T*>(value) = *parsed;
            return parsed.has_value();
        };
        if constexpr (requires { T::Names(); }) {
            d.choices = &T::Names;
            d.name = T::WHAT;
        }
        return d;
    }
};

/// Whatever is empty or holds one T. NEW puts a new T into it and gives its place.
template<class O, class T, void* (*NEW)(O&)> struct OptionalDescriber {
    static constexpr Description Make()
    {
        Description d{Description::Form::Optional};
        d.element = &Describe<T>;
        d.count = [](const void* o) -> size_t { return *static_cast<const O*>(o) ? 1 : 0; };
        d.at = [](const void* o, size_t) -> const void* { return &**static_cast<const O*>(o); };
        d.clear = [](void* o) { *static_cast<O*>(o) = O(); };
        d.add = [](void* o, const void*) { return NEW(*static_cast<O*>(o)); };
        return d;
    }
};
template<class T> struct Describer<std::optional<T>>
    : OptionalDescriber<std::optional<T>, T, [](auto& o) -> void* { return &o.emplace(); }> {};
/// What an owner gets as its new record. One of many kinds is made by who knows which.
template<class T> T* MakeDescribed()
{
    if constexpr (std::is_abstract_v<T>)
        throw std::logic_error("A record of many kinds is not made from its description");
    else
        return new T();
}
template<class T> struct Describer<std::unique_ptr<T>> : OptionalDescriber<std::unique_ptr<T>, T, [](auto& o) -> void* {
    return (o = std::unique_ptr<T>(MakeDescribed<T>())).get();
}> {};
template<class T> struct Describer<std::shared_ptr<T>> : OptionalDescriber<std::shared_ptr<T>, T, [](auto& o) -> void* {
    return (o = std::shared_ptr<T>(MakeDescribed<T>())).get();
}> {};

/// A list with the operations of std::vector.
template<class List> struct ListDescriber {
    static constexpr Description Make()
    {
        Description d{Description::Form::List};
        d.element = &Describe<typename List::value_type>;
        d.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
        d.at = [](const void* list, size_t place) -> const void* { return &(*static_cast<const List*>(list))[place]; };
        d.clear = [](void* list) { static_cast<List*>(list)->clear(); };
        d.add = [](void* list, const void*) -> void* { return &static_cast<List*>(list)->emplace_back(); };
        return d;
    }
};
template<class T> struct Describer<std::vector<T>> : ListDescriber<std::vector<T>> {
    static_assert(!std::same_as<T, bool>, "A list of truth values has no elements to point to; use uint8_t.");
};
template<class T> struct Describer<std::deque<T>> : ListDescriber<std::deque<T>> {};

/// A container with the operations of SmallMap that are used here.
template<class Map> struct MapDescriber {
    using K = typename Map::key_type;
    static constexpr Description Make()
    {
        Description d{Description::Form::Map};
        d.element = &Describe<typename Map::mapped_type>;
        d.key = &Describe<K>;
        d.count = [](const void* map) { return static_cast<const Map*>(map)->Size(); };
        d.at = [](const void* map, size_t place) -> const void* { return &static_cast<const Map*>(map)->Entry(place).second; };
        d.keyAt = [](const void* map, size_t place) -> const void* { return &static_cast<const Map*>(map)->Entry(place).first; };
        d.clear = [](void* map) { static_cast<Map*>(map)->Clear(); };
        d.add = [](void* map, const void* key) -> void* { return &(*static_cast<Map*>(map))[*static_cast<const K*>(key)]; };
        return d;
    }
};
template<class K, class V, class S> struct Describer<SmallMap<K, V, S>> : MapDescriber<SmallMap<K, V, S>> {};

/// The type's name as it stands in the code.
template<class T> constexpr std::string_view TypeName()
{
    constexpr std::string_view text = __PRETTY_FUNCTION__; // … [with T = UnitState; …]
    constexpr std::string_view HIDDEN = "{anonymous}::";
    constexpr size_t hidden = text.find(HIDDEN);
    constexpr size_t start = hidden != text.npos ? hidden + HIDDEN.size() : text.find("T = ") + 4;
    return text.substr(start, text.find_first_of(";]", start) - start);
}

template<HasFields T> struct Describer<T> {
    static constexpr Description Make()
    {
        Description d{Description::Form::Record};
        d.fields = &Fields;
        d.name = TypeName<T>();
        if constexpr (requires(const T& record) { record.GetDescription(); }) // a class with others derived from it
            d.actual = [](const void* record) -> const Description& { return static_cast<const T*>(record)->GetDescription(); };
        return d;
    }

private:
    static std::span<const FieldDescription> Fields()
    {
        static const auto descriptions = FIELDS<T>(
            [](const auto&... field) { return std::array<FieldDescription, sizeof...(field)>{DescribeField(field)...}; });
        return descriptions;
    }
    template<class O, class V, class... M> static FieldDescription DescribeField(const Field<O, V, M...>& field)
    {
        V T::*const member = field.member; // of a base, seen from the record itself
        static_assert(sizeof member == sizeof(std::ptrdiff_t), "A pointer to a member is its offset.");
        FieldDescription description{field.name, &Describe<V>, std::bit_cast<std::ptrdiff_t>(member), &field, nullptr};
        if constexpr (sizeof...(M) > 0) description.findMark = &FindMark<Field<O, V, M...>, M...>;
        return description;
    }
    template<class F, class... M> static const void* FindMark(const void* field, const void* kind)
    {
        const void* found = nullptr;
        ((kind == &MARK_KIND<M> ? void(found = &static_cast<const F*>(field)->template Get<M>()) : void()), ...);
        return found;
    }
};
