#pragma once

#include "backend/records/Games.h"

/// A lobby is where an online game comes together: its owner chooses the settings and invites, the others accept with a tribe, and
/// it starts once enough have come. Lobbies of the matchmaking have no owner; they open at a certain time.

struct LobbyGameViewModel : IServerResponseData {
    Guid Id;
    LobbyUpdatedReason UpdatedReason{};
    std::optional<DateTime> DateCreated;
    std::optional<DateTime> DateModified;
    std::optional<std::string> Name;
    ::MapPreset MapPreset{};
    int32_t MapSize = 0; // in tiles
    int16_t OpponentCount = 0;
    ::GameMode GameMode{};
    Guid OwnerId; // empty when there is none
    std::optional<std::vector<int32_t>> DisabledTribes;
    std::optional<Guid> StartedGameId;
    bool IsPersistent = false; // not a live game
    bool IsSharable = false;   // the link works
    int32_t TimeLimit = 0;
    int32_t ScoreLimit = 0; // -1 for none
    std::optional<std::string> InviteLink;
    std::optional<int64_t> MatchmakingGameId;
    std::optional<Guid> ChallengermodeGameId;
    std::optional<DateTime> StartTime;
    std::optional<::GameContext> GameContext;
    std::optional<std::vector<ParticipatorViewModel>> Participators;
    std::optional<std::vector<int32_t>> Bots; // a BotDifficulty for each
    FIELDS_OF(LobbyGameViewModel, Id, UpdatedReason, DateCreated, DateModified, Name, MapPreset, MapSize, OpponentCount, GameMode,
              OwnerId, DisabledTribes, StartedGameId, IsPersistent, IsSharable, TimeLimit, ScoreLimit, InviteLink,
              MatchmakingGameId, ChallengermodeGameId, StartTime, GameContext, Participators, Bots);

    /// Nothing for somebody who does not take part.
    std::optional<PlayerInvitationState> GetInvitationStateForPlayer(const Guid& user) const;
    int32_t GetAcceptedPlayersCount() const;
    int32_t GetWaitingForPlayersCount() const;
    bool IsMatchmakingLobby() const { return MatchmakingGameId.has_value(); }
};

struct GetLobbyInvitationsViewModel : IServerResponseData {
    std::optional<std::vector<LobbyGameViewModel>> Lobbies;
    FIELDS_OF(GetLobbyInvitationsViewModel, Lobbies);
};

struct CreateLobbyBindingModel {
    int32_t Version = 0;
    int32_t MapSize = 0; // in tiles
    ::MapPreset MapPreset{};
    int16_t OpponentCount = 0;
    ::GameMode GameMode{};
    std::optional<std::string> GameName;
    int32_t OwnerTribe = 0;
    int32_t OwnerTribeSkin = 0;
    std::optional<std::vector<int32_t>> DisabledTribes = std::vector<int32_t>();
    int32_t TimeLimit = 0;
    int32_t ScoreLimit = 0;
    bool IsPersistent = false;
    std::optional<int64_t> MatchmakingGameId;
    ::Platform Platform = Platform::None;
    std::optional<std::vector<PlayerBindingModel>> Invitations; // the owner first
    std::optional<Guid> ChallengermodeGameId;
    std::optional<Guid> ChallengermodeTournamentId;
    std::optional<DateTime> StartTime;
    FIELDS_OF(CreateLobbyBindingModel, Version, MapSize, MapPreset, OpponentCount, GameMode, GameName, OwnerTribe, OwnerTribeSkin,
              DisabledTribes, TimeLimit, ScoreLimit, IsPersistent, MatchmakingGameId, Platform, Invitations, ChallengermodeGameId,
              ChallengermodeTournamentId, StartTime);
};

