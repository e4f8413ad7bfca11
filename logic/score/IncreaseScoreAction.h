/*
 * Holds the points a player gains, with the tile they come from and a delay. Unlike in
 * DecreaseScoreAction, Delay and Source belong to the listed fields, so they travel with the
 * action.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A player's score rises. The points fly in from a tile.
class IncreaseScoreAction : public Action<ActionType::IncreaseScore> {
public:
    int32_t Amount = 0;
    int32_t Delay = 0;
    WorldCoordinates Source;

    IncreaseScoreAction() = default;
    IncreaseScoreAction(uint8_t playerId, int32_t amount, WorldCoordinates source, int32_t delay)
        : Action(playerId), Amount(amount), Delay(delay), Source(source)
    {}

    FIELDS_OF_DERIVED(IncreaseScoreAction, ActionBase, Amount, Delay, Source)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
