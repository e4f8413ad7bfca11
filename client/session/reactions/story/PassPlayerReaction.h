#pragma once

#include "client/session/reactions/ActionReaction.h"
#include "logic/turns/PassPlayerAction.h"

#include <optional>

struct PlayerState;

/// Friends at one device hand it over. The curtain closes, and only behind it is the map the next player's. When they press start,
/// the match is saved and goes back to the last command that they have seen; the rest comes as a recap once the curtain is open.
/// A computer player moves behind it.
class PassPlayerReaction final : public ActionReaction<PassPlayerAction> {
public:
    using ActionReaction::ActionReaction;
    void Execute(Completion onComplete) override;

    /// A match that is opened has no reaction to complete.
    static void ShowOverlay(const PlayerState& nextPlayer, bool instant, std::optional<Completion> onComplete = std::nullopt);
    /// A recap leads the view to others. Its end brings it back, unless the player has moved the map.
    static void LeadHome();
};
