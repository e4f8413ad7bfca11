#pragma once

#include "logic/data/ResourceData.h"

struct GameState;
struct PlayerState;
struct ResourceState;
struct TileData;

/// What the player sees on the map and could make of it: where to go, whom to fight, what the army lacks. All of it goes into the
/// player's AIState, on which every choice is built.
///
/// The match does not change while a computer player thinks. So what few moves need is only worked out when one does, and comes out
/// the same.
namespace AI {

/// What the player has, what it sees, and where to go. It comes first, and forgets all that was noted before.
void AnalyzeSituation(const GameState& gameState, const PlayerState& player);
/// Whom to fight. Does nothing when that is known since the last analysis.
void StudyTargets(const GameState& gameState, const PlayerState& player);
/// How many that would be, which is known sooner.
size_t CountTargets(const GameState& gameState, const PlayerState& player);
/// What the army lacks. Does nothing when that is known since the last analysis.
void StudyArmies(const GameState& gameState, const PlayerState& player);
/// Which cities could grow by a level now.
void StudyEmpire(const GameState& gameState, const PlayerState& player);
/// What a port or a bridge on the tile is worth: the sum of how the player's units beside it would like to stand there.
float RateBlockedTile(const GameState& gameState, const PlayerState& player, const TileData& tile);
/// As the rules data and the tile would answer, with a memory for what the player has learnt to see.
bool IsResourceVisible(const GameState& gameState, const PlayerState& player, ResourceData::Type type);
const ResourceState* GetResource(const GameState& gameState, const PlayerState& player, const TileData& tile);

} // namespace AI
