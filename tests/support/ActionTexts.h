#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/engine/ActionManagerUtils.h"
#include "logic/model/GameState.h"

/// What waits on the stack, from the bottom, as the log would tell it. Rules mostly push actions, so this is what most tests look at:
///
///     ActionUtils::LevelUpCity(match, match.Player(1), match.Tile(1, 1));
///     EXPECT_THAT(ActionTexts(match), ElementsAre("IncreaseScoreAction (PlayerId: 1, …)", "EnableTaskAction (PlayerId: 1)"));
inline std::vector<std::string> ActionTexts(const GameState& gameState)
{
    std::vector<std::string> texts;
    for (const std::shared_ptr<ActionBase>& action : gameState.ActionStack) texts.push_back(action->ToString());
    return texts;
}

/// "Move" for a MoveAction.
inline std::string ShortName(const ActionBase& action)
{
    const std::string_view name = action.ClassName();
    return std::string(name.substr(0, name.size() - std::string_view("Action").size()));
}

/// The stack in short, each action with its player: "EndCommand1 StartMatch1".
inline std::string ActionNames(const GameState& gameState)
{
    std::string text;
    for (const std::shared_ptr<ActionBase>& action : gameState.ActionStack)
        text += (text.empty() ? "" : " ") + ShortName(*action) + std::to_string(action->PlayerId);
    return text;
}

/// Runs what waits, up to a question to the current player, and tells what ran in which order. What was dropped stands in brackets.
inline std::vector<std::string> RunActions(GameState& gameState)
{
    std::vector<std::string> texts;
    while (!gameState.ActionStack.empty()) {
        const std::shared_ptr<ActionBase> action = gameState.ActionStack.back();
        const bool isValid = action->IsValid(gameState);
        if (!ActionManagerUtils::SimulateAction(gameState)) break;
        texts.push_back(isValid ? action->ToString() : "[" + action->ToString() + "]");
    }
    return texts;
}
