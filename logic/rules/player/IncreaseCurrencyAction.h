/*
 * Carries a payment to a player, with the tile it comes from and its delay.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A player earns stars. They fly in from a tile.
class IncreaseCurrencyAction : public Action<ActionType::IncreaseCurrency> {
public:
    static constexpr int32_t DEFAULT_DELAY_MILLISECONDS = 40;
    // PayOut adds this to the default for one star of a payment: 40 + 150 = 190.
    static constexpr int32_t ADDITIONAL_DELAY_MILLISECONDS = 150;

    int32_t Delay = 0;
    WorldCoordinates Source;
    int32_t Amount = 0;

    IncreaseCurrencyAction() = default;
    IncreaseCurrencyAction(uint8_t playerId, WorldCoordinates source, int32_t delay)
        : Action(playerId), Delay(delay), Source(source), Amount(1)
    {}
    // Amount comes before delay, and both are plain integers, so swapped arguments compile. With
    // one number left out, the other is taken as the delay.
    IncreaseCurrencyAction(uint8_t playerId, WorldCoordinates source, int32_t amount, int32_t delay)
        : Action(playerId), Delay(delay), Source(source), Amount(amount)
    {}

    FIELDS_OF_DERIVED(IncreaseCurrencyAction, ActionBase, Delay, Source, Amount)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
