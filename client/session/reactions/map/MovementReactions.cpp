// Units walk, board and hide, and the clouds part.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/text/Localization.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/rules/unit/EmbarkAction.h"
#include "logic/rules/unit/HideAction.h"
#include "logic/rules/unit/MoveAction.h"

// Plays a move in three stages: Execute settles what changes at once, Depart starts the walk when
// the camera has been led there, and Arrive closes it at the destination. The path is stored from
// its end to its start: a walk from A over B to C is {C, B, A}, so its back is the tile left and
// its front the tile reached.
class MoveReaction : public ActionReaction<MoveAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        // The empty path has to be ruled out first, because Origin and Destination read its back
        // and front. Leaving early still calls onComplete, so that whoever waits for this reaction
        // can go on.
        if (action.Path.empty() || !IsOnTheMap()) return onComplete();
        const PlayerState* const host = Origin()->Owner();
        ReactionUtils::NullEmbassyIncome(action.PlayerId, host ? std::optional(host->Id) : std::nullopt);
        Origin()->StopFire();
        if (host && host->Id != action.PlayerId) ReactionUtils::RenderImprovementAt(action.Path.back()); // it earns again
        // A mover that the local player cannot see stops here: its view is hidden, and neither the
        // camera nor a walk gives its path away.
        if (Mover()->IsInvisible(*GameManager::GetGameState(), ReactionUtils::LocalPlayerId())) {
            if (Unit* const view = UnitExtensions::GetInstance(*Mover())) view->SetVisible(false);
            return onComplete();
        }
        ReactionUtils::CameraFocusIfExplored(ReactionUtils::LocalPlayerId(), action.Path.front(), false,
                                             ReactionUtils::CAMERA_FOCUS_DURATION,
                                             Then([this, onComplete] { Depart(onComplete); }));
    }

private:
    // This and the two lookups below ask the map and the match anew at each call instead of
    // keeping pointers, so a result may become null while an animation runs.
    Tile* Origin() const { return ReactionUtils::TileAt(action.Path.back()); }
    Tile* Destination() const { return ReactionUtils::TileAt(action.Path.front()); }
    const UnitState* Mover() const { return GameManager::GetGameState()->TryGetUnit(action.UnitId); }
    // MoverHas and the stages use the tiles and the mover without a null check, so each stage must
    // ask this first. Depart and the callback of the walk ask it again, because time has passed
    // since the last check.
    bool IsOnTheMap() const { return Origin() && Destination() && Mover(); }
    bool MoverHas(UnitAbility::Type ability) const { return UnitDataExtensions::HasAbility(Mover()->GetUnitData(), ability); }

    void Depart(const Completion& onComplete)
    {
        if (!IsOnTheMap()) return onComplete();
        Tile &origin = *Origin(), &destination = *Destination();
        const bool hasTentacles = ReactionUtils::HasTentacles(*Mover());
        // One end in sight is enough: a unit that walks out of the clouds is animated, one that
        // goes from cloud to cloud is not, even if a tile between them is in sight.
        const bool isAnimated = action.ShouldAnimate && (origin.IsInSight() || destination.IsInSight());
        if (hasTentacles) origin.Tentacles().AnimateHide(Mover()->owner);
        // The damage of the step is shown when the walk begins, not when it ends. Tentacles count
        // here just as the stomp ability does.
        if ((hasTentacles || MoverHas(UnitAbility::Type::Stomp)) && destination.IsInSight())
            ReactionUtils::StompDamageAnimation(destination);

        // Who was trained under the clouds has no view yet, and a view that was left behind must not be in the way.
        if (!UnitExtensions::GetInstance(*Mover()) || destination.GetUnit()) destination.RenderUnit();
        // Asked for again after RenderUnit, which may just have made the view. If there is still
        // none, the move ends without Arrive.
        Unit* const view = UnitExtensions::GetInstance(*Mover());
        if (!view) return onComplete();
        // Arrive is skipped if a tile or the mover has gone during the walk, but onComplete is
        // called in both cases.
        view->Move(action.Path, isAnimated, Then([this, isAnimated, onComplete] {
                       if (IsOnTheMap()) Arrive(isAnimated);
                       onComplete();
                   }));
    }

    // Here hasWalked is the isAnimated of Depart, so it is false for a move that was merely placed
    // on its new tile.
    void Arrive(bool hasWalked) const
    {
        Tile& destination = *Destination();
        ReactionUtils::UpdateFire(destination);
        // A skater raises a puff on reaching any terrain but ice.
        if (MoverHas(UnitAbility::Type::Skate) && destination.Data()->terrain != TerrainData::Type::Ice) destination.SpawnPuff();
        if (!hasWalked && ReactionUtils::HasTentacles(*Mover())) destination.Tentacles().AnimateShow(Mover()->owner);
        if (destination.Data()->HasImprovement(ImprovementData::Type::City)) TellOfCapture(destination);
    }

    // Refreshes an owned city that has been stepped on, then tells one player at most that it can
    // be captured. Owner 0 means that nobody holds it, and it is then called a village.
    void TellOfCapture(Tile& city) const
    {
        const GameState& state = *GameManager::GetGameState();
        const uint8_t owner = city.Data()->owner;
        // This stands before the returns below, so a city is drawn anew and its owner's income
        // updated even if the mover is its owner or the client is spectating.
        if (owner) {
            city.Render();
            ResourceManager::IncomeChanged(owner);
        }
        if (owner == action.PlayerId || GameManager::Client()->IsSpectating()) return;
        if (!UnitDataExtensions::CanCapture(*Mover(), state, *city.Data(), true, true)) return;
        // The message speaks of a capture still to come, so it is left out if the mover's player
        // does not move again.
        if (!GameStateUtils::MovesAgain(state, action.PlayerId)) return;

        const std::string name =
            owner && city.GetImprovement() ? city.GetImprovement()->DisplayName() : Localization::Get("world.building.village");
        const auto tell = [&](uint8_t playerId, const std::string& message, const std::string& title) {
            if (const PlayerState* const receiver = state.TryGetPlayer(playerId))
                NotificationManager::Notify(message, title, nullptr, receiver);
        };
        // The capturer comes first. If the viewing player is the capturer and the city's owner is
        // local too, the capturer hears that the city is ready and the owner's warning is left
        // out.
        if (GameManager::IsPlayerViewing(action.PlayerId))
            tell(action.PlayerId, Localization::Get("world.building.capture.ready"),
                 Localization::Get("world.building.capture.ready.title", name));
        else if (owner && GameManager::IsPlayerLocal(owner))
            tell(owner, Localization::Get("world.building.capture.warning"),
                 Localization::Get("world.building.capture.warning.title", name));
    }
};

