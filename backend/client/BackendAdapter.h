#pragma once

#include "backend/client/ConnectionStatus.h"
#include "backend/client/IGameClient.h"
#include "backend/client/IGameHub.h"
#include "backend/client/line/LineTimes.h"
#include "backend/client/line/Uri.h"
#include "backend/client/logging/ILogger.h"
#include "base/Format.h"

class BaseClient;
class HubConnection;
struct Payload;

/// The one object through which the game talks to its backend: it holds the address, the token, the HTTP client and the connection
/// to the hub. A subclass says how the player signs in and what the server's pushes mean.
///
///     adapter.UseLoggerProvider<ConsoleLoggerProvider>().UseBackendUri(Uri(address)).UseHttpClient<BackendHttpClient>();
///     const auto friends = co_await adapter.GetFriends();
///     if (!friends.Success) Show(friends.ErrorMessage);
///
/// - Every operation comes back with an envelope; one that did not get through has the code ConnectionError. None is sent twice.
/// - It belongs to one thread, whose Loop brings all answers and calls all hooks. On the hub, calls leave as they were made, and
///   who waited for an answer has gone on before the next push is told.
/// - When it is destroyed, those who still wait get Cancelled.
class BackendAdapter : public Owner, public IGameHub, public IGameClient {
public:
    BackendAdapter();
    ~BackendAdapter() override;

    std::optional<Uri> BackendUri;
    std::unique_ptr<BaseClient> BackendHttpClient;
    std::shared_ptr<::HubConnection> HubConnection;                 // the newest; no other is alive
    ::ConnectionStatus ConnectionStatus = ::ConnectionStatus::None; // kept by the subclass
    std::optional<QuennoriaToken> ClientUserData;
    LogLevel SignalRLogLevel = LogLevel::Warning; // the hub's connection logs nothing below
    std::vector<std::unique_ptr<ILoggerProvider>> LoggerProviders;
    std::vector<std::unique_ptr<ILogger>> Loggers;
    ::LZ4Options LZ4Options;
    LineTimes Times;

    // ---- Setting up, in this order

    template<std::derived_from<ILoggerProvider> T> BackendAdapter& UseLoggerProvider()
    {
        return UseLoggerProvider(std::make_unique<T>());
    }
    BackendAdapter& UseLoggerProvider(std::unique_ptr<ILoggerProvider> provider);
    BackendAdapter& ConfigureSignalRLogLevel(LogLevel level);
    BackendAdapter& UseBackendUri(Uri uri);
    /// The client gets the address and the times as they are now.
    template<class T> BackendAdapter& UseHttpClient() { return UseHttpClient(std::make_unique<T>()); }
    BackendAdapter& UseHttpClient(std::unique_ptr<BaseClient> client);
    BackendAdapter& ConfigureHttpClient(const std::function<void(BaseClient&)>& configureHttpClient);
    BackendAdapter& ConfigureLZ4Compression(const std::function<void(::LZ4Options&)>& options);
    /// Null when it is no T.
    template<std::derived_from<BackendAdapter> T> T* UseAs()
    {
        LogDebug("Backendadapter set up using {0} (port: {1})", BackendUriText(), BackendUri ? BackendUri->Port : 0);
        return dynamic_cast<T*>(this);
    }

    // ---- The connection

    Uri GameHubUri() const;
    /// False while it reconnects.
    bool IsConnected() const;
    /// Opens a new connection in place of the earlier one, which is never heard of again. Throws when it cannot. A Connect that
    /// still waits for the earlier one ends as this one does.
    Task<> Connect();
    /// Stops the connection, whatever it is doing, and signs out. Takes no longer than Times.close.
    Task<> CloseConnection();
    void BindClientMethods();
    Task<> LogStatus();
    void Log(std::string_view message, LogLevel level);

    // ---- The token

