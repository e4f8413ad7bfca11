#pragma once

#include "client/platform/deeplinks/Intent.h"

/// Asks whether the tournaments' service may know this account, and tells the server so, with the token that works once. What cannot
/// be done yet is kept, and comes back with the next connection or focus.
class LinkCmAccountIntent final : public Intent {
public:
    static constexpr const char *CM_LOGIN_POPUP_ID = "CMLoginPopup", *CM_VERIFICATION_POPUP_ID = "CMVerificationPopup";
    static constexpr const char* VERIFICATION_URI_KEY = "cm_verification_uri"; // of the link that waits

    using Intent::Intent;

    Task<> HandleAsync() override;
    bool CanBeQueuedAfterIntent(const Intent& other) const override;

private:
    void Postpone();
    void GiveUp();
    void AskForConsent(const std::string& token);
    void AskForLogin();
    void AskForOnlinePlay();
    std::shared_ptr<LinkCmAccountIntent> Self();
    static Task<> ShowWhatIsMissing(std::shared_ptr<LinkCmAccountIntent> intent);
    static Task<> VerifyAccountsAsync(std::shared_ptr<LinkCmAccountIntent> intent, std::string token);
};
