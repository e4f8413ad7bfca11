#pragma once

#include "client/platform/messaging/DeviceToken.h"
#include "client/platform/messaging/IMessagingManager.h"
#include "client/platform/services/Messaging.h"

/// On phones: tells the server where its notices reach this device, and follows the link of one that was tapped.
class FirebaseMessagingManager final : public IMessagingManager, public Owner {
public:
    ~FirebaseMessagingManager() override { LetGo(); }

    void Init() override { InitAsync(); }
    Task<bool> RequestPushNotificationPermissions() override;

private:
    using Message = IFirebaseMessaging::Message;

    Task<> InitAsync();
    void InitializeFirebase();
    void OnMessageReceived(const Message& message);
    void OnTokenReceived(const std::optional<std::string>& token) { deviceToken.Send(token.value_or("")); }

    bool isFirebaseInitialized = false;
    DeviceToken deviceToken{NotificationBackendType::Firebase};
};
