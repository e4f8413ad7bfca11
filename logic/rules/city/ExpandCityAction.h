#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The border of a city grows by one tile to each side.
class ExpandCityAction : public Action<ActionType::ExpandCity> {
public:
    // Not in the bytes.
    WorldCoordinates Coordinates;

    ExpandCityAction() = default;
    ExpandCityAction(uint8_t playerId, WorldCoordinates coordinates) : Action(playerId), Coordinates(coordinates) {}

    void Execute(GameState& gameState) override;
};
