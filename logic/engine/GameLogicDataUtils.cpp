/*
 * Searches a list of improvements for one whose terrain requirements name a resource; picking
 * tribes throws NotBuilt.
 */
#include "logic/engine/GameLogicDataUtils.h"

#include "logic/NotBuilt.h"
#include "logic/data/DataExtensions.h"

namespace GameLogicDataUtils {

ProbabilityTable GetPickableTribes(const std::vector<const TribeData*>&, const GameSettings&, const PlayerList*, bool)
{
    throw NotBuilt("GameLogicDataUtils::GetPickableTribes");
}

// The first match in list order wins, so the caller's order matters. Null entries are skipped, and
// null comes back when nothing fits.
const ImprovementData* TryGetImprovementRequiredForResource(const std::vector<const ImprovementData*>& improvements,
                                                            ResourceData::Type resource)
{
    for (const ImprovementData* improvement : improvements)
        if (improvement && DataExtensions::Contains(improvement->terrainRequirements, resource)) return improvement;
    return nullptr;
}

bool ContainsImprovementRequiredForResource(const std::vector<const ImprovementData*>& improvements, ResourceData::Type resource)
{
    // None is turned down before the search, so it never counts as found, whatever the
    // requirements hold.
    return resource != ResourceData::Type::None && TryGetImprovementRequiredForResource(improvements, resource);
}

} // namespace GameLogicDataUtils
