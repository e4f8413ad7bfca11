#pragma once

#include "logic/data/TaskData.h"
#include "logic/engine/ActionBase.h"

/// A player gets a new goal to reach, which may be reached already.
class EnableTaskAction : public Action<ActionType::EnableTask> {
public:
    TaskData::Type Type = TaskData::Type::None;

    EnableTaskAction() = default;
    EnableTaskAction(uint8_t playerId, TaskData::Type type) : Action(playerId), Type(type) {}

    FIELDS_OF_DERIVED(EnableTaskAction, ActionBase, Type | As<int32_t>())

    void Execute(GameState& gameState) override;
};
