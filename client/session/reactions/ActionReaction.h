#pragma once

#include "client/session/reactions/ReactionBase.h"

#include <memory>

/// A reaction that keeps the action which it shows.
template<class A> class ActionReaction : public ReactionBase {
public:
    using ShownAction = A;
    explicit ActionReaction(std::shared_ptr<const A> shown) : action(*shown), kept(std::move(shown)) {}

protected:
    const A& action;

private:
    std::shared_ptr<const A> kept;
};

/// And the camera goes to its place first, unless the viewer has just done it.
template<class A, auto PLACE = &A::Coordinates> class FollowedReaction : public ActionReaction<A> {
public:
    using ActionReaction<A>::ActionReaction;

    bool ShouldFocusCamera() const override { return ReactionBase::IsRecapOrOpponentAction(this->action); }
    WorldCoordinates GetCameraFocusCoordinates() const override { return this->action.*PLACE; }
};
