#pragma once

#include "backend/records/Tournaments.h"

/// Players who don't want to wait for a tournament's date join a queue. Once enough have come, each gets an offer, and when all accept
/// it a small tournament is made for them.

/// Open waits for the user's answer, HasAccepted for those of the others.
ENUMERATION(TournamentMatchmakingOfferState, int32_t, None = 0, Open = 1, HasAccepted = 2, Completed = 3, Playing = 4,
            Failed = 5);
ENUMERATION(TournamentMatchmakingUpdateReason, int32_t, Unknown = 0, NewOffer = 1, MatchCreated = 2, DataPushed = 3);

struct TournamentMatchmakingOffer {
    TournamentMatchmakingOfferState State{};
    int32_t NumberAccepted = 0;
    int32_t TotalSlots = 0;
    DateTime Deadline;
    std::optional<Guid> TournamentId; // once it exists
    FIELDS_OF(TournamentMatchmakingOffer, State, NumberAccepted, TotalSlots, Deadline, TournamentId);
};

struct TournamentMatchmakingParticipation {
    std::optional<std::string> QuennoriaUserId;
    std::optional<DateTime> JoinedAt;
    bool Queueing = false;
    std::optional<TournamentMatchmakingOffer> Offer;
    FIELDS_OF(TournamentMatchmakingParticipation, QuennoriaUserId, JoinedAt, Queueing, Offer);
};

struct TournamentMatchmakingQueueViewModel : IServerResponseData {
    Guid QueueId;
    std::optional<std::string> Name;
    uint32_t TournamentSlots = 0; // players of each tournament
    ::TournamentFormat TournamentFormat{};
    std::optional<std::string> InformationUrl;
    std::optional<std::string> LogoUrl;
    std::optional<std::string> Description;
    std::optional<TournamentGameSettingsViewModel> GameSettings;
    std::optional<std::string> HostName;
    bool IsOpen = false;
    std::optional<DateTime> OpensAt;
    std::optional<DateTime> ClosesAt;
    int32_t MinimumGameVersion = 0;
    int32_t WaitingCount = 0;
    std::optional<TournamentMatchmakingParticipation> OwnParticipation; // absent when the user is not in the queue
    FIELDS_OF(TournamentMatchmakingQueueViewModel, QueueId, Name, TournamentSlots, TournamentFormat, InformationUrl, LogoUrl,
              Description, GameSettings, HostName, IsOpen, OpensAt, ClosesAt, MinimumGameVersion, WaitingCount, OwnParticipation);
};

struct JoinMatchmakingResponse : IServerResponseData {
    bool Success = false;
    DateTime DateJoined;
    FIELDS_OF(JoinMatchmakingResponse, Success, DateJoined);
};

struct MatchmakingStatus {
    std::optional<std::vector<TournamentMatchmakingParticipation>> ActiveMatchParticipations;
    FIELDS_OF(MatchmakingStatus, ActiveMatchParticipations);
};

struct MatchmakingWrapper {
    std::optional<MatchmakingStatus> MatchMakingMatches;
    FIELDS_OF(MatchmakingWrapper, MatchMakingMatches);
};

struct JoinTournamentMatchmakingBindingModel {
    Guid QueueId;
    FIELDS_OF(JoinTournamentMatchmakingBindingModel, QueueId);
};

struct LeaveTournamentMatchmakingBindingModel {
    Guid QueueId;
    FIELDS_OF(LeaveTournamentMatchmakingBindingModel, QueueId);
};

struct RespondTournamentMatchmakingBindingModel {
    Guid QueueId;
    bool AcceptOffer = false;
    FIELDS_OF(RespondTournamentMatchmakingBindingModel, QueueId, AcceptOffer);
};
