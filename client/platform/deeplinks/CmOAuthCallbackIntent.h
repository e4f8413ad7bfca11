#pragma once

#include "client/platform/deeplinks/Intent.h"

/// The way back from the page that hands out the tournament pass: gives the page's code to the server, and enters the tournament for
/// which the player set out.
class CmOAuthCallbackIntent final : public Intent {
public:
    using Intent::Intent;

    Task<> HandleAsync() override;
    bool CanBeQueuedAfterIntent(const Intent& other) const override;

private:
    Task<bool> SubmitAuthcodeAsync(std::string code);
};
