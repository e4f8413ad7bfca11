// From the player's consent to an open line. What each platform does for its token stands in PlatformLogins.cpp.

#include "backend/client/line/LineError.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/connection/QuennoriaBackendException.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/AccountSecret.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/platform/messaging/IMessagingManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/AvatarExtensions.h"
#include "stage/core/Waits.h"
#include "stage/system/Chance.h"

// Consent can change during any wait, so the login steps ask this again after a wait instead of
// keeping an earlier answer.
bool QuennoriaBackendAdapter::MayReachServer()
{
    return SettingsUtils::HasServerConsent.Get() && SystemManager::IsServerAccessSupported();
}

void QuennoriaBackendAdapter::LoginFireAndForget(bool connect, bool silent) { Login(connect, silent); }

Task<> QuennoriaBackendAdapter::Login(bool connect, bool silent)
{
    using Status = ::ConnectionStatus;
    ::Log::Info("{0} Logging in", LOG_PREFIX);
    // One login runs at a time. A second caller reports the clash, waits until the running login
    // has finished with its token, and returns without a status of its own.
    if (std::exchange(isLoggingIn, true)) {
        SendLoginErrorEvent(silent, ErrorCode::LoginFailedAlreadyLoggingIn, "Already logging in");
        ::Log::Info("{0} Already loggin in", LOG_PREFIX);
        while (isTokenOnItsWay) co_await NextFrame(); // not for its end: opening the line may ask for a token, too
        co_return;
    }
    // Built before the first wait, because FindWayBack takes isOwnIdea back as soon as its call
    // returns.
    Attempt attempt{silent, !isOwnIdea};
    isTokenOnItsWay = true;
    latestLoginError.reset();
    Token busy([this] { isLoggingIn = isTokenOnItsWay = false; });
    co_await NextFrame();

    // Has to be read before SetStatus overwrites it. A first login goes from None through
    // Connecting to Connected; a later one goes through Reconnecting to Reconnected.
    const bool isFirst = ConnectionStatus == Status::None;
    // Stays ConnectionFailed if SignInAndConnect throws, so even then a final status is set before
    // the exception goes on to the caller.
    std::optional<Status> outcome = Status::ConnectionFailed;
    std::exception_ptr unexpected;
    try {
        SetStatus(isFirst ? Status::Connecting : Status::Reconnecting, attempt.showErrorOnFailure);
        outcome = co_await SignInAndConnect(connect, attempt);
    } catch (...) {
        unexpected = std::current_exception();
    }
    busy.End(); // who hears of the outcome may want to try again
    // Without an outcome the status is left alone, since setting one here would overwrite what the
    // hub's own handlers have reported.
    if (outcome) SetStatus(outcome == Status::Connected && !isFirst ? Status::Reconnected : *outcome, attempt.showErrorOnFailure);
    if (unexpected) std::rethrow_exception(unexpected);
}

/// Gives the status that comes of it; none when the line has fallen again, and the hub has said so.
Task<std::optional<ConnectionStatus>> QuennoriaBackendAdapter::SignInAndConnect(bool connect, Attempt& attempt)
{
    using Status = ::ConnectionStatus;
    if (MayReachServer()) {
        // A login wants the line again, so FindWayBack may resume its attempts if this one fails.
        isClosedByUs = false;
        // FetchToken reports its failures itself and throws no std::exception; whether it worked
        // is seen from IsAuthenticated further down.
        if (!IsAuthenticated()) co_await FetchToken(attempt);
        if (!MayReachServer()) CloseConnection(); // the consent was withdrawn while the token was on its way
    }
    // Lets go the callers that wait in Login. It must come before OpenLine, which may need one of
    // them to move on.
    isTokenOnItsWay = false;
    // Reached both when the server was barred from the start and when consent went during the
    // token's fetch. Only the social login is tried then, and the error names which of the two
    // conditions is missing.
    if (!MayReachServer()) {
        LoginSocialOnly();
        if (SettingsUtils::HasServerConsent.Get())
            SendLoginErrorEvent(attempt.silent, ErrorCode::LoginFailedServerAccessNotSupported, "Server access not supported");
        else
            SendLoginErrorEvent(attempt.silent, ErrorCode::LoginFailedUserHasNotGivenServerConsent,
                                "User has not given server consent");
        co_return HasSocialLoginCached() ? Status::Disconnected : Status::ConnectionFailed;
    }
    // No event is sent here, because a failed fetch has already sent its own.
    if (!IsAuthenticated() || !HasSocialLoginCached()) co_return Status::ConnectionFailed;

    if (SystemManager::IsSteam()) GameManager::RefreshSteamNotificationStatus();
    if (connect && !IsConnected() && GameManager::IsMultiplayerEnabled()) co_await OpenLine(attempt);
    // Also the result when connect is false and no line was open before: a token alone does not
    // count as connected.
    if (!IsConnected()) co_return Status::ConnectionFailed;

    if (GameManager::AreNotificationsEnabled()) GameManager::GetMessagingManager().Init();
    if (ClientUserData && ClientUserData->User)
        AnalyticsManager::SetCrashMetaData("user_id", ClientUserData->User->QuennoriaId.ToString());
    co_await EnsureAvatar();
    co_await AccountManager::RefreshFriendsStatuses();
    if (SystemManager::IsFirebaseAnalyticsSupported()) GameManager::GetAnalyticsManager().SetFirebaseUserProperties();
    // The line may have dropped during the waits above, so it is asked once more before success is
    // claimed.
    co_return IsConnected() ? std::optional(Status::Connected) : std::nullopt;
}

