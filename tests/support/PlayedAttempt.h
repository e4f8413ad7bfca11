#pragma once

#include "logic/ai/AI.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionManager.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/weekly/WeeklyWorld.h"

/// A week's world as the computer leaves it when it plays every seat to the end. The person resigns when that turn has come, and
/// one who is idle only ever ends the turn.
inline GameState PlayAttempt(GameState state, std::optional<uint32_t> resignsInTurn = std::nullopt, bool isIdle = false)
{
    constexpr uint8_t SEAT = WeeklyWorld::SEAT;
    const auto choose = [&]() -> std::shared_ptr<CommandBase> {
        if (state.CommandStack.empty()) return std::make_shared<StartMatchCommand>(SEAT);
        if (auto owed = CommandTriggerUtils::TryGetTriggerCommand(state)) return owed;
        const PlayerState& player = state.GetPlayer(state.CurrentPlayer());
        if (!player.AutoPlay && state.CurrentTurn == resignsInTurn) return std::make_shared<ResignCommand>(SEAT, SEAT);
        return !player.AutoPlay && isIdle ? AI::EndCommand(state, player) : AI::GetMove(state, player);
    };
    state.CommandStack.clear();
    for (ActionManager manager(state); state.CurrentState != GameState::State::Ended;)
        if (std::string error; !manager.ExecuteCommand(choose(), error)) throw std::logic_error(error);
    return state;
}
