/*
 * Declares the action that puts a bubble on a unit or takes it off, with the unit named by id
 * rather than by tile.
 */
#pragma once

#include "logic/engine/ActionBase.h"

/// A bubble closes around a unit, or bursts.
class BubbleAction : public Action<ActionType::Bubble> {
public:
    uint32_t UnitId = 0;
    bool AddBubble = false;

    BubbleAction() = default;
    BubbleAction(uint8_t playerId, uint32_t unitId, bool addBubble) : Action(playerId), UnitId(unitId), AddBubble(addBubble) {}

    // AddBubble is in the bytes only from that version on.
    FIELDS_OF_DERIVED(BubbleAction, ActionBase, UnitId, AddBubble | Since{VersionManager::ZOVODAZU_REWORK_BALANCE_2})

    void Execute(GameState& gameState) override;
};
