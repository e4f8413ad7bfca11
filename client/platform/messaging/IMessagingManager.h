#pragma once

#include "base/Task.h"

/// The system's notices: whoever is away hears of a turn, and a tap on the notice opens it. GameManager::GetMessagingManager() gives
/// the one of this edition. This class is the one for editions without notices.
class IMessagingManager {
public:
    virtual ~IMessagingManager() = default;

    /// After every sign-in.
    virtual void Init() {}
    /// Asks the player, and tells whether notices may be shown now.
    virtual Task<bool> RequestPushNotificationPermissions() { co_return true; }
    /// The game comes back to the front.
    virtual void HandleOpenedThroughNotification() {}
};
