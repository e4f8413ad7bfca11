#pragma once

#include "logic/data/UnitData.h"
#include "logic/model/map/WorldCoordinates.h"

struct GameState;
struct ImprovementData;
struct TechData;
struct TileData;

/// What several commands ask before they may run.
namespace CommandValidation {

bool CanAfford(const PlayerState& player, const GameState& gameState, const TechData& tech);
bool CanAfford(const PlayerState& player, const UnitData& unit);
bool CanAfford(const PlayerState& player, const ImprovementData& improvement);
bool CanAfford(const PlayerState& player, int32_t cost);
bool CanTrainUnit(const PlayerState& player, const GameState& gameState, UnitData::Type type);
/// The unit could leave the tile.
bool HasUnitTerrain(const GameState& gameState, WorldCoordinates coordinates, const UnitData& unit);
bool HasUnit(const GameState& gameState, WorldCoordinates coordinates);
bool HasCity(const GameState& gameState, WorldCoordinates coordinates);
/// The city that rules the tile has room for one more.
bool CanCitySupportUnit(const GameState& gameState, WorldCoordinates coordinates);
bool HasTempleWithinRange(const GameState& gameState, WorldCoordinates coordinates, int32_t range);
bool ContainsOpponentCityOrUnit(const TileData& tile, uint8_t playerId, uint8_t opponentId);

} // namespace CommandValidation
