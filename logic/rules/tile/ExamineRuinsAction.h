#pragma once

#include "logic/data/UnitData.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/queries/RuinsRewardData.h"

struct TechData;

/// A unit searches a ruin and finds something.
class ExamineRuinsAction : public Action<ActionType::ExamineRuins> {
public:
    WorldCoordinates Coordinates;
    RuinsReward Reward = RuinsReward::None;

    // Not in the bytes.
    const TechData* Tech = nullptr; // the technology that was found, for the client

    ExamineRuinsAction() = default;
    ExamineRuinsAction(uint8_t playerId, RuinsReward reward, WorldCoordinates coordinates)
        : Action(playerId), Coordinates(coordinates), Reward(reward)
    {}

    FIELDS_OF_DERIVED(ExamineRuinsAction, ActionBase, Coordinates, Reward | As<uint16_t>())

    /// The ship that lies in a sunken ruin.
    static UnitData::Type GetBattleShipRewardUnit(const GameState& gameState);

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
