/*
 * Checks whether a peace can be broken and then pushes the actions that do it. Neither Execute nor
 * BreakPeaceAction asks again whether there is peace, so Validate has to come first.
 */
#include "logic/diplomacy/BreakPeaceCommand.h"

#include "logic/diplomacy/BreakPeaceAction.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"

CommandError BreakPeaceCommand::Validate(const GameState& gameState) const
{
    // An error counts as true and the empty one at the end as false, so the first check that fails
    // decides the answer.
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    const PlayerState* opponent = gameState.TryGetPlayer(OpponentId);
    if (!player || !opponent || !PlayerDiplomacyExtensions::HasPeaceWith(*player, OpponentId))
        return VALIDATION_ERROR_INVALID_DIPLOMACY_STATE;
    if (!PlayerExtensions::KnowsPlayer(*player, OpponentId) || !PlayerExtensions::IsAlive(*opponent, gameState))
        return VALIDATION_ERROR_INVALID_DIPLOMACY_TARGET;
    return {};
}

void BreakPeaceCommand::Execute(GameState& gameState) const
{
    // One action takes both players here, while the routes need one for each.
    PushAction<UpdateCityConnectionsAction>(gameState, PlayerId, std::vector{PlayerId, OpponentId});
    PushAction<UpdateRoutesAction>(gameState, PlayerId);
    PushAction<UpdateRoutesAction>(gameState, OpponentId);
    PushAction<BreakPeaceAction>(gameState, PlayerId, OpponentId);
}
