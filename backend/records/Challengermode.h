#pragma once

#include "backend/records/Enumerations.h"
#include "backend/records/MapPreset.h"
#include "backend/records/Platform.h"
#include "backend/records/ServerResponse.h"

/// The link between the user's account and that of the esports service, and what the two services tell each other about games.
///
/// The user signs in there in the browser and comes back with a code, or follows a link from there that holds a token.

struct CmStartOAuthFlowBindingModel {
    ::Platform Platform{};
    std::optional<Guid> LadderId; // what the user wants to join
    std::optional<Guid> TournamentId;
    FIELDS_OF(CmStartOAuthFlowBindingModel, Platform, LadderId, TournamentId);
};

struct CmStartOAuthFlowResponse : IServerResponseData {
    std::optional<std::string> Url; // to open in the browser
    FIELDS_OF(CmStartOAuthFlowResponse, Url);
};

struct CmConnectChallengermodeBindingModel {
    ::Platform Platform{};
    std::optional<std::string> AuthCode;
    FIELDS_OF(CmConnectChallengermodeBindingModel, Platform, AuthCode | Credential());
};

struct CmLinkAccountBindingModel {
    std::optional<std::string> Ott; // works once
    FIELDS_OF(CmLinkAccountBindingModel, Ott | Credential());
};

struct CmLinkAccountResponse : IServerResponseData {
    bool SuccessfullyLinkedAccount = false;
    FIELDS_OF(CmLinkAccountResponse, SuccessfullyLinkedAccount);
};

struct ChallengermodeConnectionStatus : IServerResponseData {
    bool IsConnected = false;
    std::optional<Guid> ChallengermodeUserId;
    bool IsAnotherAccountConnected = false;
    bool IsRefreshtokenExpired = false; // the user must link again
    FIELDS_OF(ChallengermodeConnectionStatus, IsConnected, ChallengermodeUserId, IsAnotherAccountConnected,
              IsRefreshtokenExpired);
};

/// What everybody may see of an account there.
struct UserViewModel {
    std::optional<std::string> UserName;
    std::optional<std::string> OverviewUrl;
    std::optional<std::string> PictureUrl;
    FIELDS_OF(UserViewModel, UserName, OverviewUrl, PictureUrl);
};

// ---- Between the services

struct ChallengermodePlayerStateSummary {
    Guid QuennoriaUserId;
    int32_t TribeType = 0;
    int32_t NumberOfCities = 0;
    FIELDS_OF(ChallengermodePlayerStateSummary, QuennoriaUserId, TribeType, NumberOfCities);
};

struct ChallengermodeGameStateSummary {
    ::MapPreset MapPreset{};
    ::GameMode GameMode{};
    int32_t MapSize = 0; // in tiles
    std::optional<std::vector<ChallengermodePlayerStateSummary>> PlayerStates;
    std::optional<std::string> GameName;
    FIELDS_OF(ChallengermodeGameStateSummary, MapPreset, GameMode, MapSize, PlayerStates, GameName);
};

struct GeneralResults {
    ::GameMode GameMode{};
    ::GameType GameType{};
    ::MapPreset MapPreset{};
    int32_t MapSize = 0; // in tiles
    int32_t CurrentTurnNumber = 0;
    int32_t NumberOfTeams = 0;
    std::optional<std::string> GameName;
    std::optional<std::string> ReplayLink;
    int32_t GameVersion = 0;
    FIELDS_OF(GeneralResults, GameMode, GameType, MapPreset, MapSize, CurrentTurnNumber, NumberOfTeams, GameName, ReplayLink,
              GameVersion);
};

struct CompetitorResultData {
    uint32_t Score = 0;
    int32_t ResignAtCommandIndex = 0;
    int32_t Rank = 0;
    int32_t TribeType = 0;
    int32_t NumberOfCities = 0;
    FIELDS_OF(CompetitorResultData, Score, ResignAtCommandIndex, Rank, TribeType, NumberOfCities);
};
