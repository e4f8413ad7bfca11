#pragma once

#include "backend/records/GameRequests.h"

/// The request to the matchmaking with which a match of the ladder is played. It names no ladder: the backend knows it by being
/// exactly this.
inline SubmitMatchmakingBindingModel LadderWish(int32_t version, Platform platform)
{
    return {.Version = version,
            .OpponentCount = -1,
            .TimeLimit = -1,
            .Platform = platform,
            .AllowCrossPlay = true,
            .UseLobbies = true};
}
