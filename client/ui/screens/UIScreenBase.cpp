/*
 * A screen is opened and closed through SetShowing, which wraps the overridable Show,
 * ShowCompleted and Hide and keeps showState in step with them. Opening switches the object on,
 * subscribes to events, announces the screen, gives a control the focus and calls OnScreenUpdated
 * at the end of the frame; hiding undoes the subscriptions. The focus goes to the current control,
 * else the default one, else the first that a search below the screen finds.
 */
#include "client/ui/screens/UIScreenBase.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/SystemEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "logic/model/players/PlayerState.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/core/Waits.h"

namespace {

constexpr auto TRIBE_MUSIC = AudioManager::AudioSourceTypes::TribeMusic;
constexpr float MUSIC_FADE_TIME = 0.6f;

void BringInTribeMusic()
{
    const PlayerState* const player = GameManager::LocalPlayer();
    if (!player) return;
    // Silenced at once before the new track starts, so that it rises from nothing over 0.6 s.
    AudioManager::FadeAudioSource(TRIBE_MUSIC, 0, 0);
    AudioManager::Play(TRIBE_MUSIC, AudioManager::GetTribeMusic(player->tribe, player->GetVisualSkin()));
    AudioManager::FadeAudioSource(TRIBE_MUSIC, 1, MUSIC_FADE_TIME);
}

} // namespace

void UIScreenBase::SetShowing(bool value, bool instant)
{
    if (value && showState != ShowStates::Showing) {
        showState = ShowStates::None; // so that it can be hidden again while it opens
        Show(instant);
        // Show raises OnScreenOpen, and a listener may hide this screen again. The state is
        // therefore asked for after Show and once more after ShowCompleted, and a screen hidden
        // meanwhile is not marked as Showing.
        if (showState != ShowStates::Hidden) ShowCompleted();
        if (showState != ShowStates::Hidden) { // else it has led on to another screen at once
            OnLayoutComplete([this] { OnScreenUpdated(); });
            showState = ShowStates::Showing;
        }
    } else if (!value && showState != ShowStates::Hidden) {
        Hide(instant);
        showState = ShowStates::Hidden;
    }
    // Cleared on each call, even one that changes nothing. Link data has to be set before the
    // opening and read in Show or ShowCompleted; OnScreenUpdated comes too late for it.
    deeplinkData.reset();
}

void UIScreenBase::Show(bool)
{
    if (Showing()) return;
    // The state is still None during an opening, so the guard above does not stop a repeated Show;
    // this check prevents a second subscription.
    if (!SystemEvents::OnScreenSizeChanged.Has(*this, &UIScreenBase::OnScreenSizeChanged))
        SystemEvents::OnScreenSizeChanged.Add(*this, &UIScreenBase::OnScreenSizeChanged);
    object.SetActive(true);
    if (playTribeMusic) BringInTribeMusic();
    if (omnicursorDefaultAffix && !UINavigationManager::IsValidSelectable(CurrentSelectable()))
        QuennoriaInput::Omnicursor().AffixToUIElement(omnicursorDefaultAffix.Get());
    if (screenType != Screens::Hud) GameManager::GetAnalyticsManager().SendScreenView(EnumText(screenType));
    SubscribeButtonsEvents();
    UIEvents::OnScreenOpen.Raise(screenType);
}

void UIScreenBase::ShowCompleted() { UINavigationManager::Select(GetCurrentSelectableOrFallback()); }

void UIScreenBase::Hide(bool)
{
    if (showState == ShowStates::Hidden) return;
    SystemEvents::OnScreenSizeChanged.Remove(*this, &UIScreenBase::OnScreenSizeChanged);
    object.SetActive(false);
    // Set before OnScreenClose is raised, so listeners find the screen hidden and a nested Hide
    // returns at once.
    showState = ShowStates::Hidden;
    if (playTribeMusic) AudioManager::FadeAudioSource(TRIBE_MUSIC, 0, MUSIC_FADE_TIME);
    UnsubscribeButtonsEvents();
    UIEvents::OnScreenClose.Raise(screenType);
}

// The callback is taken by value because it has to live in the coroutine until the frame ends.
Task<> UIScreenBase::OnLayoutComplete(std::function<void()> callback)
{
    if (!callback) co_return;
    co_await EndOfFrame();
    callback();
}

void UIScreenBase::OnScreenSizeChanged(Vec2)
{
    OnLayoutComplete([this] { OnScreenUpdated(); });
}

void UIScreenBase::OnButtonUp(Buttons button)
{
    if (button != Buttons::Cancel || PopupManager::PopupShowing()) return;
    const auto* const field = dynamic_cast<TextField*>(Focus::Selected());
    // A focused field outside this screen does not count, and Cancel goes back at once.
    if (!field || !field->object.IsBelow(object)) return OnBack();
    UINavigationManager::Select(field->Next(FocusDirection::Down)); // as in a popup, the first Cancel only leaves that
}

void UIScreenBase::OnBack() { UIManager::Instance->OnBack(); }
void UIScreenBase::BackButtonOnClicked(int, const Pointer*) { OnBack(); }

void UIScreenBase::SubscribeButtonsEvents()
{
    if (backButton) backButton->OnClicked.Add(*this, &UIScreenBase::BackButtonOnClicked);
}

void UIScreenBase::UnsubscribeButtonsEvents()
{
    if (backButton) backButton->OnClicked.Remove(*this, &UIScreenBase::BackButtonOnClicked);
}

void UIScreenBase::SetDeepLinkData(std::optional<UIDeepLinkData> data)
{
    // Stored before the call, so OnDeeplinkData can already ask for it. An empty value just clears
    // what was there.
    deeplinkData = data;
    if (data) OnDeeplinkData(*data);
}

Control* UIScreenBase::GetCurrentSelectableOrFallback()
{
    Control* const current = CurrentSelectable();
    return UINavigationManager::IsValidSelectable(current) ? current : GetDefaultSelectableOrFallback();
}

Control* UIScreenBase::GetDefaultSelectableOrFallback()
{
    if (Control* const preferred = DefaultSelectable(); UINavigationManager::IsValidSelectable(preferred)) return preferred;
    // The found control is kept and sought again once it is no longer valid. A search without a
    // valid result is remembered too, so the objects are not walked on each call. What is returned
    // may be null or not valid; UINavigationManager::Select turns either into no focus.
    if (!hasNullFallbackSelectable && !UINavigationManager::IsValidSelectable(fallbackSelectable.Get())) {
        fallbackSelectable = UINavigationManager::FindFirstNavigableSelectable(object);
        hasNullFallbackSelectable = !UINavigationManager::IsValidSelectable(fallbackSelectable.Get());
    }
    return fallbackSelectable.Get();
}
