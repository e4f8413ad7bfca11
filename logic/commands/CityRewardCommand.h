/*
 * Carries a player's choice of reward for one city that has grown; of all rewards only Explorer
 * asks the server for confirmation.
 */
#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/CityReward.h"
#include "logic/model/map/WorldCoordinates.h"

/// Chooses the reward of a city that has reached a new level.
class CityRewardCommand : public Command<CommandType::CityReward> {
public:
    WorldCoordinates Coordinates;
    CityReward Reward = CityReward::None;

    CityRewardCommand() = default;
    CityRewardCommand(uint8_t playerId, CityReward reward, WorldCoordinates coordinates)
        : Command(playerId), Coordinates(coordinates), Reward(reward)
    {}

    // The reward goes through the field list as a uint16_t, so its values have to fit into 16
    // bits.
    FIELDS_OF_DERIVED(CityRewardCommand, CommandBase, Coordinates, Reward | As<uint16_t>())

    bool NeedServerConfirmation() const override { return Reward == CityReward::Explorer; }
    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
