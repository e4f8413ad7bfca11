/*
 * Creates, fetches and joins games, and reports finished ones. Several operations come in two
 * forms: the plain one goes through Call, while the one ending in Http moves its model into
 * CallSignedIn. CreateGame and JoinGame also pass their pending answer through LogGameOf, which
 * notes the game's id once the answer is there.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<GameViewModel> BackendAdapter::CreateGame(CreateGameBindingModel model)
{
    LogDebug("Creating new game");
    return LogGameOf(Call(Operations::CreateGame, model), "Game created: {0}");
}

PendingResponse<GameViewModel> BackendAdapter::CreateGameHttp(CreateGameBindingModel model)
{
    LogDebug("Creating game.");
    return CallSignedIn(Operations::CreateGameHttp, std::move(model));
}

PendingResponse<MatchmakingSubmissionViewModel> BackendAdapter::SubmitMatchmakingRequest(SubmitMatchmakingBindingModel model)
{
    LogDebug("Submitting matchmaking request");
    return Call(Operations::SubmitMatchmakingRequest, model);
}

// Takes a bare id, where the Http form wants a GetGameViewModelBindingModel; the two are not
// interchangeable for callers.
PendingResponse<GameViewModel> BackendAdapter::GetGameViewModelByIdAsync(Guid gameId)
{
    return Call(Operations::GetGameViewModelByIdAsync, gameId);
}

PendingResponse<GameViewModel> BackendAdapter::GetGameViewModelByIdHttp(GetGameViewModelBindingModel model)
{
    LogDebug("Getting game.");
    return CallSignedIn(Operations::GetGameViewModelByIdHttp, std::move(model));
}

PendingResponse<GameSummaryViewModel> BackendAdapter::GetGameSummaryViewModelByIdAsync(Guid gameId)
{
    return Call(Operations::GetGameSummaryViewModelByIdAsync, gameId);
}

PendingResponse<GameSummaryViewModel> BackendAdapter::GetGameSummaryViewModelByIdHttp(GetGameViewModelBindingModel model)
{
    LogDebug("Getting game summary.");
    return CallSignedIn(Operations::GetGameSummaryViewModelByIdHttp, std::move(model));
}

PendingResponse<ResponseViewModel> BackendAdapter::TrackFinishedGame(FinishedGameBindingModel model)
{
    // A missing device id is logged as empty text and stays missing in the model that is sent.
    LogDebug("Submitting finshed game request {0} {1}", model.DeviceId.value_or(""), model.GameType);
    return Call(Operations::TrackFinishedGame, model);
}

PendingResponse<GameViewModel> BackendAdapter::JoinGame(Guid gameId)
{
    LogDebug("Joining game {0}", gameId);
    return LogGameOf(Call(Operations::JoinGame, gameId), "Game joined: {0}");
}

PendingResponse<GameViewModel> BackendAdapter::JoinGameHttp(JoinGameBindingModel model)
{
    LogDebug("Joining game.");
    return CallSignedIn(Operations::JoinGameHttp, std::move(model));
}

// Waits for the request, logs the id of the game it brought, and passes the response on unchanged.
// With no Data, as a failed request may leave it, nothing is logged and the caller still gets the
// response. The request is taken by value so that the coroutine owns it while waiting. The format
// is only a view and is read after the wait, so its text must outlive the request; string literals
// do.
PendingResponse<GameViewModel> BackendAdapter::LogGameOf(PendingResponse<GameViewModel> request, std::string_view format)
{
    ServerResponse<GameViewModel> response = co_await std::move(request);
    if (response.Data) LogDebug(format, response.Data->Id);
    co_return response;
}
