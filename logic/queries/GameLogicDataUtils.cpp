/*
 * Draws up the weighted table of tribes that may still be picked, and finds the improvement that
 * goes with a resource. Neither changes its input.
 */
#include "logic/queries/GameLogicDataUtils.h"

#include "logic/data/DataExtensions.h"
#include "logic/model/GameSettings.h"

namespace GameLogicDataUtils {

static constexpr float RARE = 0.01f; // the chance of a tribe that somebody has already, next to 1

ProbabilityTable GetPickableTribes(const std::vector<const TribeData*>& tribes, const GameSettings& settings,
                                   const PlayerList* players, bool allowMirrorPick)
{
    ProbabilityTable table;
    for (const TribeData* tribe : tribes) {
        const TribeData::Type type = tribe->type();
        if (!settings.IsTribeEnabled(type)) continue;
        const bool isTaken = players && std::any_of(players->begin(), players->end(),
                                                    [&](const PlayerState& player) { return player.tribe == type; });
        // With one free and one taken tribe the weights 1 and 0.01 become about 0.99 and 0.01
        // after Normalize.
        if (!isTaken || allowMirrorPick) table.Add(static_cast<int32_t>(type), isTaken ? RARE : 1);
    }
    // When the enabled tribes are all taken, duplicates are let in after all. The second call
    // passes true, so it cannot recurse again. With no tribe enabled the table stays empty.
    if (table.Count() == 0 && !allowMirrorPick) return GetPickableTribes(tribes, settings, players, true);
    table.Normalize();
    return table;
}

const ImprovementData* TryGetImprovementRequiredForResource(const std::vector<const ImprovementData*>& improvements,
                                                            ResourceData::Type resource)
{
    for (const ImprovementData* improvement : improvements)
        if (improvement && DataExtensions::Contains(improvement->terrainRequirements, resource)) return improvement;
    return nullptr;
}

bool ContainsImprovementRequiredForResource(const std::vector<const ImprovementData*>& improvements, ResourceData::Type resource)
{
    // None is ruled out first, so that it is not looked up as if it were a resource.
    return resource != ResourceData::Type::None && TryGetImprovementRequiredForResource(improvements, resource);
}

} // namespace GameLogicDataUtils
