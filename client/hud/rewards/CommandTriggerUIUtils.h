#pragma once

#include "logic/model/map/CityReward.h"

struct CommandTrigger;
struct TileData;

/// Puts what the match wants to know of the local player into a popup, and sends the answer: which reward for a town that has
/// grown, and whether there shall be peace. The question stays in the match until it is answered, and so comes again whenever the
/// pump rests.
namespace CommandTriggerUIUtils {

inline constexpr const char* PEACE_REQUEST_POPUP_ID = "peaceRequest";

/// False when the local player owes no answer now.
bool TryShowNextCommandTrigger();
/// A question that is open already is not asked twice.
void ShowCommandTrigger(const CommandTrigger& commandTrigger);
/// A reward that the town cannot have is asked for again.
void PerformCityRewardAction(const TileData& tile, CityReward cityReward);

} // namespace CommandTriggerUIUtils