    bool HasValidAccessToken() const;
    bool IsAuthenticated() const { return HasValidAccessToken(); }
    /// The user's record and the HTTP client's header stay.
    void InvalidateToken();
    Task<> EnsureAuthenticatedAsync();
    /// What the hub's connection asks before every attempt.
    Task<std::optional<std::string>> AccessTokenProvider();
    Task<> HandleLoginResponse(const ServerResponse<QuennoriaToken>& response);
    Task<> HandleLoginResponse(std::optional<QuennoriaToken> token);

    // ---- What a subclass supplies, besides the pushes of IGameClient

    /// Signs in through one of the operations, then connects if asked to and not connected. A failure ends the task normally.
    virtual Task<> Login(bool connect, bool silent) = 0;
    virtual Task<> CacheUserProfileData(QuennoriaUserViewModel user) = 0;
    virtual Task<> StoreJwtToken(std::string token) = 0;
    virtual Task<std::optional<std::string>> LoadJwtToken() = 0;
    /// The line has dropped and is being taken up again. The cause may be null.
    virtual Task<> OnReconnecting(std::exception_ptr cause) = 0;
    virtual Task<> OnReconnected(std::string /*connectionId*/) { return Completed(); }
    /// For good. No cause when it was closed on purpose.
    virtual Task<> OnClosed(std::exception_ptr cause) = 0;

    // ---- The operations. Those that override go over the hub, the others over HTTP.

    // Signing in and out
    PendingResponse<QuennoriaToken> LoginSteam(SteamLoginBindingModel model);
    PendingResponse<QuennoriaToken> LoginGooglePlay(LoginGooglePlayBindingModel model);
    PendingResponse<QuennoriaToken> LoginNintendoServiceAccount(LoginNintendoServiceAccountBindingModel model);
    PendingResponse<QuennoriaToken> LoginTesla(LoginTeslaBindingModel model);
    PendingResponse<QuennoriaToken> LoginIos(LoginGameCenterBindingModel model);
    PendingResponse<QuennoriaToken> LoginIosV2(LoginGameCenterV2BindingModel model);
    PendingResponse<QuennoriaToken> LoginFake(LoginFakeBindingModel model);
    PendingResponse<QuennoriaToken> WhoAmI();
    PendingResponse<ResponseViewModel> Logout();
    PendingResponse<ResponseViewModel> DebugRemoveSelf();
    Task<> DebugThrowException(std::string clientMessage) override;

    // Where push messages reach the player
    PendingResponse<ResponseViewModel> SetFCMToken(std::string token) override;
    PendingResponse<ResponseViewModel> SetNotificationToken(NotificationTokenBindingModel model) override;
    PendingResponse<SteamNotificationsModels::RequestSteamNotificationsResponse> RequestSteamNotifications(std::string steamId);

    // Users and friends
    PendingResponse<ResponseViewModel> UpdateAvatar(AvatarBindingModel model) override;
    PendingResponse<ResponseViewModel> UpdateAllowsFriendRequestsHttp(AllowsFriendRequestsBindingModel model);
    PendingResponse<QuennoriaFriendViewModel> SearchUserUsingFriendCode(SearchUsersBindingModel model) override;
    PendingResponseList<QuennoriaFriendViewModel> SearchUsers(SearchUsersBindingModel model) override;
    PendingResponseList<QuennoriaUserViewModel> GetUserViewModelsByIds(std::vector<Guid> userIds) override;
    PendingResponseList<QuennoriaFriendViewModel> GetFriends() override;
    PendingResponse<PlayersStatusesResponse> GetFriendsStatuses() override;
    PendingResponse<PlayersStatusesResponse>
    SubscribeToGameParticipantsStatuses(SubscribeToGameParticipantsStatusesBindingModel model) override;
    PendingResponse<ResponseViewModel> SendFriendRequest(FriendRequestBindingModel model) override;
    PendingResponse<ResponseViewModel> AcceptFriendRequest(FriendRequestBindingModel model) override;
    PendingResponse<ResponseViewModel> RemoveFriend(FriendRequestBindingModel model) override;

