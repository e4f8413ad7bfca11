#pragma once

#include <algorithm>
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

} // namespace ArrayExtensions
