/*
 * Carries the centre and the radius of the area whose ice is to break. Execute only hands the work
 * out, tile by tile, to other actions on the stack.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The ice around a place becomes water again.
class BreakIceAreaAction : public Action<ActionType::BreakIceArea> {
public:
    WorldCoordinates Coordinates;
    uint16_t Radius = 0;

    BreakIceAreaAction() = default;
    BreakIceAreaAction(uint8_t playerId, WorldCoordinates coordinates, uint16_t radius)
        : Action(playerId), Coordinates(coordinates), Radius(radius)
    {}

    // A field that is missing from this list does not travel in the bytes.
    FIELDS_OF_DERIVED(BreakIceAreaAction, ActionBase, Coordinates, Radius)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
