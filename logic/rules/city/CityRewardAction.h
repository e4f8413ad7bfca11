/*
 * Carries the city and the chosen reward from the player's choice to Execute, and lists both for
 * the bytes.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/CityReward.h"
#include "logic/model/map/WorldCoordinates.h"

/// A city gets the reward that its owner has chosen.
class CityRewardAction : public Action<ActionType::CityReward> {
public:
    WorldCoordinates Coordinates;
    CityReward Reward = CityReward::None;

    CityRewardAction() = default;
    CityRewardAction(uint8_t playerId, CityReward reward, WorldCoordinates coordinates)
        : Action(playerId), Coordinates(coordinates), Reward(reward)
    {}

    // Reward is written as a 16-bit number after Coordinates; another order or width would change
    // the bytes.
    FIELDS_OF_DERIVED(CityRewardAction, ActionBase, Coordinates, Reward | As<uint16_t>())

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
