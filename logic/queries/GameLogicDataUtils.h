#pragma once

#include "logic/data/ResourceData.h"
#include "logic/model/players/PlayerState.h"
#include "logic/queries/ProbabilityTable.h"

struct GameSettings;
struct ImprovementData;
struct TribeData;

namespace GameLogicDataUtils {

/// The tribes that may be drawn. One that somebody has already is left out, or is very unlikely when it may be drawn twice.
ProbabilityTable GetPickableTribes(const std::vector<const TribeData*>& tribes, const GameSettings& settings,
                                   const PlayerList* players, bool allowMirrorPick);

/// The first of the improvements that needs the resource, or null.
const ImprovementData* TryGetImprovementRequiredForResource(const std::vector<const ImprovementData*>& improvements,
                                                            ResourceData::Type resource);
bool ContainsImprovementRequiredForResource(const std::vector<const ImprovementData*>& improvements, ResourceData::Type resource);

} // namespace GameLogicDataUtils
