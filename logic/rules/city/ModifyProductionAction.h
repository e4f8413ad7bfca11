/*
 * Holds a change of production for one tile, which Execute adds to what the tile already yields.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A city earns more or less each turn.
class ModifyProductionAction : public Action<ActionType::ModifyProduction> {
public:
    // Signed, since a negative amount lowers the production.
    int16_t Amount = 0;
    // The tile whose improvement gets the change.
    WorldCoordinates Source;

    ModifyProductionAction() = default;
    ModifyProductionAction(uint8_t playerId, int16_t amount, WorldCoordinates source)
        : Action(playerId), Amount(amount), Source(source)
    {}

    FIELDS_OF_DERIVED(ModifyProductionAction, ActionBase, Amount, Source)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
