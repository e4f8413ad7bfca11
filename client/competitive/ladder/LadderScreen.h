#pragma once

#include "client/competitive/ladder/LadderManager.h"
#include "client/multiplayer/matches/hub/NetworkListScreen.h"

/// The season of the ladder that runs, or else the next one. It stands in the hub, but has no tab: the tournament screen leads here.
class LadderScreen final : public Kind<LadderScreen, NetworkListScreen> {
public:
    const Template* detailsTemplate = nullptr;
    FIELDS_OF_DERIVED(LadderScreen, NetworkListScreen, detailsTemplate)

    /// In the place of all rows. Without its details, there is no ladder.
    void ShowSeason(const LadderManager::CachedLadderData& season);

    void OnEnabled() override;

private:
    /// Always from the server: no push tells of a ranking.
    Task<> LoadAsync(bool forceReload) override;
    Task<> BuildListAsync() override;

    std::optional<Guid> currentLadderId; // of the last one whose details have come
    bool isUpcoming = false;
    std::string failure; // of the latest load
};
