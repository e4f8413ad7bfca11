#pragma once

#include "logic/model/bytes/StateDigest.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

/// Lets one action run alone and gives it back. What it has pushed waits on the stack.
template<class A, class... V> A Do(GameState& match, V&&... values)
{
    A action(std::forward<V>(values)...);
    action.Execute(match);
    return action;
}

/// The same, and then everything that follows from it.
template<class A, class... V> void DoAll(GameState& match, V&&... values)
{
    Do<A>(match, std::forward<V>(values)...);
    EXPECT_TRUE(ActionManagerUtils::PerformAllQueuedActions(match));
}
