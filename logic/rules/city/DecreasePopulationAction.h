/*
 * Describes the loss of one person in the city at Target, with a delay in milliseconds.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// One person leaves a city.
class DecreasePopulationAction : public Action<ActionType::DecreasePopulation> {
public:
    // Holds when the caller names no delay; the connection actions pass the 60 of
    // IncreasePopulationAction instead.
    static constexpr int32_t DEFAULT_DELAY_MILLISECONDS = 200;

    int32_t Delay = 0;
    WorldCoordinates Target;

    DecreasePopulationAction() = default;
    DecreasePopulationAction(uint8_t playerId, WorldCoordinates target, int32_t delay = DEFAULT_DELAY_MILLISECONDS)
        : Action(playerId), Delay(delay), Target(target)
    {}

    FIELDS_OF_DERIVED(DecreasePopulationAction, ActionBase, Delay, Target)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
