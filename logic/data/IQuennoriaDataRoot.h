#pragma once

#include "logic/data/DefinitionTable.h"

/// Whatever holds tables of definitions that name each other: the rules data and the avatar catalogue. The fields of such a root
/// are the sections of its text.
template<class Root> class IQuennoriaDataRoot {
public:
    /// The definition of kind T from the table whose keys are of kind S; null when there is none, and for kinds without a table.
    template<class T, class S> const T* TryGetDataGeneric(S type) const
    {
        const T* found = nullptr;
        ForEachField(static_cast<const Root&>(*this), [&](const auto&, const auto& table) {
            if constexpr (std::same_as<std::remove_cvref_t<decltype(table)>, DefinitionTable<S, T>>) found = table.Find(type);
        });
        return found;
    }
};
