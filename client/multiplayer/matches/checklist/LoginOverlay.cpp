/*
 * Lays the login checklist over the current screen until the player goes back or another screen
 * opens. Show stores the cancel callback and starts listening; Back runs that callback and then
 * hides, while Hide alone drops it unrun. The checklist itself is left to LoginDetails.
 */
#include "client/multiplayer/matches/checklist/LoginOverlay.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/InputEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/input/InputManager.h"
#include "client/multiplayer/matches/checklist/LoginDetails.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"

LoginOverlay* LoginOverlay::Get()
{
    const Object* const overlay = UIManager::Exists() ? UIManager::Instance->object.Find("Screens/LoginOverlay") : nullptr;
    return overlay ? overlay->Get<LoginOverlay>() : nullptr;
}

void LoginOverlay::OnCreated() { backButton->OnClickedSignal.Add(*this, &LoginOverlay::Back); }

void LoginOverlay::Show(std::function<void()> onCancel)
{
    // Nothing is left to do once signed in with multiplayer enabled, so the overlay closes, and
    // the callback passed in is never called.
    if (QuennoriaBackendAdapter::Instance().IsAuthenticated() && GameManager::IsMultiplayerEnabled()) {
        Log::Info("Hide LoginOverlay");
        return Hide();
    }
    Log::Info("Show LoginOverlay");
    object.SetActive(true);
    onCancelAction = std::move(onCancel);
    heardButtons = InputEvents::OnButtonDown.Add(*this, [this](Buttons button) { OnButtonDown(button); });
    // Opening a screen is not a cancel: the overlay gives way without running the callback.
    heardScreens = UIEvents::OnScreenOpen.Add(*this, [this](Screens) { Hide(); });
    ShowLoginDetails();
    // Comes after the rows are made, since the selection is looked for among them.
    UINavigationManager::Select(DefaultSelectable());
}

void LoginOverlay::Hide()
{
    onCancelAction = nullptr;
    heardButtons.End();
    heardScreens.End();
    loginDetails->ClearList();
    object.SetActive(false);
}

void LoginOverlay::Back()
{
    // Taken out before the call, so it runs at most once and stays alive even if it hides the
    // overlay itself.
    if (const std::function<void()> cancel = std::exchange(onCancelAction, nullptr)) cancel();
    Hide();
}

void LoginOverlay::ShowLoginDetails()
{
    // LoginDetails appends its rows, so without this a second Show would list everything twice.
    loginDetails->ClearList();
    loginDetails->ShowLoginDetails();
}

Control* LoginOverlay::DefaultSelectable()
{
    Control* const first = UINavigationManager::FindFirstNavigableSelectable(loginDetails->object);
    // The checklist may have no row that can be selected, such as when only a loading text is
    // shown; the back button then takes the selection.
    return first ? first : backButton->button();
}

/// Whether it is meant is seen when the button goes down, for a popup over it is gone by the time that it comes up.
void LoginOverlay::OnButtonDown(Buttons button)
{
    if (button != Buttons::Cancel) return;
    heardRelease.End(); // the window may have lost the last one
    // A Cancel pressed over a popup belongs to the popup. No release is awaited, so letting go
    // leaves the overlay open.
    if (PopupManager::PopupShowing()) return;
    heardRelease = InputEvents::OnButtonUp.Add(*this, [this](Buttons released) {
        // Letting go of another button changes nothing, and the wait for Cancel goes on.
        if (released != Buttons::Cancel) return;
        heardRelease.End();
        Back();
    });
}
