#include "logic/NotBuilt.h"
#include "logic/data/GameLogicData.h"

// What the rules data is asked about a match.

bool GameLogicData::HaveValidTribesToPick(const GameSettings&) const { throw NotBuilt("GameLogicData::HaveValidTribesToPick"); }
const std::vector<const TechData*>& GameLogicData::GetUnlockedTech(const PlayerState*) const
{
    throw NotBuilt("GameLogicData::GetUnlockedTech");
}
std::vector<const UnitData*> GameLogicData::GetUnlockedUnits(const PlayerState*, const GameState&, bool) const
{
    throw NotBuilt("GameLogicData::GetUnlockedUnits");
}
std::vector<const UnitData*> GameLogicData::GetUnlockedUpgradesForUnit(const PlayerState*, const GameState&,
                                                                       const UnitData*) const
{
    throw NotBuilt("GameLogicData::GetUnlockedUpgradesForUnit");
}
std::vector<const ImprovementData*> GameLogicData::GetUnlockedImprovements(const PlayerState*) const
{
    throw NotBuilt("GameLogicData::GetUnlockedImprovements");
}
std::vector<const TechData*> GameLogicData::GetUnlockableTech(const PlayerState*) const
{
    throw NotBuilt("GameLogicData::GetUnlockableTech");
}
std::vector<const ImprovementData*> GameLogicData::GetUnlockableImprovements(const PlayerState*) const
{
    throw NotBuilt("GameLogicData::GetUnlockableImprovements");
}
std::vector<const TerrainData*> GameLogicData::GetUnlockedMovements(const PlayerState*) const
{
    throw NotBuilt("GameLogicData::GetUnlockedMovements");
}
bool GameLogicData::HasUnlockedMovementOnTerrain(const PlayerState*, TerrainData::Type) const
{
    throw NotBuilt("GameLogicData::HasUnlockedMovementOnTerrain");
}
std::vector<PlayerAbility::Type> GameLogicData::GetUnlockedAbilities(const PlayerState*) const
{
    throw NotBuilt("GameLogicData::GetUnlockedAbilities");
}
bool GameLogicData::HasAbility(const PlayerState*, PlayerAbility::Type) const { throw NotBuilt("GameLogicData::HasAbility"); }
int32_t GameLogicData::GetUnlockedDefenceBonus(const PlayerState*, TerrainData::Type) const
{
    throw NotBuilt("GameLogicData::GetUnlockedDefenceBonus");
}
bool GameLogicData::IsUnlocked(TechData::Type, const PlayerState*) const { throw NotBuilt("GameLogicData::IsUnlocked"); }
bool GameLogicData::IsUnlocked(UnitData::Type, const PlayerState*) const { throw NotBuilt("GameLogicData::IsUnlocked"); }
bool GameLogicData::IsUnlocked(ImprovementData::Type, const PlayerState*) const { throw NotBuilt("GameLogicData::IsUnlocked"); }
bool GameLogicData::IsUnlocked(PlayerAbility::Type, const PlayerState*) const { throw NotBuilt("GameLogicData::IsUnlocked"); }
bool GameLogicData::IsUnlockable(TechData::Type, const PlayerState*) const { throw NotBuilt("GameLogicData::IsUnlockable"); }
bool GameLogicData::IsUnlockable(UnitData::Type, const PlayerState*) const { throw NotBuilt("GameLogicData::IsUnlockable"); }
bool GameLogicData::IsUnlockable(ImprovementData::Type, const PlayerState*) const
{
    throw NotBuilt("GameLogicData::IsUnlockable");
}
bool GameLogicData::IsUnlockable(PlayerAbility::Type, const PlayerState*) const { throw NotBuilt("GameLogicData::IsUnlockable"); }
bool GameLogicData::IsResourceVisibleToPlayer(ResourceData::Type, const PlayerState*) const
{
    throw NotBuilt("GameLogicData::IsResourceVisibleToPlayer");
}
const ImprovementData* GameLogicData::GetActionableImprovementForResource(ResourceData::Type, const PlayerState*) const
{
    throw NotBuilt("GameLogicData::GetActionableImprovementForResource");
}
int32_t GameLogicData::GetTechPrice(const TechData*, const PlayerState*, const GameState&) const
{
    throw NotBuilt("GameLogicData::GetTechPrice");
}
bool GameLogicData::CanBuild(const GameState&, const TileData&, const PlayerState*, const ImprovementData*) const
{
    throw NotBuilt("GameLogicData::CanBuild");
}
bool GameLogicData::MeetsRequirement(const TileData&, const ImprovementData*, const PlayerState*, const GameState&) const
{
    throw NotBuilt("GameLogicData::MeetsRequirement");
}
bool GameLogicData::MeetsAdjacencyRequirement(const MapData&, const TileData&, const std::vector<AdjacencyRequirements>&) const
{
    throw NotBuilt("GameLogicData::MeetsAdjacencyRequirement");
}
bool GameLogicData::HasImprovementWithinCityBorders(const MapData&, const WorldCoordinates&, ImprovementData::Type) const
{
    throw NotBuilt("GameLogicData::HasImprovementWithinCityBorders");
}
bool GameLogicData::HasPlayerBuiltUniqueImprovement(const GameState&, const PlayerState*, ImprovementData::Type) const
{
    throw NotBuilt("GameLogicData::HasPlayerBuiltUniqueImprovement");
}

int32_t UnitData::getPromotionLimit(const PlayerState*, const GameState&) const { throw NotBuilt("UnitData::getPromotionLimit"); }