/// What the player can mend has a code of its own.
static ErrorCode CodeOf(std::string_view why, ErrorCode otherwise)
{
    // Compares the whole text, so an error has to carry exactly the LineError constant; with
    // anything added around it, the caller's own code is used.
    return why == LineError::UNTRUSTED   ? ErrorCode::LoginFailedServerNotTrusted
           : why == LineError::NEEDS_TLS ? ErrorCode::LoginFailedAddressNeedsHttps
                                         : otherwise;
}

Task<> QuennoriaBackendAdapter::FetchToken(Attempt& attempt)
{
    ::Log::Info("{0} LoginPlatform", LOG_PREFIX);
    try {
        const ServerResponse<QuennoriaToken> response = co_await LoginPlatform();
        // Success without data is turned into an exception, so that it takes the same way as a
        // thrown failure and gets the code LoginFailedException.
        if (response.Success && !response.Data) throw std::runtime_error("Token not received");
        if (response.Success) co_return;
        // The text of the cause can name a more exact code; otherwise the code of the response
        // stands.
        const ErrorCode code = CodeOf(response.Cause ? TextOf(response.Cause) : "", response.ErrorCode);
        const std::string message = response.ErrorMessage.value_or("");
        SendLoginErrorEvent(attempt.silent, code, message);
        ::Log::Warning("{0} Platform login failed: {1} : {2}", LOG_PREFIX, code, message);
    } catch (const std::exception& error) {
        ReportFailure("Platform login", error, attempt);
    }
}

Task<> QuennoriaBackendAdapter::OpenLine(Attempt& attempt)
{
    try {
        co_await Connect();
        // Left set, it would make OnClosed take the next lost line for a logout and hide its
        // error.
        IsUserTriggeredLogout = false; // a close that found no hub has left it
        ::Log::Info("{0} Connected to backend", LOG_PREFIX);
    } catch (const std::exception& error) {
        // A refused token would be refused again. Dropping it lets the next login fetch another,
        // as SignInAndConnect does when not authenticated.
        if (IsTokenRefused(std::current_exception())) InvalidateToken();
        ReportFailure("Server connection", error, attempt);
    }
}

/// A new account gets the face that was shown here before, or one by chance, and an old face is stored anew.
Task<> QuennoriaBackendAdapter::EnsureAvatar()
{
    if (!ClientUserData || !ClientUserData->User) co_return;
    // A copy, so the cached profile stays as it is until the finished face is stored below.
    QuennoriaUserViewModel user = *ClientUserData->User;
    // Noted before LastFace may fill the field, so a borrowed face is not mistaken for one the
    // server already has.
    const bool hasOwn = user.AvatarStateData.has_value();
    if (!hasOwn && SystemManager::IsSteam()) user.AvatarStateData = AccountManager::LastFace();
    int32_t version = 0;
    std::optional<AvatarState> avatar;
    if (user.AvatarStateData) avatar = SerializationHelpers::FromByteArray<AvatarState>(*user.AvatarStateData, &version);
    // Nothing is sent only if the face can be read, is the account's own and has a current
    // version. An own face of an older version is kept but written anew at AVATAR_VERSION.
    if (avatar && hasOwn && version >= VersionManager::AVATAR_VERSION) co_return;

    ::Log::Info("{0} Avatar state {1}, version {2}, missing or not up to date", LOG_PREFIX, avatar ? "found" : "", version);
    // Also the way for data that could not be read: the player gets a random face instead of none.
    if (!avatar)
        avatar =
            AvatarExtensions::CreateRandomState(VersionManager::GAME_VERSION, Chance::Below(std::numeric_limits<int32_t>::max()));
    user.AvatarStateData = SerializationHelpers::ToByteArray(*avatar, VersionManager::AVATAR_VERSION);
    // Takes its bytes before user is moved into the cache.
    const AvatarBindingModel request{user.AvatarStateData};
    AccountManager::CacheUserProfileData(std::move(user));
    co_await UpdateAvatar(request);
}

