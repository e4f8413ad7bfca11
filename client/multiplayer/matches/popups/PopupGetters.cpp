/*
 * Hands out the match and lobby popups, asking GetPopup for each by type and name.
 */
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/ui/popups/PopupManager.h"

GameInfoPopup& PopupManager::GetGameInfoPopup() { return GetPopup<GameInfoPopup>("gameInfoPopup"); }
LobbyPopup& PopupManager::GetLobbyPopup() { return GetPopup<LobbyPopup>("lobbyPopup"); }
