/*
 * Raises a city by one call of LevelUpCity and then checks the Metropolis task. The owner is read
 * from the tile and not from PlayerId.
 */
#include "logic/rules/city/CityLevelUpAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void CityLevelUpAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!city || !city->HasImprovement(ImprovementData::Type::City)) return;
    const PlayerState* owner = gameState.TryGetPlayer(city->owner);
    // Asked again when the action runs, so a city that no longer qualifies by then stays as it is.
    if (!owner || !ImprovementDataExtensions::ShouldLevelUp(*city->improvement)) return;
    ActionUtils::LevelUpCity(gameState, *owner, *city);
    gameState.CheckTask(*owner, TaskData::Type::Metropolis);
}

std::string CityLevelUpAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