void QuennoriaBackendAdapter::LoginSocialOnly()
{
    ::Log::Info("{0} LoginSocial", LOG_PREFIX);
    try {
        // A failure is only logged; the caller then judges by HasSocialLoginCached.
        LoginSocial();
    } catch (const std::exception& error) {
        ::Log::Warning("{0} Social login failed: {1}", LOG_PREFIX, error);
    }
}

// Fetches a token although there is a valid one, and leaves the line and its status alone. Callers
// that come during a login or another such fetch queue up, so the requests do not overlap.
Task<> QuennoriaBackendAdapter::LoginAgain()
{
    while (isLoggingIn || isLoggingInAgain) co_await NextFrame(); // the newest name is the last to arrive
    // Asked after the wait, as the login waited for may have failed or consent may be gone.
    if (!IsAuthenticated() || !MayReachServer()) co_return;
    isLoggingInAgain = true;
    const Token busy([this] { isLoggingInAgain = false; });
    Attempt attempt{.silent = true};
    co_await FetchToken(attempt);
    if (!MayReachServer()) CloseConnection();
}

// ---- Failures

void QuennoriaBackendAdapter::ReportFailure(std::string_view step, const std::exception& error, Attempt& attempt)
{
    SendLoginErrorEvent(attempt.silent, CodeOf(error.what(), ErrorCode::LoginFailedException), error.what());
    const auto* const known = dynamic_cast<const QuennoriaBackendException*>(&error);
    if (!known) return ::Log::Warning("{0} {1} failed: {2}", LOG_PREFIX, step, error);
    // Can only turn the showing off, never on: an attempt by FindWayBack starts with false and
    // stays so, even if the exception would show its error.
    attempt.showErrorOnFailure &= known->ShowUserFacingError;
    ::Log::Warning("{0} {1} failed (show user facing {2}): {3}", LOG_PREFIX, step, known->ShowUserFacingError, error);
}

void QuennoriaBackendAdapter::SendLoginErrorEvent(bool silent, ErrorCode code, const std::string& message)
{
    GameManager::GetAnalyticsManager().SendEvent("login_error", {{"error_code", code}, {"message", message}, {"silent", silent}});
    // The clash of two logins is not kept, as it would hide the real error of the one still
    // running. Stored before the event, so a listener can already ask WhyLoginFailed.
    if (code != ErrorCode::LoginFailedAlreadyLoggingIn) latestLoginError = {code, message};
    OnLoginError.Raise(silent, code, message);
}

// Empty when there is no error or none the player should read.
std::string QuennoriaBackendAdapter::WhyLoginFailed() const
{
    using enum ErrorCode;
    if (!latestLoginError) return {};
    const auto& [code, message] = *latestLoginError;
    // Relies on the order of the enum: codes below SubmitFailedBusy are left out, and so are the
    // three named here. A new code's place decides whether it is shown.
    const bool isKnown = code >= SubmitFailedBusy && code != LoginFailedException &&
                         code != LoginFailedUserHasNotGivenServerConsent && code != LoginFailedServerAccessNotSupported;
    if (!isKnown) return {};
    // From this code on the code alone gives the text; below it the message goes into the text as
    // well.
    const bool isFoundHere = code >= LoginFailedAlreadyLoggingIn;
    const std::string why = isFoundHere ? Localization::GetErrorMessage(code) : Localization::GetRefusal(code, message);
    // For this one error the path of the secret's file follows on a second line.
    if (code != LoginFailedSteamTicketNotFound) return why;
    return Format("{0}\n{1}", why, RichTextExtension::Plain(AccountSecret::FileOf(BackendUri.value()).string()));
}
