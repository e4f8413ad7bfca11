// Blows, and what else befalls a single unit.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "logic/model/GameState.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/BoostAction.h"
#include "logic/rules/unit/BoostOthersAction.h"
#include "logic/rules/unit/BubbleAction.h"
#include "logic/rules/unit/ConvertAction.h"
#include "logic/rules/unit/DisbandUnitAction.h"
#include "logic/rules/unit/DisembarkAction.h"
#include "stage/motion/Tween.h"

// Plays what befalls single units on the map: blows, boosts, bubbles, conversion, disbanding and
// landing. Each reaction takes the places or the unit's id from its action, looks up what stands
// there, redraws it with effects and sound, and passes control on through onComplete, at once or
// after a delay. The ways out for a missing tile or unit call onComplete too, so that whoever
// waits for it is not left waiting. Two pictures of a unit are in play: tile->Data()->unit is the
// one in the game state and tile->GetUnit() the one drawn, and either can be absent without the
// other.
class AttackReaction : public FollowedReaction<AttackAction, &AttackAction::Target> {
public:
    using FollowedReaction::FollowedReaction;

    // The animation type picks the course. Normal plays the attacker's lunge through Strike and
    // then Hit, None shows nothing, and the others show only the damage through HitWithoutBlow.
    void Execute(Completion onComplete) override
    {
        // The victim comes from the game state and not from the drawn unit, so its owner is known
        // even if no view of it exists. With no victim the owner is passed as nullopt.
        const Tile* const target = ReactionUtils::TileAt(action.Target);
        const UnitState* const victim = target ? target->Data()->unit.TryGet() : nullptr;
        ReactionUtils::NullEmbassyIncome(action.PlayerId, victim ? std::optional(victim->owner) : std::nullopt);

        // Strike does its own checks on both tiles, so a normal blow branches off before the
        // target is tested below.
        if (action.Animation == AttackAction::AnimationType::Normal) return Strike(onComplete);
        if (action.Animation == AttackAction::AnimationType::None || !target) return onComplete();
        // Effects on a unit the local player cannot see would give its place away. The delay is
        // kept all the same.
        if (!victim || !victim->IsInvisible(*GameManager::GetGameState(), ReactionUtils::LocalPlayerId())) HitWithoutBlow();
        GameManager::DelayCall(action.Delay, onComplete);
    }

private:
    // One end in sight is enough, since an attacker out of sight may hit a tile that is seen. If
    // neither is seen, or the attacker has no view, the whole blow is skipped, Hit included.
    void Strike(const Completion& onComplete)
    {
        Tile* const origin = ReactionUtils::TileAt(action.Origin);
        if (!origin || (!origin->IsInSight() && !ReactionUtils::SeenTile(action.Target))) return onComplete();
        Unit* const attacker = ReactionUtils::FetchUnitView(*origin);
        if (!attacker) return onComplete();
        // Attack calls back later, when Strike has returned, so the lambda holds its own copy of
        // onComplete and not the reference.
        attacker->Attack(action.Target, action.ShouldMoveToTarget, Then([this, onComplete] { Hit(onComplete); }));
    }

    // Both ends are looked up again here, because units and sight may have changed while the lunge
    // was running.
    void Hit(const Completion& onComplete)
    {
        if (Tile* const target = ReactionUtils::SeenTile(action.Target); target && target->GetUnit()) {
            target->Damage(action.Damage);
            target->RenderUnit();
        }
        // This way out skips the delay as well, so the move can follow straight on the lunge.
        if (action.ShouldMoveToTarget) return onComplete(); // it stays where its lunge ends, until its move is shown
        if (Tile* const origin = ReactionUtils::SeenTile(action.Origin)) origin->RenderUnit();
        GameManager::DelayCall(action.Delay, onComplete);
    }

    // A splash puffs on the target. For the other types the unit at the origin sways, if it is
    // seen. The damage and the redraw follow in both cases.
    void HitWithoutBlow()
    {
        Tile* const target = ReactionUtils::SeenTile(action.Target);
        if (!target) return;
        if (action.Animation == AttackAction::AnimationType::Splash)
            target->SpawnDarkPuff();
        else if (Unit* const source = ReactionUtils::UnitOnSeenTile(action.Origin))
            source->Sway();
        target->Damage(action.Damage);
        target->Render();
    }
};

class BoostReaction : public FollowedReaction<BoostAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        ReactionUtils::ClearSelection();
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        // A tile that is seen but has no drawn unit gets no effects and costs no time.
        if (!tile || !tile->GetUnit()) return onComplete();
        tile->RenderUnit();
        tile->SpawnShine(1);
        tile->SpawnEmbers(1);
        ReactionUtils::PlaySFX(SFXTypes::Sword, *tile);
        // DelayCall counts in milliseconds, so this holds onComplete back for a fifth of a second.
        GameManager::DelayCall(200, onComplete);
    }
};

class BoostOthersReaction : public FollowedReaction<BoostOthersAction> {
public:
    using FollowedReaction::FollowedReaction;

    // There is no wait here: the effects play on while whatever follows already begins.
    void Execute(Completion onComplete) override
    {
        ReactionUtils::ClearSelection();
        if (Tile* const tile = ReactionUtils::SeenTile(action.Coordinates)) {
            tile->SpawnShine(1);
            tile->RenderUnit();
            ReactionUtils::PlaySFX(SFXTypes::Promote, *tile);
        }
        onComplete();
    }
};

