/*
 * Builds the full table of story reactions from two rows of its own and the tables of the eight
 * theme functions, which are called in turn and merged in.
 */
#include "client/session/reactions/story/StoryReactions.h"

#include "client/session/reactions/story/PassPlayerReaction.h"
#include "client/session/reactions/story/StartMatchReaction.h"

ReactionManager::Table StoryReactions()
{
    ReactionManager::Table rows = {ReactionManager::Row<StartMatchReaction>(), ReactionManager::Row<PassPlayerReaction>()};
    for (const auto theme : {&CityReactions, &DiscoveryReactions, &EndingReactions, &FarewellReactions, &FeudReactions,
                             &MeetingReactions, &MessageReactions, &TurnReactions})
        rows.merge(theme());
    return rows;
}
