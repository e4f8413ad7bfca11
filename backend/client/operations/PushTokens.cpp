/*
 * Hands the backend what it needs to send notifications to this user: an FCM token, a token for a
 * named notification backend, or a Steam id.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<ResponseViewModel> BackendAdapter::SetFCMToken(std::string token)
{
    // Logs only that a token came, not its text.
    LogDebug("FCM token received");
    return Call(Operations::SetFCMToken, token);
}

PendingResponse<ResponseViewModel> BackendAdapter::SetNotificationToken(NotificationTokenBindingModel model)
{
    LogDebug("Notification token received {0}", model.NotificationBackend);
    return Call(Operations::SetNotificationToken, model);
}

PendingResponse<SteamNotificationsModels::RequestSteamNotificationsResponse>
BackendAdapter::RequestSteamNotifications(std::string steamId)
{
    LogDebug("Requesting steam notifications.");
    // The id is moved into the model, so steamId must not be read afterwards.
    const SteamNotificationsModels::RequestSteamNotificationsBindingModel model{.SteamId = std::move(steamId)};
    return Call(Operations::RequestSteamNotifications, model);
}
