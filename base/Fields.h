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
///         static constexpr auto Fields() { return FieldList(Field{"health", &UnitState::health}, Field{"name", &UnitState::name, Required()}); }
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

/// All fields of a record. The list can do one thing: list(use) gives all of them to use(field...). A std::tuple would take the
/// compiler five times as long, and there are hundreds of records.
template<class... F> constexpr auto FieldList(F... fields)
{
    return [fields...](auto&& use) -> decltype(auto) { return use(fields...); };
}
template<class A, class B> constexpr auto JoinFieldLists(A first, B second)
{
    return [first, second](auto&& use) -> decltype(auto) {
        return first([&](const auto&... a) -> decltype(auto) {
            return second([&](const auto&... b) -> decltype(auto) { return use(a..., b...); });
        });
    };
}

// The list is made when somebody asks for it: most code that includes a record does not.
#define FIELDS_OF(RECORD, ...)                                                                                                   \
    template<class Record = RECORD> static constexpr auto Fields() { return FieldList(__VA_OPT__(FIELDS_LIST(__VA_ARGS__))); }
#define FIELDS_OF_DERIVED(RECORD, BASE, ...)                                                                                     \
    template<class Record = RECORD> static constexpr auto Fields()                                                               \
    {                                                                                                                            \
        return JoinFieldLists(BASE::Fields(), FieldList(FIELDS_LIST(__VA_ARGS__)));                                              \
    }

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

/// The list of a record, made once: FIELDS<UnitState>([](const auto&... field) { … }).
template<HasFields T> inline constexpr auto FIELDS = T::Fields();

/// Calls visit(field, value) for every field in the order of the list.
template<class T, class F> constexpr void ForEachField(T& record, F&& visit)
{
    FIELDS<std::remove_const_t<T>>([&](const auto&... field) { (visit(field, record.*field.member), ...); });
}

// The preprocessor can count, but not repeat: FIELDS_3(a, b, c) is FIELDS_1(a), FIELDS_2(b, c). 32 fields are the
// most: a longer list fails as "invalid use of" its first member, until the two lists and the lines below know its length.
#define FIELDS_LIST(...)                                                                                                         \
    FIELDS_COUNTED(__VA_ARGS__, 32, 31, 30, 29, 28, 27, 26, 25, 24, 23, 22, 21, 20, 19, 18, 17, 16, 15, 14, 13, 12, 11, 10, 9,   \
                   8, 7, 6, 5, 4, 3, 2, 1)                                                                                       \
    (__VA_ARGS__)
#define FIELDS_COUNTED(_1, _2, _3, _4, _5, _6, _7, _8, _9, _10, _11, _12, _13, _14, _15, _16, _17, _18, _19, _20, _21, _22, _23, \
                       _24, _25, _26, _27, _28, _29, _30, _31, _32, COUNT, ...)                                                  \
    FIELDS_##COUNT
#define FIELDS_1(FIELD) MakeField(#FIELD, &Record::FIELD)
#define FIELDS_2(FIELD, ...) FIELDS_1(FIELD), FIELDS_1(__VA_ARGS__)
#define FIELDS_3(FIELD, ...) FIELDS_1(FIELD), FIELDS_2(__VA_ARGS__)
#define FIELDS_4(FIELD, ...) FIELDS_1(FIELD), FIELDS_3(__VA_ARGS__)
#define FIELDS_5(FIELD, ...) FIELDS_1(FIELD), FIELDS_4(__VA_ARGS__)
#define FIELDS_6(FIELD, ...) FIELDS_1(FIELD), FIELDS_5(__VA_ARGS__)
#define FIELDS_7(FIELD, ...) FIELDS_1(FIELD), FIELDS_6(__VA_ARGS__)
#define FIELDS_8(FIELD, ...) FIELDS_1(FIELD), FIELDS_7(__VA_ARGS__)
#define FIELDS_9(FIELD, ...) FIELDS_1(FIELD), FIELDS_8(__VA_ARGS__)
#define FIELDS_10(FIELD, ...) FIELDS_1(FIELD), FIELDS_9(__VA_ARGS__)
#define FIELDS_11(FIELD, ...) FIELDS_1(FIELD), FIELDS_10(__VA_ARGS__)
#define FIELDS_12(FIELD, ...) FIELDS_1(FIELD), FIELDS_11(__VA_ARGS__)
#define FIELDS_13(FIELD, ...) FIELDS_1(FIELD), FIELDS_12(__VA_ARGS__)
#define FIELDS_14(FIELD, ...) FIELDS_1(FIELD), FIELDS_13(__VA_ARGS__)
#define FIELDS_15(FIELD, ...) FIELDS_1(FIELD), FIELDS_14(__VA_ARGS__)
#define FIELDS_16(FIELD, ...) FIELDS_1(FIELD), FIELDS_15(__VA_ARGS__)
#define FIELDS_17(FIELD, ...) FIELDS_1(FIELD), FIELDS_16(__VA_ARGS__)
#define FIELDS_18(FIELD, ...) FIELDS_1(FIELD), FIELDS_17(__VA_ARGS__)
#define FIELDS_19(FIELD, ...) FIELDS_1(FIELD), FIELDS_18(__VA_ARGS__)
#define FIELDS_20(FIELD, ...) FIELDS_1(FIELD), FIELDS_19(__VA_ARGS__)
#define FIELDS_21(FIELD, ...) FIELDS_1(FIELD), FIELDS_20(__VA_ARGS__)
#define FIELDS_22(FIELD, ...) FIELDS_1(FIELD), FIELDS_21(__VA_ARGS__)
#define FIELDS_23(FIELD, ...) FIELDS_1(FIELD), FIELDS_22(__VA_ARGS__)
#define FIELDS_24(FIELD, ...) FIELDS_1(FIELD), FIELDS_23(__VA_ARGS__)
#define FIELDS_25(FIELD, ...) FIELDS_1(FIELD), FIELDS_24(__VA_ARGS__)
#define FIELDS_26(FIELD, ...) FIELDS_1(FIELD), FIELDS_25(__VA_ARGS__)
#define FIELDS_27(FIELD, ...) FIELDS_1(FIELD), FIELDS_26(__VA_ARGS__)
#define FIELDS_28(FIELD, ...) FIELDS_1(FIELD), FIELDS_27(__VA_ARGS__)
#define FIELDS_29(FIELD, ...) FIELDS_1(FIELD), FIELDS_28(__VA_ARGS__)
#define FIELDS_30(FIELD, ...) FIELDS_1(FIELD), FIELDS_29(__VA_ARGS__)
#define FIELDS_31(FIELD, ...) FIELDS_1(FIELD), FIELDS_30(__VA_ARGS__)
#define FIELDS_32(FIELD, ...) FIELDS_1(FIELD), FIELDS_31(__VA_ARGS__)
