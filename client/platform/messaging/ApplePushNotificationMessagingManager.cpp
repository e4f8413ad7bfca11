/*
 * Reports push notifications as not permitted: the internal request returns false without asking
 * anybody, so RequestPushNotificationPermissions ends before it would sign in, and Init has no
 * effect beyond the log.
 */
#include "client/platform/messaging/ApplePushNotificationMessagingManager.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"

void ApplePushNotificationMessagingManager::Init()
{
    Log::Info("Initting ApplePushNotificationMessagingManager");
    RequestPushNotificationPermissionsInternal();
}

Task<bool> ApplePushNotificationMessagingManager::RequestPushNotificationPermissionsInternal()
{
    Log::Info("RequestPushNotificationPermissionsInternal");
    co_return false;
}

Task<bool> ApplePushNotificationMessagingManager::RequestPushNotificationPermissions()
{
    const bool isGranted = co_await RequestPushNotificationPermissionsInternal();
    if (!isGranted) co_return false;
    // The login is started but not awaited, so the result below does not tell whether it has
    // worked.
    if (!QuennoriaBackendAdapter::Instance().IsConnected()) GameManager::GetLoginManager().Login(true, false);
    co_return GameManager::AreNotificationsEnabled();
}
