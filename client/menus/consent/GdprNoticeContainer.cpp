/*
 * Asks for consent to analytics and keeps the answer in PrivacyConsent. The two directions differ:
 * approving opens a popup whose buttons write the setting, while revoking writes it at once.
 * SetupGDPRPopup is static and hands back the popup it was given, so other callers can put the
 * same question and show it in their own way.
 */
#include "client/menus/consent/GdprNoticeContainer.h"

#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/input/InputManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"

BasicPopup& GdprNoticeContainer::SetupGDPRPopup(BasicPopup& popup)
{
    const auto answer = [](const char* key, bool consents) {
        return PopupButtonData(key, PopupButtonData::States::Selected,
                               [consents](int, const Pointer*) { SettingsUtils::PrivacyConsent.Set(consents); });
    };
    popup.SetHeader(Localization::Get("consent.approval.title"));
    popup.SetDescription(GetLinkedText("consent.approval.info"));
    popup.SetDescriptionLinkCallback(&OnDescriptionLinkClickedStatic);
    popup.SetTopButtonData(answer("consent.deny", false));
    popup.SetButtonData({answer("consent.approve", true)});
    // This relies on the refusal being the top button; if the two answers changed places, Cancel
    // would store a yes.
    popup.cancelMeansTopButton = true;
    return popup;
}

bool GdprNoticeContainer::HasConsent() const { return SettingsUtils::PrivacyConsent.Get(); }

void GdprNoticeContainer::ApproveButton_OnClicked()
{
    // Counts the click and not the decision, as the player can still refuse in the popup that
    // follows.
    GameManager::GetAnalyticsManager().SendEvent("permissions_click", {{"option", "accept"}});
    SetupGDPRPopup(PopupManager::GetBasicPopup()).Show(InputManager::GetInputPosition());
}

void GdprNoticeContainer::RevokeButton_OnClicked()
{
    GameManager::GetAnalyticsManager().SendEvent("permissions_click", {{"option", "deny"}});
    SettingsUtils::PrivacyConsent.Set(false);
}
