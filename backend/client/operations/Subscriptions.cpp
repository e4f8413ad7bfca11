/*
 * Turns the server's updates about games on and off: for one game, for a list of summaries, or for
 * all games the user takes part in. No record of subscriptions is kept here, so the caller has to
 * pair each one with its counterpart.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<ResponseViewModel> BackendAdapter::SubscribeToGame(SubscribeToGameBindingModel model)
{
    LogDebug("Subscribing to {0}, {1}", model.SubscriptionType, model.GameId);
    return Call(Operations::SubscribeToGame, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::SubscribeToGameSummaries(SubscribeToGameSummariesBindingModel model)
{
    // Built for the log alone: ids A and B give "A,B", with no comma in front of the first. A
    // missing list gives empty text, and the model is sent unchanged.
    std::string ids;
    if (model.GameIds)
        for (const Guid& id : *model.GameIds) ids += (ids.empty() ? "" : ",") + id.ToString();
    LogDebug("Subscribing to game summaries: {0}", ids);
    return Call(Operations::SubscribeToGameSummaries, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::SubscribeToParticipatingGameSummaries()
{
    LogDebug("Subscribing to participating game summaries");
    return Call(Operations::SubscribeToParticipatingGameSummaries);
}

PendingResponse<ResponseViewModel> BackendAdapter::UnsubscribeToGame(UnsubscribeToGameBindingModel model)
{
    LogDebug("Unsubscribing to {0}, {1}", model.SubscriptionType, model.GameId);
    return Call(Operations::UnsubscribeToGame, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::UnsubscribeToParticipatingGameSummaries()
{
    LogDebug("Unsubscribing to all summaries by participation");
    return Call(Operations::UnsubscribeToParticipatingGameSummaries);
}
