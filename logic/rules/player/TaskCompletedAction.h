#pragma once

#include "logic/data/TaskData.h"
#include "logic/engine/ActionBase.h"

/// Tells that a player has reached a goal. Changes nothing.
class TaskCompletedAction : public Action<ActionType::TaskCompleted> {
public:
    TaskData::Type Type = TaskData::Type::None;

    TaskCompletedAction() = default;
    TaskCompletedAction(uint8_t playerId, TaskData::Type type) : Action(playerId), Type(type) {}

    FIELDS_OF_DERIVED(TaskCompletedAction, ActionBase, Type | As<int16_t>() | Since{43})

    std::string ToString() const override;
};
