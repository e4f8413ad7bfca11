#pragma once

#include "base/Task.h"

/// The system's notices: whoever is away hears of a turn, and a tap on the notice opens it. GameManager::GetMessagingManager() gives
/// the one of this edition.
class IMessagingManager {
public:
    virtual ~IMessagingManager() = default;

    /// After every sign-in.
    virtual void Init() = 0;
    /// Asks the player, and tells whether notices may be shown now.
    virtual Task<bool> RequestPushNotificationPermissions() = 0;
    /// The game comes back to the front.
    virtual void HandleOpenedThroughNotification() {}
};

/// For editions without notices.
class EmptyMessagingManager final : public IMessagingManager {
public:
    void Init() override {}
    Task<bool> RequestPushNotificationPermissions() override { co_return true; }
};
