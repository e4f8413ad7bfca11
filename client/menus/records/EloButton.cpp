#include "client/menus/records/EloButton.h"

#include "client/input/InputManager.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"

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
    PopupManager::GetBasicPopup({Localization::Get("mplayerstats.elo"),
                                 Localization::Get("mplayerstats.elo.description"),
                                 {{"buttons.ok", PopupButtonData::States::Selected}}})
        .Show(InputManager::GetInputPosition());
}