struct UpdateLobbySettingsBindingModel {
    Guid LobbyId;
    int32_t MapSize = 0; // in tiles
    ::MapPreset MapPreset{};
    int16_t OpponentCount = 0;
    ::GameMode GameMode{};
    int32_t TimeLimit = 0;
    int32_t ScoreLimit = 0;
    std::optional<std::string> GameName;
    FIELDS_OF(UpdateLobbySettingsBindingModel, LobbyId, MapSize, MapPreset, OpponentCount, GameMode, TimeLimit, ScoreLimit,
              GameName);
};

struct ModifyPlayersInLobbyBindingModel {
    Guid LobbyId;
    std::optional<std::vector<Guid>> InvitePlayers;
    std::optional<std::vector<int32_t>> Bots; // all that there shall be
    std::optional<std::vector<Guid>> RemovePlayers;
    FIELDS_OF(ModifyPlayersInLobbyBindingModel, LobbyId, InvitePlayers, Bots, RemovePlayers);
};

struct RespondToLobbyInvitation {
    Guid LobbyId;
    bool Accepted = false;
    int32_t TribeId = 0;
    int32_t TribeSkinId = 0;
    FIELDS_OF(RespondToLobbyInvitation, LobbyId, Accepted, TribeId, TribeSkinId);
};

struct ChangeTribeInLobbyModel {
    Guid LobbyId;
    int32_t TribeId = 0;
    FIELDS_OF(ChangeTribeInLobbyModel, LobbyId, TribeId);
};

struct SubscribeToLobbyBindingModel {
    bool Subscribe = false;
    std::optional<std::vector<Guid>> LobbyIds;
    FIELDS_OF(SubscribeToLobbyBindingModel, Subscribe, LobbyIds);
};

struct GetLobbyBindingModel {
    Guid LobbyId;
    FIELDS_OF(GetLobbyBindingModel, LobbyId);
};

struct StartLobbyBindingModel {
    Guid LobbyId;
    FIELDS_OF(StartLobbyBindingModel, LobbyId);
};

struct ActivateLobbyLinkInvitationsBindingModel {
    Guid LobbyId;
    FIELDS_OF(ActivateLobbyLinkInvitationsBindingModel, LobbyId);
};

struct DeleteLobbyBindingModel {
    Guid Id;
    FIELDS_OF(DeleteLobbyBindingModel, Id);
};

/// What the rules below want to know of a lobby.
template<class T>
concept ILobby = requires(const T& lobby, const Guid& user)
{
    lobby.GetInvitationStateForPlayer(user);
    lobby.GetAcceptedPlayersCount();
    lobby.GetWaitingForPlayersCount();
    lobby.OpponentCount;
    lobby.OwnerId;
    lobby.StartTime;
    lobby.IsMatchmakingLobby();
};

namespace LobbyHelpers {
/// The owner starts a lobby. One without owner can be started by anybody once its time has come, and before if nobody is awaited.
template<ILobby T> bool CanBeStartedByPlayer(const T& lobby, const Guid& user, DateTime now = DateTime::UtcNow())
{
    if (lobby.GetAcceptedPlayersCount() < 2) return false;
    if (!lobby.OwnerId.IsEmpty()) return lobby.OwnerId == user;
    if (!lobby.StartTime || now >= *lobby.StartTime) return true;
    if (lobby.GetWaitingForPlayersCount() > 0) return false;
    return !lobby.IsMatchmakingLobby() || lobby.GetAcceptedPlayersCount() == lobby.OpponentCount + 1;
}

/// Whether the user has something to do: to answer, to invite or to start.
template<ILobby T> bool IsActionable(const T& lobby, const Guid& user, DateTime now = DateTime::UtcNow())
{
    const bool isAlone = lobby.GetAcceptedPlayersCount() + lobby.GetWaitingForPlayersCount() < 2;
    return lobby.GetInvitationStateForPlayer(user) != PlayerInvitationState::Accepted || (lobby.OwnerId == user && isAlone) ||
           CanBeStartedByPlayer(lobby, user, now);
}
} // namespace LobbyHelpers
