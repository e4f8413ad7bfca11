#pragma once

#include "logic/engine/ActionBase.h"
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
