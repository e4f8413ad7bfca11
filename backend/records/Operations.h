/*
 * Keeps the calls between client and server as three macro tables and expands them into typed
 * constants. A table takes the name of a ROW macro and applies it to each of its rows, so one list
 * can yield declarations, a loop or whatever else a caller's ROW makes of it. The constants of
 * both operation tables share the namespace Operations; those of the pushes stand in Callbacks.
 * Argument and result exist only as types, while the object holds the texts and the verb. A new
 * row is enough to get its constant and, for an operation, its visit in ForEach.
 */
#pragma once

#include "backend/records/Challengermode.h"
#include "backend/records/GameRequests.h"
#include "backend/records/Games.h"
#include "backend/records/Highscores.h"
#include "backend/records/Ladders.h"
#include "backend/records/Lobby.h"
#include "backend/records/Logins.h"
#include "backend/records/Notifications.h"
#include "backend/records/PlayerStatus.h"
#include "backend/records/StartScreen.h"
#include "backend/records/TournamentQueues.h"
#include "backend/records/Tournaments.h"
#include "backend/records/Users.h"
#include "backend/records/WeeklyChallenge.h"

#include <string_view>

/// All that client and server say to each other: a row for each operation and each push. Both sides are built from these rows, so
/// they cannot disagree about a name or a type. An argument or result of void is none.
///
///     Operations::SendCommand.name                   // "SendCommand"
///     decltype(Operations::JoinGameHttp)::Result     // ServerResponse<GameViewModel>
///     Operations::ForEach([](const auto& operation) { … });

// clang-format off

