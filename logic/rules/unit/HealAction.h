#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The unit on a tile gets well: it loses its poison, or else regains health.
class HealAction : public Action<ActionType::Heal> {
public:
    WorldCoordinates Coordinates;
    uint16_t FixedHealAmount = 0; // 0: as much as the tile gives

    // Not in the bytes.
    uint16_t HealAmount = 0; // what it was in the end

    HealAction() = default;
    HealAction(uint8_t playerId, WorldCoordinates coordinates, uint16_t fixedHealAmount)
        : Action(playerId), Coordinates(coordinates), FixedHealAmount(fixedHealAmount)
    {}

    FIELDS_OF_DERIVED(HealAction, ActionBase, Coordinates, FixedHealAmount)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
