#pragma once

#include "logic/ai/AIState.h"

#include <span>

struct GameState;

/// What a fight and a place are worth to a unit. Nearly all that computer players do with units is weighed with these two numbers.
namespace AI {

/// For the attacker: the damage that it would do to whoever stands there, less what it would suffer.
float RateBattle(const GameState& gameState, const UnitState& attacker, const TileData& target);

/// How good it is for the unit to stand there, wherever it stands now. It may also be one that does not exist yet. canAttack: it
/// could still attack from there in this turn.
float RatePosition(const GameState& gameState, const PlayerState& player, const UnitState& unit, const TileData& tile,
                   bool canAttack);
/// The same with other missions than those of the player's AIState.
float RatePosition(const GameState& gameState, const PlayerState& player, const UnitState& unit, const TileData& tile,
                   bool canAttack, std::span<const Mission> missions);

/// How strong the units are that could attack the city. 0 for a tile without one.
float GetCityThreatLevel(const GameState& gameState, const TileData& tile);

} // namespace AI
