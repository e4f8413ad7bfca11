#pragma once

#include "backend/records/Lobby.h"
#include "client/multiplayer/matches/rows/MatchRow.h"

class GameInfoTimer;

/// A lobby in a list: what it waits for, and a sign if its match will be live. It opens the lobby's popup.
class LobbyGameInfoRow final : public Kind<LobbyGameInfoRow, MatchRow> {
public:
    Ref<GameInfoTimer> timer;
    FIELDS_OF_DERIVED(LobbyGameInfoRow, MatchRow, timer)

    void SetData(const LobbyGameViewModel& lobby);
    const LobbyGameViewModel& Lobby() const { return lobbyGameViewModel; }
    void ShowLobbyInfo();

protected:
    void Open() override { ShowLobbyInfo(); }

private:
    LobbyGameViewModel lobbyGameViewModel;
};