class BubbleReaction : public ActionReaction<BubbleAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        ReactionUtils::ClearSelection();
        // The unit is found by its id and not by a place, so it does not matter where it stands by
        // now. Having no current map ends the same way as an unknown id.
        Unit* const unit = MapRenderer::Current() ? MapRenderer::Current()->GetUnitInstance(action.UnitId) : nullptr;
        if (!unit) {
            Log::Verbose("No unit to bubble");
            return onComplete();
        }
        Log::Verbose("Set bubble on unit {0} ({1})", *unit, action.UnitId);
        // Show uses GetBubble without a test of its own, so the bubble object has to be checked
        // here.
        if (Tile* const tile = unit->GetTile(); tile && tile->IsInSight() && unit->GetBubble()) Show(*unit, *tile);
        onComplete();
    }

private:
    void Show(Unit& unit, Tile& tile) const
    {
        if (action.AddBubble) {
            // The scale goes to 0 before ShowBubble below, so that the bubble grows from nothing
            // and does not flash up at full size. OutBack carries it slightly past 1 before it
            // settles. A bubble that goes is not shrunk but replaced by foam.
            unit.GetBubble()->SetScale(0);
            ScaleTo(*unit.GetBubble(), 1, 0.2f, Ease::OutBack);
        } else
            tile.SpawnFoam(0.2f);
        ReactionUtils::PlaySFX(action.AddBubble ? SFXTypes::BubbleAppear : SFXTypes::BubbleDisappear, tile);
        unit.ShowBubble(action.AddBubble);
    }
};

class ConvertReaction : public FollowedReaction<ConvertAction, &ConvertAction::Target> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // The tile need not be in sight: the old view has to go in any case, or it would still
        // wear the former owner's look when the tile is seen again.
        Tile* const target = ReactionUtils::TileAt(action.Target);
        if (!target) return onComplete();
        if (Unit* const convert = target->GetUnit()) convert->DestroyView(); // its new owner has a look of its own
        if (target->IsInSight()) {
            target->SpawnPuff();
            target->SpawnSparkles(1);
            target->Render();
            ReactionUtils::PlaySFX(SFXTypes::Magic, *target);
        }
        // Asked of the game state, since the view was destroyed above and is not redrawn for a
        // tile out of sight.
        if (const Held<UnitState>& convert = target->Data()->unit; convert && ReactionUtils::HasTentacles(*convert))
            ReactionUtils::RenderArea(action.Target, 1, false);
        ReactionUtils::UpdateFire(*target);
        if (Tile* const origin = ReactionUtils::SeenTile(action.Origin)) origin->RenderUnit();
        // The unit leaves one town's count and enters the other's, so both are redrawn where they
        // can be seen.
        for (const WorldCoordinates home : {action.PreviousHomeTown, action.NewHomeTown})
            if (Tile* const town = ReactionUtils::SeenTile(home)) town->Render();
        onComplete();
    }
};

class DisbandUnitReaction : public FollowedReaction<DisbandUnitAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::TileAt(action.Coordinates);
        if (Unit* const unit = tile ? tile->GetUnit() : nullptr) {
            // Must be read before DestroyView, as the answer is needed once the view is gone.
            const bool hadTentacles = ReactionUtils::HasTentacles(*unit->State());
            ReactionUtils::PlaySFX(SFXTypes::Plop, *tile);
            unit->DestroyView();
            if (hadTentacles) ReactionUtils::RenderArea(action.Coordinates, 1, true);
            tile->RenderUnit();
            tile->SpawnPuff();
        }
        // The fire goes out even if no unit was drawn on the tile.
        if (tile) tile->StopFire();
        for (const WorldCoordinates town : {action.HomeCoordinates, action.Coordinates}) // one that was besieged earns again
            ReactionUtils::RenderImprovementAt(town);
        onComplete();
    }
};

class DisembarkReaction : public ActionReaction<DisembarkAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::TileAt(action.Coordinates);
        // The landed unit is read from the game state, because its view is drawn only by the
        // Render below.
        const UnitState* const landed = tile ? tile->Data()->unit.TryGet() : nullptr;
        if (landed) ReactionUtils::RenderImprovementAt(landed->home); // which may not have counted its ship
        // Only a landed unit that is invisible to the local player holds the effects back. A seen
        // tile without any unit in the state is still redrawn.
        if (tile && tile->IsInSight() &&
            !(landed && landed->IsInvisible(*GameManager::GetGameState(), ReactionUtils::LocalPlayerId()))) {
            tile->Render();
            tile->SpawnPuff();
            AudioManager::PlaySFX(SFXTypes::Plop);
        }
        onComplete();
    }
};

// One row for each reaction above. A new reaction needs a row here too, or this table will not
// offer it.
ReactionManager::Table CombatReactions()
{
    using ReactionManager::Row;
    return {Row<AttackReaction>(),  Row<BoostReaction>(),       Row<BoostOthersReaction>(), Row<BubbleReaction>(),
            Row<ConvertReaction>(), Row<DisbandUnitReaction>(), Row<DisembarkReaction>()};
}
