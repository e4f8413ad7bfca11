#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The tiles around a place freeze, and perhaps the units on them.
class FreezeAreaAction : public Action<ActionType::FreezeArea> {
public:
    WorldCoordinates Coordinates;
    uint16_t Radius = 0;
    bool FreezeUnits = false;
    bool OnlyOwnedTiles = false;

    // Not in the bytes.
    int32_t frozenTiles = 0; // how many it were

    FreezeAreaAction() = default;
    FreezeAreaAction(uint8_t playerId, WorldCoordinates coordinates, uint16_t radius, bool freezeUnits, bool onlyOwnedTiles)
        : Action(playerId), Coordinates(coordinates), Radius(radius), FreezeUnits(freezeUnits), OnlyOwnedTiles(onlyOwnedTiles)
    {}

    FIELDS_OF_DERIVED(FreezeAreaAction, ActionBase, Coordinates, Radius, FreezeUnits, OnlyOwnedTiles)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
