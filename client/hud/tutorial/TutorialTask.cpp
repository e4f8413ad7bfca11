/*
 * Judges a tutorial task against the state of a match and names the kind of move that leads to it.
 * Both answers are chosen by taskType and worked out afresh at each call, with nothing stored.
 */
#include "client/hud/tutorial/TutorialTask.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

static int32_t CapitalLevel(const PlayerState& player, const GameState& state)
{
    const TileData* const tile =
        MapDataExtensions::GetTile(state.Map, PlayerExtensions::GetCurrentCapitalCoordinates(player, state));
    // With no tile, no improvement, or something other than a city there, the level is 0, which
    // fails a target of 1 or more.
    return tile && tile->improvement && tile->improvement->type == ImprovementData::Type::City ? tile->improvement->level : 0;
}

bool TutorialTask::IsFulfilled(const PlayerState& player, const GameState& state) const
{
    switch (taskType) {
    case TaskType::IncreaseCapitalLevel:
        return CapitalLevel(player, state) >= targetValue;
    case TaskType::TrainUnit:
        return PlayerExtensions::CountUnits(player, state) >= targetValue;
    case TaskType::TurnNumber:
        return std::cmp_greater_equal(state.CurrentTurn, targetValue);
    case TaskType::NumberOfCities:
        return player.cities >= targetValue;
    case TaskType::HaveTechnology:
        return PlayerExtensions::HasTech(player, techType);
    default:
        return false;
    }
}

CommandType TutorialTask::GetCommandType() const
{
    // Indexed by the number of the TaskType, so the order has to follow that enum: TurnNumber is 3
    // and finds EndTurn. A new type needs its entry here too, or the read goes past the end.
    static constexpr CommandType BY_TASK_TYPE[] = {CommandType::None,    CommandType::Build, CommandType::Train,
                                                   CommandType::EndTurn, CommandType::Move,  CommandType::Research};
    return BY_TASK_TYPE[size_t(taskType)];
}
