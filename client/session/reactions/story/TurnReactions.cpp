// A turn begins, something is learnt, a task is done.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/TechEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/hud/techtree/TechItem.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/Story.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/session/replay/ReplayView.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/player/ResearchAction.h"
#include "logic/rules/player/TaskCompletedAction.h"
#include "logic/turns/StartTurnAction.h"
#include "stage/draw/Camera.h"

// Shows the start of a turn in one of three ways: live, in a replay, or, when catching up outside
// a replay, with no more than an empty pause. Each way does its work at once and returns the wait
// that is left, which Play awaits last.
class StartTurnReaction final : public StoryReaction<StartTurnAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        NotificationManager::UpdateIngameAlert();
        const Task<> shown = !ReactionUtils::IsRecap()     ? ShowLive()
                             : Story::Session().IsReplay() ? ShowInReplay()
                                                           : Story::Pause(0);
        // Raised after the map has been refreshed but before the wait is over, so listeners update
        // while the notice or camera movement is still running.
        GameEvents::OnTurnStarted.Raise();
        co_await shown;
    }

    Task<> ShowLive() const
    {
        RefreshMap();
        // The turn of a player who is not being viewed refreshes the map but gets neither a notice
        // nor the turn delay.
        if (!GameManager::IsPlayerViewing(action.PlayerId)) return Story::Pause(0);
        // In pass and play and for spectators the notice and the camera help are left out, but the
        // delay below still applies.
        if (Story::Match().Settings.gameType != GameType::PassAndPlay && !Story::IsSpectating()) {
            DoStartTurnNotification();
            ShowOwnPeople(*GameManager::LocalPlayer());
        }
        return Story::Pause(StartTurnAction::START_TURN_DELAY);
    }

    static Task<> ShowInReplay()
    {
        const PlayerState& viewer = *GameManager::LocalPlayer();
        RefreshMap();
        ResourceEvents::OnResourceChanged.Raise(viewer.Id);
        // The camera follows only while the view switches between players by itself, and not on
        // nature's turn. With a viewer chosen by hand it stays where it is.
        const bool follows =
            Story::Session().doAutoSwitchPlayers && Story::Match().CurrentPlayer() != PlayerState::NATURE_PLAYER_ID;
        return follows ? Story::CenterOn(viewer.startTile, ReplayView::LooksAtClouds() ? 0 : 1) : Story::Pause(0);
    }

    static void RefreshMap()
    {
        if (MapRenderer* const map = MapRenderer::Current()) map->Refresh(true);
    }

    /// Who has just been shown a far capital need not search for their own. Who has gone elsewhere by themselves stays there.
    static void ShowOwnPeople(const PlayerState& player)
    {
        const MapRenderer* const map = MapRenderer::Current();
        if (!map || !CameraController::Instance() || !CameraController::Instance()->IsLed()) return;
        const Rect view = Camera::Main()->Seen();
        // Rendered units may lack a state or a tile, so both are checked before owner and position
        // are read.
        const auto isSeen = [&](const Unit* unit) {
            return unit->State() && unit->State()->owner == player.Id && unit->GetTile() &&
                   view.Contains(unit->GetTile()->Position());
        };
        // One own unit in view is enough to leave the camera alone. Failing that, it moves to the
        // current capital, unless that is already in view.
        if (std::ranges::any_of(map->RenderedUnits(), isSeen)) return;
        const Tile* const capital = map->GetTileInstance(PlayerExtensions::GetCurrentCapitalCoordinates(player, Story::Match()));
        if (capital && !view.Contains(capital->Position()))
            CameraController::Instance()->CenterOnPosition(capital->Position(), 1);
    }

    static void DoStartTurnNotification()
    {
        const GameState& state = Story::Match();
        // Counted in 64 bits, so the rest can fall below zero. With a limit of 30, turn 29 leaves
        // 1 and is announced as remaining; turn 30 leaves 0 and turn 31 leaves -1, and both read
        // as the last turn. A limit below 1 means unlimited.
        const int64_t limit = state.Settings.rules.TurnLimit, left = limit - state.CurrentTurn;
        std::string header = Localization::Get("world.turn.your"), message;
        if (limit < 1)
            header = Localization::Get("world.turn.your.unlimited");
        else if (left <= 0)
            header = Localization::Get("world.turn.last");
        else
            message = Localization::Get("world.turn.remaining", left);
        if (GameTypeUtils::IsOnline(state.Settings.gameType)) AudioManager::PlaySFX(SFXTypes::Discover);
        NotificationManager::ShowCenterNotification(header, message, 1);
    }
};

