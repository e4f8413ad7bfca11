#pragma once

#include "base/Event.h"
#include "base/Guid.h"

#include <cstdint>
#include <vector>

struct GameSummaryViewModel;
struct LobbyGameViewModel;
struct PlayerResignedViewModel;
struct PlayerSkippedViewModel;
struct QuennoriaFriendViewModel;
struct QuennoriaUserViewModel;
enum class ConnectionStatus : int32_t;
enum class GameDeleteReason : int32_t;
enum class MatchmakingUpdateReason : int32_t;
enum class StateUpdateReason : int32_t;

struct ConnectionChangeEvent {
    ConnectionStatus Status;
    bool ShowErrorOnFailure;
};

/// How the connection to the server stands, and what the server tells unasked.
struct BackendEvents {
    static inline Event<ConnectionChangeEvent> OnBackendConnectionChanged;

    static inline Event<const GameSummaryViewModel&, StateUpdateReason> OnReceivedGameSummary;
    static inline Event<Guid, GameDeleteReason> OnReceivedGameDeletion;
    static inline Event<int64_t, MatchmakingUpdateReason> OnReceivedMatchmakingGameUpdate;
    static inline Event<const PlayerResignedViewModel&> OnReceivedPlayerResignation;
    static inline Event<const PlayerSkippedViewModel&> OnReceivedPlayerSkipped;
    static inline Event<Guid, StateUpdateReason> OnReceivedGameState;
    static inline Event<> OnGameSummariesUpdated; // the list of online matches has been fetched anew
    static inline Event<Guid> OnOrderLost;        // the player has left that match, and a last order has not reached the server
    static inline Event<Guid> OnResignationLost;  // the same of a resignation, which may also come in another one's turn
    static inline Event<Guid> OnOpenMatchGone;    // the server has it no longer

    static inline Event<const LobbyGameViewModel&> OnReceivedLobbyInvitation; // by a push, or by the list after a missed one
    static inline Event<const LobbyGameViewModel&> OnReceivedLobbyUpdate;
    static inline Event<> OnLobbiesUpdated; // their list has been fetched anew

    static inline Event<> OnHighscoreListed; // the player's, so the lists that were fetched before lack it

    static inline Event<const std::vector<QuennoriaFriendViewModel>&> OnRefreshFriends;
    static inline Event<const QuennoriaUserViewModel&> OnRefreshUser;
    static inline Event<> OnPlayersStatusesUpdated; // who is online
    static inline Event<bool> OnAccountLinked;      // to the tournaments' service; whether it worked

    static void BackendConnectionChanged(ConnectionStatus status, bool showErrorOnFailure)
    {
        OnBackendConnectionChanged.Raise({status, showErrorOnFailure});
    }
};
