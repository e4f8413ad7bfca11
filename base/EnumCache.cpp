/*
 * Keeps the names of open enumerations in both directions and turns values into text. A registry
 * starts from the declared names and AddMapping extends it; what has no declared name goes into
 * addedNames too, so that EnumText finds it with nothing but the EnumNames at hand. One mutex
 * guards the maps of all registries and addedNames: lookups share it, AddMapping holds it alone.
 */
#include "base/EnumCache.h"

#include "base/Log.h"
#include "base/Text.h"

#include <mutex>
#include <shared_mutex>
#include <stdexcept>

namespace {

/// Rules are read on several threads while others ask for names. What has been added stays where it is.
std::shared_mutex registries;
// The address of the EnumNames is part of the key, because different enumerations use the same
// numbers.
std::map<std::pair<const EnumNames*, int64_t>, std::string> addedNames;

std::string DeclaredText(const EnumNames& names, int64_t value)
{
    const std::string_view name = names.NameOf(value);
    return name.empty() ? std::to_string(value) : std::string(name);
}

} // namespace

/// What the rules data has added is as good as declared.
std::string EnumText(const EnumNames* names, int64_t value)
{
    if (!names) return std::to_string(value);
    if (names->NameOf(value).empty()) {
        // Declared names do not change, so only a value without one needs the lock.
        const std::shared_lock lock(registries);
        if (const auto added = addedNames.find({names, value}); added != addedNames.end()) return added->second;
    }
    return DeclaredText(*names, value);
}

NameRegistry::NameRegistry(const EnumNames& declared) : declared(declared), nameOfZero(declared.NameOf(0))
{
    for (const EnumNames::Entry& entry : declared.Entries()) {
        // emplace keeps the first: with A = 1, B = 1 the value 1 is called a, while both a and b
        // lead to 1.
        nameMap.emplace(entry.value, ToLowerAscii(entry.name));
        typeMap.emplace(ToLowerAscii(entry.name), entry.value);
    }
}

void NameRegistry::AddMapping(std::string_view name, int64_t value)
{
    const std::string lower = ToLowerAscii(name);
    // Held over both checks and all inserts, so no other thread sees half a mapping. The messages
    // below use DeclaredText because EnumText could lock the same mutex again.
    const std::unique_lock lock(registries);
    const auto known = nameMap.find(value);
    if (known != nameMap.end() && known->second != name)
        throw std::runtime_error(
            Format("Mismatching names {0} and {1} for value {2}", lower, known->second, DeclaredText(declared, value)));
    const auto type = typeMap.find(lower);
    if (type != typeMap.end() && type->second != value)
        throw std::runtime_error(Format("Mismatching values {0} and {1} for name {2}", DeclaredText(declared, value),
                                        DeclaredText(declared, type->second), lower));
    nameMap.emplace(value, lower);
    typeMap.emplace(lower, value);
    if (declared.NameOf(value).empty()) addedNames.emplace(std::pair(&declared, value), lower);
}

const std::string& NameRegistry::GetName(int64_t value) const
{
    // The pointer outlives the lock in TryGetName: map nodes stay in place when others are added,
    // and nothing is erased.
    if (const std::string* name = TryGetName(value)) return *name;
    Log::Warning("Missing name for value {0}", [&] { return DeclaredText(declared, value); });
    return nameOfZero;
}

int64_t NameRegistry::GetType(std::string_view name) const
{
    if (const auto value = TryGetType(name)) return *value;
    throw std::runtime_error(Format("Missing enum value for string {0}", name));
}

const std::string* NameRegistry::TryGetName(int64_t value) const
{
    const std::shared_lock lock(registries);
    const auto name = nameMap.find(value);
    return name == nameMap.end() ? nullptr : &name->second;
}

std::optional<int64_t> NameRegistry::TryGetType(std::string_view name) const
{
    const std::shared_lock lock(registries);
    const auto type = typeMap.find(name);
    return type == typeMap.end() ? std::nullopt : std::optional(type->second);
}

std::vector<EnumNames::Entry> NameRegistry::AddedEntries() const
{
    const std::shared_lock lock(registries);
    std::vector<EnumNames::Entry> added;
    for (const auto& [value, name] : nameMap)
        if (declared.NameOf(value).empty()) added.push_back({name, value});
    return added;
}