class ExploreReaction : public ActionReaction<ExploreAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::TileAt(action.Coordinates);
        // Another player's exploring changes nothing in this view, so it completes at once.
        if (!tile || !GameManager::IsPlayerViewing(action.PlayerId)) return onComplete();
        // A tile counts as a capital if its owner began the match on it. It takes the longer way
        // with the camera, while other tiles are shown where they are.
        if (tile->Owner() && tile->Owner()->startTile == action.Coordinates) return RevealCapital(onComplete);
        GameManager::DelayCall(ShowTile(*tile), onComplete);
    }

private:
    static constexpr int32_t TIME_TO_MARVEL = 800; // milliseconds

    /// Gives the milliseconds for which it is looked at.
    int32_t ShowTile(Tile& tile) const
    {
        tile.OnExplored(action.PlayerId, 0);
        ReactionUtils::PlaySFX(SFXTypes::Explore, tile, 0.3f); // of a whole wave only the first one is heard
        // A foreign unit that comes into sight can change what the player's own units may do, so
        // the views of those that can attack are updated. A tile without a unit, or with one of
        // the player's own, needs no such pass.
        if (const Held<UnitState>& stranger = tile.Data()->unit; stranger && stranger->owner != action.PlayerId)
            for (Unit* const unit : MapRenderer::Current()->RenderedUnits()) // somebody may have a target now
                if (unit->State()->owner == action.PlayerId && unit->State()->CanAttack()) unit->UpdateObject();
        // A lighthouse asks for 800 milliseconds and any other tile for 0, so a wave of newly seen
        // tiles is not held up by each of them.
        return tile.Data()->HasImprovement(ImprovementData::Type::LightHouse) ? TIME_TO_MARVEL : 0;
    }

    void RevealCapital(const Completion& onComplete)
    {
        ReactionUtils::CloseTechTree();
        // Runs when the camera has arrived, so the tile is looked up again and not carried over
        // from Execute. The time that ShowTile gives is not used, because a capital is always
        // looked at for the full 800 milliseconds.
        const Completion show = Then([this, onComplete] {
            Tile* const tile = ReactionUtils::TileAt(action.Coordinates);
            if (!tile) return onComplete();
            ShowTile(*tile);
            tile->SpawnSparkles(1);
            GameManager::DelayCall(TIME_TO_MARVEL, onComplete);
        });
        if (CameraController* const camera = CameraController::Instance())
            camera->Lead(MapExtensions::ToPosition(action.Coordinates), ReactionUtils::CAMERA_FOCUS_DURATION, show);
    }
};

// Draws the whole tile again, not just its unit, and completes without a pause.
class EmbarkReaction : public ActionReaction<EmbarkAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        if (Tile* const tile = ReactionUtils::SeenTile(action.Coordinates)) {
            tile->Render();
            // The state is already the one after boarding, so the unit found here is the ship and
            // its own abilities decide about the stomp.
            const Held<UnitState>& ship = tile->Data()->unit;
            if (ship && UnitDataExtensions::HasAbility(*ship, UnitAbility::Type::Stomp))
                ReactionUtils::StompDamageAnimation(*tile);
        }
        onComplete();
    }
};

class HideReaction : public FollowedReaction<HideAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // Stands before the check for sight, so the selection is cleared even when the tile cannot
        // be seen.
        ReactionUtils::ClearSelection();
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->RenderUnit();
        tile->SpawnPuff();
        tile->SpawnSparkles(1);
        ReactionUtils::PlaySFX(SFXTypes::Explore, *tile);
        GameManager::DelayCall(200, onComplete);
    }
};

ReactionManager::Table MovementReactions()
{
    using ReactionManager::Row;
    // A reaction added above also needs its row here, or the merged table of the map will not hold
    // it.
    return {Row<MoveReaction>(), Row<ExploreReaction>(), Row<EmbarkReaction>(), Row<HideReaction>()};
}
