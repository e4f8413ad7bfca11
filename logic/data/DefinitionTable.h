#pragma once

#include "base/Description.h"

#include <deque>
#include <vector>

/// All definitions of one kind, in the order of the text; results depend on that order. An entry never moves. Looking one up takes
/// the same time whatever its type, for the rules do little else.
template<class K, class V> class DefinitionTable {
public:
    using key_type = K;
    using mapped_type = V;

    DefinitionTable() = default;
    DefinitionTable(const DefinitionTable&) = delete;
    DefinitionTable& operator=(const DefinitionTable&) = delete;

    /// The definition of the type, or null.
    const V* Find(K type) const { return const_cast<DefinitionTable*>(this)->Find(type); }
    V* Find(K type)
    {
        const auto place = static_cast<uint32_t>(type);
        return place < LOW_TYPES ? place < low.size() ? low[place] : nullptr : entries.Find(type);
    }
    bool Contains(K type) const { return Find(type) != nullptr; }
    /// The definition of the type; a new, empty one at the end when there is none.
    V& operator[](K type)
    {
        if (V* known = Find(type)) return *known;
        V& added = entries[type];
        if (const auto place = static_cast<uint32_t>(type); place < LOW_TYPES) {
            if (place >= low.size()) low.resize(place + 1);
            low[place] = &added;
        }
        return added;
    }
    void Clear() { entries.Clear(), low.clear(); }

    size_t Size() const { return entries.Size(); }
    bool IsEmpty() const { return entries.IsEmpty(); }
    /// Pairs of type and definition.
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    const auto& Entry(size_t place) const { return entries.Entry(place); }

private:
    static constexpr uint32_t LOW_TYPES = 1024; // nearly all there are

    SmallMap<K, V, std::deque<std::pair<K, V>>> entries;
    std::vector<V*> low; // by type
};

template<class K, class V> struct Describer<DefinitionTable<K, V>> : MapDescriber<DefinitionTable<K, V>> {};
