#pragma once

#include "logic/engine/ActionBase.h"

/// Marks the end of the match. Changes nothing.
class EndMatchAction : public Action<ActionType::EndMatch> {
public:
    using Action::Action;
};
