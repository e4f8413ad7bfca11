/*
 * Fades a curtain over the map between two players' turns and runs the callbacks it was given at
 * each stage. The static setters fill the wishes of the one instance, and showing reads them, so
 * the player has to be set before Show. Opening and closing each have a slow way, through a fade
 * and its completion step, and an instant one. The token that blocks input on the map is taken
 * when the curtain starts to show and given back once it is hidden.
 */
#include "client/hud/handover/HotSeatOverlay.h"

#include "base/Log.h"
#include "client/assets/SpriteData.h"
#include "client/assets/backdrops/StarLook.h"
#include "client/core/GameManager.h"
#include "client/input/InputManager.h"
#include "client/session/reactions/story/Story.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/widgets/Pictures.h"
#include "logic/model/GameState.h"
#include "stage/system/Chance.h"

void HotSeatOverlay::Init()
{
    UIScreenBase::Init();
    // The head's picture may arrive after the request, so the handler is in place before the first
    // Show can ask for it.
    faceSpriteHandle.SetCompletion([this](SpriteHandle& handle) { SetFaceIcon(handle.sprite); });
    instance = this;
    // Starts out hidden. No wishes are set yet, so this runs no callback.
    Hide(true);
}

void HotSeatOverlay::SetPlayer(const PlayerState& player)
{
    // Keeps the id rather than the player, who is looked up anew each time.
    if (instance) instance->wishes.playerId = player.Id;
}

void HotSeatOverlay::Set(Callback Wishes::*which, Callback callback)
{
    if (instance) instance->wishes.*which = std::move(callback);
}

void HotSeatOverlay::RunOnce(Callback Wishes::*which)
{
    // The slot is emptied before the call, so a callback that leads back here does not run twice,
    // and one that sets a new wish in the same slot keeps it.
    if (const Callback callback = std::exchange(wishes.*which, nullptr)) callback();
}

const PlayerState& HotSeatOverlay::Player() const
{
    return wishes.playerId ? Story::Player(*wishes.playerId) : *GameManager::LocalPlayer();
}

// ---- Closing

void HotSeatOverlay::Show(bool instant)
{
    // A curtain that is already up is shown again at once. A fade would begin at alpha 0 and bare
    // the map for a moment.
    instant |= object.IsActive();
    UIScreenBase::Show(instant);
    Log::Verbose("Show overlay for player {0} (instant: {1})", wishes.playerId.value_or(0), instant);
    ShowInternal(instant);
}

void HotSeatOverlay::ShowInternal(bool instant)
{
    // A fade-out that still runs would go on lowering the alpha and finish by switching the
    // curtain off.
    fadeTween.Stop();
    mapBlock = InputManager::Block(InputManager::GameInputs);
    // The stars are strewn on the first showing and stay as children of the background, so later
    // ones reuse the same sky.
    if (bg->object.Children().empty()) StrewStars();
    contentContainer->SetActive(false);
    if (const PlayerState& player = Player(); !player.AutoPlay) {
        nameLabel->SetText(Story::RulerName(player.Id));
        ribbon->SetTint(ClientPlayerExtensions::GetPlayerColor(player));
        faceSpriteHandle.Request(SpriteData::GetHeadSpriteAddresses(player));
    }
    bg->SetAlpha(instant ? 1 : 0);
    instant ? OnShowComplete() : Fade(1, &HotSeatOverlay::OnShowComplete);
}

void HotSeatOverlay::StrewStars()
{
    constexpr int COUNT = 90;
    for (int i = 0; i < COUNT; ++i) {
        Object& star = starPrefab->Make(bg->object);
        const Vec2 place{Chance::Float(), Chance::Float()};
        const StarLook look = StarLook::Of(Chance::Float());
        // Both anchors lie on the same point, given as a share of the background: (0.25, 0.5) is a
        // quarter across and halfway up, whatever the screen's size.
        star.Get<Box>()->SetAnchors(place, place);
        star.SetScale(look.size);
        star.Get<Image>()->SetAlpha(look.alpha);
    }
}

void HotSeatOverlay::SetFaceIcon(const Sprite* sprite) { Pictures::ShowFitted(*faceIcon, sprite); }

void HotSeatOverlay::Fade(float alpha, void (HotSeatOverlay::*then)())
{
    constexpr float SECONDS = 0.5f;
    const auto setAlpha = [this](float now) { bg->SetAlpha(now); };
    // Starts from the present alpha, so closing a half-opened curtain does not jump to full
    // darkness first.
    fadeTween = Animate(*this, bg->alpha, alpha, SECONDS, setAlpha).Then([this, then] { (this->*then)(); });
}

void HotSeatOverlay::OnShowComplete()
{
    if (!Player().AutoPlay) {
        contentContainer->SetActive(true);
        UINavigationManager::Select(startButton->button());
    }
    // Set before the callback runs, so that one asking IsActive gets true.
    isActive = true;
    RunOnce(&Wishes::showCompleteCallback);
}

// ---- Opening

void HotSeatOverlay::Hide(bool instant)
{
    Log::Verbose("Hide overlay for player {0} (instant: {1})", wishes.playerId.value_or(0), instant);
    // Has to be read before the base class hides the screen and switches it off. A curtain that
    // was not up is then hidden at once instead of appearing just to fade.
    const bool wasSeen = object.IsActive();
    UIScreenBase::Hide(instant);
    HideInternal(instant || !wasSeen);
}

void HotSeatOverlay::HideInternal(bool instant)
{
    isActive = false;
    fadeTween.Stop();
    contentContainer->SetActive(false);
    object.SetActive(!instant); // screens are switched off when they hide, and the fade has to be seen
    if (!instant) return Fade(0, &HotSeatOverlay::OnHideComplete);
    bg->SetAlpha(0);
    mapBlock.End();
    // The instant way ends here, without OnHideComplete: hideCompleteCallback is not run, and the
    // remaining wishes stay set. If Start was pressed before, the slot is already empty and
    // nothing runs twice.
    RunOnce(&Wishes::continueCallback);
}

void HotSeatOverlay::OnHideComplete()
{
    object.SetActive(false);
    mapBlock.End();
    // What goes on from here may be the next hand-over, with wishes of its own.
    const Callback onHidden = wishes.hideCompleteCallback;
    ResetScreen();
    if (onHidden) onHidden();
}

// ---- Its buttons

void HotSeatOverlay::ContinueClicked()
{
    // Pressing Start does not close the curtain by itself; that is up to the callback. A second
    // press finds the slot empty.
    RunOnce(&Wishes::continueCallback);
    if (object.IsActive()) mapBlock = InputManager::Block(InputManager::GameInputs); // starting ends all blocks
}

void HotSeatOverlay::OnExitClicked()
{
    // Must come before the reset, which drops this callback along with the others.
    RunOnce(&Wishes::exitCallback);
    ResetScreen();
    UIManager::SetQueuedDeeplink(UIDeepLinkData{Screens::MultiplayerScreen});
    GameManager::ReturnToMenu();
}

void HotSeatOverlay::SubscribeButtonsEvents()
{
    UIScreenBase::SubscribeButtonsEvents();
    startButton->OnClicked.Add(*this, &HotSeatOverlay::StartButtonOnClicked);
}

void HotSeatOverlay::UnsubscribeButtonsEvents()
{
    UIScreenBase::UnsubscribeButtonsEvents();
    startButton->OnClicked.Remove(*this, &HotSeatOverlay::StartButtonOnClicked);
}
