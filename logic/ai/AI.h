#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/CityReward.h"

#include <span>

struct PlayerState;
struct TileData;

/// The computer player. It looks at the match anew each time it is asked, remembers nothing, and decides the same on every
/// machine.
namespace AI {

/// When false, the computer player only ends its turns. Set before a match, by tools.
inline bool isEnabled = true;

/// The next single command of the player; in the end the one that ends the turn. A type other than None restricts what is chosen
/// besides the moves of units.
std::shared_ptr<CommandBase> GetMove(GameState& gameState, PlayerState& player, CommandType specificCommand = CommandType::None);
std::shared_ptr<CommandBase> EndCommand(const GameState& gameState, const PlayerState& player);

/// One of the rewards that are offered to the city.
CityReward ChooseCityReward(const GameState& gameState, const TileData& cityTile, std::span<const CityReward> rewards);
bool ShouldAcceptPeace(const GameState& gameState, uint8_t playerId, uint8_t opponentId);

} // namespace AI
