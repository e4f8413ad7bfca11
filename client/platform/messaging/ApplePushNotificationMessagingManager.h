#pragma once

#include "client/platform/messaging/DeviceToken.h"
#include "client/platform/messaging/IMessagingManager.h"

/// On another maker's phones. No edition of ours runs on them: nobody asks the player there, and no token comes.
class ApplePushNotificationMessagingManager final : public IMessagingManager {
public:
    void Init() override;
    Task<bool> RequestPushNotificationPermissions() override;
    void SendToken(const std::string& token) { deviceToken.Send(token); }

private:
    static Task<bool> RequestPushNotificationPermissionsInternal();

    DeviceToken deviceToken{NotificationBackendType::AppleArcade};
};
