#pragma once

#include "logic/data/ImprovementAbility.h"

#include <vector>

struct GameState;
struct PlayerState;
struct TileData;

/// What a tile earns, and what the things on it can do for their neighbours.
namespace TileDataExtensions {

/// The stars that the tile earns each turn for its owner, at the level of its improvement or at another.
int32_t CalculateWork(const TileData& tile, const GameState& gameState);
int32_t CalculateWork(const TileData& tile, const GameState& gameState, int32_t improvementLevel);
/// What the tile pays this player: of the capital of another, what an embassy there earns.
int32_t CalculateWork(const TileData& tile, const GameState& gameState, const PlayerState& player, int32_t improvementLevel);
/// A port beside it makes it earn twice as much.
bool IsImprovementDoubled(const GameState& gameState, const TileData& tile);
/// What it would earn if nothing stood in its way.
int32_t CalculateRawProduction(const TileData& tile, const GameState& gameState);

/// The neighbours whose improvement has the ability.
std::vector<const TileData*> GetNeighboringTilesWithImprovements(const TileData& tile, ImprovementAbility::Type ability,
                                                                 const GameState& gameState);
/// The tiles on which somebody of the player needs healing.
std::vector<const TileData*> GetHealOptions(const TileData& tile, uint8_t playerId, const GameState& gameState,
                                            bool includeCenter);
/// What stands on the tile has the ability.
bool HasImprovementAbility(const TileData& tile, ImprovementAbility::Type ability, const GameState& gameState);
/// Units can board a ship here.
bool HasEmbarkImprovement(const TileData& tile, const GameState& gameState);

} // namespace TileDataExtensions