    // Making, fetching and joining matches
    PendingResponse<GameViewModel> CreateGame(CreateGameBindingModel model) override;
    PendingResponse<GameViewModel> CreateGameHttp(CreateGameBindingModel model);
    PendingResponse<MatchmakingSubmissionViewModel> SubmitMatchmakingRequest(SubmitMatchmakingBindingModel model) override;
    PendingResponse<GameViewModel> GetGameViewModelByIdAsync(Guid gameId) override;
    PendingResponse<GameViewModel> GetGameViewModelByIdHttp(GetGameViewModelBindingModel model);
    PendingResponse<GameSummaryViewModel> GetGameSummaryViewModelByIdAsync(Guid gameId) override;
    PendingResponse<GameSummaryViewModel> GetGameSummaryViewModelByIdHttp(GetGameViewModelBindingModel model);
    PendingResponse<ResponseViewModel> TrackFinishedGame(FinishedGameBindingModel model) override;
    PendingResponse<GameViewModel> JoinGame(Guid gameId) override;
    PendingResponse<GameViewModel> JoinGameHttp(JoinGameBindingModel model);

    // Lists of matches
    PendingResponseList<GameViewModel> GetGamesByOwner() override;
    PendingResponseList<GameViewModel> GetGamesByParticipation() override;
    PendingResponseList<GameSummaryViewModel> GetGameSummariesByOwner() override;
    PendingResponseList<GameSummaryViewModel> GetGameSummariesByParticipation() override;
    PendingResponse<GameListingViewModel> GetGameListings() override;
    PendingResponse<GameListingViewModel> GetGameListingsV2() override;
    PendingResponse<GameListingViewModel> GetGameListingsV3() override;
    PendingResponse<MatchmakingGameSummaryViewModel> GetMatchmakingGameById(int64_t gameId) override;

    // Watching and keeping matches
    PendingResponse<GameViewModel> GetGameSpectateViewModelByIdAsync(Guid gameId) override;
    PendingResponse<GameViewModel> SpectateGame(Guid gameId) override;
    PendingResponse<GameViewModel> SpectateGameHttp(SpectateGameBindingModel model);
    PendingResponse<ResponseViewModel> SaveGame(SaveGameBindingModel model) override;
    PendingResponseList<GameSummaryViewModel> GetSavedGames() override;
    PendingResponseList<GameSummaryViewModel> GetRecentGames(RecentGamesBindingModel model) override;

    // Commands and turns
    PendingResponse<ResponseViewModel> SendCommand(SendCommandBindingModel model) override;
    PendingResponse<ResponseViewModel> PickTribe(PickTribeBindingModel model) override;
    PendingResponse<ResponseViewModel> StartGame(StartGameBindingModel model) override;
    PendingResponse<ResponseViewModel> RespondToInvitation(RespondToInvitationBindingModel model) override;
    PendingResponse<ResponseViewModel> SkipTurn(SkipTurnBindingModel model) override;
    PendingResponse<ResponseViewModel> Resign(ResignBindingModel model) override;
    PendingResponse<ResponseViewModel> Kick(KickBindingModel model) override;
    PendingResponse<ResponseViewModel> RemindPlayer(RemindPlayerBindingModel model) override;
    PendingResponse<ResponseViewModel> SetParticipationDone(SetParticipationDoneBindingModel model) override;
    PendingResponse<ResponseViewModel> SetParticipationFailedParse(SetParticipationHasFailedParseBindingModel model) override;
    PendingResponse<ResponseViewModel> LeaveMatchmakingGame(int64_t matchmakingGameId) override;
    PendingResponse<ResponseViewModel> LeaveAllMatchmakingGames() override;

