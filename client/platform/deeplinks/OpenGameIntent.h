#pragma once

#include "client/platform/deeplinks/Intent.h"

struct GameSummaryViewModel;

/// Opens what the id names, behind the curtain: a lobby, the player's match, the replay of an ended one, or else what is known of it.
class OpenGameIntent : public Intent {
public:
    using Intent::Intent;
    ~OpenGameIntent() override { LetGo(); }

    Task<> HandleAsync() override;
    /// False when it has not opened.
    virtual Task<bool> OpenGame(Guid gameId);

protected:
    Task<bool> EnsureLoggedIn();
    /// From here on the curtain is that of the opening match, which lifts it also when it fails.
    void HandOverCurtain();

private:
    Task<bool> DeepLinkOpenGame();
    void LowerCurtain(float seconds);
    void OnBack();
    Task<bool> OpenSummary(GameSummaryViewModel summary);

    bool shouldFadeOut = false;  // the curtain is ours
    bool isPopupTelling = false; // so it needs no notice
};

/// Opens a running match and asks for nothing else.
class OpenStartedGameIntent final : public OpenGameIntent {
public:
    using OpenGameIntent::OpenGameIntent;

    Task<bool> OpenGame(Guid gameId) override;
};
