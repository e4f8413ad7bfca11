#pragma once

struct GameState;
struct PlayerState;
struct TileData;

/// What the player sees on the map and could make of it: where to go, whom to fight, what the army lacks. All of it goes into the
/// player's AIState, on which every choice is built.
namespace AI {

void AnalyzeSituation(const GameState& gameState, const PlayerState& player);
/// The same without AIState::blockedTiles, which few moves need. RateBlockedTile finds out about one tile.
void SurveyMap(const GameState& gameState, const PlayerState& player);
float RateBlockedTile(const GameState& gameState, const PlayerState& player, const TileData& tile);

} // namespace AI
