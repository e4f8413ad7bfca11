#pragma once

#include "base/Format.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>

/// What is done with lists again and again.
namespace ArrayExtensions {

/// The lists of the rules have a handful of entries, for which a plain loop is several times quicker than std::find.
template<class L, class T> inline bool Contains(const L& list, const T& item)
{
    for (const auto& entry : list)
        if (entry == item) return true;
    return false;
}
/// Appends the item unless the list has it; true when it was appended.
template<class L, class T> bool AddOnce(L& list, const T& item)
{
    if (Contains(list, item)) return false;
    list.push_back(item);
    return true;
}
/// Removes the first such item; true when there was one.
template<class L, class T> bool Remove(L& list, const T& item)
{
    const auto place = std::find(list.begin(), list.end(), item);
    if (place == list.end()) return false;
    list.erase(place);
    return true;
}
template<class Q, class L> void EnqueueRange(Q& queue, const L& items)
{
    queue.insert(queue.end(), std::begin(items), std::end(items));
}
/// From one place up to another, which is left out. Throws when the list does not have them.
template<class L> L Splice(const L& list, size_t from, size_t to)
{
    if (from > to || to > list.size()) throw std::out_of_range("The list has no such part");
    return L(list.begin() + from, list.begin() + to);
}
/// The delimiter follows every item, also the last.
template<class L> std::string CombineToString(const L& list, std::string_view delimiter = "")
{
    std::string text;
    for (const auto& item : list) text += Format("{0}{1}", item, delimiter);
    return text;
}

} // namespace ArrayExtensions

namespace DictionaryExtensions {

template<class M, class K> auto GetValueOrDefault(const M& map, const K& key, const typename M::mapped_type& otherwise)
{
    const auto* value = map.Find(key);
    return value ? *value : otherwise;
}

} // namespace DictionaryExtensions
