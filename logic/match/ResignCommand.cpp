/*
 * Turns a leaving player into one that the computer plays, then lets the match see whether that
 * decides it. The state of the player is changed at once, while the pending triggers travel on in
 * a ResignAction.
 */
#include "logic/match/ResignCommand.h"

#include "logic/match/GameOverAction.h"
#include "logic/match/ResignAction.h"
#include "logic/model/GameState.h"

// One may leave whatever one still owes.
CommandError ResignCommand::Validate(const GameState& gameState) const
{
    // It is the sender who must be in turn; ResignedPlayerId is not looked at here.
    if (gameState.CurrentPlayer() != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    return {};
}

void ResignCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    PlayerState* player = gameState.TryGetPlayer(ResignedPlayerId);
    if (!player) return;
    player->AutoPlay = true;
    player->resignedAtCommandIndex = gameState.CurrentCommand - 1; // this command's own
    if (gameState.Version >= VersionManager::LOBBY_VERSION_4) player->resignedTurn = static_cast<int32_t>(gameState.CurrentTurn);
    const GameType gameType = gameState.Settings.gameType;
    if (gameType == GameType::Multiplayer || gameType == GameType::Competitive)
        player->handicap = GameSettings::HandicapFromDifficulty(BotDifficulty::Normal);

    // Popping empties the pending list right away; ResignAction fills it again when it runs.
    PushAction<ResignAction>(gameState, PlayerId, ResignedPlayerId, KickerPlayerId, WasKicked,
                             gameState.PopAllPendingCommandTriggers());
    // Before, resigning did not decide a match at once.
    if (gameState.Version < VersionManager::LOBBY_VERSION_3) return;
    // AutoPlay and the resignation marks are set by now, so the decision is made on the new state.
    GameOverAction::PushIfDecided(gameState, PlayerId);
}

std::string ResignCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, ResignedPlayerId {2}, KickerPlayerId {3}, WasKicked {4})", ResignedPlayerId, KickerPlayerId,
                WasKicked);
}
