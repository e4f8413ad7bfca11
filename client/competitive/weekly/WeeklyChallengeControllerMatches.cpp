/*
 * Opens a new weekly match, a saved one or a replay from the popup. StartNewWCGame, ResumeWCGame
 * and StartReplay take buttonsDisabled with std::exchange, so a second click does nothing while
 * the first is at work. The chosen opening goes to See as a Task<bool>. On its way it lowers the
 * curtain and queues a deep link back to the week that is seen, then GameManager opens the game.
 * After a yes, flag, link and curtain stay as they are; after a no or an exception See puts them
 * back.
 */
#include "base/Log.h"
#include "client/competitive/weekly/WeeklyChallengeAnalytics.h"
#include "client/competitive/weekly/WeeklyChallengeController.h"
#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/session/replay/ScorePerTurnCalculator.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"

// From the popup into a match or a replay, and the way back. An opening that answers no has told the player why.

namespace {

constexpr float WEEKLY_CURTAIN_SECONDS = 0.5f;

Task<> LowerWeeklyCurtain()
{
    // The callback holds its own copy of the promise, so it can still be fulfilled after this
    // function has returned its task.
    const Promise<> isDown;
    UIBlackFader::FadeIn(
        WEEKLY_CURTAIN_SECONDS, [isDown] { isDown.Set(); }, "gamesettings.creatingworld");
    return isDown.GetTask();
}

} // namespace

// ---- The way back

std::optional<UIDeepLinkData> WeeklyChallengeController::GetDeepLinkForcurrentState() const
{
    if (wcCurrentWeekController.IsShowing()) return {{Screens::WeeklyChallenges, DEEPLINK_PAYLOAD_MAIN}};
    if (wcLastWeekController.IsShowing()) return {{Screens::WeeklyChallenges, DEEPLINK_PAYLOAD_HIGHSCORE}};
    return std::nullopt;
}

void WeeklyChallengeController::SetBreadcrumbForWhenWeReturnToMenuScreen() const
{
    // With neither week showing there is nothing to return to, and a link that is already queued
    // stays.
    if (const std::optional<UIDeepLinkData> link = GetDeepLinkForcurrentState()) UIManager::SetQueuedDeeplink(link);
}

void WeeklyChallengeController::ClearBreadcrumb() { UIManager::SetQueuedDeeplink(std::nullopt); }

// ---- The buttons

void WeeklyChallengeController::StartNewWCGame() { WithCurrentWeek(&WeeklyChallengeController::OpenNewGame); }

void WeeklyChallengeController::ResumeWCGame()
{
    // Tested before WithCurrentWeek, so that a click that leads nowhere does not hold the buttons.
    if (!wcCurrentWeekController.GetGameResumeId()) return Log::Info("WC: Cannot resume game, empty gameId");
    WithCurrentWeek(&WeeklyChallengeController::OpenSavedGame);
}

void WeeklyChallengeController::StartReplay(Guid gameId)
{
    // The empty id must be tested first: the exchange sets the flag, and without See nothing here
    // would release it.
    if (!gameId.IsEmpty() && !std::exchange(buttonsDisabled, true)) See(OpenReplay(gameId));
}

void WeeklyChallengeController::WithCurrentWeek(Task<bool> (WeeklyChallengeController::*open)(Week))
{
    if (std::exchange(buttonsDisabled, true)) return;
    const auto go = [this, open](Week week) {
        // Without a week See never runs, so the flag has to be released here.
        if (week)
            See((this->*open)(week));
        else
            buttonsDisabled = false;
    };
    wcModel.GetWeeklyChallengeDataWithCallback(WcScreen::CurrentWeek, *this, go, FetchMode::ForceUseCache);
}

Task<> WeeklyChallengeController::See(Task<bool> opening)
{
    bool hasOpened = false;
    try {
        // A cancelled opening shows no popup, but hasOpened stays false and the clean-up below
        // still runs.
        hasOpened = co_await opening;
    } catch (const Cancelled&) { // something else has taken the curtain, or the scene
    } catch (const std::exception& error) {
        Log::Warning("WC: Opening failed with {0}", error);
        PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
    }
    // After a success the buttons stay held and the link stays queued for the way back. Without a
    // GameManager the clean-up is skipped too, and no member is touched.
    if (hasOpened || !GameManager::Instance()) co_return;
    buttonsDisabled = false;
    ClearBreadcrumb();
    // An opening can fail before its curtain is down, as OpenSavedGame does without an id.
    if (UIBlackFader::IsShowing()) UIBlackFader::FadeOut(WEEKLY_CURTAIN_SECONDS);
}

// ---- The openings

