/*
 * Closes the account of a defeated player. The marks on victor and target are written directly,
 * while the removal of units and embassies is pushed as further actions. What is noted, and in
 * whose name units are disbanded, depends on the version of the match, so old matches keep their
 * old course.
 */
#include "logic/match/WipePlayerAction.h"

#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/match/WipePlayerEndAction.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/unit/DisbandUnitAction.h"

void WipePlayerAction::Execute(GameState& gameState)
{
    PlayerState* victor = gameState.TryGetPlayer(PlayerId);
    PlayerState* target = gameState.TryGetPlayer(TargetPlayerId);
    // Without a target nothing happens at all. A missing victor only goes without the wipeOuts
    // count; the rest still runs.
    if (!target) return;
    const bool hasDiplomacy = gameState.Version >= VersionManager::DIPLOMACY_VERSION;

    if (victor) ++victor->wipeOuts;
    if (hasDiplomacy) {
        target->killedTurn = gameState.CurrentTurn;
        target->killerId = PlayerId;
    }
    // Since then the moment is noted here.
    if (gameState.Version >= VersionManager::SKIN_PACK_3_VERSION_2) target->wipedAtCommandIndex = gameState.CurrentCommand - 1;

    // The end marker is pushed ahead of the disbandings and embassy closings. Keep this order of
    // pushes, as it settles the order of the actions.
    PushAction<WipePlayerEndAction>(gameState, PlayerId, TargetPlayerId);
    for (const TileData& tile : gameState.Map.tiles)
        if (tile.unit && tile.unit->owner == TargetPlayerId)
            PushAction<DisbandUnitAction>(gameState, hasDiplomacy ? TargetPlayerId : PlayerId, tile.coordinates, true);

    for (PlayerState& player : gameState.PlayerStates) {
        const bool knowsTarget = PlayerExtensions::KnowsPlayer(player, TargetPlayerId);
        // Whoever knew the fallen changes its aggression toward the victor, and less so the more
        // it disliked the fallen: 300 toward the target gives a change of 700, and 1000 gives
        // none.
        if (knowsTarget)
            PlayerExtensions::ModifyAggression(player, PlayerId,
                                               1000 - PlayerExtensions::GetAggression(player, TargetPlayerId, gameState));
        // At first embassies stayed with those who had not met the fallen.
        if (!hasDiplomacy || (!knowsTarget && gameState.Version < VersionManager::DIPLOMACY_VERSION_4)) continue;
        // An embassy has a direction, so each pair needs both calls.
        PushAction<DestroyEmbassyAction>(gameState, TargetPlayerId, player.Id);
        PushAction<DestroyEmbassyAction>(gameState, player.Id, TargetPlayerId);
    }
}

std::string WipePlayerAction::ToString() const { return Text("{0} (PlayerId: {1}, TargetPlayerId: {2})", TargetPlayerId); }
