#pragma once

#include "base/Enumeration.h"

/// What the statistics hear of the weekly challenge.
namespace WeeklyChallengeAnalytics {

ENUMERATION(WcEvent, int32_t, GameStarted = 0, GameCompleted = 1, Resigned = 2, ReplayStarted = 3);

/// With the week in which the first one of this run was sent.
void Send(WcEvent event);

} // namespace WeeklyChallengeAnalytics