Task<bool> WeeklyChallengeController::OpenNewGame(Week)
{
    co_await LowerWeeklyCurtain();
    auto asking = QuennoriaBackendAdapter::Instance().StartWeeklyChallengeHttp({});
    const ServerResponse<WeeklyChallengeStartViewModel> response = co_await asking;
    if (!response.Success) {
        PopupManager::ShowBackendErrorPopup(Localization::GetRefusal(response.ErrorCode, response.ErrorMessage));
        co_return false;
    }
    // A reference into response, which lives in the coroutine frame and so outlasts the awaits
    // below.
    const WeeklyChallengeStartViewModel& start = response.Data.value();
    // Queued after the server has agreed; a refusal has returned by then.
    SetBreadcrumbForWhenWeReturnToMenuScreen();
    wcModel.SetOwnAttempts(start.WeeklyChallengeEntryViewModels);
    wcModel.GetStartupData().lastParticipatedWC = Clock::ServerNow();
    const std::vector<int32_t> table = co_await GetMyBestScoreForChallenge(start.WeeklyChallengeEntryViewModels);
    const bool hasOpened =
        co_await GameManager::Instance()->StartNewWeeklyChallengeGame(start.GameStateData.value(), start.GameId, table);
    if (hasOpened) WeeklyChallengeAnalytics::Send(WeeklyChallengeAnalytics::WcEvent::GameStarted);
    co_return hasOpened;
}

Task<bool> WeeklyChallengeController::OpenSavedGame(Week week)
{
    // Read again, since WithCurrentWeek passes on the week alone and its callback may come later
    // than the click.
    const std::optional<Guid> gameId = wcCurrentWeekController.GetGameResumeId();
    if (!gameId) {
        Log::Info("WC: could not find any game to resume");
        co_return false;
    }
    SetBreadcrumbForWhenWeReturnToMenuScreen();
    co_await LowerWeeklyCurtain(); // the best attempt comes from the server, and is run again
    const std::vector<int32_t> table = co_await GetMyBestScoreForChallenge(week->WeeklyChallengeEntryViewModels);
    // Comes before the resume, so the cache is dropped whether or not the game opens.
    wcModel.InvalidateCache();
    const bool hasOpened = co_await GameManager::Instance()->ResumeWeeklyChallengeGame(*gameId, table);
    if (!hasOpened && activeScreen == WcScreen::CurrentWeek) LoadAndShowScreen(activeScreen); // a damaged one has made room
    co_return hasOpened;
}

Task<bool> WeeklyChallengeController::OpenReplay(Guid gameId)
{
    constexpr int BANNER_DELAY = 1000;
    co_await LowerWeeklyCurtain();
    // Held in a local, so it is let go when the coroutine ends, by return or by exception.
    const Token banner = NetworkUtils::HoldLoader("onlineview.loading.title", BANNER_DELAY);
    SetBreadcrumbForWhenWeReturnToMenuScreen();
    const std::optional<GameSummaryViewModel> summary = co_await GameManager::GetReplaysManager().GetGameSummaryViewModel(gameId);
    // Thrown, not answered with false: false means that the player has been told, while See shows
    // a popup for an exception.
    if (!summary) throw std::runtime_error("The replay has no summary");
    Log::Verbose("Open replay with id {0}", gameId);
    const bool hasOpened = co_await GameManager::Instance()->OpenReplay(gameId, *summary, GameType::WeeklyChallenge);
    if (hasOpened) WeeklyChallengeAnalytics::Send(WeeklyChallengeAnalytics::WcEvent::ReplayStarted);
    co_return hasOpened;
}

Task<std::vector<int32_t>>
WeeklyChallengeController::GetMyBestScoreForChallenge(std::optional<std::vector<WeeklyChallengeEntryViewModel>> entries)
{
    // Starts from 0 and asks for more, so a score of 0 never counts and the earlier of two equals
    // wins: of 0, 900 and 900 the second entry is taken. The pointer stays good across the await
    // because entries is the coroutine's own copy.
    const WeeklyChallengeEntryViewModel* best = nullptr;
    if (entries)
        for (const WeeklyChallengeEntryViewModel& entry : *entries)
            if (entry.HasFinished && entry.HasReplay && entry.Score > (best ? best->Score : 0)) best = &entry;
    std::vector<int32_t> table;
    try {
        if (best && best->QuennoriaGameDataId)
            table = co_await ScorePerTurnCalculator::GetScoresPerTurnForGameId(*best->QuennoriaGameDataId);
    } catch (const std::exception& error) { // it is not worth the day's attempt
        // The table stays empty, and both callers open their game with it all the same.
        Log::Warning("WC: The best attempt cannot be run again: {0}", error);
    }
    co_return table;
}
