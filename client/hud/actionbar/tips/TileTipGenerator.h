#pragma once

#include "logic/data/SkinData.h"

#include <string>

class GameLogicData;
struct GameState;
struct ImprovementData;
struct PlayerState;
struct TileData;
struct UnitData;
struct UnitState;

/// What the action bar says about a tile: its name, and what it offers the player or what stands in the way.
namespace TileTipGenerator {

/// Ground, resource, road, owner and effects. An owner whom the player has not met stays unnamed.
std::string GetTileTipHeader(const TileData& tileData, SkinType skin, const PlayerState& playerState, const GameState& gameState,
                             const GameLogicData& gameLogicData);
/// In the open match. The building and the unit are those that the player sees there, or null. Where the match lacks something
/// that the tip would speak of, it is empty, and a warning says why.
std::string GetTileTip(const TileData& tileData, SkinType tileSkin, const PlayerState& playerState,
                       const ImprovementData* improvement, const UnitData* unitData, const UnitState* unitState);

/// Behind a name: whose it is, unless it is nobody's or the player's own.
std::string GetOwnerSuffix(uint8_t ownerId, SkinType skin, const PlayerState& playerState, const GameState& gameState);

} // namespace TileTipGenerator
