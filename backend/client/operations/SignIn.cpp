#include "backend/client/operations/Calls.h"

/// Signing in is little work, so a server that is silent for longer will not answer at all, and the player is told.
static TimeSpan PatienceOf(const LineTimes& times) { return times.connect + times.handshake; }

PendingResponse<QuennoriaToken> BackendAdapter::LoginSteam(SteamLoginBindingModel model)
{
    LogDebug("Login::Steam (handle={0})", model.SteamAuthTicket ? model.SteamAuthTicket->Handle : 0);
    return SignIn(Request(Operations::LoginSteam, Payload(model), PatienceOf(Times)));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginGooglePlay(LoginGooglePlayBindingModel model)
{
    LogDebug("Login::GooglePlay{0}", BackendUriText());
    return SignIn(Request(Operations::LoginGooglePlay, Payload(model), PatienceOf(Times)));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginNintendoServiceAccount(LoginNintendoServiceAccountBindingModel model)
{
    LogDebug("Login::NintendoServiceAccount");
    return SignIn(Request(Operations::LoginNintendoServiceAccount, Payload(model), PatienceOf(Times)));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginTesla(LoginTeslaBindingModel model)
{
    LogDebug("Login::Tesla");
    return SignIn(Request(Operations::LoginTesla, Payload(model), PatienceOf(Times)));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginIos(LoginGameCenterBindingModel model)
{
    LogDebug("Login::Ios, Id: {0}, userName: {1}", model.GameCenterId.value_or(""), model.Username.value_or(""));
    return SignIn(Request(Operations::LoginIos, Payload(model), PatienceOf(Times)));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginIosV2(LoginGameCenterV2BindingModel model)
{
    LogDebug("Login::Ios, Id: {0}, userName: {1}", model.LegacyGameCenterId.value_or(""), model.Username.value_or(""));
    return SignIn(Request(Operations::LoginIosV2, Payload(model), PatienceOf(Times)));
}

PendingResponse<QuennoriaToken> BackendAdapter::LoginFake(LoginFakeBindingModel model)
{
    LogDebug("Login::Fake ({0})", model.UserName.value_or(""));
    return SignIn(Request(Operations::LoginFake, Payload(model), PatienceOf(Times)));
}

PendingResponse<QuennoriaToken> BackendAdapter::WhoAmI()
{
    LogDebug("whoami");
    return Call(Operations::WhoAmI);
}

PendingResponse<ResponseViewModel> BackendAdapter::Logout() { return LogoutWithin(std::nullopt); }

PendingResponse<ResponseViewModel> BackendAdapter::DebugRemoveSelf() { return Call(Operations::DebugRemoveSelf); }

Task<> BackendAdapter::DebugThrowException(std::string clientMessage)
{
    LogDebug("Calling GameHub::DebugThrowException({0}).\tHubConnectionId: {1}.", clientMessage,
             IsConnected() ? *HubConnection->ConnectionId() : "");
    co_await Hub().InvokeAsync<void>(Operations::DebugThrowException.name, clientMessage);
}

PendingResponse<QuennoriaToken> BackendAdapter::SignIn(PendingResponse<QuennoriaToken> request)
{
    const ServerResponse<QuennoriaToken> response = co_await request;
    co_await HandleLoginResponse(response);
    co_return response;
}

PendingResponse<ResponseViewModel> BackendAdapter::LogoutWithin(std::optional<TimeSpan> limit)
{
    ClientUserData.reset();
    const std::optional<std::string> sent = BackendHttpClient ? BackendHttpClient->Authorization : std::nullopt;
    const auto response = co_await Request(Operations::Logout, Payload(), limit);
    // Somebody may have signed in meanwhile.
    if (BackendHttpClient && BackendHttpClient->Authorization == sent) BackendHttpClient->Authorization.reset();
    co_return response;
}
