/*
 * Judges the token in ClientUserData by the server's clock and has it replaced when it no longer
 * holds. AccessTokenProvider clears a stale token and waits for the subclass's Login before it
 * answers. HandleLoginResponse puts a new token into ClientUserData and the HTTP client's header,
 * then hands it to the subclass.
 */
#include "backend/client/BackendAdapter.h"
#include "backend/client/line/BaseClient.h"
#include "base/Clock.h"

// The token by which the backend knows the player. Its text goes into no log.

bool BackendAdapter::HasValidAccessToken() const
{
    return ClientUserData && ClientUserData->JwtToken && ClientUserData->ExpiresAt &&
           *ClientUserData->ExpiresAt > Clock::ServerNow();
}

void BackendAdapter::InvalidateToken()
{
    if (!ClientUserData) return;
    ClientUserData->JwtToken.reset();
    ClientUserData->ExpiresAt.reset();
}

Task<> BackendAdapter::EnsureAuthenticatedAsync()
{
    if (IsAuthenticated()) return Completed();
    InvalidateToken();
    return Login(true, true);
}

Task<std::optional<std::string>> BackendAdapter::AccessTokenProvider()
{
    LogDebug("Entering AccessTokenProvider");
    if (!HasValidAccessToken()) {
        LogDebug("Jwt token expired, logging in again");
        co_await EnsureAuthenticatedAsync();
    }
    // A failed Login ends normally too, so there may be no record here, or one whose token
    // InvalidateToken emptied; both come out as nullopt.
    if (!ClientUserData) co_return std::nullopt;
    co_return ClientUserData->JwtToken;
}

Task<> BackendAdapter::HandleLoginResponse(const ServerResponse<QuennoriaToken>& response)
{
    // A failed response leaves the present token alone, whereas a successful one without data
    // clears it in the overload below.
    return response.Success ? HandleLoginResponse(response.Data) : Completed();
}

Task<> BackendAdapter::HandleLoginResponse(std::optional<QuennoriaToken> token)
{
    if (!token) co_return InvalidateToken();
    const std::string text = token->JwtToken.value_or("");
    const QuennoriaUserViewModel user = token->User.value_or(QuennoriaUserViewModel());
    ClientUserData = token;
    // Set before the hooks are awaited, so that a request made from them already finds the new
    // header.
    if (BackendHttpClient) BackendHttpClient->Authorization = BearerOf(text);
    co_await StoreJwtToken(text);
    co_await CacheUserProfileData(user);
    LogDebug("Signed in as {0} (Steam id: {1}) until {2}", user.QuennoriaId, user.SteamId.value_or("none"),
             token->ExpiresAt.value_or(DateTime()));
}
