#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A city or village gets a new owner, with all the land around it.
class CaptureCityAction : public Action<ActionType::CaptureCity> {
public:
    static constexpr int32_t CAPTURE_CITY_DELAY = 1000; // milliseconds that the client waits

    WorldCoordinates Coordinates;
    uint8_t OldOwnerId = 0;

    // Not in the bytes.
    WorldCoordinates PreviousHomeTown;
    int32_t Score = 0;

    CaptureCityAction() = default;
    CaptureCityAction(uint8_t playerId, WorldCoordinates coordinates, uint8_t oldOwnerId)
        : Action(playerId), Coordinates(coordinates), OldOwnerId(oldOwnerId)
    {}

    FIELDS_OF_DERIVED(CaptureCityAction, ActionBase, Coordinates, OldOwnerId)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
