/*
 * Carries a technology and its price to the moment it is learned.
 */
#pragma once

#include "logic/data/TechData.h"
#include "logic/engine/ActionBase.h"

/// A player learns a technology and pays for it.
class ResearchAction : public Action<ActionType::Research> {
public:
    TechData::Type Type{};
    // Set by whoever creates the action and charged as it stands, without being worked out again.
    int32_t Cost = 0;

    ResearchAction() = default;
    ResearchAction(uint8_t playerId, TechData::Type type, int32_t cost) : Action(playerId), Type(type), Cost(cost) {}

    FIELDS_OF_DERIVED(ResearchAction, ActionBase, Type | As<uint16_t>(), Cost)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
