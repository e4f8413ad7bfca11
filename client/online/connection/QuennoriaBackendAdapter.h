#pragma once

#include "backend/client/BackendAdapter.h"
#include "base/Event.h"

/// The game's one connection to its backend. It signs the player in, says on BackendEvents how the line stands, and hands what the
/// server tells unasked to the open match and to the lists.
///
///     co_await GameManager::GetLoginManager().LoginAsync(false, true);
///     const auto lobby = co_await QuennoriaBackendAdapter::Instance().GetLobby({id});
///
/// Without a server it has no address, and every operation fails with ConnectionError. Signing in stands in SigningIn.cpp, the way
/// back after a break in Reconnecting.cpp, and what the server tells unasked in client/online/notices/Pushes.cpp.
class QuennoriaBackendAdapter : public BackendAdapter {
public:
    static constexpr std::string_view LOG_PREFIX = "[QuennoriaBackendAdapter]";
    static constexpr std::string_view BUNDLE_ID = "com.ostrevel.quennoria", BUNDLE_ID_ALPHA = "com.ostrevel.quennoria.alpha";

    ~QuennoriaBackendAdapter() override;

    /// Made when it is first asked for.
    static QuennoriaBackendAdapter& Instance();
    /// The run is over: the line is dropped without a word, and nobody is signed in.
    static void Forget();
    /// What requests call this device.
    static Platform GetCurrentPlatform();

    bool IsUserTriggeredLogin = false;  // the player has asked for the sign-in that begins, so the platform may ask back
    bool IsUserTriggeredLogout = false; // it is we who close the line

    /// Why a sign-in has failed: whether it was silent, the code and the message. Neither holds a credential.
    Event<bool, ErrorCode, const std::string&> OnLoginError;
    /// The same for the player, once the latest sign-in has failed. Empty where there is nothing better to say than that the server
    /// cannot be reached.
    std::string WhyLoginFailed() const;

    /// The platform has once said who the player is.
    static bool HasSocialLoginCached();
    static void SetHasSocialLoginCached(bool has);

    // Only on the console; elsewhere they throw.
    static bool HasNintendoSwitchOnlineCached();
    static void SetHasNintendoSwitchOnlineCached(bool has);
    Task<bool> EnsureNintendoSwitchOnlineSubscription();
    Task<bool> ShowNintendoSwitchOnlineUpsell();

    // ---- Signing in and out. Screens ask the LoginManager.

    /// While another one is under way it only waits for that one's token.
    Task<> Login(bool connect, bool silent) override;
    void LoginFireAndForget(bool connect, bool silent);
    /// As the platform knows the player now, under the name that is stored now. The line stays as it is.
    Task<> LoginAgain();
    /// Hides the library's, so that the close is known to be ours.
    Task<> CloseConnection();
    /// Once a frame: renews a token that has run out, and looks for the way back after the line has fallen.
    void Update();

    /// What every sign-in says of this program.
    static void DescribeClient(LoginBaseBindingModel& request);

    Task<> CacheUserProfileData(QuennoriaUserViewModel user) override;
    Task<> StoreJwtToken(std::string token) override;
    Task<std::optional<std::string>> LoadJwtToken() override;

    void SetParticipationFailedParseFireAndForget(SetParticipationHasFailedParseBindingModel model);

    // ---- What the hub and the server tell

    Task<> OnReconnecting(std::exception_ptr cause) override;
    Task<> OnReconnected(std::string connectionId) override;
    Task<> OnClosed(std::exception_ptr cause) override;

    Task<> OnNotify(std::string message) override;
    Task<> OnCommand(CommandArrayViewModel commands) override;
    Task<> OnGameStateUpdated(GameStateViewModel state, StateUpdateReason reason) override;
    Task<> OnGameSummaryUpdated(GameSummaryViewModel summary, StateUpdateReason reason) override;
    Task<> OnGameDeleted(Guid gameId, GameDeleteReason reason) override;
    Task<> OnMatchmakingGameUpdated(int64_t matchmakingGameId, MatchmakingUpdateReason reason) override;
    Task<> OnPlayerResigned(PlayerResignedViewModel resignation) override;
    Task<> OnPlayerSkipped(PlayerSkippedViewModel skip) override;
    Task<> OnInvitation(Guid gameId) override;
    Task<> OnLobbyInvitation(LobbyGameViewModel lobby) override;
    Task<> OnGameReadyToStart(Guid gameId) override;
    Task<> OnFriendsUpdated(std::vector<QuennoriaFriendViewModel> friends) override;
    Task<> OnPlayerStatusUpdated(Guid playerId, PlayerStatus status) override;
    Task<> OnLobbyUpdated(LobbyGameViewModel lobby) override;
    Task<> OnUserUpdated(QuennoriaUserViewModel user) override;
    Task<> OnFriendRequestReceived(Guid userId) override;
    Task<> OnFriendRequestAccepted(Guid userId) override;
    Task<> OnActionableGamesUpdated(int32_t count) override;
    Task<> OnTournamentUpdated(TournamentViewModel tournament, TournamentUpdateReason reason) override;
    Task<> OnTournamentPersonalUpdated(TournamentPersonalUpdatedViewModel update) override;
    Task<> OnTournamentMatchmakingUpdated(TournamentMatchmakingQueueViewModel queue,
                                          TournamentMatchmakingUpdateReason reason) override;

private:
    /// What one sign-in carries from step to step.
    struct Attempt {
        bool silent = false;
        bool showErrorOnFailure = true;
    };
    struct LoginError {
        ErrorCode code;
        std::string message;
    };

    QuennoriaBackendAdapter();

    static std::string ApplicationIdentifier();
    static bool MayReachServer();
    void SetStatus(::ConnectionStatus status, bool showErrorOnFailure);
    std::string TokenName() const;

    Task<std::optional<::ConnectionStatus>> SignInAndConnect(bool connect, Attempt& attempt);
    Task<> FetchToken(Attempt& attempt);
    Task<> OpenLine(Attempt& attempt);
    Task<> EnsureAvatar();
    void ReportFailure(std::string_view step, const std::exception& error, Attempt& attempt);
    void SendLoginErrorEvent(bool silent, ErrorCode code, const std::string& message);
    static void LoginSocialOnly();

    // What each platform does (PlatformLogins.cpp)
    PendingResponse<QuennoriaToken> LoginPlatform();
    PendingResponse<QuennoriaToken> LoginPlatformSteam();
    PendingResponse<QuennoriaToken> LoginPlatformAndroid();
    PendingResponse<QuennoriaToken> LoginPlatformFake();
    static void LoginSocial();

    static bool IsTokenRefused(const std::exception_ptr& cause);
    void RenewToken();
    void FindWayBack();

    std::optional<LoginError> latestLoginError;
    bool isLoggingIn = false;
    bool isTokenOnItsWay = false; // the first part of a sign-in
    bool isLoggingInAgain = false;
    bool isClosedByUs = false; // until the next sign-in
    bool isOwnIdea = false;    // nobody waits for the sign-in that begins, so no banner speaks of it until it has worked
    double nextRenewal = 0;    // by the Clock's seconds
    std::optional<double> nextWayBack;
    size_t waysBackTried = 0;
};