/// The name, which is that of the hub's method too; the argument; the result.
#define HUB_OPERATIONS(ROW) \
    ROW(DebugThrowException, std::string, void) \
    ROW(SetFCMToken, std::string, ServerResponse<ResponseViewModel>) \
    ROW(SetNotificationToken, NotificationTokenBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(UpdateAvatar, AvatarBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(SearchUserUsingFriendCode, SearchUsersBindingModel, ServerResponse<QuennoriaFriendViewModel>) \
    ROW(SearchUsers, SearchUsersBindingModel, ServerResponseList<QuennoriaFriendViewModel>) \
    ROW(GetUserViewModelsByIds, std::vector<Guid>, ServerResponseList<QuennoriaUserViewModel>) \
    ROW(GetFriends, void, ServerResponseList<QuennoriaFriendViewModel>) \
    ROW(GetFriendsStatuses, void, ServerResponse<PlayersStatusesResponse>) \
    ROW(SubscribeToGameParticipantsStatuses, SubscribeToGameParticipantsStatusesBindingModel, ServerResponse<PlayersStatusesResponse>) \
    ROW(SendFriendRequest, FriendRequestBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(AcceptFriendRequest, FriendRequestBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(RemoveFriend, FriendRequestBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(CreateGame, CreateGameBindingModel, ServerResponse<GameViewModel>) \
    ROW(SubmitMatchmakingRequest, SubmitMatchmakingBindingModel, ServerResponse<MatchmakingSubmissionViewModel>) \
    ROW(GetGameViewModelByIdAsync, Guid, ServerResponse<GameViewModel>) \
    ROW(GetGameSummaryViewModelByIdAsync, Guid, ServerResponse<GameSummaryViewModel>) \
    ROW(TrackFinishedGame, FinishedGameBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(JoinGame, Guid, ServerResponse<GameViewModel>) \
    ROW(GetGamesByOwner, void, ServerResponseList<GameViewModel>) \
    ROW(GetGamesByParticipation, void, ServerResponseList<GameViewModel>) \
    ROW(GetGameSummariesByOwner, void, ServerResponseList<GameSummaryViewModel>) \
    ROW(GetGameSummariesByParticipation, void, ServerResponseList<GameSummaryViewModel>) \
    ROW(GetGameListings, void, ServerResponse<GameListingViewModel>) \
    ROW(GetGameListingsV2, void, ServerResponse<GameListingViewModel>) \
    ROW(GetGameListingsV3, void, ServerResponse<GameListingViewModel>) \
    ROW(GetMatchmakingGameById, int64_t, ServerResponse<MatchmakingGameSummaryViewModel>) \
    ROW(GetGameSpectateViewModelByIdAsync, Guid, ServerResponse<GameViewModel>) \
    ROW(SpectateGame, Guid, ServerResponse<GameViewModel>) \
    ROW(SaveGame, SaveGameBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(GetSavedGames, void, ServerResponseList<GameSummaryViewModel>) \
    ROW(GetRecentGames, RecentGamesBindingModel, ServerResponseList<GameSummaryViewModel>) \
    ROW(SendCommand, SendCommandBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(PickTribe, PickTribeBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(StartGame, StartGameBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(RespondToInvitation, RespondToInvitationBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(SkipTurn, SkipTurnBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(Resign, ResignBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(Kick, KickBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(RemindPlayer, RemindPlayerBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(SetParticipationDone, SetParticipationDoneBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(SetParticipationFailedParse, SetParticipationHasFailedParseBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(LeaveMatchmakingGame, int64_t, ServerResponse<ResponseViewModel>) \
    ROW(LeaveAllMatchmakingGames, void, ServerResponse<ResponseViewModel>) \
    ROW(SubscribeToGame, SubscribeToGameBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(SubscribeToGameSummaries, SubscribeToGameSummariesBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(SubscribeToParticipatingGameSummaries, void, ServerResponse<ResponseViewModel>) \
    ROW(UnsubscribeToGame, UnsubscribeToGameBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(UnsubscribeToParticipatingGameSummaries, void, ServerResponse<ResponseViewModel>) \
    ROW(CreateLobby, CreateLobbyBindingModel, ServerResponse<LobbyGameViewModel>) \
    ROW(DeleteLobby, DeleteLobbyBindingModel, ServerResponse<BoolResponseViewModel>) \
    ROW(ModifyPlayersInLobby, ModifyPlayersInLobbyBindingModel, ServerResponse<BoolResponseViewModel>) \
    ROW(SubscribeToLobby, SubscribeToLobbyBindingModel, ServerResponse<BoolResponseViewModel>) \
    ROW(GetLobby, GetLobbyBindingModel, ServerResponse<LobbyGameViewModel>) \
    ROW(RespondToLobbyInvitation, ::RespondToLobbyInvitation, ServerResponse<LobbyGameViewModel>) \
    ROW(ActivateLobbyLinkInvitations, ActivateLobbyLinkInvitationsBindingModel, ServerResponse<LobbyGameViewModel>) \
    ROW(ChangeTribeInLobby, ChangeTribeInLobbyModel, ServerResponse<BoolResponseViewModel>) \
    ROW(GetLobbiesInvitations, void, ServerResponse<GetLobbyInvitationsViewModel>) \
    ROW(UpdateLobbySettings, UpdateLobbySettingsBindingModel, ServerResponse<BoolResponseViewModel>) \
    ROW(StartLobbyGame, StartLobbyBindingModel, ServerResponse<LobbyGameViewModel>) \
    ROW(LeaveLobby, Guid, ServerResponse<BoolResponseViewModel>) \
    ROW(UploadHighscores, UploadHighscoresBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(GetHighscores, TribeHighscoresBindingModel, ServerResponseList<HighscoreViewModel>) \
    ROW(UploadTribeRating, UploadTribeRatingBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(GetTribeRatings, void, ServerResponse<TribeRatingsViewModel>) \
    ROW(ClearTribeRatings, void, ServerResponse<ResponseViewModel>) \
    ROW(UploadNumSingleplayerGames, UploadNumSingleplayerGamesBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(GetChallengermodeConnectionStatus, void, ServerResponse<ChallengermodeConnectionStatus>) \
    ROW(GetTournamentList, GetTournamentListBindingModel, ServerResponse<TournamentListViewModel>) \
    ROW(GetTournament, Guid, ServerResponse<TournamentViewModel>) \
    ROW(SubscribeToTournaments, SubscribeToTournamentsBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(UnSubscribeToTournaments, UnsubscribeToTournamentsBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(GetTournamentMatchmakingInfo, void, ServerResponse<TournamentMatchmakingQueueViewModel>) \
    ROW(GetRecurringLadder, void, ServerResponse<RecurringLadderViewModel>) \
    ROW(GetLadderDetails, Guid, ServerResponse<LadderViewModel>) \
    ROW(GetLadderPlacements, Guid, ServerResponse<LadderPlacementsViewModel>) \
    ROW(GetLadderMatches, GetLadderMatchesBindingModel, ServerResponse<LadderMatchesViewModel>)

/// The name; verb and path; the body; the result.
#define HTTP_OPERATIONS(ROW) \
    ROW(LoginSteam, Post, "api/auth/login_steam", SteamLoginBindingModel, ServerResponse<QuennoriaToken>) \
    ROW(LoginGooglePlay, Post, "api/auth/login_google_play", LoginGooglePlayBindingModel, ServerResponse<QuennoriaToken>) \
    ROW(LoginNintendoServiceAccount, Post, "api/auth/login_nintendo_service_account", LoginNintendoServiceAccountBindingModel, ServerResponse<QuennoriaToken>) \
    ROW(LoginTesla, Post, "api/auth/login_tesla", LoginTeslaBindingModel, ServerResponse<QuennoriaToken>) \
    ROW(LoginIos, Post, "api/auth/login_ios", LoginGameCenterBindingModel, ServerResponse<QuennoriaToken>) \
    ROW(LoginIosV2, Post, "api/auth/login_ios_v2", LoginGameCenterV2BindingModel, ServerResponse<QuennoriaToken>) \
    ROW(LoginFake, Post, "api/auth/login_fake", LoginFakeBindingModel, ServerResponse<QuennoriaToken>) \
    ROW(WhoAmI, Get, "api/auth/whoami", void, ServerResponse<QuennoriaToken>) \
    ROW(Logout, Post, "api/auth/logout", void, ServerResponse<ResponseViewModel>) \
    ROW(DebugRemoveSelf, Post, "api/auth/debug_remove_self", void, ServerResponse<ResponseViewModel>) \
    ROW(RequestSteamNotifications, Post, "api/auth/steam_notifications", SteamNotificationsModels::RequestSteamNotificationsBindingModel, ServerResponse<SteamNotificationsModels::RequestSteamNotificationsResponse>) \
    ROW(UpdateAllowsFriendRequestsHttp, Post, "api/auth/update_allow_friend_requests", AllowsFriendRequestsBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(CreateGameHttp, Post, "api/game/create_game", CreateGameBindingModel, ServerResponse<GameViewModel>) \
    ROW(GetGameViewModelByIdHttp, Post, "api/game/get_game_view_model", GetGameViewModelBindingModel, ServerResponse<GameViewModel>) \
    ROW(GetGameSummaryViewModelByIdHttp, Post, "api/game/get_game_summary_view_model", GetGameViewModelBindingModel, ServerResponse<GameSummaryViewModel>) \
    ROW(JoinGameHttp, Post, "api/game/join_game", JoinGameBindingModel, ServerResponse<GameViewModel>) \
    ROW(SpectateGameHttp, Post, "api/game/spectate_game", SpectateGameBindingModel, ServerResponse<GameViewModel>) \
    ROW(UploadHighscoresHttp, Post, "api/game/upload_highscores", UploadHighscoresBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(GetHighscoresHttp, Post, "api/game/get_highscores", TribeHighscoresBindingModel, ServerResponseList<HighscoreViewModel>) \
    ROW(UploadTribeRatingHttp, Post, "api/game/upload_triberating", UploadTribeRatingBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(GetTribeRatingsHttp, Post, "api/game/get_triberating", void, ServerResponse<TribeRatingsViewModel>) \
    ROW(ClearTribeRatingsHttp, Post, "api/game/clear_triberating", void, ServerResponse<ResponseViewModel>) \
    ROW(UploadNumSingleplayerGamesHttp, Post, "api/game/upload_numsingleplayergames", UploadNumSingleplayerGamesBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(StartWeeklyChallengeHttp, Post, "api/game/start_weekly_challenge", WeeklyChallengeBindingModel, ServerResponse<WeeklyChallengeStartViewModel>) \
    ROW(GetWeeklyChallengeDataHttp, Post, "api/game/get_weekly_challenge_data", WeeklyChallengeBindingModel, ServerResponse<WeeklyChallengeViewModel>) \
    ROW(UploadWeeklyChallengeHighscoresHttp, Post, "api/game/upload_weekly_challenge_highscores", UploadWeeklyChallengeGameBindingModel, ServerResponse<WeeklyChallengeViewModel>) \
    ROW(GetStartViewModel, Post, "api/start/get_start_viewmodel", StartBindingModel, ServerResponse<StartViewModel>) \
    ROW(GetNews, Post, "api/news/get_news", GetNewsBindingModel, ServerResponse<NewsObject>) \
    ROW(GetVersioning, Post, "api/start/get_versioning", VersioningBindingModel, ServerResponse<VersioningViewModel>) \
    ROW(LinkAccountAsync, Post, "api/auth/link_cm_account", CmLinkAccountBindingModel, ServerResponse<CmLinkAccountResponse>) \
    ROW(StartOauthFlow, Post, "api/cm/start_oauth_flow", CmStartOAuthFlowBindingModel, ServerResponse<CmStartOAuthFlowResponse>) \
    ROW(ConnectChallengermode, Post, "api/cm/connect_challengermode", CmConnectChallengermodeBindingModel, ServerResponse<ChallengermodeConnectionStatus>) \
    ROW(SignupToTournament, Post, "api/cm/signup_tournament", SignupTournamentBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(ConfirmTournament, Post, "api/cm/confirm_tournament", ConfirmTournamentBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(LeaveTournament, Post, "api/cm/leave_tournament", LeaveTournamentBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(ListMatchmakingQueues, Get, "api/cm/list_matchmaking", void, ServerResponseList<TournamentMatchmakingQueueViewModel>) \
    ROW(JoinTournamentMatchmaking, Post, "api/cm/join_matchmaking", JoinTournamentMatchmakingBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(LeaveTournamentMatchmaking, Post, "api/cm/leave_matchmaking", LeaveTournamentMatchmakingBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(RespondTournamentMatchmakingOffer, Post, "api/cm/respond_matchmaking_offer", RespondTournamentMatchmakingBindingModel, ServerResponse<ResponseViewModel>) \
    ROW(JoinLadder, Post, "api/cm/join_ladder", JoinLadderBindingModel, ServerResponse<ResponseViewModel>)

/// What the server tells unasked: the name and the arguments.
#define HUB_CALLBACKS(ROW) \
    ROW(OnNotify, std::string) \
    ROW(OnCommand, CommandArrayViewModel) \
    ROW(OnGameStateUpdated, GameStateViewModel, StateUpdateReason) \
    ROW(OnGameSummaryUpdated, GameSummaryViewModel, StateUpdateReason) \
    ROW(OnGameDeleted, Guid, GameDeleteReason) \
    ROW(OnMatchmakingGameUpdated, int64_t, MatchmakingUpdateReason) \
    ROW(OnPlayerResigned, PlayerResignedViewModel) \
    ROW(OnPlayerSkipped, PlayerSkippedViewModel) \
    ROW(OnInvitation, Guid) \
    ROW(OnLobbyInvitation, LobbyGameViewModel) \
    ROW(OnGameReadyToStart, Guid) \
    ROW(OnFriendsUpdated, std::vector<QuennoriaFriendViewModel>) \
    ROW(OnPlayerStatusUpdated, Guid, PlayerStatus) \
    ROW(OnLobbyUpdated, LobbyGameViewModel) \
    ROW(OnUserUpdated, QuennoriaUserViewModel) \
    ROW(OnFriendRequestReceived, Guid) \
    ROW(OnFriendRequestAccepted, Guid) \
    ROW(OnActionableGamesUpdated, int32_t) \
    ROW(OnTournamentUpdated, TournamentViewModel, TournamentUpdateReason) \
    ROW(OnTournamentPersonalUpdated, TournamentPersonalUpdatedViewModel) \
    ROW(OnTournamentMatchmakingUpdated, TournamentMatchmakingQueueViewModel, TournamentMatchmakingUpdateReason)

// clang-format on

enum class HttpVerb : uint8_t { Get, Post };

// Argument and Result are carried by the type alone: no object of either is stored, which is why
// void can stand for none. Generic code takes them from the constant's type, as in
// decltype(Operations::GetFriends)::Argument, which is void. Since a parameter or variable of type
// void cannot be declared, such code has to branch with if constexpr or a specialization before it
// makes an argument or keeps a result.
template<class A, class R> struct HubOperation {
    using Argument = A;
    using Result = R;
    // Made from the row's NAME by #NAME, so renaming a row also renames the method that is called
    // on the hub. The view points to a string literal, which lives as long as the program, so it
    // may be copied and kept freely.
    std::string_view name;
};

// Has the same Argument and Result aliases as HubOperation, so code that needs only the types can
// treat both alike. It remains a separate template, so an overload or specialization can tell the
// two ways of calling apart at compile time. Argument is here the type of the request's body. Like
// the hub's constants, these are aggregates filled in the order name, verb, path, and reordering
// the members would break the expansion below.
template<class A, class R> struct HttpOperation {
    using Argument = A;
    using Result = R;
    // Identifies the operation in the code and is not part of the address: JoinGameHttp is sent to
    // "api/game/join_game". The ending Http on many rows is needed because the hub has an
    // operation without it, such as JoinGame, and both become constants in the same namespace.
    std::string_view name;
    // Rows write just Get or Post, and the expansion puts HttpVerb:: before it. The verb must be
    // taken from here and not be inferred from the body: both Get rows have a void body, but so do
    // some Post rows, such as Logout and ClearTribeRatingsHttp.
    HttpVerb verb;
    // Whoever builds the address must put the slash between host and path: "api/auth/whoami"
    // follows a root that ends in one. Unlike the name, the path is written by hand in the row, so
    // renaming an operation does not move it.
    std::string_view path; // from the root, without its slash
};

// A pack and not a single type, because some pushes bring one argument and others two:
// OnInvitation has only a Guid, OnGameDeleted a Guid and a GameDeleteReason. There is no Result,
// as nothing is answered. The pack has no alias either, so a handler's parameter types are
// obtained by deduction, with a function template that takes const HubCallback<Arguments...>& or
// with a partial specialization.
template<class... Arguments> struct HubCallback {
    // Equals the constant's own name, "OnNotify" for OnNotify. The order of the arguments is not
    // in the name but only in the type, so changing their order in a row changes what every
    // handler must accept.
    std::string_view name;
};

namespace Operations {

// For GetFriends this gives HubOperation<void, ServerResponseList<QuennoriaFriendViewModel>>
// GetFriends{"GetFriends"}. The preprocessor splits a row at each comma outside parentheses, and
// angle brackets do not protect one: a type such as SmallMap<Guid, int32_t> would count as two
// columns and needs an alias first. The leading :: in the row RespondToLobbyInvitation names the
// global record rather than the constant of the same name. Being inline, the constants may be
// defined in this header and remain one object across all sources.
#define ROW(NAME, ARGUMENT, RESULT) inline constexpr HubOperation<ARGUMENT, RESULT> NAME{#NAME};
// A name that occurs twice, within a table or in both operation tables, is a redefinition and
// stops the build. ROW has to be undefined after each use, because the next table has other
// columns and defining a macro anew with a different form is an error.
HUB_OPERATIONS(ROW)
#undef ROW

#define ROW(NAME, VERB, PATH, BODY, RESULT) inline constexpr HttpOperation<BODY, RESULT> NAME{#NAME, HttpVerb::VERB, PATH};
HTTP_OPERATIONS(ROW)
#undef ROW

/// Those of the hub, then those over HTTP.
template<class F> void ForEach(F&& visit)
{
// The dots swallow all columns after the name, so one ROW serves the hub's rows of three columns
// and the HTTP rows of five. The visitor is called by its name without std::forward, since it is
// used again for each row and must not be moved from by the first.
#define ROW(NAME, ...) visit(NAME);
    // No semicolon follows the table, as each ROW brings its own. The calls are written out one
    // after another, in the order of the rows, and not made by a loop over an array, because the
    // constants differ in type. The visitor must therefore accept every one of these types,
    // usually as a generic lambda, and whatever it returns is dropped. Pushes are not visited.
    HUB_OPERATIONS(ROW)
    HTTP_OPERATIONS(ROW)
#undef ROW
}

} // namespace Operations

namespace Callbacks {

// Here the dots are kept and become the template's arguments: the row OnPlayerStatusUpdated gives
// HubCallback<Guid, PlayerStatus>. A push with one argument more therefore needs only a longer
// row, with no change to this macro or to HubCallback.
#define ROW(NAME, ...) inline constexpr HubCallback<__VA_ARGS__> NAME{#NAME};
// The tables stay defined after this header while ROW does not, so a source that wants its own
// expansion of the pushes, such as one handler for each, defines ROW, uses HUB_CALLBACKS(ROW) and
// undefines it again.
HUB_CALLBACKS(ROW)
#undef ROW

} // namespace Callbacks
