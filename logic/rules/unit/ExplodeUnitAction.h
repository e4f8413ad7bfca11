#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The unit on a tile blows itself up and hurts all around it.
class ExplodeUnitAction : public Action<ActionType::Explode> {
public:
    WorldCoordinates Coordinates;
    WorldCoordinates HomeCoordinates; // the unit's home, for the client

    ExplodeUnitAction() = default;
    ExplodeUnitAction(uint8_t playerId, WorldCoordinates coordinates) : Action(playerId), Coordinates(coordinates) {}

    FIELDS_OF_DERIVED(ExplodeUnitAction, ActionBase, Coordinates, HomeCoordinates)

    void Execute(GameState& gameState) override;
};
