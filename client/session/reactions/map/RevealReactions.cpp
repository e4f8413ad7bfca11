// A hidden unit is found, a capital is shown, an explorer wanders.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/RevealCapitalAction.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/unit/RevealAction.h"
#include "logic/rules/unit/ScoutMoveAction.h"

// Lets the finder lunge at the hidden unit and then shows what was found. Without a finder in
// sight the second part starts at once.
class RevealReaction : public FollowedReaction<RevealAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        ReactionUtils::ClearSelection();
        // The match is asked: the view of an invisible enemy is where it was last seen.
        const Tile* const target = ReactionUtils::SeenTile(action.Coordinates);
        // The unit is read from the state and not from a view, and ShouldTell below needs it, so a
        // tile without one ends the reaction here.
        if (!target || !target->Data()->unit) return onComplete();
        // Whether to tell is decided now and carried along as a flag, so the answer does not
        // depend on what stands on the two tiles after the lunge.
        const Completion show =
            Then([this, isTold = ShouldTell(*target->Data()->unit), onComplete] { ShowTile(onComplete, isTold); });
        Unit* const finder = ReactionUtils::UnitOnSeenTile(action.Origin);
        if (!finder) return show();
        finder->FlipUnit(action.Origin, action.Coordinates);
        // The finder turns to its target first and then lunges; show is handed over as the
        // completion, so the found unit appears after the movement and not during it.
        finder->AnimateMeleeAttackMovement(*target, false, show);
    }

private:
    /// In older matches the action does not say.
    bool ShouldTell(const UnitState& found) const
    {
        // From this version on the flag in the action decides. For an older match the answer is
        // worked out from the two units below.
        if (GameManager::GetGameState()->Version >= VersionManager::SUMMER24_BUG_CLEANUP) return action.showRevealPopup;
        const Tile* const origin = ReactionUtils::TileAt(action.Origin);
        const UnitState* const finder = origin ? origin->Data()->unit.TryGet() : nullptr;
        // A finder of player 2 that uncovers a unit of player 3 is told of. If both belong to
        // player 2, if the finder has no player, or if nobody stands on the origin, there is no
        // message.
        return finder && finder->owner != PlayerState::NO_PLAYER_ID && finder->owner != found.owner;
    }

    void ShowTile(const Completion& onComplete, bool showMeetPopup) const
    {
        // Tile and unit are checked a second time, because the lunge of the finder may lie between
        // Execute and this call.
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile || !tile->Data()->unit) return onComplete();
        if (showMeetPopup) {
            const std::string name = Localization::Get(tile->Data()->unit->GetUnitData().displayName());
            NotificationManager::Notify(Localization::Get("world.reveal.text", name), Localization::Get("world.reveal.header"));
        }
        tile->RenderUnit();
        tile->SpawnPuff();
        tile->SpawnSparkles(1);
        ReactionUtils::UpdateFire(*tile);
        ReactionUtils::PlaySFX(SFXTypes::Explore, *tile);
        GameManager::DelayCall(200, onComplete);
    }
};

// Shows a capital to the player who was given the sight of it; for others it completes at once.
class RevealCapitalReaction : public ActionReaction<RevealCapitalAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        if (!GameManager::IsPlayerViewing(action.PlayerId)) return onComplete();
        ReactionUtils::CloseTechTree();
        // Drawn when the camera is done and not before, so that the sparkles are not missed on the
        // way. The lookup is repeated for the same reason that it may fail: time has passed.
        const Completion show = Then([this, onComplete] {
            Tile* const capital = ReactionUtils::TileAt(action.Coordinates);
            if (!capital) return onComplete();
            capital->Render();
            capital->SpawnSparkles(1);
            GameManager::DelayCall(400, onComplete);
        });
        ReactionUtils::CameraFocusIfExplored(action.PlayerId, action.Coordinates, false, ReactionUtils::CAMERA_FOCUS_DURATION,
                                             show);
    }
};

