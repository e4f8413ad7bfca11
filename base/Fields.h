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
///         static constexpr auto Fields() { return std::tuple{Field{"health", &UnitState::health}, Field{"name", &UnitState::name, Required()}}; }
///     };
///
/// Behind the member stand marks: small types that mean something to one of the layers and nothing to the others. A derived
/// record's list continues its base's: return std::tuple_cat(Base::Fields(), std::tuple{…}).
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
