/*
 * Loads games to watch, saves games, and lists saved and recent ones. SpectateGame sends its
 * answer through LogGameOf, which logs the id only if a game came back; SpectateGameHttp uses
 * CallSignedIn and has no such second log line.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<GameViewModel> BackendAdapter::GetGameSpectateViewModelByIdAsync(Guid gameId)
{
    return Call(Operations::GetGameSpectateViewModelByIdAsync, gameId);
}

PendingResponse<GameViewModel> BackendAdapter::SpectateGame(Guid gameId)
{
    LogDebug("Downloading game to spectate: {0}", gameId);
    return LogGameOf(Call(Operations::SpectateGame, gameId), "Game loaded: {0}");
}

PendingResponse<GameViewModel> BackendAdapter::SpectateGameHttp(SpectateGameBindingModel model)
{
    LogDebug("Spectating game.");
    return CallSignedIn(Operations::SpectateGameHttp, std::move(model));
}

PendingResponse<ResponseViewModel> BackendAdapter::SaveGame(SaveGameBindingModel model)
{
    return Call(Operations::SaveGame, model);
}

// Takes no argument, where GetRecentGames wants a model.
PendingResponseList<GameSummaryViewModel> BackendAdapter::GetSavedGames() { return Call(Operations::GetSavedGames); }

PendingResponseList<GameSummaryViewModel> BackendAdapter::GetRecentGames(RecentGamesBindingModel model)
{
    return Call(Operations::GetRecentGames, model);
}