/// One step of an explorer. The match knows no such unit: its view is handed from step to step by its id.
class ScoutMoveReaction : public FollowedReaction<ScoutMoveAction, &ScoutMoveAction::To> {
public:
    using FollowedReaction::FollowedReaction;

    // A step that stays on its tile gives the camera nothing to follow, nor does an explorer of a
    // player who is not being viewed.
    bool ShouldFocusCamera() const override { return GameManager::IsPlayerViewing(action.PlayerId) && action.From != action.To; }
    bool ShouldNudgeToCenter() const override { return true; }

    void Execute(Completion onComplete) override
    {
        if (!GameManager::IsPlayerViewing(action.PlayerId) || !MapRenderer::Current()) return onComplete();
        // Ends a step on each way out below. The view goes after the last step: with 2 moves
        // remaining it stays for the next action, with 1 or 0 it is removed. It also goes if this
        // reaction no longer exists, which is why the id and the flag are copied and self is
        // tested before anything is left to chance.
        const Completion end([self = Ref(this), id = action.UnitId, isLast = action.RemainingMoves < 2, onComplete] {
            if (isLast || !self) RemoveView(id);
            onComplete();
        });
        const Tile *const from = ReactionUtils::TileAt(action.From), *const to = ReactionUtils::TileAt(action.To);
        if (!from || !to || from == to) return end();
        // An explorer looks different on land and on water. When a step crosses the shore the old
        // view is removed, so that the lookup below finds none and a new one is made: from land to
        // water a scout gives way to a transport ship.
        if (from->Data()->IsWater() != to->Data()->IsWater()) RemoveView(action.UnitId);
        Unit* view = MapRenderer::Current()->GetUnitInstance(action.UnitId);
        if (!view) view = CreateView(*from, to->Data()->IsWater() ? UnitData::Type::Transportship : UnitData::Type::Scout);
        // Both ends have to be in sight for the walk to be shown, which is stricter than for a
        // common move, where one is enough.
        if (!view || !from->IsInSight() || !to->IsInSight()) return end();
        // The destination comes first, in the same order as the path of a move.
        const WorldCoordinates path[] = {action.To, action.From};
        view->AnimatePathMove(path, end);
    }

private:
    static void RemoveView(uint32_t id)
    {
        // The map is asked for again, since this also runs from a completion, when the map may
        // already be gone.
        if (Unit* const view = MapRenderer::Current() ? MapRenderer::Current()->GetUnitInstance(id) : nullptr)
            view->DestroyView();
    }

    // Makes a view for a unit that is not in the match, with a state of its own to stand on. Gives
    // null if the game data lacks the type, and Execute then ends the step.
    Unit* CreateView(const Tile& start, UnitData::Type type) const
    {
        const GameState& state = *GameManager::GetGameState();
        const UnitData* const data = state.GetGameLogicData().TryGetData(type);
        if (!data) return nullptr;
        const PlayerState& player = *GameManager::LocalPlayer();
        Held<UnitState> explorer = UnitState::Create(state, player.Id, state.CurrentTurn, *data, action.From, action.From);
        // The next step looks for the view by this id, so without it each step would fail to find
        // the explorer of the step before.
        explorer->id = action.UnitId;

        Unit& view = Unit::CreateUnit(*data, PlayerExtensions::GetVisualTribeType(player), player.GetVisualSkin());
        view.object.name = "Explorer";
        view.object.SetPosition(MapExtensions::ToPosition(action.From));
        // The view takes over the state here, so explorer must not be used below. UpdateObject
        // comes after it, because it needs a state to show.
        view.SetState(std::move(explorer));
        view.UpdateObject();
        view.SetVisible(start.IsInSight());
        // The state may be replaced between two steps, and then no last step comes.
        GameEvents::OnFinishedProcessing.Add(view, &Unit::DestroyView);
        return &view;
    }
};

ReactionManager::Table RevealReactions()
{
    using ReactionManager::Row;
    return {Row<RevealReaction>(), Row<RevealCapitalReaction>(), Row<ScoutMoveReaction>()};
}
