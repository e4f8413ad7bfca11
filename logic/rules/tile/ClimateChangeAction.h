/*
 * Carries a tile and the climate it is to take. The acting player matters beyond the climate,
 * since Execute takes the skin from them and asks their tribe whether the tile floods.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A tile takes on the climate of a tribe.
class ClimateChangeAction : public Action<ActionType::ClimateChange> {
public:
    WorldCoordinates Coordinates;
    int32_t Climate = 0;

    ClimateChangeAction() = default;
    ClimateChangeAction(uint8_t playerId, WorldCoordinates coordinates, int32_t climate)
        : Action(playerId), Coordinates(coordinates), Climate(climate)
    {}

    FIELDS_OF_DERIVED(ClimateChangeAction, ActionBase, Coordinates, Climate)

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
