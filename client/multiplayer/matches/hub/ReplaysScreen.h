#pragma once

#include "client/multiplayer/matches/hub/NetworkListScreen.h"

struct GameSummaryViewModel;

/// The hub's tab with the matches that can be watched again: the last ones, then the favourites.
class ReplaysScreen final : public Kind<ReplaysScreen, NetworkListScreen> {
public:
    const Template* replayGameInfoRowPrefab = nullptr;
    FIELDS_OF_DERIVED(ReplaysScreen, NetworkListScreen, replayGameInfoRowPrefab)

private:
    Task<> LoadAsync(bool forceReload) override;
    Task<> BuildListAsync() override;
    void AddGameRow(std::string_view section, const GameSummaryViewModel& summary, bool isFavorite);
};
