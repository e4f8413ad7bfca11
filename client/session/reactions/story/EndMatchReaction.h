#pragma once

#include "client/session/reactions/ActionReaction.h"
#include "logic/match/EndMatchAction.h"

/// The last reaction of a match. Outside a replay it never completes: the pump stays on it until the match is left.
class EndMatchReaction final : public ActionReaction<EndMatchAction> {
public:
    using ActionReaction::ActionReaction;
    void Execute(Completion onComplete) override;

    /// The open match has ended as it stands. Whoever has resigned has not won.
    static void ShowResult();
};
