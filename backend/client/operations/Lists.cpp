/*
 * Fetches lists of games, as full view models or as summaries, and a single matchmaking game by
 * its id. The list calls take no argument, so the caller cannot narrow the result here.
 */
#include "backend/client/operations/Calls.h"

PendingResponseList<GameViewModel> BackendAdapter::GetGamesByOwner() { return Call(Operations::GetGamesByOwner); }

PendingResponseList<GameViewModel> BackendAdapter::GetGamesByParticipation() { return Call(Operations::GetGamesByParticipation); }

PendingResponseList<GameSummaryViewModel> BackendAdapter::GetGameSummariesByOwner()
{
    return Call(Operations::GetGameSummariesByOwner);
}

PendingResponseList<GameSummaryViewModel> BackendAdapter::GetGameSummariesByParticipation()
{
    return Call(Operations::GetGameSummariesByParticipation);
}

PendingResponse<GameListingViewModel> BackendAdapter::GetGameListings() { return Call(Operations::GetGameListings); }

// The three versions of this call share one result type but use separate operations, so changing
// one leaves the others alone.
PendingResponse<GameListingViewModel> BackendAdapter::GetGameListingsV2() { return Call(Operations::GetGameListingsV2); }

PendingResponse<GameListingViewModel> BackendAdapter::GetGameListingsV3() { return Call(Operations::GetGameListingsV3); }

// The id is a 64-bit number and not a Guid.
PendingResponse<MatchmakingGameSummaryViewModel> BackendAdapter::GetMatchmakingGameById(int64_t gameId)
{
    return Call(Operations::GetMatchmakingGameById, gameId);
}
