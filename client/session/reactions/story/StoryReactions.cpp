#include "client/session/reactions/story/StoryReactions.h"

#include "client/session/reactions/story/PassPlayerReaction.h"
#include "client/session/reactions/story/StartMatchReaction.h"

ROWS StoryReactions()
{
    ROWS rows = ROWSOF<StartMatchReaction, PassPlayerReaction>();
    for (const auto theme : {&CityReactions, &DiscoveryReactions, &EndingReactions, &FarewellReactions, &FeudReactions,
                             &MeetingReactions, &MessageReactions, &TurnReactions})
        rows.merge(theme());
    return rows;
}
