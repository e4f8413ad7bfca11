// Ice and water spread, units freeze and are healed.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/tile/FreezeTileAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"
#include "logic/rules/unit/HealAction.h"
#include "logic/rules/unit/HealOthersAction.h"

// Shows ice and water changing the map, and units being frozen or healed. When a single tile
// freezes or floods, the shorelines of its neighbours are redrawn first, even if the tile itself
// is out of sight, and then the tile with its effects. Freezing a unit may take two steps, the
// attacker's blow and then the frozen victim, joined by a callback. Where nothing can be seen the
// reactions complete at once, and where something is shown several of them wait a fixed time.
class FreezeAreaReaction : public FollowedReaction<FreezeAreaAction> {
public:
    using FollowedReaction::FollowedReaction;

    // With frozenTiles at 0 Execute shows nothing, so there would be nothing for the camera to
    // look at.
    bool ShouldFocusCamera() const override { return action.frozenTiles > 0 && IsRecapOrOpponentAction(action); }
    void Execute(Completion onComplete) override
    {
        // Only the tile at action.Coordinates is touched; the rest of the area is not redrawn by
        // this reaction.
        if (Tile* const tile = ReactionUtils::SeenTile(action.Coordinates); tile && action.frozenTiles > 0) {
            tile->Render();
            tile->SpawnShine(1);
        }
        onComplete();
    }
};

class FreezeTileReaction : public FollowedReaction<FreezeTileAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // A neighbour may be in sight when this tile is not, so its shoreline is redrawn before
        // the way out below.
        if (MapRenderer* const map = MapRenderer::Current()) map->ReRenderShorelinesOnNeighbours(action.Coordinates);
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->Render();
        tile->Sway(0);
        ReactionUtils::PlaySFX(SFXTypes::Freeze, *tile);
        // The wait is the action's own constant, which BreakIceReaction and ClimateChangeReaction
        // share.
        GameManager::DelayCall(FreezeTileAction::DEFAULT_TIME_MILLISECONDS, onComplete);
    }
};

class FloodTileReaction : public ActionReaction<FloodTileAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        if (!ReactionUtils::TileAt(action.Coordinates)) return onComplete();
        // This has to precede the redraw, which would otherwise show the old shorelines. It works
        // on the whole map, while the redraw keeps to the neighbours.
        MapDataExtensions::GenerateShoreLines(GameManager::GetGameState()->Map); // they are for the eye alone
        MapRenderer::Current()->ReRenderShorelinesOnNeighbours(action.Coordinates);
        // Sight is asked only now, because the shorelines around had to be renewed in any case.
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->Render();
        tile->Sway(0);
        tile->SpawnSparkles(1);
        tile->SpawnFoam(0.6f);
        ReactionUtils::PlaySFX(SFXTypes::Flood, *tile);
        GameManager::DelayCall(FloodTileAction::DEFAULT_TIME_MILLISECONDS, onComplete);
    }
};

class FreezeUnitReaction : public FollowedReaction<FreezeUnitAction, &FreezeUnitAction::Target> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // A null origin means that nobody struck. The victim is shown frozen on its tile, without
        // a lunge, a puff or damage.
        if (action.Origin == WorldCoordinates::NULL_COORDINATES) {
            if (const Unit* const victim = ReactionUtils::UnitOnSeenTile(action.Target)) ShowFrozen(*victim->GetTile());
            return onComplete();
        }
        Unit* const attacker = ReactionUtils::UnitOnSeenTile(action.Origin);
        // An attacker out of sight has no lunge to show, but the target may be seen, so the second
        // half is played directly.
        if (!attacker) return CommonAnimation(onComplete);
        // The false stands where AttackReaction passes ShouldMoveToTarget: this attacker keeps its
        // place, and is redrawn there once the blow is over.
        attacker->Attack(action.Target, false, Then([this, onComplete] {
                             if (Tile* const origin = ReactionUtils::SeenTile(action.Origin)) origin->RenderUnit();
                             CommonAnimation(onComplete);
                         }));
    }

private:
    // Both the lunge and the direct way end here. If the target is not seen or has no drawn unit,
    // only the completion is left.
    void CommonAnimation(const Completion& onComplete) const
    {
        if (Tile* const target = ReactionUtils::SeenTile(action.Target); target && target->GetUnit()) {
            target->SpawnPuff();
            target->Damage(action.Damage);
            ShowFrozen(*target);
        }
        onComplete();
    }

    // The unit is asked for again after RenderUnit, which may have changed the view. If it has
    // tentacles, the tiles within 1 of it are redrawn too, as they depend on it.
    static void ShowFrozen(Tile& tile)
    {
        tile.RenderUnit();
        ReactionUtils::PlaySFX(SFXTypes::Freeze, tile);
        if (tile.GetUnit() && ReactionUtils::HasTentacles(*tile.GetUnit()->State()))
            ReactionUtils::RenderArea(tile.Coordinates(), 1, false);
    }
};

class HealReaction : public FollowedReaction<HealAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        ReactionUtils::ClearSelection();
        if (!ReactionUtils::SeenUnit(action.Coordinates)) return onComplete();
        // Taken without a test because SeenUnit above has just found a unit in sight on this very
        // tile.
        Tile& tile = *ReactionUtils::SeenTile(action.Coordinates);
        tile.RenderUnit();
        tile.Heal(action.HealAmount);
        ReactionUtils::PlaySFX(SFXTypes::Heal, tile);
        // Gives the healing a fifth of a second to be seen.
        GameManager::DelayCall(200, onComplete);
    }
};

class HealOthersReaction : public FollowedReaction<HealOthersAction> {
public:
    using FollowedReaction::FollowedReaction;

    // This touches no tile but the one at action.Coordinates, and it completes at once whether
    // that is seen or not.
    void Execute(Completion onComplete) override
    {
        ReactionUtils::ClearSelection();
        if (Tile* const tile = ReactionUtils::SeenTile(action.Coordinates)) {
            tile->SpawnShine(1);
            tile->RenderUnit();
            ReactionUtils::PlaySFX(SFXTypes::Magic, *tile);
        }
        onComplete();
    }
};

// A reaction added to this group has to be listed here as well.
ReactionManager::Table FreezeAndHealReactions()
{
    using ReactionManager::Row;
    return {Row<FreezeAreaReaction>(), Row<FreezeTileReaction>(), Row<FloodTileReaction>(),
            Row<FreezeUnitReaction>(), Row<HealReaction>(),       Row<HealOthersReaction>()};
}
