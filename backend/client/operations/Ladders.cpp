/*
 * Reads the recurring ladder and the details, placements and matches of a single ladder, and lets
 * the user join one. Nothing is kept between calls, so the ladder's id has to be given anew each
 * time.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<RecurringLadderViewModel> BackendAdapter::GetRecurringLadder() { return Call(Operations::GetRecurringLadder); }

PendingResponse<LadderViewModel> BackendAdapter::GetLadderDetails(Guid ladderId)
{
    return Call(Operations::GetLadderDetails, ladderId);
}

PendingResponse<LadderPlacementsViewModel> BackendAdapter::GetLadderPlacements(Guid ladderId)
{
    return Call(Operations::GetLadderPlacements, ladderId);
}

// Needs a model, where details and placements take the bare ladder id.
PendingResponse<LadderMatchesViewModel> BackendAdapter::GetLadderMatches(GetLadderMatchesBindingModel model)
{
    return Call(Operations::GetLadderMatches, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::JoinLadder(JoinLadderBindingModel model)
{
    LogDebug("Join ladder: {0}", model.LadderId);
    return Call(Operations::JoinLadder, model);
}
