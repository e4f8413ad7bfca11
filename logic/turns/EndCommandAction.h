#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/engine/CommandType.h"

/// Marks the end of everything that a command caused. Changes nothing.
class EndCommandAction : public Action<ActionType::EndCommand> {
public:
    CommandType commandType = CommandType::None;

    EndCommandAction() = default;
    EndCommandAction(uint8_t playerId, CommandType commandType) : Action(playerId), commandType(commandType) {}

    FIELDS_OF_DERIVED(EndCommandAction, ActionBase, commandType)

    std::string ToString() const override;
};