// Takes the price off the display, then announces the tech and redraws what it reveals. It handles
// its completion itself, so each way out of Execute must call it or pass it on exactly once.
class ResearchReaction final : public ActionReaction<ResearchAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        const TechData* const tech = Story::Match().GetGameLogicData().TryGetData(action.Type);
        if (!tech || !Story::HasPlayers({action.PlayerId})) return onComplete();
        // Comes before the check for the local player, so the shown currency drops for whoever did
        // the research. A tech that cost nothing changes nothing.
        if (action.Cost >= 1)
            ResourceManager::RemoveResourceOfType(action.PlayerId, WalletType::Currency, static_cast<float>(action.Cost));
        if (action.PlayerId != GameManager::LocalPlayer()->Id) return onComplete();
        TechEvents::TechCompleted(*tech);
        // A recap passes over the tech silently, except for spectators. The map is updated in both
        // cases, since the new sight has to be right either way.
        const bool isAnnounced = !ReactionUtils::IsRecap() || Story::IsSpectating();
        if (isAnnounced) Announce(*tech);
        for (const TileData& data : Story::Match().Map.tiles) // what was there all along can be seen now
            if (Tile* const tile = data.resource ? ReactionUtils::SeenTile(data.coordinates) : nullptr) tile->RenderResource();
        Story::UpdateAllUnits();
        // An announced tech holds the next action back for 1000 milliseconds; a silent one goes
        // through the same call with 0.
        GameManager::DelayCall(isAnnounced ? 1000 : 0, onComplete);
    }

private:
    void Announce(const TechData& tech) const
    {
        const std::string name = Localization::Get(tech.displayName());
        // The first item that the tech unlocks serves as the picture; for a tech without any, null
        // is passed, as front() may not be called on an empty list.
        const std::vector<Box*> unlocked = TechItem::GetUnlockItems(tech, Story::Player(action.PlayerId), true);
        NotificationManager::Notify(Localization::Get("replay.tech.new.message", Story::TribeName(action.PlayerId), name), name,
                                    unlocked.empty() ? nullptr : unlocked.front());
        AudioManager::PlaySFX(SFXTypes::Tech);
    }
};

class TaskCompletedReaction final : public StoryReaction<TaskCompletedAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        const TaskData* const task = Story::Match().GetGameLogicData().TryGetData(action.Type);
        // Returning here still completes the reaction, because Told calls the completion once Play
        // is over.
        if (!task || action.PlayerId != GameManager::LocalPlayer()->Id || Story::IsSpectating()) co_return;
        GameManager::GetAnalyticsManager().SendEvent("task_completed", {{"task_name", task->type()}});
        AudioManager::PlaySFX(SFXTypes::Achievement);
        // No seconds for a spectator are given, since spectators have already returned above; the
        // popup stays until the player closes it.
        co_await Story::Tell(Story::WithIcon(Story::UnlockedSprite(*task, action.PlayerId)),
                             Localization::Get("world.reward.building.title", Localization::Get(task->displayName())),
                             Localization::Get("world.reward.building", Story::UnlockedNames(*task)));
    }
};

ReactionManager::Table TurnReactions()
{
    using ReactionManager::Row;
    return {Row<StartTurnReaction>(), Row<ResearchReaction>(), Row<TaskCompletedReaction>()};
}
