/*
 * Declares the handlers for the server's pushes, which the adapter inherits and leaves to its
 * subclass. BindClientMethods ties each row of HUB_CALLBACKS to the method of the same name here,
 * so the names must agree, and a method without a row is not bound there. The calls are virtual,
 * so the subclass's version runs.
 */
#pragma once

#include "backend/records/Operations.h"
#include "base/Task.h"

/// What the server tells unasked. Each is called on the adapter's thread, in the order in which the server sent them; the next does
/// not wait for the task of the one before.
class IGameClient {
public:
    virtual ~IGameClient() = default;

    // Arguments come by value, here and below, so a handler that is a coroutine can still use them
    // after it has waited.
    virtual Task<> OnNotify(std::string message) = 0;
    virtual Task<> OnCommand(CommandArrayViewModel commands) = 0;
    virtual Task<> OnGameStateUpdated(GameStateViewModel state, StateUpdateReason reason) = 0;
    virtual Task<> OnGameSummaryUpdated(GameSummaryViewModel summary, StateUpdateReason reason) = 0;
    virtual Task<> OnGameDeleted(Guid gameId, GameDeleteReason reason) = 0;
    // Matchmaking games go by a number, as in GetMatchmakingGameById and LeaveMatchmakingGame, not
    // by a Guid.
    virtual Task<> OnMatchmakingGameUpdated(int64_t matchmakingGameId, MatchmakingUpdateReason reason) = 0;
    virtual Task<> OnPlayerResigned(PlayerResignedViewModel resignation) = 0;
    virtual Task<> OnPlayerSkipped(PlayerSkippedViewModel skip) = 0;
    virtual Task<> OnInvitation(Guid gameId) = 0;
    virtual Task<> OnLobbyInvitation(LobbyGameViewModel lobby) = 0;
    virtual Task<> OnGameReadyToStart(Guid gameId) = 0;
    virtual Task<> OnFriendsUpdated(std::vector<QuennoriaFriendViewModel> friends) = 0;
    virtual Task<> OnPlayerStatusUpdated(Guid playerId, PlayerStatus status) = 0;
    virtual Task<> OnLobbyUpdated(LobbyGameViewModel lobby) = 0;
    virtual Task<> OnUserUpdated(QuennoriaUserViewModel user) = 0;
    // Only the id arrives; GetUserViewModelsByIds takes such ids and answers with the users'
    // records.
    virtual Task<> OnFriendRequestReceived(Guid userId) = 0;
    virtual Task<> OnFriendRequestAccepted(Guid userId) = 0;
    virtual Task<> OnActionableGamesUpdated(int32_t count) = 0;
    virtual Task<> OnTournamentUpdated(TournamentViewModel tournament, TournamentUpdateReason reason) = 0;
    virtual Task<> OnTournamentPersonalUpdated(TournamentPersonalUpdatedViewModel update) = 0;
    virtual Task<> OnTournamentMatchmakingUpdated(TournamentMatchmakingQueueViewModel queue,
                                                  TournamentMatchmakingUpdateReason reason) = 0;
};
