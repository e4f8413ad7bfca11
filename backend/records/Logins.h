/*
 * The bodies of sign-in requests, one for each way to sign in, and the records for a device's
 * notification token. What all sign-ins share stands in LoginBaseBindingModel, which the others
 * derive from and name in FIELDS_OF_DERIVED beside their own members. Codes, tokens and signatures
 * bear the Credential mark; it does not alter the JSON, which holds them in full.
 */
#pragma once

#include "backend/records/Marks.h"
#include "backend/records/Platform.h"

#include <optional>
#include <string>
#include <vector>

/// How a player signs in, for each platform. All answers are a QuennoriaToken.

struct LoginBaseBindingModel {
    // None of these is required, so an empty one is written as null and does not stop the request.
    std::optional<int32_t> GameVersion;
    std::optional<std::string> DeviceId;
    std::optional<std::string> BundleId; // of the installed application
    std::optional<std::string> SemanticVersion;
    FIELDS_OF(LoginBaseBindingModel, GameVersion, DeviceId, BundleId, SemanticVersion);
};

struct LoginGooglePlayBindingModel : LoginBaseBindingModel {
    std::optional<std::string> AuthCode;
    FIELDS_OF_DERIVED(LoginGooglePlayBindingModel, LoginBaseBindingModel, AuthCode | Credential());
};

struct LoginGameCenterBindingModel : LoginBaseBindingModel {
    std::optional<std::string> GameCenterId;
    std::optional<std::string> TeamPlayerId;
    std::optional<std::string> Username;
    FIELDS_OF_DERIVED(LoginGameCenterBindingModel, LoginBaseBindingModel, GameCenterId, TeamPlayerId, Username);
};

/// The key's address, signature, salt and time are what the device got, unchanged: the service checks them.
struct LoginGameCenterV2BindingModel : LoginBaseBindingModel {
    std::optional<std::string> LegacyGameCenterId;
    std::optional<std::string> GamePlayerId;
    std::optional<std::string> TeamPlayerId;
    std::optional<std::string> PublicKeyUrl;
    // Raw bytes here, Base64 in the JSON; do not encode them beforehand.
    std::optional<std::vector<uint8_t>> Signature;
    std::optional<std::vector<uint8_t>> Salt;
    // Unsigned with 64 bits, and written as a whole number without passing through a double, so no
    // digit of it is lost.
    uint64_t Timestamp = 0;
    std::optional<std::string> Username;
    FIELDS_OF_DERIVED(LoginGameCenterV2BindingModel, LoginBaseBindingModel, LegacyGameCenterId, GamePlayerId, TeamPlayerId,
                      PublicKeyUrl, Signature | Credential(), Salt, Timestamp, Username);
};

// Goes into the JSON as its number, so Production is 2. Changing a value changes what is sent.
ENUMERATION(TeslaEnvironment, int32_t, Unknown = 0, Development = 1, Production = 2);

struct LoginTeslaBindingModel : LoginBaseBindingModel {
    std::optional<std::string> AuthToken;
    std::optional<std::string> UserName;
    std::optional<std::string> UserId;
    // Starts as Unknown, so it has to be set for a particular environment.
    TeslaEnvironment Environment{};
    FIELDS_OF_DERIVED(LoginTeslaBindingModel, LoginBaseBindingModel, AuthToken | Credential(), UserName, UserId, Environment);
};

struct LoginNintendoServiceAccountBindingModel : LoginBaseBindingModel {
    std::optional<std::string> NsaIdToken;
    std::optional<std::string> Nickname;
    // Has three states: null says that nothing is known, which is not the same as false.
    std::optional<bool> HasMultiplayerSupport;
    FIELDS_OF_DERIVED(LoginNintendoServiceAccountBindingModel, LoginBaseBindingModel, NsaIdToken | Credential(), Nickname,
                      HasMultiplayerSupport);
};

struct SteamAuthTicket {
    // In the JSON these bytes are Base64. The hexadecimal form comes only from GetHexTicketData,
    // which gives an empty text when there are none.
    std::optional<std::vector<uint8_t>> Data;
    uint32_t Handle = 0;
    FIELDS_OF(SteamAuthTicket, Data | Credential(), Handle);

    /// Two capital digits for each byte, as the ticket's issuer wants it.
    std::string GetHexTicketData() const;
};

struct SteamLoginBindingModel : LoginBaseBindingModel {
    // The leading colons are needed because the member has the same name as its type. Without a
    // ticket it is null.
    std::optional<::SteamAuthTicket> SteamAuthTicket;
    FIELDS_OF_DERIVED(SteamLoginBindingModel, LoginBaseBindingModel, SteamAuthTicket);
};

/// For test accounts.
struct LoginFakeBindingModel : LoginBaseBindingModel {
    std::optional<std::string> UserName;
    std::optional<std::string> ProposedUserId;
    ::Platform Platform{};
    FIELDS_OF_DERIVED(LoginFakeBindingModel, LoginBaseBindingModel, UserName, ProposedUserId, Platform);
};

/// Where push messages reach the device.
struct NotificationTokenBindingModel {
    // Null and an empty text are both accepted by the conversion and stay distinct.
    std::optional<std::string> Token;
    NotificationBackendType NotificationBackend{};
    FIELDS_OF(NotificationTokenBindingModel, Token | Credential(), NotificationBackend);
};

// Has the same members as NotificationTokenBindingModel but is a type of its own, so a change to
// one does not reach the other.
struct NotificationTokenViewModel {
    std::optional<std::string> Token;
    NotificationBackendType NotificationBackend{};
    FIELDS_OF(NotificationTokenViewModel, Token | Credential(), NotificationBackend);
};
