#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The ice on a tile becomes water again.
class BreakIceAction : public Action<ActionType::BreakIce> {
public:
    // Not in the bytes.
    WorldCoordinates Coordinates;

    BreakIceAction() = default;
    BreakIceAction(uint8_t playerId, WorldCoordinates coordinates) : Action(playerId), Coordinates(coordinates) {}

    void Execute(GameState& gameState) override;
};
