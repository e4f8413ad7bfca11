#pragma once

#include "client/menus/consent/ConsentContainer.h"

class BasicPopup;

/// Whether the game may count how it is played. Only an edition with analytics asks.
class GdprNoticeContainer final : public Kind<GdprNoticeContainer, ConsentContainer> {
public:
    /// Its answer is stored; Cancel says no.
    static BasicPopup& SetupGDPRPopup(BasicPopup& popup);

protected:
    std::string GetTitle() const override { return HasConsent() ? "consent.enabled" : "consent.disabled"; }
    std::string GetDescription() const override { return HasConsent() ? "consent.enabled.info" : "consent.disabled.info"; }
    bool HasConsent() const override;
    SettingsType GetSettingsType() const override { return SettingsType::PrivacyConsent; }

    void ApproveButton_OnClicked() override;
    void RevokeButton_OnClicked() override;
};
