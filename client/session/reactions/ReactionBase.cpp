/*
 * Gives reactions their log names, guarded later steps and the test for whether the camera should
 * follow.
 */
#include "client/session/reactions/ReactionBase.h"

#include "client/core/GameManager.h"
#include "client/session/ClientBase.h"
#include "logic/engine/ActionBase.h"
#include "stage/core/Ref.h"

#include <boost/core/demangle.hpp>

std::string ReactionBase::ClassName() const { return boost::core::demangle(typeid(*this).name()); }

std::string ReactionBase::ToString() const { return Format("{0} ()", ClassName()); }

Completion ReactionBase::Then(std::function<void()> step)
{
    // The Ref empties when the reaction is dropped or destroyed, so a late completion skips the
    // step instead of reaching a dead object.
    return Completion([self = Ref(this), step = std::move(step)] {
        if (self) step();
    });
}

bool ReactionBase::IsRecapOrOpponentAction(const ActionBase& action)
{
    const ClientBase* const client = GameManager::Client();
    return (client && client->IsRecap()) || !GameManager::IsPlayerViewing(action.PlayerId);
}
