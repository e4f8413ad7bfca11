#include "client/platform/services/GameCenter.h"

IGameCenter& PlatformServices::GameCenter() { return GameCenterStandIn::Get(); }

GameCenterStandIn& GameCenterStandIn::Get()
{
    static GameCenterStandIn standIn;
    return standIn;
}

// An assignment, not a comparison: a refusal also ends an earlier sign-in.
Task<bool> GameCenterStandIn::Authenticate() { co_return isAuthenticated = accepts; }
