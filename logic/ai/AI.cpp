#include "logic/ai/AI.h"

#include "logic/engine/EndMatchCommand.h"
#include "logic/engine/EndTurnCommand.h"
#include "logic/model/GameState.h"

// So far the computer player only passes: it ends its turn, takes the first reward and wants no peace.
namespace AI {

std::shared_ptr<CommandBase> GetMove(GameState& gameState, PlayerState& player, CommandType)
{
    return EndCommand(gameState, player);
}

std::shared_ptr<CommandBase> EndCommand(const GameState& gameState, const PlayerState& player)
{
    if (gameState.CurrentState == GameState::State::FinalTurn) return std::make_shared<EndMatchCommand>(player.Id);
    return std::make_shared<EndTurnCommand>(player.Id);
}

CityReward ChooseCityReward(const GameState&, const TileData&, std::span<const CityReward> rewards) { return rewards.front(); }

bool ShouldAcceptPeace(const GameState&, uint8_t, uint8_t) { return false; }

} // namespace AI
