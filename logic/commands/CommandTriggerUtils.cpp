/*
 * Turns the pending trigger of the current player into a command that answers it. One way asks the
 * AI for a choice, the other tries what the rules accept; both only return the command. Removing a
 * trigger is the one change made to the state here, and it happens only after the second way has
 * found nothing.
 */
#include "logic/commands/CommandTriggerUtils.h"

#include "logic/ai/AI.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"

namespace CommandTriggerUtils {

// The tile is checked first, since its level is read and the AI gets it by reference. Null comes
// back when the city is gone or has another owner, and also when the AI's choice is not valid.
static std::shared_ptr<CommandBase> ChooseReward(const GameState& gameState, const CommandTrigger& trigger)
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, trigger.coordinates);
    if (!tile || !tile->HasImprovement(ImprovementData::Type::City) || tile->owner != trigger.playerId) {
        Log::Error("Player {0} owes a reward for {1}, which is no city of that player", trigger.playerId, trigger.coordinates);
        return nullptr;
    }
    // This must be the same level - 1 that CityRewardCommand::Validate uses, or the AI would
    // choose from rewards that are refused there.
    const auto rewards = ImprovementDataExtensions::GetCityRewardsForLevel(tile->improvement->level - 1);
    auto command = std::make_shared<CityRewardCommand>(trigger.playerId, AI::ChooseCityReward(gameState, *tile, rewards),
                                                       trigger.coordinates);
    return command->IsValid(gameState) ? command : nullptr;
}

std::shared_ptr<CommandBase> TryGetTriggerCommand(const GameState& gameState)
{
    const CommandTrigger* trigger = gameState.TryGetPendingCommandTrigger(gameState.CurrentPlayer());
    if (!trigger) return nullptr;
    switch (trigger->type) {
    case CommandTriggerType::CityLevelUp:
        return ChooseReward(gameState, *trigger);
    case CommandTriggerType::PeaceRequest:
        return std::make_shared<PeaceRequestResponseCommand>(
            trigger->playerId, trigger->opponentId, AI::ShouldAcceptPeace(gameState, trigger->playerId, trigger->opponentId));
    default:
        throw DerevuvoException("Not implemented");
    }
}

std::shared_ptr<CommandBase> FindAnyAnswer(const GameState& gameState)
{
    const CommandTrigger* trigger = gameState.TryGetPendingCommandTrigger(gameState.CurrentPlayer());
    if (!trigger) return nullptr;
    // A refusal is made without any condition, so a peace request is never dropped as
    // unanswerable.
    if (trigger->type == CommandTriggerType::PeaceRequest)
        return std::make_shared<PeaceRequestResponseCommand>(trigger->playerId, trigger->opponentId, false);
    if (trigger->type == CommandTriggerType::CityLevelUp)
        for (const EnumNames::Entry& reward : NamesOf<CityReward>().Entries()) {
            // The level is not looked at here: the rewards are tried in the order of their names
            // list, and Validate sorts out those that do not fit.
            auto command = std::make_shared<CityRewardCommand>(trigger->playerId, static_cast<CityReward>(reward.value),
                                                               trigger->coordinates);
            if (command->IsValid(gameState)) return command;
        }
    return nullptr;
}

bool DropUnanswerableTrigger(GameState& gameState)
{
    const CommandTrigger* trigger = gameState.TryGetPendingCommandTrigger(gameState.CurrentPlayer());
    // A trigger with any valid answer stays, even if the AI found none.
    if (!trigger || FindAnyAnswer(gameState)) return false;
    // The log comes before the pop, because trigger points at the entry that the pop removes.
    Log::Error("Player {0} owes a decision, {1} at {2}, that cannot be made", trigger->playerId, trigger->type,
               trigger->coordinates);
    gameState.PopPendingCommandTrigger(trigger->playerId, trigger->type);
    return true;
}

const TileData* GetCityTileThatShouldLevelUp(const std::vector<const TileData*>& tiles)
{
    // The pointers must not be null; tiles without an improvement are passed over. If several
    // cities are ready, the order of the list decides.
    const auto found = std::find_if(tiles.begin(), tiles.end(), [](const TileData* tile) {
        return tile->improvement && ImprovementDataExtensions::ShouldLevelUp(*tile->improvement);
    });
    return found == tiles.end() ? nullptr : *found;
}

} // namespace CommandTriggerUtils
