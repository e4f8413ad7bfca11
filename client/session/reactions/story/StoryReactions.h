#pragma once

#include "client/session/reactions/ReactionManager.h"

/// The rows of the reactions that speak to the player: with a popup, a notice or the curtain. Each theme has its file.
ReactionManager::Table StoryReactions();

ReactionManager::Table CityReactions();
ReactionManager::Table DiscoveryReactions();
ReactionManager::Table EndingReactions();
ReactionManager::Table FarewellReactions();
ReactionManager::Table FeudReactions();
ReactionManager::Table MeetingReactions();
ReactionManager::Table MessageReactions();
ReactionManager::Table TurnReactions();
