// How each edition comes by its token.

#include "base/Log.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SystemManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/AccountSecret.h"
#include "client/online/signin/PlatformServices.h"
#include "client/online/signin/TeslaArcadePlatform.h"
#include "logic/model/bytes/VersionManager.h"

// A failure on this side takes the form of a server's answer without a token, so callers need only
// one way of handling both.
static ServerResponse<QuennoriaToken> FailedLogin(ErrorCode code, std::string message) { return {code, message, std::nullopt}; }

void QuennoriaBackendAdapter::DescribeClient(LoginBaseBindingModel& request)
{
    request.GameVersion = VersionManager::GAME_VERSION;
    request.BundleId = ApplicationIdentifier();
    request.SemanticVersion = VersionManager::SemanticVersion().ToString();
}

// The order matters: a configured fake player goes before any platform, and whatever is neither
// Tesla nor Android signs in the way Steam does.
PendingResponse<QuennoriaToken> QuennoriaBackendAdapter::LoginPlatform()
{
    if (!Config::fakePlayerId.Value().empty()) return LoginPlatformFake();
    if (SystemManager::IsTesla()) return TeslaArcadePlatform::LoginAsync();
    return SystemManager::IsAndroid() ? LoginPlatformAndroid() : LoginPlatformSteam();
}

/// Without the server. A computer has nobody to ask, and makes no secret before the player has agreed.
void QuennoriaBackendAdapter::LoginSocial()
{
    // On Steam without a fake player nothing happens here; LoginPlatformSteam sets the flag once
    // it has the secret.
    if (!Config::fakePlayerId.Value().empty())
        SetHasSocialLoginCached(true);
    else if (!SystemManager::IsSteam())
        throw std::logic_error("Not implemented");
}

PendingResponse<QuennoriaToken> QuennoriaBackendAdapter::LoginPlatformFake()
{
    // The fake id is set whenever LoginPlatform leads here, so this only marks the social login as
    // present.
    LoginSocial();
    LoginFakeBindingModel request;
    DescribeClient(request);
    request.UserName = Config::fakePlayerId.Value();
    return LoginFake(std::move(request));
}

/// The ticket is our own: the secret, then the name, perhaps behind a line break.
PendingResponse<QuennoriaToken> QuennoriaBackendAdapter::LoginPlatformSteam()
{
    std::vector<uint8_t> ticket;
    try {
        // Getting the secret can throw. That becomes a failed login with its own code, and the
        // server is not asked.
        ticket = AccountSecret::For(BackendUri.value());
    } catch (const std::exception& error) {
        co_return FailedLogin(ErrorCode::LoginFailedSteamTicketNotFound, error.what());
    }
    // Kept for the whole sign-in: the name reported as arrived must be the one that was in the
    // ticket, even if another has been stored during the wait.
    const AccountManager::NameOfTicket name = AccountManager::GetNameOfTicket();
    ticket.insert(ticket.end(), name.text.begin(), name.text.end());
    // Set before the server answers, so a refusal there does not take it back.
    SetHasSocialLoginCached(true);

    SteamLoginBindingModel request;
    DescribeClient(request);
    request.SteamAuthTicket.emplace().Data = std::move(ticket);
    ServerResponse<QuennoriaToken> response = co_await LoginSteam(request);
    if (response.Success) AccountManager::OnNameArrived(name);
    co_return response;
}

PendingResponse<QuennoriaToken> QuennoriaBackendAdapter::LoginPlatformAndroid()
{
    using SignInStatus = IPlayGames::SignInStatus;
    IPlayGames& shop = PlatformServices::PlayGames();
    // Reads the flag and clears it in one step, so that the player's wish counts for this sign-in
    // alone and a later silent one does not inherit it.
    const SignInStatus status = co_await shop.Authenticate(std::exchange(IsUserTriggeredLogin, false));
    ::Log::Info("{0} PlayGamePlatform login status: {1}", LOG_PREFIX, status);
    // Follows the platform's latest answer: a cancelled or failed sign-in clears a flag that an
    // earlier one had set.
    SetHasSocialLoginCached(status == SignInStatus::Success);
    // Cancelling has a code of its own, which sets a player's choice apart from a platform that
    // did not authenticate him.
    if (status == SignInStatus::Canceled)
        co_return FailedLogin(ErrorCode::LoginFailedAndroidUserCanceled, "Android sign in canceled");
    if (status != SignInStatus::Success)
        co_return FailedLogin(ErrorCode::LoginFailedAndroidNotAuthenticated, "Android sign in not authenticated");

    LoginGooglePlayBindingModel request;
    DescribeClient(request);
    request.AuthCode = co_await shop.RequestServerSideAccess();
    // The platform can have signed the player in and still give no code. The request would be of
    // no use then, so it ends here.
    if (request.AuthCode->empty())
        co_return FailedLogin(ErrorCode::LoginFailedAndroidEmptyAuthCode, "Android sign in failed, the authcode is empty");
    co_return co_await LoginGooglePlay(request);
}
