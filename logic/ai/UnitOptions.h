#pragma once

#include "logic/ai/AI.h"

/// What a unit can do next, each with its score. The current score is what its own place is worth to it.
namespace AI {

void AddAttackOptions(const GameState& gameState, const PlayerState& player, const UnitState& unit, float currentScore,
                      Options& options);
/// To stay, and to go to each tile within reach.
void AddUnitMoveOptions(const GameState& gameState, const PlayerState& player, const UnitState& unit, float currentScore,
                        Options& options);
/// What it can do on the spot: capture, rest, build, explode.
void AddUnitActionOptions(const GameState& gameState, const PlayerState& player, const UnitState& unit, float currentScore,
                          Options& options);

} // namespace AI
