#pragma once

#include "backend/records/Lobby.h"
#include "base/Task.h"

class GameManager;

/// Asks the server for a new lobby, or for opponents. They go on whatever is on the screen. After a request that had no answer, the
/// server is first asked whether it has that lobby or search: if it is what is wished for now, then it is the one. Another lobby
/// stays, for a friend may wait in it; another search goes, unless it has found somebody.
namespace NewGames {

Task<ServerResponse<LobbyGameViewModel>> CreateLobby(GameManager& manager, CreateLobbyBindingModel wish);
bool IsCreatingLobby();

Task<ServerResponse<MatchmakingSubmissionViewModel>> FindOpponents(GameManager& manager, SubmitMatchmakingBindingModel wish);
bool IsFindingOpponents();

} // namespace NewGames
