/*
 * Turns two tribes held at once into one choice. Held buttons gather in a single static list; the
 * second one starts the overlay, whose completion empties the list and opens the tribe popup for
 * both. Letting go early takes buttons out again and hides the overlay.
 */
#include "base/Log.h"
#include "client/core/settings/SystemManager.h"
#include "client/menus/tribes/MixerOverlay.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/ui/buttons/PlayerButton.h"

// The mixer functions are static and have no screen at hand, so it is looked up above the button,
// which must therefore lie under a selector.
static TribeSelectorScreen& SelectorOf(const PlayerButton& button) { return *button.object.Above<TribeSelectorScreen>(); }

bool TribeSelectorScreen::IsButtonInMixer(const PlayerButton& button)
{
    return std::ranges::any_of(mixButtons, [&](const Ref<PlayerButton>& held) { return held.Get() == &button; });
}

bool TribeSelectorScreen::IsTribeInMixer(TribeData::Type tribe)
{
    return std::ranges::any_of(mixButtons, [&](const Ref<PlayerButton>& held) { return held && held->Tribe()->type() == tribe; });
}

void TribeSelectorScreen::AddTribeToMixer(PlayerButton& button)
{
    // The same button cannot mix with itself, and a third tribe is ignored while two are held.
    if (IsButtonInMixer(button) || mixButtons.size() == 2) return;
    mixButtons.emplace_back(button);
    Log::Verbose("Tribe Mixer :: Add Tribe to mixer: {0}", button.Tribe()->type());
    if (mixButtons.size() < 2) return;
    Log::Verbose("Tribe Mixer :: Start mixing {0} with {1}", mixButtons[0]->Tribe()->type(), button.Tribe()->type());
    TribeSelectorScreen& screen = SelectorOf(button);
    screen.mixerOverlay->Show(mixButtons[0]->rectTransform(), button.rectTransform(), [&screen] { screen.OnMixComplete(); });
}

void TribeSelectorScreen::MixedTribeButtonUp(PlayerButton& button)
{
    // A mouse cannot hold two, so the first one stays when it is let go.
    if (!SystemManager::ShouldUseTouchInterface()) {
        if (mixButtons.size() == 2 && mixButtons[1].Get() == &button) ClearTribeMixer();
        return;
    }
    // Only the lifted finger's tribe leaves. With A and B held, lifting A keeps B, and a press on
    // C then mixes B with C.
    std::erase_if(mixButtons, [&](const Ref<PlayerButton>& held) { return held.Get() == &button; });
    SelectorOf(button).mixerOverlay->Hide();
}

void TribeSelectorScreen::ClearTribeMixer()
{
    // The list is emptied before the overlays are hidden, and a button that is gone by now is
    // skipped.
    for (const Ref<PlayerButton>& held : std::exchange(mixButtons, {}))
        if (const auto* const screen = held ? held->object.Above<TribeSelectorScreen>() : nullptr; screen && screen->mixerOverlay)
            screen->mixerOverlay->Hide();
}

void TribeSelectorScreen::OnMixComplete()
{
    if (mixButtons.size() != 2) return;
    PlayerButton& main = *mixButtons[1];
    const TribeData::Type mixedIn = mixButtons[0]->Tribe()->type();
    Log::Verbose("Tribe Mixer :: Mix complete :: {0} with {1}", mixedIn, main.Tribe()->type());
    // Both tribes are read before this, as the list is empty afterwards. It must come before
    // OnTribeClicked, which turns away a tribe that is still in the mixer.
    ClearTribeMixer();
    OnTribeClicked(main.Tribe()->type(), mixedIn, main);
    mixerOverlay->ShowFlash();
}
