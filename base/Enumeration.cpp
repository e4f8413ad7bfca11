/*
 * Splits the text of an enumeration's declaration into names and values once, in the constructor;
 * both lookups then walk that list from the front, so of several names for one value the first
 * declared wins.
 */
#include "base/Enumeration.h"

#include "base/Text.h"

#include <algorithm>
#include <stdexcept>

EnumNames::EnumNames(std::string_view declaration)
{
    int64_t next = 0;
    for (const std::string& piece : Split(declaration, ',')) {
        const std::string_view entry = Trim(piece);
        if (entry.empty()) continue; // after a last comma
        const size_t sign = entry.find('=');
        if (sign != std::string_view::npos) {
            const std::string number(Trim(entry.substr(sign + 1)));
            size_t used = 0;
            // Base 0 reads 0x10 as 16. For 1 << 2 it stops after the 1, and the check below
            // refuses the rest.
            next = std::stoll(number, &used, 0);
            if (used != number.size()) throw std::logic_error("An enumeration's values are plain numbers, not " + number);
        }
        // After Scout = 5, a Settler without a number gets 6.
        entries.push_back({std::string(Trim(entry.substr(0, sign))), next++});
    }
}

std::string_view EnumNames::NameOf(int64_t value) const
{
    const auto entry = std::find_if(entries.begin(), entries.end(), [&](const Entry& e) { return e.value == value; });
    return entry == entries.end() ? std::string_view() : entry->name;
}

const EnumNames::Entry* EnumNames::Find(std::string_view name) const
{
    const auto entry = std::find_if(entries.begin(), entries.end(), [&](const Entry& e) { return e.name == name; });
    return entry == entries.end() ? nullptr : &*entry;
}
