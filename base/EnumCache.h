#pragma once

#include "base/Enumeration.h"

#include <map>
#include <optional>

/// The names of an open enumeration, in both directions. It begins with the declared names in lower case; the rules data adds
/// types of its own. Names are compared exactly, letter case included. What is registered stays for the whole run.
class NameRegistry {
public:
    explicit NameRegistry(const EnumNames& declared);

    /// Throws when the name or the value is taken by another.
    void AddMapping(std::string_view name, int64_t value);
    /// The registered name. For a value without one: the declared name of the value 0, and a warning.
    const std::string& GetName(int64_t value) const;
    /// Throws when nothing has that name.
    int64_t GetType(std::string_view name) const;
    const std::string* TryGetName(int64_t value) const;
    std::optional<int64_t> TryGetType(std::string_view name) const;
    /// Those that are not declared.
    std::vector<EnumNames::Entry> AddedEntries() const;

private:
    const EnumNames& declared;
    std::string nameOfZero;
    std::map<int64_t, std::string> nameMap;
    std::map<std::string, int64_t, std::less<>> typeMap;
};

/// The registry of one enumeration, the same for the whole program. Written only while rules data is read.
template<NamedEnumeration T> class EnumCache {
public:
    static void AddMapping(std::string_view name, T value) { Registry().AddMapping(name, static_cast<int64_t>(value)); }
    static const std::string& GetName(T value) { return Registry().GetName(static_cast<int64_t>(value)); }
    static T GetType(std::string_view name) { return static_cast<T>(Registry().GetType(name)); }
    static const std::string* TryGetName(T value) { return Registry().TryGetName(static_cast<int64_t>(value)); }
    static std::optional<T> TryGetType(std::string_view name)
    {
        const auto value = Registry().TryGetType(name);
        return value ? std::optional<T>(static_cast<T>(*value)) : std::nullopt;
    }
    static NameRegistry& Registry()
    {
        static NameRegistry registry(NamesOf<T>());
        return registry;
    }
};

namespace EnumExtensions {
template<NamedEnumeration T> const std::string& GetName(T value) { return EnumCache<T>::GetName(value); }
} // namespace EnumExtensions
