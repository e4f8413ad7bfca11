#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/text/Label.h"

struct GameState;
struct PlayerState;

/// The badge that tells the viewer's place among all players: green for the first, else blue.
class PositionDisplay final : public Kind<PositionDisplay, UIBasicComponent> {
public:
    Ref<Label> label;
    Ref<Graphic> bg;
    FIELDS_OF(PositionDisplay, label, bg)

    /// All players, the first one first. Once an online match is decided, whoever has resigned stands behind the others, as in its
    /// result.
    static std::vector<const PlayerState*> RankPlayers(const GameState& state);
    /// How often it has had the players ranked.
    int32_t RankCount() const { return rankCount; }

    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }
    void LateUpdate() override;

private:
    void UpdateLabel();

    std::vector<Subscription> heard;
    bool isStale = false;
    int32_t rankCount = 0;
};
