/*
 * Describes one reward that a unit sets off in a city it has entered: whose it is, on which tile,
 * what kind of reward, and what kind of unit brought it.
 */
#pragma once

#include "logic/data/UnitData.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/map/CityReward.h"
#include "logic/model/map/WorldCoordinates.h"

/// What a spy causes in the city that it has entered.
class InfiltrationRewardAction : public Action<ActionType::InfiltrationReward> {
public:
    WorldCoordinates Coordinates;
    CityReward Reward = CityReward::None;
    UnitData::Type UnitType = UnitData::Type::None; // what the spy was

    InfiltrationRewardAction() = default;
    InfiltrationRewardAction(uint8_t playerId, CityReward reward, WorldCoordinates coordinates, UnitData::Type unitType)
        : Action(playerId), Coordinates(coordinates), Reward(reward), UnitType(unitType)
    {}

    // Both kinds are stored as 16-bit numbers. UnitType is stored only from DIPLOMACY_VERSION_2
    // on, so an action read from older data keeps None there.
    FIELDS_OF_DERIVED(InfiltrationRewardAction, ActionBase, Coordinates, Reward | As<uint16_t>(),
                      UnitType | As<uint16_t>() | Since{VersionManager::DIPLOMACY_VERSION_2})

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
