/*
 * Registers the device's token with the server and remembers it in sentToken, so that the same
 * token is skipped until a failure clears it.
 */
#include "client/platform/messaging/DeviceToken.h"

#include "base/Log.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"

Task<> DeviceToken::Send(std::string token)
{
    Log::Info("Received Registration Token");
    if (token.empty()) co_return Log::Info("Invalid Registration Token (is null or empty), skipping");
    if (token == sentToken) co_return Log::Info("Already sent Registration Token, skipping");
    // Set before the wait, so that a second call with the same token is skipped while the first is
    // under way.
    sentToken = token;
    const NotificationTokenBindingModel request{token, service};
    bool isRegistered = false;
    try {
        auto registering = QuennoriaBackendAdapter::Instance().SetNotificationToken(request);
        const ServerResponse<ResponseViewModel> response = co_await registering;
        isRegistered = response.Success;
        if (!isRegistered) Log::Warning("The server has not taken the Registration Token: {0}", response.ErrorCode);
    } catch (const Cancelled&) {
        // Kept apart from the failures below: a cancelled task is not logged as a refusal.
        throw;
    } catch (const std::exception& error) {
        Log::Warning("The server has not taken the Registration Token: {0}", error);
    }
    // Another token may have been sent during the wait. If A fails after B has taken its place,
    // sentToken is B and must stay.
    if (!isRegistered && sentToken == token) sentToken.clear(); // the next sign-in sends it again
}
