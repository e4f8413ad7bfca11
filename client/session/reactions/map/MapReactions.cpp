/*
 * Gathers the reactions of nine themes, from combat to tile updates, into the one table that plays
 * on the map.
 */
#include "client/session/reactions/map/MapReactions.h"

ReactionManager::Table MapReactions()
{
    ReactionManager::Table rows;
    for (const auto theme : {CombatReactions, ImprovementReactions, MovementReactions, KillReactions, GrowthReactions,
                             FreezeAndHealReactions, TrainingReactions, RevealReactions, TileUpdateReactions})
        rows.merge(theme());
    return rows;
}
