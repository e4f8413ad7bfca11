#pragma once

#include <concepts>
#include <string_view>
#include <tuple>
#include <type_traits>

/// The one list in which a record names its fields. Whatever is done with records (bytes, JSON, rules data, templates, comparing,
/// printing) follows this list, so a new field is one line:
///
///     struct UnitState {
///         uint16_t health = 10;
///         std::string name;
///         FIELDS_OF(UnitState, health, name | Required())
///     };
///
/// which is short for
///
///         static constexpr auto Fields() { return std::tuple{Field{"health", &UnitState::health}, Field{"name", &UnitState::name, Required()}}; }
///
/// Behind the member stand marks: small types that mean something to one of the layers and nothing to the others. A derived
/// record's list continues its base's: FIELDS_OF_DERIVED(Settler, UnitState, home).
///
/// Code that must be as quick as if written by hand walks the list itself (ForEachField). All other code works on the Description
/// of a type, which is data: one reader for all records compiles once.
template<class Owner, class Value, class... Marks> struct Field {
    std::string_view name;
    Value Owner::*member;
    std::tuple<Marks...> marks;

    constexpr Field(std::string_view name, Value Owner::*member, Marks... marks) : name(name), member(member), marks(marks...) {}

    template<class Mark> static constexpr bool HAS = (std::same_as<Mark, Marks> || ...);
    template<class Mark> constexpr const Mark& Get() const { return std::get<Mark>(marks); }
};

/// A mark joins its member: health | Since{98}.
template<class Owner, class Value, class Mark> constexpr auto operator|(Value Owner::*member, Mark mark)
{
    return Field{"", member, mark};
}
template<class Owner, class Value, class... Marks, class Mark>
constexpr auto operator|(const Field<Owner, Value, Marks...>& field, Mark mark)
{
    return std::apply([&](const auto&... marks) { return Field{"", field.member, marks..., mark}; }, field.marks);
}

template<class Owner, class Value> constexpr auto MakeField(std::string_view text, Value Owner::*member)
{
    return Field{text, member};
}
/// The text is that of the list's entry; the name is its first word.
template<class Owner, class Value, class... Marks>
constexpr auto MakeField(std::string_view text, Field<Owner, Value, Marks...> field)
{
    field.name = text.substr(0, text.find_first_of(" |"));
    return field;
}

// The preprocessor goes through a list by reading its own result again, here often enough for 80 fields.
#define FIELDS_OF(RECORD, ...)                                                                                                   \
    static constexpr auto Fields()                                                                                               \
    {                                                                                                                            \
        using Record = RECORD;                                                                                                   \
        return std::tuple{__VA_OPT__(FIELDS_REREAD(FIELDS_NEXT(__VA_ARGS__)))};                                                  \
    }
#define FIELDS_OF_DERIVED(RECORD, BASE, ...)                                                                                     \
    static constexpr auto Fields()                                                                                               \
    {                                                                                                                            \
        using Record = RECORD;                                                                                                   \
        return std::tuple_cat(BASE::Fields(), std::tuple{FIELDS_REREAD(FIELDS_NEXT(__VA_ARGS__))});                              \
    }
#define FIELDS_NEXT(FIELD, ...) MakeField(#FIELD, &Record::FIELD) __VA_OPT__(, FIELDS_AGAIN FIELDS_CALL(__VA_ARGS__))
#define FIELDS_AGAIN() FIELDS_NEXT
#define FIELDS_CALL ()
#define FIELDS_REREAD(...) FIELDS_REREAD3(FIELDS_REREAD3(FIELDS_REREAD3(FIELDS_REREAD3(__VA_ARGS__))))
#define FIELDS_REREAD3(...) FIELDS_REREAD2(FIELDS_REREAD2(FIELDS_REREAD2(FIELDS_REREAD2(__VA_ARGS__))))
#define FIELDS_REREAD2(...) FIELDS_REREAD1(FIELDS_REREAD1(FIELDS_REREAD1(FIELDS_REREAD1(__VA_ARGS__))))
#define FIELDS_REREAD1(...) __VA_ARGS__

/// The field must have a value: reading and writing fail without.
struct Required {};
/// The value opens a door (a password, a token): it is never printed.
struct Credential {};
/// The field exists in the bytes of this version and later ones.
struct Since {
    int version;
};

template<class T>
concept HasFields = requires
{
    T::Fields();
};

/// The list of a record, made once.
template<HasFields T> inline constexpr auto FIELDS = T::Fields();

/// Calls visit(field, value) for every field in the order of the list.
template<class T, class F> constexpr void ForEachField(T& record, F&& visit)
{
    std::apply([&](const auto&... field) { (visit(field, record.*field.member), ...); }, FIELDS<std::remove_const_t<T>>);
}
