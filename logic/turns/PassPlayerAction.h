#pragma once

#include "logic/engine/ActionBase.h"

/// Marks the place where the device is handed to the next person. Changes nothing.
class PassPlayerAction : public Action<ActionType::PassPlayer> {
public:
    using Action::Action;
};
