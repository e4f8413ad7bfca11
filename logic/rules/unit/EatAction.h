#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A unit that has eaten another grows by one part.
class EatAction : public Action<ActionType::Eat> {
public:
    uint32_t Eater = 0;           // a unit id; the bytes hold its lower half
    WorldCoordinates Coordinates; // where the new part is

    EatAction() = default;
    EatAction(uint8_t playerId, uint32_t eater) : Action(playerId), Eater(eater) {}

    FIELDS_OF_DERIVED(EatAction, ActionBase, Eater | As<uint16_t>(), Coordinates)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
