#pragma once

#include "base/Completion.h"
#include "base/Owner.h"
#include "logic/model/map/WorldCoordinates.h"

#include <string>

class ActionBase;

/// Shows the player what one action has done. The pump makes it right after its action ran (ReactionManager), and runs nothing else
/// until it is complete:
///
///     void HealReaction::Execute(Completion onComplete)
///     {
///         …
///         GameManager::DelayCall(200, onComplete);
///     }
///
/// - It reads the match and never changes it. The state may be replaced while it plays: it keeps ids and coordinates.
/// - It lives until its completion has come, or the match is left. One that loses its completion (the delay was cancelled, the popup
///   removed) ends by itself, and the whole map is drawn anew.
/// - A view that is missing or hidden is skipped, without a sound and without an error.
class ReactionBase : public Owner {
public:
    virtual void Execute(Completion onComplete) { onComplete(); }

    /// The camera goes there first, if the viewer knows the place.
    virtual bool ShouldFocusCamera() const { return false; }
    virtual WorldCoordinates GetCameraFocusCoordinates() const { return WorldCoordinates::NULL_COORDINATES; }
    virtual float GetCameraFocusSpeed() const { return 0.8f; }
    virtual bool ShouldNudgeToCenter() const { return false; }

    /// A line for the log.
    virtual std::string ToString() const;

    /// The pump has gone on without it: its later steps do not happen.
    void Drop() { LetGo(); }

protected:
    /// A later step, for a camera move or an animation to end with. It happens however that ends, unless the reaction was dropped.
    Completion Then(std::function<void()> step);
    std::string ClassName() const;
    /// What the viewer has not just done is what the camera follows.
    static bool IsRecapOrOpponentAction(const ActionBase& action);
};
