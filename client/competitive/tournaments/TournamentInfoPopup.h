#pragma once

#include "client/competitive/tournaments/EventPopup.h"
#include "client/competitive/tournaments/TournamentManager.h"

class TournamentBracketButtonWrapper;

/// One tournament: where the player stands in it and until when, who else is there, and the one thing to do next. It follows the
/// TournamentManager and the lists of lobbies and matches while it is open.
class TournamentInfoPopup final : public Kind<TournamentInfoPopup, EventPopup> {
public:
    /// Shows it, or fills the one that shows it already. Nothing for null.
    static void Open(const SharedTournament& tournament);

    /// Null is one that cannot be read. What an older fill still waits for is never shown.
    void SetData(SharedTournament tournament);
    void RefreshPopup();
    /// The strip and the buttons alone.
    void ShowStanding(const TournamentViewModel& tournament, bool hasGame);
    std::optional<Guid> GetTournamentId() const;
    std::string PrepareTournamentInfo() const;

    void Init() override;
    void ResetPopup() override;
    void OnEnabled() override;

private:
    void ShowSlots(const TournamentViewModel& tournament);
    Task<> FillStatus(SharedTournament tournament);
    Task<> AddPlayerButtons(SharedTournament tournament);
    void OnReceivedTournamentUpdate(const SharedTournament& tournament);
    Routine CatchUp();

    void Take(NextStep step) override;
    void OnSignup() const;
    void OnGoToGame();
    void OnLeave() const;
    void ShowTournament() const;

    Ref<TournamentBracketButtonWrapper> tournamentBracketButton;
    SharedTournament tournamentViewModel;
    std::optional<Guid> relatedGameId, relatedLobbyId;
    Task<> fillingStatus, fillingSeats;
};
