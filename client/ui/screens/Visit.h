#pragma once

#include "client/core/GameManager.h"
#include "client/core/events/UIEvents.h"
#include "client/ui/screens/UIManager.h"

/// For who waits: whether the screen that was in front at the beginning has been so ever since. Popups may have come over it.
class Visit {
public:
    Visit() = default;
    Visit(const Visit&) = delete;

    bool IsStillGoingOn() const { return screens && !hasEnded; }

private:
    const Ref<UIManager> screens = UIManager::Instance;
    const Screens screen = screens->CurrentScreen();
    bool hasEnded = false;
    const Subscription hears =
        UIEvents::OnScreenClose.Add(*GameManager::Instance(), [this](Screens closed) { hasEnded |= closed == screen; });
};
