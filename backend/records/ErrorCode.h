#pragma once

#include "base/Enumeration.h"

#include <stdexcept>
#include <string>

/// Why a request to the backend failed. It also carries HTTP status codes, so it may hold a number without a name.
ENUMERATION(ErrorCode, int32_t, None = 0, Success = 1, ConnectionError = 404, InternalServerError = 500,
            // games and accounts
            SubmitFailedBusy = 1001, SteamAuthenticationFailed = 1002, GooglePlayAuthenticationFailed = 1003, LoginFailed = 1004,
            GameNotFound = 1005, PlayerNotFound = 1006, InvalidFriendRequest = 1007, FriendshipNotFound = 1008,
            InvalidFriendshipStatus = 1009, GameCreationNoPlayers = 1010, NoGameStateData = 1011,
            GameStateDeserializationFailed = 1012, InvalidUserCommand = 1013, KickPlayerFailed = 1014, StartGameFailed = 1015,
            UserNotFound = 1016, PickTribeFailed = 1017, AICommandFailed = 1018, UnsupportedCreateVersion = 1019,
            RemindPlayerFailed = 1020, StateProhibitsOperation = 1021, EntityWorkerHandleFailed = 1022,
            UnsupportedOpenVersion = 1023, ReplayGameStillOngoing = 1024, FavouriteLimitReached = 1025, MissingData = 1026,
            AdminRegisterFailed = 1027, MissingLobby = 1028, GameCreationTooManyPlayers = 1029, GameVersionTooOld = 1030,
            FriendRequestNotAllowed = 1031,
            // the esports service
            CmUnknown = 10000, CmParseIntent = 10001, CmReportGameFailed = 10003, CmGameAccountAlreadyLinked = 10004,
            CmRefreshTokenExpired = 10005, CmUserAuthenticationFailed = 10006, CmUserAccountAlreadyUsed = 10007,
            CmGameAccountNotLinked = 10008, CmTriedToResendAuthCode = 10009, CmNotPossibleInGame = 10010,
            CmActionNotAllowed = 10011, CmStateProhibitsOperation = 10012, CmTechnicalError = 10013, CmNotEnabled = 10014,
            // sign-in, found on the device
            LoginFailedAlreadyLoggingIn = 20000, LoginFailedUserHasNotGivenServerConsent = 20001,
            LoginFailedServerAccessNotSupported = 20002, LoginFailedException = 20003, LoginFailedServerNotTrusted = 20004,
            LoginFailedAddressNeedsHttps = 20005, LoginFailedTeslaInitFailed = 20010, LoginFailedTeslaEnvironmentUnknown = 20011,
            LoginFailedTeslaGamerException = 20012, LoginFailedTeslaGamerMissing = 20013, LoginFailedSteamTicketNotFound = 20020,
            LoginFailedAndroidUISignInRequired = 20030, LoginFailedAndroidUserCanceled = 20031,
            LoginFailedAndroidNotAuthenticated = 20032, LoginFailedAndroidEmptyAuthCode = 20033,
            LoginFailediOSGameCenterNotLoggedIn = 20040, LoginFailediOSFailedException = 20041);

/// What the game logic throws where it works for the backend: the caller learns the code as well as the text.
class ServerException : public std::runtime_error {
public:
    ServerException(::ErrorCode errorCode, const std::string& message) : std::runtime_error(message), ErrorCode(errorCode) {}

    ::ErrorCode ErrorCode;
};
