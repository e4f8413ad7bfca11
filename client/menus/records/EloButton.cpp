/*
 * Explains the rating in a dialog when clicked. The click handler is attached while the button is
 * enabled and removed when disabled.
 */
#include "client/menus/records/EloButton.h"

#include "client/ui/popups/Dialogs.h"

void EloButton::OnEnabled()
{
    UITextButton::OnEnabled();
    OnClickedSignal.Add(*this, &EloButton::OnEloButtonClicked);
}

void EloButton::OnDisabled()
{
    UITextButton::OnDisabled();
    OnClickedSignal.Remove(*this, &EloButton::OnEloButtonClicked);
}

void EloButton::OnEloButtonClicked()
{
    Dialogs::Tell(Localization::Get("mplayerstats.elo"), Localization::Get("mplayerstats.elo.description"));
}
