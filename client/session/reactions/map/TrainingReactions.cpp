// A unit is trained, made stronger, poisoned, rests, or is ready for its next order.

#include "base/Text.h"
#include "client/assets/LevelManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "logic/rules/unit/PromoteAction.h"
#include "logic/rules/unit/RecoverAction.h"
#include "logic/rules/unit/ReselectAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/rules/unit/UpgradeAction.h"

// Takes the cost from the resource bar and shows the new unit, with a special case for tentacles
// that reach out of the clouds.
class TrainReaction : public FollowedReaction<TrainAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // Just a live action of one's own gets here: if it was aborted, neither the cost nor the
        // event follows.
        if (!IsRecapOrOpponentAction(action)) {
            if (action.trainActionAborted) return onComplete();
            GameManager::GetAnalyticsManager().SendEvent("unit_train", {{"unit_type", ToLowerAscii(EnumText(action.Type))},
                                                                        {"game_id", AnalyticsHelpers::CurrentGameId()}});
        }
        // Paid before the tile is looked at, so the display is right even if the training happens
        // out of sight.
        ResourceManager::RemoveResourceOfType(action.PlayerId, WalletType::Currency, float(action.Cost));
        Tile* const tile = ReactionUtils::TileAt(action.Coordinates);
        if (!tile) return onComplete();
        // The view of a unit that fell here may still stand on the tile, so it has to go before
        // the new one is shown.
        ReactionUtils::RemoveFallenUnit(*tile);
        if (tile->IsInSight()) return ShowSpawn(*tile, onComplete);
        const Held<UnitState>& unit = tile->Data()->unit;
        if (unit && ReactionUtils::HasTentacles(*unit)) // its arms reach out of the clouds
            ReactionUtils::RenderArea(action.Coordinates, 1, false);
        onComplete();
    }

private:
    void ShowSpawn(Tile& tile, const Completion& onComplete) const
    {
        // Comes first, because the check for tentacles below reads the view that this call puts on
        // the tile.
        ReactionUtils::ShowNewUnit(tile, action.PlayerId);
        if (tile.GetUnit() && ReactionUtils::HasTentacles(*tile.GetUnit()->State()))
            tile.Tentacles().AnimateShow(action.PlayerId);
        GameManager::DelayCall(200, onComplete);
    }
};

class UpgradeReaction : public FollowedReaction<UpgradeAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // The cost is shown as paid whether or not the tile is in sight; the puff, the new look
        // and the pause need a seen tile.
        ResourceManager::RemoveResourceOfType(action.PlayerId, WalletType::Currency, float(action.Cost));
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->SpawnPuff();
        tile->Render();
        ReactionUtils::PlaySFX(GameManager::IsPlayerLocal(action.PlayerId) ? SFXTypes::Promote : SFXTypes::SpawnEnemy, *tile);
        GameManager::DelayCall(200, onComplete);
    }
};

class PromoteReaction : public FollowedReaction<PromoteAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // Needs a seen tile and a view on it. There is no pause afterwards, so the next reaction
        // may start while the sparkles still play.
        if (Tile* const tile = ReactionUtils::SeenTile(action.Coordinates); tile && tile->GetUnit()) {
            tile->SpawnSparkles(1);
            tile->SpawnHalo();
            tile->RenderUnit();
            ReactionUtils::PlaySFX(SFXTypes::Promote, *tile);
        }
        onComplete();
    }
};

// Follows the target and not the origin, since that is where the poison shows.
class PoisonUnitReaction : public FollowedReaction<PoisonUnitAction, &PoisonUnitAction::Target> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const target = ReactionUtils::SeenTile(action.Target);
        if (!target) return onComplete();
        // Whoever poisoned is drawn anew as well, if in sight. This comes after the check of the
        // target, so an unseen target leaves the origin as it is.
        if (Tile* const origin = ReactionUtils::SeenTile(action.Origin)) origin->RenderUnit();
        // The cloud of poison and its sound need a unit that can be seen. The tile itself is
        // rendered below in either case.
        if (ReactionUtils::SeenUnit(action.Target)) {
            target->SpawnPoison();
            ReactionUtils::PlaySFX(SFXTypes::Parasite, *target);
        }
        target->Render();
        GameManager::DelayCall(100, onComplete);
    }
};

class RecoverReaction : public FollowedReaction<RecoverAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // Cleared before the tile is checked, so a unit resting out of sight also ends the
        // selection.
        ReactionUtils::ClearSelection();
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile || !tile->GetUnit()) return onComplete();
        tile->RenderUnit();
        GameManager::DelayCall(200, onComplete);
    }
};

// Selects a unit again after its action if it can still do something, and never holds up the next
// reaction.
class ReselectReaction : public ActionReaction<ReselectAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        Unit* const unit = MapRenderer::Current() ? MapRenderer::Current()->GetUnitInstance(action.UnitId) : nullptr;
        if (unit && WaitsForOrders(*unit)) LevelManager::GetClientInteraction().Reselect(*unit);
        onComplete();
    }

private:
    // Only a unit of the local player qualifies, and not while that player is on autoplay or a
    // recap runs, since nobody is giving orders then.
    static bool WaitsForOrders(const Unit& unit)
    {
        const PlayerState* const local = GameManager::LocalPlayer();
        if (!local || local->Id != unit.State()->owner || local->AutoPlay || ReactionUtils::IsRecap()) return false;
        // One of the three is enough: a unit that has neither a target nor a move left is still
        // selected if it can be promoted.
        return unit.CanAttackAnything() || unit.CanMoveAnywhere() ||
               UnitDataExtensions::CanBePromoted(*unit.State(), *GameManager::GetGameState());
    }
};

ReactionManager::Table TrainingReactions()
{
    using ReactionManager::Row;
    return {Row<TrainReaction>(),      Row<UpgradeReaction>(), Row<PromoteReaction>(),
            Row<PoisonUnitReaction>(), Row<RecoverReaction>(), Row<ReselectReaction>()};
}
