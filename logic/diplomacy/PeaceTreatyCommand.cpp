/*
 * Checks that a player may ask another for peace, then pushes the action that delivers the
 * request. Peace itself comes only with the answer.
 */
#include "logic/diplomacy/PeaceTreatyCommand.h"

#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PeaceTreatyAction.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

CommandError PeaceTreatyCommand::Validate(const GameState& gameState) const
{
    using namespace PlayerDiplomacyExtensions;
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    const PlayerState* opponent = gameState.TryGetPlayer(OpponentId);
    if (!gameState.GetGameLogicData().IsUnlocked(PlayerAbility::Type::PeaceTreaty, player)) return VALIDATION_ERROR_NOT_UNLOCKED;
    // Peace is looked up in the player's own record, but an earlier request among the opponent's
    // unread messages, which stops the same request from being sent twice. A missing opponent
    // skips this and gets the target error below.
    if (opponent && (HasPeaceWith(*player, OpponentId) || HasMessage(*opponent, DiplomacyMessageType::PeaceRequest, PlayerId)))
        return VALIDATION_ERROR_INVALID_DIPLOMACY_STATE;
    if (!opponent || !PlayerExtensions::KnowsPlayer(*player, OpponentId) || !PlayerExtensions::IsAlive(*opponent, gameState))
        return VALIDATION_ERROR_INVALID_DIPLOMACY_TARGET;
    return {};
}

void PeaceTreatyCommand::Execute(GameState& gameState) const { PushAction<PeaceTreatyAction>(gameState, PlayerId, OpponentId); }
