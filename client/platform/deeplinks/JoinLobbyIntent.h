#pragma once

#include "client/platform/deeplinks/Intent.h"

/// Shows the lobby to which the player is invited.
class JoinLobbyIntent final : public Intent {
public:
    using Intent::Intent;

    Task<> HandleAsync() override;

private:
    Task<> JoinLobby(Guid lobbyId);
};
