#pragma once

#include "backend/records/Lobby.h"
#include "client/multiplayer/matches/popups/MatchPopup.h"

/// The waiting room of an online match: who has come, and the buttons to accept, decline, invite, leave and start. While it is
/// shown it follows what the server says. Cancel only closes it, whatever its first button is.
///
///     LobbyPopup& popup = PopupManager::GetLobbyPopup();
///     popup.SetData(&lobby);
///     popup.Show();
class LobbyPopup final : public Kind<LobbyPopup, MatchPopup> {
public:
    /// Null is a lobby of which nothing is known.
    void SetData(const LobbyGameViewModel* lobby);
    void RefreshPopup();
    const std::optional<LobbyGameViewModel>& Lobby() const { return lobbyGameViewModel; }

    /// The open one that shows this lobby, or null.
    static LobbyPopup* Find(const Guid& lobbyId);
    /// On top of all others, out of the middle, unless it is there.
    static LobbyPopup& Open(const LobbyGameViewModel& lobby);
    /// With the computer players.
    static int32_t MaxPlayers(const LobbyGameViewModel& lobby);

    void Skip() override { Hide(); }
    void ResetPopup() override;
    void OnEnabled() override;
    void Update() override;

private:
    EventNames GetEventNames() const override { return {"lobby_popup_view", "lobby_info_click"}; }
    /// With the time that is left, where a tournament does not wait longer.
    void ShowDescription(const LobbyGameViewModel& presented);
    void AddPlayerButtons(const LobbyGameViewModel& presented);
    void ShowButtons(const LobbyGameViewModel& lobby);
    Routine OnShowPlayerInfo(Guid userId);
    void OnShowBotInfo(int32_t difficulty);
    void OnShowInvitePlayer();

    void OnReceivedLobbyUpdate(const LobbyGameViewModel& lobby);
    void OnLobbiesUpdated();

    std::optional<LobbyGameViewModel> lobbyGameViewModel;
    bool isWaitingForStartTime = false;
    DateTime describedAt;
    std::optional<Guid> startingGameId; // a live match has been started from it
};
