#pragma once

#include "logic/data/TechData.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Two players meet for the first time, and the one who found the other is paid for the news.
class MeetAction : public Action<ActionType::Meet> {
public:
    uint8_t OtherPlayerId = 0;
    WorldCoordinates Coordinates;

    // Not in the bytes.
    TechData::Type Tech{};
    int32_t RewardMultiplier = 3;

    MeetAction() = default;
    MeetAction(uint8_t playerId, uint8_t otherPlayerId, WorldCoordinates coordinates)
        : Action(playerId), OtherPlayerId(otherPlayerId), Coordinates(coordinates)
    {}

    FIELDS_OF_DERIVED(MeetAction, ActionBase, OtherPlayerId, Coordinates)

    /// The stars: the greater the other one is, the more.
    int32_t GetReward(const GameState& gameState) const;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
