/*
 * Both lookups throw NotBuilt for whatever RuinsReward they are given, so no string view is
 * returned.
 */
#include "logic/engine/RuinsRewardData.h"

#include "logic/NotBuilt.h"

namespace RuinsRewardData {

std::string_view GetRewardTitle(RuinsReward) { throw NotBuilt("RuinsRewardData::GetRewardTitle"); }

std::string_view GetRewardDescription(RuinsReward) { throw NotBuilt("RuinsRewardData::GetRewardDescription"); }

} // namespace RuinsRewardData
