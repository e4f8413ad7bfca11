/*
 * Signs the user in through one of several platforms and out again. The platform logins differ
 * only in their operation and log line; their pending answer goes through SignIn, which lets
 * HandleLoginResponse work on it before the caller sees it. Signing out drops the local user data,
 * tells the server, and then clears the authorization that was in use when the request was made.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<QuennoriaToken> BackendAdapter::LoginSteam(SteamLoginBindingModel model)
{
    // A missing ticket is logged as handle 0.
    LogDebug("Login::Steam (handle={0})", model.SteamAuthTicket ? model.SteamAuthTicket->Handle : 0);
    return SignIn(Call(Operations::LoginSteam, model));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginGooglePlay(LoginGooglePlayBindingModel model)
{
    LogDebug("Login::GooglePlay{0}", BackendUriText());
    return SignIn(Call(Operations::LoginGooglePlay, model));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginNintendoServiceAccount(LoginNintendoServiceAccountBindingModel model)
{
    LogDebug("Login::NintendoServiceAccount");
    return SignIn(Call(Operations::LoginNintendoServiceAccount, model));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginTesla(LoginTeslaBindingModel model)
{
    LogDebug("Login::Tesla");
    return SignIn(Call(Operations::LoginTesla, model));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginIos(LoginGameCenterBindingModel model)
{
    LogDebug("Login::Ios, Id: {0}, userName: {1}", model.GameCenterId.value_or(""), model.Username.value_or(""));
    return SignIn(Call(Operations::LoginIos, model));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginIosV2(LoginGameCenterV2BindingModel model)
{
    // Has the same log prefix as LoginIos but shows the legacy id.
    LogDebug("Login::Ios, Id: {0}, userName: {1}", model.LegacyGameCenterId.value_or(""), model.Username.value_or(""));
    return SignIn(Call(Operations::LoginIosV2, model));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginFake(LoginFakeBindingModel model)
{
    LogDebug("Login::Fake ({0})", model.UserName.value_or(""));
    return SignIn(Call(Operations::LoginFake, model));
}

// Answers with a token as the logins do, but skips SignIn, so HandleLoginResponse does not run for
// it here.
PendingResponse<QuennoriaToken> BackendAdapter::WhoAmI()
{
    LogDebug("whoami");
    return Call(Operations::WhoAmI);
}

// Passes no time limit of its own; LogoutWithin is there for callers that need one.
PendingResponse<ResponseViewModel> BackendAdapter::Logout() { return LogoutWithin(std::nullopt); }

PendingResponse<ResponseViewModel> BackendAdapter::DebugRemoveSelf() { return Call(Operations::DebugRemoveSelf); }

// Invokes the hub directly and not through Call, so there is no response object: an exception from
// the invocation reaches whoever awaits this task.
Task<> BackendAdapter::DebugThrowException(std::string clientMessage)
{
    // The connection id is read only while connected; otherwise empty text is logged.
    LogDebug("Calling GameHub::DebugThrowException({0}).\tHubConnectionId: {1}.", clientMessage,
             IsConnected() ? *HubConnection->ConnectionId() : "");
    co_await Hub().InvokeAsync<void>(Operations::DebugThrowException.name, clientMessage);
}

// Hands over every response, failed ones too, so HandleLoginResponse has to tell them apart. It is
// awaited before the return, so the caller goes on only when it has finished.
PendingResponse<QuennoriaToken> BackendAdapter::SignIn(PendingResponse<QuennoriaToken> request)
{
    const ServerResponse<QuennoriaToken> response = co_await request;
    co_await HandleLoginResponse(response);
    co_return response;
}

PendingResponse<ResponseViewModel> BackendAdapter::LogoutWithin(std::optional<TimeSpan> limit)
{
    // Dropped before the request, so the user data is gone even if the server cannot be reached.
    ClientUserData.reset();
    // Remembers the authorization in use now, to compare after the wait. If it was A and a login
    // sets B meanwhile, the two differ and B stays; if it is still A, it is cleared. Taking this
    // copy after the wait would wipe the new login.
    const std::optional<std::string> sent = BackendHttpClient ? BackendHttpClient->Authorization : std::nullopt;
    const auto response = co_await Request(Operations::Logout, Payload(), limit);
    // Somebody may have signed in meanwhile.
    if (BackendHttpClient && BackendHttpClient->Authorization == sent) BackendHttpClient->Authorization.reset();
    co_return response;
}
