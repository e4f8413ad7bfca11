/*
 * Counts running work and shows the spinner once the count has stayed above 0 for showDelay. Going
 * from 1 to 2 neither restarts the wait nor fades again; only reaching 0 stops both.
 */
#include "client/ui/overlays/UISpinner.h"

#include "base/Format.h"

void UISpinner::Init()
{
    UIBasicComponent::Init();
    instance = this;
    spinnerCnvsGroup->SetAlpha(0);
    SetCount(0);
}

void UISpinner::IncreaseSpinnerCount()
{
    if (instance) instance->SetCount(instance->count + 1);
}

void UISpinner::DecreaseSpinnerCount()
{
    // A surplus decrease stays at 0, so the next increase still starts the wait.
    if (instance) instance->SetCount(std::max(instance->count - 1, 0));
}

void UISpinner::ResetSpinnerCount()
{
    if (instance) instance->SetCount(0);
}

void UISpinner::SetCount(int to)
{
    constexpr float FADING = 0.2f;
    const int before = std::exchange(count, to);
    info = Format("Count: {0}", count);
    if (count == 0) {
        showWaiter.Stop();
        fadeTween.Stop();
        // The object is switched off only after the fade, or it would vanish at once.
        fadeTween = FadeTo(*spinnerCnvsGroup, 0, FADING, Ease::OutQuad).Then([this] { spinnerComponent->SetActive(false); });
    } else if (before == 0)
        showWaiter = After(*this, showDelay, [this] {
            spinnerComponent->SetActive(true);
            fadeTween.Stop();
            fadeTween = FadeTo(*spinnerCnvsGroup, 1, FADING, Ease::OutQuad);
        });
}
