#pragma once

#include "base/Task.h"
#include "client/menus/consent/ConsentContainer.h"

/// Whether the server may keep the player's name, friends, matches and scores. Without that the game never signs in.
class ServerConsentContainer final : public Kind<ServerConsentContainer, ConsentContainer> {
public:
    /// Stores the answer, and after a yes signs in; unless silent, behind the banner. The yes stays if that fails.
    static Task<> SetHasServerConsentAndLogin(bool hasConsent, bool silent);

protected:
    std::string GetTitle() const override
    {
        return HasConsent() ? "consent.serverapproval.enabled" : "consent.serverapproval.disabled";
    }
    std::string GetDescription() const override
    {
        return HasConsent() ? "consent.serverapproval.enabled.info" : "consent.serverapproval.disabled.info";
    }
    bool HasConsent() const override;
    SettingsType GetSettingsType() const override { return SettingsType::ServerConsent; }

    void ApproveButton_OnClicked() override;
    void RevokeButton_OnClicked() override;
};
