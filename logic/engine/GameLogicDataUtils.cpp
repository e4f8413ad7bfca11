#include "logic/engine/GameLogicDataUtils.h"

#include "logic/NotBuilt.h"

namespace GameLogicDataUtils {

ProbabilityTable GetPickableTribes(const std::vector<const TribeData*>&, const GameSettings&, const PlayerList*, bool)
{
    throw NotBuilt("GameLogicDataUtils::GetPickableTribes");
}

const ImprovementData* TryGetImprovementRequiredForResource(const std::vector<const ImprovementData*>&, ResourceData::Type)
{
    throw NotBuilt("GameLogicDataUtils::TryGetImprovementRequiredForResource");
}

bool ContainsImprovementRequiredForResource(const std::vector<const ImprovementData*>&, ResourceData::Type)
{
    throw NotBuilt("GameLogicDataUtils::ContainsImprovementRequiredForResource");
}

} // namespace GameLogicDataUtils
