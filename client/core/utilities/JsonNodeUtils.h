#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

/// Changes to lists in JSON. A straight list is one of texts, each in an object of its own under an empty name: [{"": "a"}, {"": "b"}].
namespace JsonNodeUtils {

/// The first element that has this text under the key, or null.
nlohmann::ordered_json* FindMatchingNode(nlohmann::ordered_json& list, const std::string& key, const std::string& value);
/// One more than the highest "idx"; an element without one counts as 0.
int32_t GetNextIndex(const nlohmann::ordered_json& list);

void RemoveFromStraightList(nlohmann::ordered_json& list, const std::string& value);
/// Once only.
void AddToStraightList(nlohmann::ordered_json& list, const std::string& value);

} // namespace JsonNodeUtils
