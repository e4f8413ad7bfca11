/*
 * Searches and changes JSON lists of objects in place. In straight lists the search compares the
 * values of members and ignores their names; only adding writes the empty name.
 */
#include "client/core/utilities/JsonNodeUtils.h"

#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

static bool HasMember(const Json& element, const std::string& value)
{
    return std::any_of(element.begin(), element.end(), [&](const Json& member) { return member == value; });
}

Json* JsonNodeUtils::FindMatchingNode(Json& list, const std::string& key, const std::string& value)
{
    const auto found = std::find_if(list.begin(), list.end(), [&](const Json& element) {
        const auto member = element.find(key);
        return member != element.end() && *member == value;
    });
    // Points into the list, so adding or erasing elements can make it invalid.
    return found == list.end() ? nullptr : &*found;
}

int32_t JsonNodeUtils::GetNextIndex(const Json& list)
{
    // Makes the first index of an empty list 0.
    int32_t highest = -1;
    for (const Json& element : list) highest = std::max(highest, element.value("idx", 0));
    return highest + 1;
}

void JsonNodeUtils::RemoveFromStraightList(Json& list, const std::string& value)
{
    // Goes from the back and stops after one, so of several matches only the last is erased.
    for (size_t i = list.size(); i-- > 0;)
        if (HasMember(list[i], value)) return void(list.erase(i));
}

void JsonNodeUtils::AddToStraightList(Json& list, const std::string& value)
{
    if (std::none_of(list.begin(), list.end(), [&](const Json& element) { return HasMember(element, value); }))
        list.push_back({{"", value}});
}