    // Subscriptions, which last as long as one connection
    PendingResponse<ResponseViewModel> SubscribeToGame(SubscribeToGameBindingModel model) override;
    PendingResponse<ResponseViewModel> SubscribeToGameSummaries(SubscribeToGameSummariesBindingModel model) override;
    PendingResponse<ResponseViewModel> SubscribeToParticipatingGameSummaries() override;
    PendingResponse<ResponseViewModel> UnsubscribeToGame(UnsubscribeToGameBindingModel model) override;
    PendingResponse<ResponseViewModel> UnsubscribeToParticipatingGameSummaries() override;

    // Lobbies
    PendingResponse<LobbyGameViewModel> CreateLobby(CreateLobbyBindingModel model) override;
    PendingResponse<BoolResponseViewModel> DeleteLobby(DeleteLobbyBindingModel model) override;
    PendingResponse<BoolResponseViewModel> ModifyPlayersInLobby(ModifyPlayersInLobbyBindingModel model) override;
    PendingResponse<BoolResponseViewModel> SubscribeToLobby(SubscribeToLobbyBindingModel model) override;
    PendingResponse<LobbyGameViewModel> GetLobby(GetLobbyBindingModel model) override;
    PendingResponse<LobbyGameViewModel> RespondToLobbyInvitation(::RespondToLobbyInvitation model) override;
    PendingResponse<LobbyGameViewModel> ActivateLobbyLinkInvitations(ActivateLobbyLinkInvitationsBindingModel model) override;
    PendingResponse<BoolResponseViewModel> ChangeTribeInLobby(ChangeTribeInLobbyModel model) override;
    PendingResponse<GetLobbyInvitationsViewModel> GetLobbiesInvitations() override;
    PendingResponse<BoolResponseViewModel> UpdateLobbySettings(UpdateLobbySettingsBindingModel model) override;
    PendingResponse<LobbyGameViewModel> StartLobbyGame(StartLobbyBindingModel model) override;
    PendingResponse<BoolResponseViewModel> LeaveLobby(Guid lobbyId) override;

    // Scores and ratings
    PendingResponse<ResponseViewModel> UploadHighscores(UploadHighscoresBindingModel model) override;
    PendingResponse<ResponseViewModel> UploadHighscoresHttp(UploadHighscoresBindingModel model);
    PendingResponseList<HighscoreViewModel> GetHighscores(TribeHighscoresBindingModel model) override;
    PendingResponseList<HighscoreViewModel> GetHighscoresHttp(TribeHighscoresBindingModel model);
    PendingResponse<ResponseViewModel> UploadTribeRating(UploadTribeRatingBindingModel model) override;
    PendingResponse<ResponseViewModel> UploadTribeRatingHttp(UploadTribeRatingBindingModel model);
    PendingResponse<TribeRatingsViewModel> GetTribeRatings() override;
    PendingResponse<TribeRatingsViewModel> GetTribeRatingsHttp();
    PendingResponse<ResponseViewModel> ClearTribeRatings() override;
    PendingResponse<ResponseViewModel> ClearTribeRatingsHttp();
    PendingResponse<ResponseViewModel> UploadNumSingleplayerGames(UploadNumSingleplayerGamesBindingModel model) override;
    PendingResponse<ResponseViewModel> UploadNumSingleplayerGamesHttp(UploadNumSingleplayerGamesBindingModel model);

    // The weekly challenge
    PendingResponse<WeeklyChallengeStartViewModel> StartWeeklyChallengeHttp(WeeklyChallengeBindingModel model);
    PendingResponse<WeeklyChallengeViewModel> GetWeeklyChallengeDataHttp(WeeklyChallengeBindingModel model);
    PendingResponse<WeeklyChallengeViewModel> UploadWeeklyChallengeHighscoresHttp(UploadWeeklyChallengeGameBindingModel model);

    // The start screen
    PendingResponse<StartViewModel> GetStartViewModel(StartBindingModel model);
    PendingResponse<NewsObject> GetNews(std::optional<DateTime> startDate);
    PendingResponse<VersioningViewModel> GetVersioning(VersioningBindingModel model);

