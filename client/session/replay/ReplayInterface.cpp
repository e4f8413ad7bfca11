/*
 * Connects the replay's controls with the timeline and with the choice of whose view is shown.
 * Clicks, pad buttons and keys end up either in the timeline or in the viewmode popup, and a
 * choice in the popup is written to the client before ReplayView is told of it. While that popup
 * is open, playback is held and the playback buttons are ignored. The subscriptions in heard last
 * from OnEnabled to OnDisabled.
 */
#include "client/session/replay/ReplayInterface.h"

#include "client/assets/SpriteData.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/input/InputManager.h"
#include "client/session/ClientBase.h"
#include "client/session/replay/ReplayView.h"
#include "client/session/replay/SelectViewmodePopup.h"
#include "client/session/replay/Timeline.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameState.h"

static SelectViewmodePopup* OpenViewmodePopup() { return PopupManager::GetCurrentPopup<SelectViewmodePopup>(); }

// ---- Its life

void ReplayInterface::SetData(const GameState& state)
{
    timeline->SetData(state);
    UpdateButton();
}

void ReplayInterface::OnEnabled()
{
    viewmodeSelectButton->OnClickedSignal.Add(*this, &ReplayInterface::ShowViewModePopup);
    // Set before UpdateButton makes the first request, so that the head reaches the button
    // whenever its sprite is ready.
    viewmodeSelectButton->iconSpriteHandle.SetCompletion(
        [this](SpriteHandle& handle) { viewmodeSelectButton->SetFaceIcon(handle.sprite); });
    for (Event<>* const event : {&GameEvents::OnTurnStarted, &UIEvents::OnForceRefreshHud})
        heard.push_back(event->Add(*this, [this] { UpdateButton(); }));
    heard.push_back(UIEvents::OnPopupStackChanged.Add(*this, [this] { UpdateHold(); }));
    heard.push_back(InputEvents::OnButtonDown.Add(*this, [this](Buttons button) { OnButtonDown(button); }));
    UpdateButton();
    // Also lifts the hold that OnDisabled left on the timeline, unless the popup is open right
    // now.
    UpdateHold();
}

/// With the HUD, for whichever screen takes its place.
void ReplayInterface::OnDisabled()
{
    heard.clear();
    // The timeline may already be gone when the screen is torn down, hence the check.
    if (timeline) timeline->SetPausePlaybackBecauseUIIsBlocking(true);
}

void ReplayInterface::UpdateHold() { timeline->SetPausePlaybackBecauseUIIsBlocking(OpenViewmodePopup()); }

// ---- Through whose eyes

void ReplayInterface::UpdateButton()
{
    const PlayerState* const viewed = GameManager::LocalPlayer();
    // Without a viewed player there is no colour or head to show, so the button keeps its look.
    if (!viewed) return;
    const Color color = ClientPlayerExtensions::GetPlayerColor(*viewed);
    viewmodeSelectButton->bgColors = {color, color, color, color};
    const Color rim = Mix(color, WHITE, 0.25f);
    viewmodeSelectButton->outlineColors = {rim, rim, rim, rim};
    viewmodeSelectButton->ApplyColors();
    viewmodeSelectButton->iconSpriteHandle.Request(SpriteData::GetHeadSpriteAddresses(*viewed));
}

void ReplayInterface::ShowViewModePopup()
{
    // Button and key both lead here, and a second press must not set up the popup again while it
    // is open.
    if (OpenViewmodePopup()) return;
    InputEvents::OnSelectionCleared.Raise(); // in another view it may lie under a cloud
    SelectViewmodePopup& popup = PopupManager::GetSelectViewmodePopup();
    popup.SetHeader(Localization::Get("replay.viewmode.header"));
    popup.SetData(*GameManager::GetGameState());
    popup.onAutoClicked = [this](int, const Pointer*) { OnAutoClicked(); };
    popup.onPlayerClicked = [this](int id, const Pointer*) { OnPlayerClicked(id); };
    popup.SetButtonData({{"buttons.ok"}});
    popup.Show(viewmodeSelectButton->rectTransform().World().Center());
}

void ReplayInterface::CloseViewModePopup()
{
    if (SelectViewmodePopup* const popup = OpenViewmodePopup()) popup->Hide();
}

void ReplayInterface::OnAutoClicked()
{
    GameManager::Client()->doAutoSwitchPlayers = true;
    ReplayView::OnViewerChanged();
}

void ReplayInterface::OnPlayerClicked(int playerId)
{
    GameManager::Client()->doAutoSwitchPlayers = false;
    // Automatic switching is turned off and the viewer set before OnViewerChanged, which would
    // otherwise work with the old choice.
    GameManager::Client()->currentViewingPlayer = playerId;
    ReplayView::OnViewerChanged();
}

// ---- Keys and pad

void ReplayInterface::OnButtonDown(Buttons button)
{
    if (OpenViewmodePopup()) return;
    if (button == Buttons::ReplayPlayPause) timeline->OnPlaybackControlsClicked();
    if (button == Buttons::ReplaySeekBackward) timeline->JumpBack();
    if (button == Buttons::ReplaySeekForward) timeline->JumpForward();
}

void ReplayInterface::Update()
{
    if (InputManager::GetKeyUp(Key::P)) ShowViewModePopup();
    if (InputManager::GetKeyUp(Key::Space)) OnButtonDown(Buttons::ReplayPlayPause);
    if (InputManager::GetKeyUp(Key::I))
        OnButtonDown(Buttons::ReplaySeekBackward);
    else if (InputManager::GetKeyUp(Key::O))
        OnButtonDown(Buttons::ReplaySeekForward);
}
