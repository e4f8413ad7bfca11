// Units fall, burst, or grow by what they have eaten.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "logic/rules/unit/EatAction.h"
#include "logic/rules/unit/ExplodeUnitAction.h"
#include "logic/rules/unit/KillUnitAction.h"

// Takes units off the map when they are killed, burst or are eaten, and redraws what depended on
// them. Views are destroyed by hand, so whatever is needed from a unit is read before its view
// goes. A killed or eaten unit is removed even on a tile out of sight, whereas a bursting one is
// animated only if it is seen. After something was shown, a fixed wait precedes onComplete;
// otherwise it comes at once.
class KillUnitReaction : public ActionReaction<KillUnitAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::TileAt(action.Coordinates);
        if (!tile) return onComplete();
        if (Unit* const fallen = tile->GetUnit()) Remove(*fallen, *tile);
        // The fire is stopped before the test for sight, so that none is left burning on a hidden
        // tile.
        tile->StopFire();
        if (!tile->IsInSight()) return onComplete();
        tile->RenderUnit();
        // A unit is updated only if its tile names it as the one standing there and is in sight. A
        // view that its tile no longer knows is passed over.
        for (Unit* const unit : MapRenderer::Current()->RenderedUnits()) // somebody may have lost its last target
            if (const Tile* const there = unit->GetTile(); there && there->GetUnit() == unit && there->IsInSight())
                unit->UpdateObject();
        GameManager::DelayCall(400, onComplete);
    }

private:
    // Poison goes first: a poisoned unit leaves poison and an explosion, another one a puff, and
    // one that is invisible to the local player neither.
    static void Remove(Unit& fallen, Tile& tile)
    {
        if (fallen.State()->HasEffect(UnitEffect::Poisoned)) {
            tile.SpawnPoison();
            ReactionUtils::PlaySFX(SFXTypes::Explode, tile);
        } else if (!fallen.IsInvisibleForLocalPlayer()) {
            tile.SpawnPuff();
            ReactionUtils::PlaySFX(SFXTypes::Kill, tile);
        }
        // Both this and the home tile below have to be read while the view still exists.
        const bool hadTentacles = ReactionUtils::HasTentacles(*fallen.State());
        ReactionUtils::RenderImprovementAt(fallen.GetHomeTile());
        fallen.DestroyView();
        // Only after the view is gone, so that the surroundings are drawn without it.
        if (hadTentacles) ReactionUtils::RenderArea(tile.Coordinates(), 1, false);
        tile.Render();
    }
};

class ExplodeUnitReaction : public FollowedReaction<ExplodeUnitAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // The home and the fire are seen to first, since they matter even when the unit itself is
        // not in sight.
        ReactionUtils::RenderImprovementAt(action.HomeCoordinates);
        if (Tile* const tile = ReactionUtils::TileAt(action.Coordinates)) tile->StopFire();
        Unit* const unit = ReactionUtils::UnitOnSeenTile(action.Coordinates);
        if (!unit) return onComplete();
        // The callback holds the place and a Ref to the unit, not the reaction, so it does not
        // depend on the reaction still being there. The unit may be gone by then, in which case
        // Burst gets null.
        AnimateGrow(*unit, [place = action.Coordinates, view = Ref(unit)] { Burst(place, view.Get()); });
        // The rise takes 0.5 seconds, which leaves 100 milliseconds of the burst before
        // onComplete. The timer runs apart from the tween, so a rise that is cut off does not hold
        // up the rest.
        GameManager::DelayCall(600, onComplete);
    }

private:
    // The unit is shifted by -0.1 along y and not scaled. If no rough ease is to be had, OutQuad
    // takes its place.
    static void AnimateGrow(Unit& unit, std::function<void()> onLevelUp)
    {
        ReactionUtils::PlaySFX(SFXTypes::Grow, *unit.GetTile());
        MoveBy(unit.object, {0, -0.1f}, 0.5f, TweenUtils::GetRoughEase().value_or(Ease(Ease::OutQuad)))
            .Then(std::move(onLevelUp));
    }

    // Even without a unit the tile is redrawn and gets its effects, provided it is still in sight.
    static void Burst(WorldCoordinates place, Unit* unit)
    {
        if (unit) unit->DestroyView();
        Tile* const tile = ReactionUtils::SeenTile(place);
        if (!tile) return;
        tile->Render();
        tile->SpawnPuff();
        tile->SpawnEmbers(0.5f);
        ReactionUtils::PlaySFX(SFXTypes::Explode, *tile);
    }
};

class EatReaction : public FollowedReaction<EatAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::TileAt(action.Coordinates);
        // Done before the test for sight, so that the eaten unit's view does not linger on a
        // hidden tile.
        if (tile) ReactionUtils::RemoveFallenUnit(*tile);
        if (!tile || !tile->IsInSight()) return onComplete();
        ReactionUtils::ShowNewUnit(*tile, action.PlayerId);
        GameManager::DelayCall(100, onComplete);
    }
};

// Each reaction of this group needs its row here to be part of the table.
ReactionManager::Table KillReactions()
{
    using ReactionManager::Row;
    return {Row<KillUnitReaction>(), Row<ExplodeUnitReaction>(), Row<EatReaction>()};
}
