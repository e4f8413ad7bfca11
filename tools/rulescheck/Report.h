#pragma once

#include "logic/data/AvatarData.h"
#include "logic/data/GameLogicData.h"

#include <iosfwd>

// What rulescheck prints about sound data.

/// How many definitions there are of each kind.
template<class Root> std::string CountsOf(const Root& data)
{
    std::string counts;
    ForEachField(data, [&](const auto& section, const auto& table) {
        if constexpr (requires { table.Size(); })
            counts += (counts.empty() ? "" : ", ") + std::string(section.name) + " " + std::to_string(table.Size());
    });
    return counts;
}

/// Prints a definition without the fields that are as in a new one.
void PrintDefinition(std::string_view section, std::string_view name, const Description& type, const void* definition,
                     const void* fresh, std::ostream& out);

template<class Root> void PrintTables(const Root& data, std::ostream& out)
{
    ForEachField(data, [&](const auto& section, const auto& table) {
        using Table = std::remove_cvref_t<decltype(table)>;
        if constexpr (requires { typename Table::mapped_type; }) {
            const typename Table::mapped_type fresh;
            for (const auto& [type, definition] : table)
                PrintDefinition(section.name, EnumExtensions::GetName(type), Describe<typename Table::mapped_type>(), &definition,
                                &fresh, out);
        } else {
            const Table fresh;
            PrintDefinition(section.name, "", Describe<Table>(), &table, &fresh, out);
        }
    });
}

/// What each tribe can learn, with costs and what it brings.
void PrintTrees(const GameLogicData& data, std::ostream& out);
