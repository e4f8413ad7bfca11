#pragma once

#include <algorithm>
#include <string>
#include <string_view>

/// What is done with lists again and again.
namespace ArrayExtensions {

template<class L, class T> bool Contains(const L& list, const T& item)
{
    return std::find(std::begin(list), std::end(list), item) != std::end(list);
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
