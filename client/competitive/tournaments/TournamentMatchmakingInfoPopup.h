#pragma once

#include "client/competitive/tournaments/EventPopup.h"
#include "client/competitive/tournaments/TournamentManager.h"

/// One queue: joining it, how long the player has waited, its offer with the time to answer, and the way to its tournament. It
/// follows the TournamentManager while it is open.
class TournamentMatchmakingInfoPopup final : public Kind<TournamentMatchmakingInfoPopup, EventPopup> {
public:
    /// Unless one shows it already. Nothing for null.
    static void Open(const SharedQueue& queue);

    /// Null is one that cannot be read.
    void SetData(SharedQueue queue);
    /// Of the one that has come of its offer.
    std::optional<Guid> GetTournamentId() const;
    std::string PrepareTournamentInfo() const;

    void Init() override;
    void OnEnabled() override;

private:
    void OnTournamentMatchmakingUpdated(const SharedQueue& queue);
    void Take(NextStep step) override;
    void OnJoinMatchmaking() const;
    void OnLeave() const;
    static Task<> OnGoToTournament(Guid id);

    SharedQueue matchmakingViewModel;
};
