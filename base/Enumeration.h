#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Enumerations whose names are known while the program runs. They are declared once, in the form of the language:
///
///     ENUMERATION(GameMode, int32_t, None = 0, Perfection = 1, Domination = 2);
///     struct UnitData { NESTED_ENUMERATION(Type, int32_t, None = 0, Scout = 1); };
///
/// Values are plain numbers; one without a number is one more than the one before it.
#define ENUMERATION(NAME, WIDTH, ...)                                                                                            \
    enum class NAME : WIDTH { __VA_ARGS__ };                                                                                     \
    constexpr const char* DeclarationOf(NAME) { return #__VA_ARGS__; }                                                           \
    static_assert(true)
#define NESTED_ENUMERATION(NAME, WIDTH, ...)                                                                                     \
    enum class NAME : WIDTH { __VA_ARGS__ };                                                                                     \
    friend constexpr const char* DeclarationOf(NAME) { return #__VA_ARGS__; }                                                    \
    static_assert(true)

/// The declared names of one enumeration, in the order of their declaration.
class EnumNames {
public:
    struct Entry {
        std::string name;
        int64_t value;
    };

    explicit EnumNames(std::string_view declaration);

    const std::vector<Entry>& Entries() const { return entries; }
    /// Empty when no name is declared for the value.
    std::string_view NameOf(int64_t value) const;
    const Entry* Find(std::string_view name) const;

private:
    std::vector<Entry> entries;
};

template<class E>
concept NamedEnumeration = std::is_enum_v<E> && requires
{
    DeclarationOf(E{});
};

template<NamedEnumeration E> const EnumNames& NamesOf()
{
    static const EnumNames names(DeclarationOf(E{}));
    return names;
}

/// The declared name, or the number when there is none.
std::string EnumText(const EnumNames* names, int64_t value);

template<class E>
requires std::is_enum_v<E> std::string EnumText(E value)
{
    if constexpr (NamedEnumeration<E>)
        return EnumText(&NamesOf<E>(), static_cast<int64_t>(value));
    else
        return EnumText(nullptr, static_cast<int64_t>(value));
}