    // The link to an esports account
    PendingResponse<CmLinkAccountResponse> LinkAccountAsync(std::string ott);
    PendingResponse<CmStartOAuthFlowResponse> StartOauthFlow(CmStartOAuthFlowBindingModel model);
    PendingResponse<ChallengermodeConnectionStatus> ConnectChallengermode(CmConnectChallengermodeBindingModel model);
    PendingResponse<ChallengermodeConnectionStatus> GetChallengermodeConnectionStatus() override;

    // Tournaments and their queues
    PendingResponse<TournamentListViewModel> GetTournamentList(GetTournamentListBindingModel model) override;
    PendingResponse<TournamentViewModel> GetTournament(Guid id) override;
    PendingResponse<ResponseViewModel> SubscribeToTournaments(SubscribeToTournamentsBindingModel model) override;
    PendingResponse<ResponseViewModel> UnSubscribeToTournaments(UnsubscribeToTournamentsBindingModel model) override;
    PendingResponse<ResponseViewModel> SignupToTournament(SignupTournamentBindingModel model);
    PendingResponse<ResponseViewModel> ConfirmTournament(ConfirmTournamentBindingModel model);
    PendingResponse<ResponseViewModel> LeaveTournament(LeaveTournamentBindingModel model);
    PendingResponseList<TournamentMatchmakingQueueViewModel> ListMatchmakingQueues();
    PendingResponse<ResponseViewModel> JoinTournamentMatchmaking(JoinTournamentMatchmakingBindingModel model);
    PendingResponse<ResponseViewModel> LeaveTournamentMatchmaking(LeaveTournamentMatchmakingBindingModel model);
    PendingResponse<ResponseViewModel> RespondTournamentMatchmakingOffer(RespondTournamentMatchmakingBindingModel model);
    PendingResponse<TournamentMatchmakingQueueViewModel> GetTournamentMatchmakingInfo() override;

    // Ladders
    PendingResponse<RecurringLadderViewModel> GetRecurringLadder() override;
    PendingResponse<LadderViewModel> GetLadderDetails(Guid ladderId) override;
    PendingResponse<LadderPlacementsViewModel> GetLadderPlacements(Guid ladderId) override;
    PendingResponse<LadderMatchesViewModel> GetLadderMatches(GetLadderMatchesBindingModel model) override;
    PendingResponse<ResponseViewModel> JoinLadder(JoinLadderBindingModel model);

private:
    static Task<> Completed() { co_return; }
    template<class... A> void LogDebug(std::string_view format, const A&... a) { Log(Format(format, a...), LogLevel::Debug); }
    std::string BackendUriText() const { return BackendUri ? BackendUri->ToString() : ""; }

    /// Throw when there is none.
    ::HubConnection& Hub() const;
    BaseClient& Http() const;
    std::shared_ptr<::HubConnection> BuildHubConnection();
    Task<> OpenHubConnection();

    // In operations/Calls.h.
    template<class A, class R, class... Given> Task<R> Call(const HubOperation<A, R>& operation, const Given&... argument);
    template<class A, class R, class... Given> Task<R> Call(const HttpOperation<A, R>& operation, const Given&... body);
    template<class A, class R, class... Given> Task<R> CallSignedIn(HttpOperation<A, R> operation, Given... body);
    template<class A, class R> Task<R> Request(const HttpOperation<A, R>& operation, Payload body, std::optional<TimeSpan> limit);

    PendingResponse<QuennoriaToken> SignIn(PendingResponse<QuennoriaToken> request);
    PendingResponse<ResponseViewModel> LogoutWithin(std::optional<TimeSpan> limit);
    PendingResponse<GameViewModel> LogGameOf(PendingResponse<GameViewModel> request, std::string_view format);

    std::vector<Promise<>> connects; // all that wait for the newest connection
};
