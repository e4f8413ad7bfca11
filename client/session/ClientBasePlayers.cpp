/*
 * Works out whose view this device shows and how far each viewer has got in the command stack. The
 * client type decides both: the player is a fixed one, that of the account, a cached index for
 * pass-and-play, or the one watched in a replay. IsPlayerLocal and IsSpectating build on
 * GetCurrentLocalPlayer for some of the types. Pass-and-play keeps a last seen command for each
 * player, the other types a single number.
 */
#include "client/core/GameManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/session/ClientBase.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/model/players/PlayerData.h"
#include "logic/queries/PlayerExtensions.h"

// Who plays at this device, and what each of them has seen.

PlayerState* ClientBase::GetCurrentLocalPlayer()
{
    // Null stands for no match at all; a match without a fitting player throws further down.
    if (!currentGameState) return nullptr;
    GameState& state = *currentGameState;
    PlayerState* player = nullptr;
    switch (clientType) {
    case ClientType::Local:
        player = state.TryGetPlayer(LOCAL_PLAYER_ID);
        break;
    case ClientType::Remote:
        player = state.TryGetPlayer(account);
        break;
    case ClientType::PassAndPlay:
        // A negative index means not worked out yet. Deserialize sets it to -1, so the first call
        // after loading derives it from the command stack.
        if (currentLocalPlayerIndex < 0) currentLocalPlayerIndex = CalculateCurrentLocalPlayerIndexForPassAndPlay();
        if (currentLocalPlayerIndex < std::ssize(state.PlayerStates)) player = &state.PlayerStates[currentLocalPlayerIndex];
        break;
    case ClientType::Replay:
        // With automatic switching the view follows the current player, but stays with the
        // previous one during nature's turn.
        if (!doAutoSwitchPlayers)
            lastViewingPlayer = static_cast<uint8_t>(currentViewingPlayer);
        else if (state.CurrentPlayer() != PlayerState::NATURE_PLAYER_ID)
            lastViewingPlayer = state.CurrentPlayer();
        player = state.TryGetPlayer(lastViewingPlayer);
    }
    if (!player) throw DerevuvoException("Should never reach this point");
    return player;
}

int32_t ClientBase::CalculateCurrentLocalPlayerIndexForPassAndPlay() const
{
    const GameState& state = *currentGameState;
    // The last EndTurn tells who played before. If the player at index 1 ended it, the search for
    // the next human starts at index 2; without any EndTurn, index 0 is used.
    const auto lastEnd = std::find_if(state.CommandStack.rbegin(), state.CommandStack.rend(),
                                      [](const auto& command) { return command->GetCommandType() == CommandType::EndTurn; });
    if (lastEnd == state.CommandStack.rend()) return 0;
    if (const auto next = state.TryGetNextHumanPlayerIndex(state.IndexOfPlayerId((*lastEnd)->PlayerId) + 1)) return *next;
    // Somebody has to see the match end.
    const PlayerState* const first = state.GetFirstHumanPlayer();
    return first ? state.IndexOfPlayer(*first) : 0;
}

void ClientBase::SetNewLocalPlayerTurnForPassAndPlay(uint8_t playerId)
{
    currentLocalPlayerIndex = currentGameState->IndexOfPlayerId(playerId);
}

bool ClientBase::IsPlayerLocal(uint8_t playerId)
{
    if (clientType == ClientType::Local) return playerId == LOCAL_PLAYER_ID;
    if (clientType == ClientType::PassAndPlay) {
        const PlayerState* const player = currentGameState ? currentGameState->TryGetPlayer(playerId) : nullptr;
        // An id that belongs to no player counts as local here; only a player with AutoPlay does
        // not.
        return !player || !player->AutoPlay;
    }
    const PlayerState* const local = GetCurrentLocalPlayer();
    return local && local->Id == playerId;
}

bool ClientBase::IsSpectating()
{
    if (clientType != ClientType::Remote) return IsReplay();
    const PlayerState* const player = GetCurrentLocalPlayer();
    if (player && (player->AutoPlay || !PlayerExtensions::IsAlive(*player, *currentGameState))) return true;
    // A resignation may also be known from the participator entry alone, so that is asked last.
    const ParticipatorViewModel* const own = GameManager::GetRemoteGameDataManager().TryGetLocalParticipator(gameId);
    return own && own->InvitationState == PlayerInvitationState::Resigned;
}

const PlayerData* ClientBase::TryGetPlayerData(uint8_t playerId) const
{
    const int32_t index = currentGameState ? currentGameState->IndexOfPlayerId(playerId) : -1;
    // playerData is read with the index from the match state and may be shorter than it, which
    // gives null.
    return index >= 0 && index < std::ssize(playerData) ? &playerData[index] : nullptr;
}

uint16_t ClientBase::GetLastSeenCommand() const
{
    if (clientType != ClientType::PassAndPlay) return lastSeenCommand;
    // For pass-and-play this is the player whose turn it is, which need not be the one at
    // currentLocalPlayerIndex.
    return currentGameState ? GetLastSeenCommandForPlayerIndex(currentGameState->CurrentPlayerIndex) : 0;
}

uint16_t ClientBase::GetLastSeenCommandForPlayerIndex(int32_t playerIndex) const
{
    return playerIndex >= 0 && playerIndex < std::ssize(lastSeenCommands) ? lastSeenCommands[playerIndex] : 0;
}

void ClientBase::SetLastSeenCommand(uint16_t commandIndex)
{
    if (clientType != ClientType::PassAndPlay)
        lastSeenCommand = commandIndex;
    else if (currentGameState && currentGameState->CurrentPlayerIndex < lastSeenCommands.size()) {
        Log::Verbose("Set last seen command for player {0} to: {1}", currentGameState->CurrentPlayer(), commandIndex);
        lastSeenCommands[currentGameState->CurrentPlayerIndex] = commandIndex;
    }
}

int32_t ClientBase::GetBestScoreForCurrentTurn() const
{
    if (bestScoreForTurn.empty() || !currentGameState || !currentGameState->IsWeeklyChallenge()) return -1;
    // Turns beyond the table use its last entry: with 10 entries, turn 12 reads index 9. The table
    // is not empty here, so size() - 1 cannot wrap around.
    return bestScoreForTurn[std::min<size_t>(currentGameState->CurrentTurn, bestScoreForTurn.size() - 1)];
}
