#pragma once

#include "backend/records/Challengermode.h"
#include "backend/records/ClientGameVersion.h"
#include "backend/records/PlayerStatus.h"
#include "base/DateTime.h"
#include "base/SmallMap.h"

/// The users of the backend: who is signed in, who are friends, who is there.

struct QuennoriaUserViewModel : IServerResponseData {
    static constexpr int32_t FRIEND_CODE_LENGTH = 10;

    Guid QuennoriaId;
    std::optional<std::string> UserName; // unique
    std::optional<std::string> Alias;    // shown
    std::optional<std::string> FriendCode;
    bool AllowsFriendRequests = true;
    std::optional<std::string> SteamId;
    std::optional<int32_t> NumFriends;
    int32_t Elo = 0;
    std::optional<SmallMap<std::string, int32_t>> Victories; // over other users, by their identifiers
    std::optional<SmallMap<std::string, int32_t>> Defeats;
    std::optional<int32_t> NumGames;
    std::optional<int32_t> NumMultiplayergames;
    std::optional<int32_t> MultiplayerRating;
    std::optional<std::vector<uint8_t>> AvatarStateData;
    bool UserMigrated = false;
    std::optional<std::vector<ClientGameVersionViewModel>> GameVersions; // the first one's platform counts as the user's
    std::optional<DateTime> LastLoginDate = DateTime();                  // for older peers
    std::optional<UserViewModel> CmUserData;
    FIELDS_OF(QuennoriaUserViewModel, QuennoriaId | Required(), UserName | Required(), Alias | Required(), FriendCode,
              AllowsFriendRequests, SteamId, NumFriends, Elo, Victories, Defeats, NumGames, NumMultiplayergames,
              MultiplayerRating, AvatarStateData, UserMigrated, GameVersions, LastLoginDate, CmUserData);

    const std::optional<std::string>& GetNameInternal() const { return Alias; }
    const std::optional<std::string>& GetUniqueNameInternal() const { return UserName; }
    /// ABCDE-12345, or - when there is no proper code.
    std::string GetPresentableFriendCode() const;
    /// The code as it is stored, made of what somebody has typed.
    static std::string FilteredFriendCode(std::string_view searchString);
};

struct QuennoriaFriendViewModel : IServerResponseData {
    std::optional<QuennoriaUserViewModel> User;
    ::FriendshipStatus FriendshipStatus{};
    FIELDS_OF(QuennoriaFriendViewModel, User | Required(), FriendshipStatus | Required());
};

struct PlayersStatusesResponse : IServerResponseData {
    std::optional<SmallMap<std::string, PlayerStatus>> Statuses; // by the user's identifier
    FIELDS_OF(PlayersStatusesResponse, Statuses | Required());
};

/// What a login brings: the user, and the token that opens everything else.
struct QuennoriaToken : IServerResponseData {
    std::optional<QuennoriaUserViewModel> User;
    std::optional<std::string> JwtToken;
    std::optional<DateTime> ExpiresAt;
    std::optional<bool> HasNintendoSwitchOnline;
    FIELDS_OF(QuennoriaToken, User | Required(), JwtToken | Credential(), ExpiresAt,
              HasNintendoSwitchOnline | OmittedWhenAbsent());

    bool IsValid(DateTime now = DateTime::UtcNow()) const { return JwtToken && ExpiresAt && now < *ExpiresAt; }
    /// Whose it is and how long it lasts, without the token itself.
    std::string ToString() const;
};

/// What the token says when it is opened.
struct JwtPayload {
    int64_t exp = 0; // seconds since 1970
    FIELDS_OF(JwtPayload, exp);
};

struct SearchUsersBindingModel {
    std::optional<std::string> SearchString; // a name or friend code
    bool AllowCrossPlay = false;
    FIELDS_OF(SearchUsersBindingModel, SearchString, AllowCrossPlay);
};

struct FriendRequestBindingModel {
    Guid FriendUserId;
    FIELDS_OF(FriendRequestBindingModel, FriendUserId);
};

struct AllowsFriendRequestsBindingModel {
    bool AllowsFriendRequests = false;
    FIELDS_OF(AllowsFriendRequestsBindingModel, AllowsFriendRequests);
};

struct AvatarBindingModel {
    std::optional<std::vector<uint8_t>> AvatarStateData;
    FIELDS_OF(AvatarBindingModel, AvatarStateData);
};
