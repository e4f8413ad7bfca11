#pragma once

#include "client/platform/deeplinks/Intent.h"

class MultiplayerScreenIntent final : public Intent {
public:
    using Intent::Intent;

    Task<> HandleAsync() override;

private:
    bool NeedsServer() const override { return false; }
};

/// The tournaments' screen, and from the menu also the popup of one. Where the player cannot play online, the screen that says why.
class OpenTournamentIntent : public Intent {
public:
    using Intent::Intent;

    Task<> HandleAsync() override;

protected:
    virtual void OpenTournamentPopupAsync(Guid id) const;
};

/// The same for a queue.
class OpenMatchmakingQueueIntent final : public OpenTournamentIntent {
public:
    using OpenTournamentIntent::OpenTournamentIntent;

protected:
    void OpenTournamentPopupAsync(Guid id) const override;
};
