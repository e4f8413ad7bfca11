#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

/// A map for a handful of entries, which keeps them in the order in which they came and looks keys up one by one. A storage such
/// as std::deque leaves the entries where they are while others are added.
template<class K, class V, class Storage = std::vector<std::pair<K, V>>> class SmallMap {
public:
    using key_type = K;
    using mapped_type = V;
    using value_type = typename Storage::value_type;

    SmallMap() = default;
    SmallMap(std::initializer_list<value_type> list)
    {
        for (const value_type& entry : list) (*this)[entry.first] = entry.second;
    }

    /// The value of the key, or null.
    template<class Q> V* Find(const Q& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
    template<class Q> const V* Find(const Q& key) const
    {
        const auto entry = std::find_if(entries.begin(), entries.end(), [&](const value_type& e) { return e.first == key; });
        return entry == entries.end() ? nullptr : &entry->second;
    }
    template<class Q> bool Contains(const Q& key) const { return Find(key) != nullptr; }
    /// The value of the key; a new one at the end when it is not there.
    template<class Q> V& operator[](const Q& key)
    {
        if (V* value = Find(key)) return *value;
        return entries.emplace_back(K(key), V()).second;
    }
    template<class Q> const V& At(const Q& key) const
    {
        if (const V* value = Find(key)) return *value;
        throw std::out_of_range("The map has no such key");
    }
    template<class Q> bool Remove(const Q& key)
    {
        const auto entry = std::find_if(entries.begin(), entries.end(), [&](const value_type& e) { return e.first == key; });
        if (entry == entries.end()) return false;
        entries.erase(entry);
        return true;
    }
    void Clear() { entries.clear(); }

    size_t Size() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    const value_type& Entry(size_t place) const { return entries[place]; }
    value_type& Entry(size_t place) { return entries[place]; }

    friend bool operator==(const SmallMap& a, const SmallMap& b) requires requires(const V& v) { v == v; }
    {
        return a.entries == b.entries;
    }

private:
    Storage entries;
};
