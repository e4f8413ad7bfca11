/*
 * Plays a claimed match again in a given world, testing each command against the state just before
 * it runs.
 */
#include "backend/server/weekly/Referee.h"

#include "backend/server/matches/Offers.h"
#include "logic/engine/ActionManager.h"
#include "logic/match/ResignCommand.h"
#include "logic/weekly/WeeklyWorld.h"

namespace Server::Referee {

static bool CouldBeGiven(const GameState& state, const CommandBase& command)
{
    constexpr uint8_t SEAT = WeeklyWorld::SEAT;
    if (state.CurrentState == GameState::State::Ended) return false;
    // Nothing but the start of the match, given by SEAT, can come first.
    if (state.CommandStack.empty()) return command.GetCommandType() == CommandType::StartMatch && command.PlayerId == SEAT;
    if (const auto* const resign = dynamic_cast<const ResignCommand*>(&command))
        return resign->PlayerId == SEAT && resign->ResignedPlayerId == SEAT && !resign->WasKicked &&
               !state.GetPlayer(SEAT).AutoPlay;
    return IsOffered(state, command);
}

bool Replay(GameState& world, const GameState& claimed)
{
    ActionManager manager(world);
    // The first refusal or failure ends the loop, and leaves the world partly played.
    for (const std::shared_ptr<CommandBase>& command : claimed.CommandStack)
        if (std::string error; !CouldBeGiven(world, *command) || !manager.ExecuteCommand(command, error)) return false;
    // An empty claim gets here too, and fails unless the world had already ended.
    return world.CurrentState == GameState::State::Ended;
}

} // namespace Server::Referee
