/*
 * Defines the data that administration requests and their answers carry. Answers derive from
 * IServerResponseData; requests do not, and neither do the row types, which travel inside an
 * answer's list. FIELDS_OF names the members of its struct a second time, so a new member has to
 * be added there as well. Passwords, register keys and tokens are marked there with Credential(),
 * and a new secret needs the same mark.
 */
#pragma once

#include "backend/records/ClientGameVersion.h"
#include "backend/records/Logins.h"
#include "backend/records/ServerResponse.h"
#include "base/DateTime.h"

/// For those who look after the service: they sign in with a password, look users up and help them.

struct LoginAdminBindingModel {
    std::optional<std::string> Username;
    std::optional<std::string> Password;
    FIELDS_OF(LoginAdminBindingModel, Username, Password | Credential());
};

struct RegisterAdminBindingModel {
    std::optional<std::string> Username;
    std::optional<std::string> Password;
    // Has the name and type of the field in AdminRegisterKeyModel, and carries the Credential()
    // mark in both places.
    std::optional<std::string> RegisterKey;
    FIELDS_OF(RegisterAdminBindingModel, Username, Password | Credential(), RegisterKey | Credential());
};

struct AdminRegisterKeyModel : IServerResponseData {
    std::optional<std::string> RegisterKey;
    FIELDS_OF(AdminRegisterKeyModel, RegisterKey | Credential());
};

struct QuennoriaAdminToken : IServerResponseData {
    // Both this and the expiry may be missing, so check them before use.
    std::optional<std::string> JwtToken;
    std::optional<DateTime> ExpiresAt;
    FIELDS_OF(QuennoriaAdminToken, JwtToken | Credential(), ExpiresAt);
};

// ---- Users

struct AdminUserSearchBindingModel {
    // Not optional, unlike the name: a search by name alone still sends an id, the default one.
    Guid UserId;
    std::optional<std::string> DisplayName;
    FIELDS_OF(AdminUserSearchBindingModel, UserId, DisplayName);
};

struct UserInAdminPanelViewModel {
    Guid UserId;
    std::optional<std::string> DisplayName;
    int32_t PlayedGames = 0;
    int32_t NumberOfFriends = 0;
    int32_t PlayedMultiplayerGames = 0;
    // Cannot be missing, so this type has no separate way to say that a user never logged in.
    DateTime LastLoginDate;
    int32_t MultiplayerRating = 0;
    FIELDS_OF(UserInAdminPanelViewModel, UserId, DisplayName, PlayedGames, NumberOfFriends, PlayedMultiplayerGames, LastLoginDate,
              MultiplayerRating);
};

struct AdminUserSearchViewModel : IServerResponseData {
    // May be missing, which is not the same as an empty list; look for the list before going
    // through it.
    std::optional<std::vector<UserInAdminPanelViewModel>> FoundUsers;
    FIELDS_OF(AdminUserSearchViewModel, FoundUsers);
};

struct AdminUserEditGetBindingModel {
    Guid UserId;
    FIELDS_OF(AdminUserEditGetBindingModel, UserId);
};

// Repeats the fields of UserInAdminPanelViewModel and adds details for one user. The two types are
// not linked, so a change to a shared field has to be made in both.
struct AdminUserEditGetViewModel : IServerResponseData {
    Guid UserId;
    std::optional<std::string> DisplayName;
    bool HasLockedDisplayName = false;
    int32_t PlayedGames = 0;
    int32_t NumberOfFriends = 0;
    int32_t PlayedMultiplayerGames = 0;
    DateTime LastLoginDate;
    int32_t MultiplayerRating = 0;
    // A single text and not a list, and so is Friendships; code that wants separate entries cannot
    // simply loop over it.
    std::optional<std::string> Games;
    std::optional<std::string> Friendships;
    std::optional<ClientGameVersionViewModel> GameVersion;
    std::optional<std::vector<NotificationTokenViewModel>> NotificationTokens;
    FIELDS_OF(AdminUserEditGetViewModel, UserId, DisplayName, HasLockedDisplayName, PlayedGames, NumberOfFriends,
              PlayedMultiplayerGames, LastLoginDate, MultiplayerRating, Games, Friendships, GameVersion, NotificationTokens);
};

struct AdminChangeDisplayNameBindingModel {
    Guid UserId;
    std::optional<std::string> NewDisplayName;
    FIELDS_OF(AdminChangeDisplayNameBindingModel, UserId, NewDisplayName);
};

// Carries only the user and not the wanted state. AdminUserEditGetViewModel has
// HasLockedDisplayName for reading how it stands.
struct AdminToggleHasLockedDisplayNameBindingModel {
    Guid UserId;
    FIELDS_OF(AdminToggleHasLockedDisplayNameBindingModel, UserId);
};

struct AdminRemoveUserBindingModel {
    Guid UserId;
    FIELDS_OF(AdminRemoveUserBindingModel, UserId);
};

// Names both sides of the friendship, since one id would not tell which of a user's friendships is
// meant.
struct AdminRemoveFriendshipBindingModel {
    Guid UserId;
    Guid FriendId;
    FIELDS_OF(AdminRemoveFriendshipBindingModel, UserId, FriendId);
};

struct AdminHideGameBindingModel {
    Guid GameId;
    FIELDS_OF(AdminHideGameBindingModel, GameId);
};

// ---- The monthly report of matches that were played in cars

struct AdminTeslaReportBindingModel {
    int32_t Year = 0;
    // The default of 0 is no calendar month, so year and month both have to be filled in.
    int32_t Month = 0;
    FIELDS_OF(AdminTeslaReportBindingModel, Year, Month);
};

// Every column is optional text, the date and the user id too, so sorting or comparing by date
// needs parsing first.
struct TeslaReportRow {
    std::optional<std::string> DeviceId;
    std::optional<std::string> RowVersion;
    std::optional<std::string> QuennoriaUserId;
    std::optional<std::string> GameType;
    std::optional<std::string> Date;
    FIELDS_OF(TeslaReportRow, DeviceId, RowVersion, QuennoriaUserId, GameType, Date);
};

struct AdminTeslaReportViewModel : IServerResponseData {
    // A missing list and an empty one are different values here too.
    std::optional<std::vector<TeslaReportRow>> Rows;
    FIELDS_OF(AdminTeslaReportViewModel, Rows);
};
