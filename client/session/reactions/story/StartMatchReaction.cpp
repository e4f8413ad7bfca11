/*
 * Opens a match for the local player. Play refreshes the map and wallets, then either just centres
 * on the home town or runs the welcome, in which the camera glides down, a popup greets the player
 * and input stays blocked. Both ways end with OnMatchStart, which is therefore raised only after
 * the welcome popup is done.
 */
#include "client/session/reactions/story/StartMatchReaction.h"

#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/input/InputManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/GameState.h"

namespace {

constexpr Vec2 GLIDE_START{0, 1.5f}; // above the town
constexpr float GLIDE_SPEED = 6;
constexpr int32_t TUTORIAL_STARS = 6;

// The tutorial's welcome is a reward popup with stars, any other mode's a plain one with the
// player's head.
Task<> ShowWelcome(const PlayerState& player)
{
    const GameMode mode = Story::Match().Settings.rulesGameMode;
    const std::string title = Localization::Get("world.intro.title"), text = StartMatchReaction::GetDescription(mode);
    if (mode == GameMode::Tutorial) {
        IconRewardPopup& popup = Story::WithStars(TUTORIAL_STARS);
        popup.spriteHandle.Request(SpriteData::GetHeadSpriteAddresses(player));
        popup.forceScrollerBg = true;
        return Story::Give(popup, title, text);
    }
    IconPopup& popup = Story::WithHead(player.Id);
    popup.forceScrollerBg = true;
    return Story::Tell(popup, title, text);
}

} // namespace

Task<> StartMatchReaction::Play()
{
    NotificationManager::HideAlert();
    if (MapRenderer* const map = MapRenderer::Current()) map->Refresh(true);
    ResourceEvents::OnRefreshWallets.Raise(GameManager::LocalPlayer()->Id);
    // A last seen command of 0 or 1 still counts as a fresh match; from 2 on, or in a replay, the
    // welcome is skipped.
    if (Story::Session().IsReplay() || Story::Session().ActionManager()->LastSeenCommand > 1)
        co_await Story::CenterOn(GameManager::LocalPlayer()->startTile, 0);
    else
        co_await DoWelcomeCinematic();
    GameEvents::OnMatchStart.Raise();
}

Task<> StartMatchReaction::DoWelcomeCinematic()
{
    GameManager::GetAnalyticsManager().SendEvent("intro_popup_view", {{"game_id", AnalyticsHelpers::CurrentGameId()}});
    const Token music = Story::PlayMusicOf(GameManager::LocalPlayer()->Id);
    // Both tokens last until this coroutine ends, through the popup and also on the early return
    // for spectators.
    const Token block = InputManager::Block(InputManager::GameInputs);
    const WorldCoordinates town = GameManager::LocalPlayer()->startTile;
    // The camera is first set above the town, so that the next line has a way to glide.
    CameraController::Instance()->CenterOnPosition(MapExtensions::ToPosition(town) + GLIDE_START, 0);
    co_await Story::CenterOn(town, GLIDE_SPEED);
    if (Story::IsSpectating()) co_return;
    co_await Story::Pause(300);
    co_await ShowWelcome(*GameManager::LocalPlayer());
}

std::string StartMatchReaction::GetDescription(GameMode gameMode)
{
    const std::string intro = Localization::Get("world.intro.text", Story::TribeName(GameManager::LocalPlayer()->Id));
    if (gameMode == GameMode::Tutorial) return intro + "\n\n" + Localization::Get("gamemode.tutorial.description");
    // This relies on the order of the enum: modes from Perfection to Might have a goal to
    // describe, and one added between them would be treated the same.
    if (gameMode < GameMode::Perfection || gameMode > GameMode::Might) return intro;
    // The score limit goes into the goal, and the goal into the sentence about the objective.
    const std::string goal = Localization::Get(GameModeUtils::GetDescription(gameMode),
                                               LocalizationUtils::FormatNumber(Story::Match().Settings.rules.ScoreLimit));
    return intro + "\n\n" + Localization::Get("world.intro.objective", goal);
}
