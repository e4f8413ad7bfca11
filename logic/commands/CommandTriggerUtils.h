#pragma once

#include "logic/engine/CommandBase.h"

struct TileData;

/// Answers the questions that a computer player owes: which reward for a city, peace or not.
namespace CommandTriggerUtils {

/// The answer to the newest question of the current player; null when there is none, or none that may be given.
std::shared_ptr<CommandBase> TryGetTriggerCommand(const GameState& gameState);
/// The first answer to that question that the rules take, however foolish; null when there is none.
std::shared_ptr<CommandBase> FindAnyAnswer(const GameState& gameState);
/// Takes that question away if it has no answer, for it would stop the match for ever. True when it did.
bool DropUnanswerableTrigger(GameState& gameState);
/// The first one that has people enough, or null.
const TileData* GetCityTileThatShouldLevelUp(const std::vector<const TileData*>& tiles);

} // namespace CommandTriggerUtils
