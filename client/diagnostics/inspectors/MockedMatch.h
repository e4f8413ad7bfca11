#pragma once

#include "base/Task.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "logic/model/GameState.h"
#include "stage/core/Kind.h"

/// A match that nobody plays, for a scene in which something is tried out. The whole client takes it for the one that is open, with
/// its first player at this device. It is never saved, so everybody may change it behind the back of the rules.
class MockedMatch final : public Kind<MockedMatch>, public IMatchView {
public:
    int32_t seed = 1;
    int32_t mapSize = 11;
    int32_t opponents = 1;
    FIELDS_OF(MockedMatch, seed, mapSize, opponents)

    GameState* State() override;
    PlayerState* LocalPlayer() override;
    bool IsViewing(uint8_t playerId) override;
    void LevelLoaded() override { showing = ShowMap(); }

    void OnCreated() override;
    void OnDestroyed() override;

private:
    /// Once its pictures are there.
    Task<> ShowMap();

    std::optional<GameState> match;
    Token plug;
    Task<> showing;
};
