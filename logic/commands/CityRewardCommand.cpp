/*
 * Settles the reward that a city's growth has left open. Validate accepts a choice only while a
 * level-up is pending for the same coordinates, and Execute takes that trigger away before it
 * pushes the reward, so one trigger pays once.
 */
#include "logic/commands/CityRewardCommand.h"

#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/rules/city/CityRewardAction.h"

CommandError CityRewardCommand::Validate(const GameState& gameState) const
{
    if (gameState.CurrentPlayer() != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    // The reward is for the city that has grown, and for no other one.
    const CommandTrigger* trigger = gameState.TryGetPendingCommandTrigger(PlayerId, CommandTriggerType::CityLevelUp);
    if (!trigger || trigger->coordinates != Coordinates) return VALIDATION_ERROR_MISSING_COMMAND_TRIGGER;
    // In a tutorial this reward needs only the trigger; city, owner and level are not looked at.
    if (Reward == CityReward::TutorialExplorer && gameState.IsTutorial()) return {};
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->HasImprovement(ImprovementData::Type::City)) return VALIDATION_ERROR_MISSING_CITY;
    if (tile->owner != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    const int32_t level = tile->improvement->level;
    // The city already has its new level, so the rewards belong to the level it has left: at level
    // 2 those for level 1 are asked for. Below 2 there is no such level.
    if (level < 2 || !ArrayExtensions::Contains(ImprovementDataExtensions::GetCityRewardsForLevel(level - 1), Reward))
        return VALIDATION_ERROR_CITY_REWARD_LEVEL_MISMATCH;
    return {};
}

void CityRewardCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    gameState.PopPendingCommandTrigger(PlayerId, CommandTriggerType::CityLevelUp);
    PushAction<CityRewardAction>(gameState, PlayerId, Reward, Coordinates);
}

std::string CityRewardCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, Reward: {2}, Coordinates: {3})", Reward, Coordinates);
}
