/*
 * Holds the player and the number of points to take away. The constructor sets no Delay or Source,
 * and neither is listed among the fields, so both keep their defaults after reading back.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A player's score falls.
class DecreaseScoreAction : public Action<ActionType::DecreaseScore> {
public:
    int32_t Amount = 0;

    // Not in the bytes.
    int32_t Delay = 0;
    WorldCoordinates Source;

    DecreaseScoreAction() = default;
    DecreaseScoreAction(uint8_t playerId, int32_t amount) : Action(playerId), Amount(amount) {}

    FIELDS_OF_DERIVED(DecreaseScoreAction, ActionBase, Amount)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
