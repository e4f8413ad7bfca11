#pragma once

#include "client/session/reactions/ReactionManager.h"

/// The rows of the reactions that speak to the player: with a popup, a notice or the curtain. Each theme has its file.
ROWS StoryReactions();

ROWS CityReactions();
ROWS DiscoveryReactions();
ROWS EndingReactions();
ROWS FarewellReactions();
ROWS FeudReactions();
ROWS MeetingReactions();
ROWS MessageReactions();
ROWS TurnReactions();
