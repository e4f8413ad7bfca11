/*
 * Answers yes or no questions about money, unlocked units, terrain, cities and temples for the
 * commands that call it, and changes nothing in the state. The price checks for technologies,
 * units and improvements all end in one comparison of currency with a cost. The checks for a unit,
 * a city and a city's room look the tile up first and answer no when there is none.
 */
#include "logic/commands/CommandValidation.h"

#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"

namespace CommandValidation {

bool CanAfford(const PlayerState& player, const GameState& gameState, const TechData& tech)
{
    // The price of a technology depends on the player and the state, so it is worked out anew
    // here, while units and improvements carry a cost of their own.
    return CanAfford(player, gameState.GetGameLogicData().GetTechPrice(&tech, &player, gameState));
}

bool CanAfford(const PlayerState& player, const UnitData& unit) { return CanAfford(player, unit.cost); }

bool CanAfford(const PlayerState& player, const ImprovementData& improvement) { return CanAfford(player, improvement.cost); }

// Having exactly the cost is enough: 5 currency pays for a cost of 5, 4 does not.
bool CanAfford(const PlayerState& player, int32_t cost) { return player.currency >= cost; }

bool CanTrainUnit(const PlayerState& player, const GameState& gameState, UnitData::Type type)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    return data.TryGetData(type) && DataExtensions::Contains(data.GetUnlockedUnits(&player, gameState), type);
}

bool HasUnitTerrain(const GameState& gameState, WorldCoordinates coordinates, const UnitData& unit)
{
    // No listed terrain means no restriction.
    if (unit.movementTerrain.empty()) return true;
    const auto neighbors = MapDataExtensions::GetTileNeighbors(gameState.Map, coordinates);
    // One fitting neighbor is enough. Whether a unit already stands there is not asked.
    return std::any_of(neighbors.begin(), neighbors.end(),
                       [&](const TileData* tile) { return tile->matchesAnyTerrain(unit.movementTerrain); });
}

bool HasUnit(const GameState& gameState, WorldCoordinates coordinates)
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, coordinates);
    return tile && tile->unit;
}

bool HasCity(const GameState& gameState, WorldCoordinates coordinates)
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, coordinates);
    return tile && tile->HasImprovement(ImprovementData::Type::City);
}

bool CanCitySupportUnit(const GameState& gameState, WorldCoordinates coordinates)
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, coordinates);
    // The room is counted on the ruling city, which the tile knows only by its coordinates, hence
    // the second lookup.
    const TileData* city = tile ? MapDataExtensions::GetTile(gameState.Map, tile->rulingCityCoordinates) : nullptr;
    return city && city->HasImprovement(ImprovementData::Type::City) && MapDataExtensions::CanSupportMoreUnits(*city, gameState);
}

bool HasTempleWithinRange(const GameState& gameState, WorldCoordinates coordinates, int32_t range)
{
    const auto area = MapDataExtensions::GetArea(gameState.Map, coordinates, range, true, true);
    return std::any_of(area.begin(), area.end(), [](const TileData* tile) {
        return tile->improvement && ImprovementExtensions::IsTemple(*tile->improvement);
    });
}

bool ContainsOpponentCityOrUnit(const TileData& tile, uint8_t playerId, uint8_t opponentId)
{
    // HasOpponentUnit has to come before tile.unit is read. For player 1 and opponent 2, a city of
    // player 3 does not count.
    return (tile.HasOpponentCity(playerId) && tile.owner == opponentId) ||
           (tile.HasOpponentUnit(playerId) && tile.unit->owner == opponentId);
}

} // namespace CommandValidation
