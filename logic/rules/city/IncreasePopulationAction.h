/*
 * Describes the gain of one person, with the tile the person comes from, the city and a delay.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// One more person lives in a city.
class IncreasePopulationAction : public Action<ActionType::IncreasePopulation> {
public:
    // Also passed by the connection actions to DecreasePopulationAction, so a change here alters
    // the pace of those losses too.
    static constexpr int32_t DEFAULT_DELAY_MILLISECONDS = 60;
    static constexpr int32_t LONG_DELAY_MILLISECONDS = 200;

    // Stays 0 after default construction, while the other constructor gives 60 if no delay is
    // named.
    int32_t Delay = 0;
    WorldCoordinates Source; // where the person comes from
    WorldCoordinates Target; // the city

    IncreasePopulationAction() = default;
    IncreasePopulationAction(uint8_t playerId, WorldCoordinates source, WorldCoordinates target,
                             int32_t delay = DEFAULT_DELAY_MILLISECONDS)
        : Action(playerId), Delay(delay), Source(source), Target(target)
    {}

    FIELDS_OF_DERIVED(IncreasePopulationAction, ActionBase, Delay, Source, Target)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
