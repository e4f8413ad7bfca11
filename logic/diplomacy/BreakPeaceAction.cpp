/*
 * Carries out the end of a peace: first the relation is changed on both sides, then the units of
 * the player who broke it are dealt with. Which state follows, and whether disbanded units are
 * paid for, depends on the version of the game state.
 */
#include "logic/diplomacy/BreakPeaceAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/unit/DisbandUnitAction.h"

void BreakPeaceAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    PlayerState* opponent = gameState.TryGetPlayer(OpponentId);
    if (!player || !opponent) return;
    // Each player keeps a relation of their own towards the other, so both have to be written.
    DiplomacyRelation& relation = PlayerDiplomacyExtensions::GetRelation(*player, OpponentId);
    DiplomacyRelation& otherRelation = PlayerDiplomacyExtensions::GetRelation(*opponent, PlayerId);
    // Since then peace ends with a pause before the war.
    if (gameState.Version >= VersionManager::DIPLOMACY_VERSION_2) {
        relation.State = otherRelation.State = DiplomacyRelationState::BrokenPeace;
        relation.LastPeaceBrokenTurn = otherRelation.LastPeaceBrokenTurn = static_cast<int32_t>(gameState.CurrentTurn);
    } else {
        relation.State = DiplomacyRelationState::War;
        PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(*player, OpponentId, gameState);
        // Set after the call above, so that the opponent ends up Neutral whatever the call did to
        // this relation.
        otherRelation.State = DiplomacyRelationState::Neutral;
    }

    // Nobody attacks out of the peace: those who are among the others are lost, and the rest have to wait.
    const bool getPaid = gameState.Version < VersionManager::BUGFIXES_Q1_2025;
    for (TileData& tile : gameState.Map.tiles) {
        // Only units of the player who breaks the peace are touched; those of the opponent keep
        // their moves.
        if (!tile.unit || tile.unit->owner != PlayerId) continue;
        if (tile.owner == OpponentId)
            PushAction<DisbandUnitAction>(gameState, PlayerId, tile.coordinates, getPaid);
        else
            tile.unit->moved = tile.unit->attacked = true;
    }
}

std::string BreakPeaceAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
