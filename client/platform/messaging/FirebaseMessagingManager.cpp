/*
 * Connects the game with Firebase messaging: it brings the device's token to the server, asks the
 * player for permission, and follows the link of a message that was opened. InitAsync checks the
 * dependencies before it adds the handlers and fetches the token, and a request for permission
 * makes up for it if that has not happened yet. OnMessageReceived logs what has come, with links
 * and values stripped of secrets, and gives the text under "url" to the DeepLinkManager.
 */
#include "client/platform/messaging/FirebaseMessagingManager.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/platform/DeepLink.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "stage/core/Frame.h"

static constexpr std::string_view LINK_KEY = "url";

Task<> FirebaseMessagingManager::InitAsync()
{
    IFirebaseMessaging& service = PlatformServices::FirebaseMessaging();
    const DependencyStatus status = co_await service.CheckDependencies();
    // isFirebaseInitialized stays false here, so the next request for permission tries again.
    if (status != DependencyStatus::Available) co_return Log::Error("Could not resolve all Firebase dependencies: {0}", status);
    // Before GetToken, so that a message or token which arrives during that wait already finds its
    // handler.
    InitializeFirebase();
    try {
        const std::string token = co_await service.GetToken();
        // Send deals with its own failures and is not awaited; the catch below is there for
        // GetToken.
        deviceToken.Send(token);
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& error) {
        Log::Error("Failed to get firebase token with exception: {0}", error);
    }
}

void FirebaseMessagingManager::InitializeFirebase()
{
    // Without this a second call would add the handlers again, and a message would be handled
    // twice.
    if (std::exchange(isFirebaseInitialized, true)) return;
    PlatformServices::FirebaseMessaging().OnMessageReceived.Add(*this, &FirebaseMessagingManager::OnMessageReceived);
    PlatformServices::FirebaseMessaging().OnTokenReceived.Add(*this, &FirebaseMessagingManager::OnTokenReceived);
    Log::Info("Firebase Messaging Initialized");
}

// ---- The permission

static Task<> AskPlayer()
{
    constexpr const char* OPERATION = "RequestPermissionAsync";
    try {
        // However this ends, the outcome is only logged. Even a cancel stops here, unlike in
        // InitAsync, so the caller goes on in each case.
        co_await PlatformServices::FirebaseMessaging().RequestPermission();
        Log::Info("{0} completed", OPERATION);
    } catch (const Cancelled&) {
        Log::Info("{0} canceled.", OPERATION);
    } catch (const IFirebaseMessaging::Error& error) {
        Log::Info("{0} encounted an error.", OPERATION);
        Log::Info("Error.{0}:  {1}", error.code, error);
    } catch (const std::exception& error) {
        Log::Info("{0} encounted an error.", OPERATION);
        Log::Info(" {0}", error);
    }
}

Task<bool> FirebaseMessagingManager::RequestPushNotificationPermissions()
{
    if (!isFirebaseInitialized) co_await InitAsync();
    co_await AskPlayer();
    if (!QuennoriaBackendAdapter::Instance().IsConnected()) GameManager::GetLoginManager().Login(true, false);
    // AskPlayer returns no answer, so the result is read from the game's own state. The login
    // above is not awaited and may still be running.
    co_return GameManager::AreNotificationsEnabled();
}

// ---- What comes

/// For the log: without what only the player may know, whether it stands in a link or alone.
static std::string Printed(std::string_view key, std::string_view value)
{
    // WithoutSecrets is given a query, so that it can judge a lone value by its key. For the key
    // "url" the text begins with "?url=", and substr(3 + 2) cuts off these five characters again.
    return DeepLink::WithoutSecrets(Format("?{0}={1}", key, value)).substr(key.size() + 2);
}

static void LogMessage(const IFirebaseMessaging::Message& message)
{
    if (message.notification) {
        Log::Info("title: {0}", message.notification->title);
        Log::Verbose("body: {0}", message.notification->body);
        if (message.notification->channelId) Log::Verbose("android channel_id: {0}", *message.notification->channelId);
    }
    if (!message.from.empty()) Log::Verbose("from: {0}", message.from);
    if (message.link) Log::Info("link: {0}", Printed("link", *message.link));
    if (!message.data.empty()) Log::Verbose("data:");
    for (const auto& [key, value] : message.data) Log::Info("  {0}: {1}", key, Printed(key, value));
}

void FirebaseMessagingManager::OnMessageReceived(const Message& message)
{
    Log::Info("Received a new message, opened from OS {0}", message.wasOpened);
    // Noted before the message is handled, so a crash on the way already carries the frame and the
    // title.
    AnalyticsManager::SetCrashMetaData("last_notification_frame", Frame::Number());
    if (message.notification) AnalyticsManager::SetCrashMetaData("last_notification_title", message.notification->title);
    LogMessage(message);
    const auto link =
        std::ranges::find(message.data, LINK_KEY, [](const auto& entry) -> std::string_view { return entry.first; });
    // A message that the player has not opened is logged and goes no further, even if it carries a
    // link.
    if (!message.wasOpened || link == message.data.end()) return;
    // Parse serves as a test only; Process is given the text itself.
    if (!DeepLink::Parse(link->second))
        return Log::Error("Failed to process deeplink {0}: {1}", Printed(LINK_KEY, link->second), "It is no link");
    GameManager::GetDeepLinkManager().Process(link->second);
}
