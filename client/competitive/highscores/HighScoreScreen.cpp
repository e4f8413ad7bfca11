/*
 * Shows the high scores of one selected category and keeps fetched lists, so that going back to
 * one needs no request. A new selection, a connection that comes up, forgotten scores and a pull
 * all lead to LoadHighScoreData, which shows what is stored or asks the server. isLoading holds
 * back a second request, and the answer to the first looks at what is selected by then.
 * timesForgotten marks an answer as outdated when scores were dropped while it was under way.
 * Initialize has to fill the categories before Selected() is used.
 */
#include "client/competitive/highscores/HighScoreScreen.h"

#include "base/Log.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/events/BackendEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/core/Template.h"

// ---- Coming and going

void HighScoreScreen::OnCreated()
{
    NetworkUtils::TellOfPulling(*refresher);
    refresher->OnReleased.Add(*this, [this] { OnRefreshGames(); }).Forget();
    BackendEvents::OnHighscoreListed.Add(*this, &HighScoreScreen::ForgetScores);
}

void HighScoreScreen::Initialize()
{
    // Show calls this each time, but the list is built once. Labels and categories grow in step,
    // so an index of the horizontal list is also one into categories, with the entry without a
    // tribe at 0.
    if (!categories.empty()) return;
    std::vector<std::string> labels{"highscore.alltribes"};
    categories.emplace_back();
    for (const TribeData* const tribe : GameStateUtils::GetTribes(VersionManager::GAME_VERSION)) {
        labels.push_back(tribe->displayName());
        categories.push_back({static_cast<int32_t>(tribe->type())});
    }
    horizontalList->SetHeaderKey({});
    horizontalList->SetData(std::move(labels), {}, selectedCategoryIndex);
    horizontalList->IndexSelectedCallback = [this](int index) { OnhorizontalListChanged(index); };
}

void HighScoreScreen::OnDeeplinkData(const UIDeepLinkData& link)
{
    const std::vector<const TribeData*> tribes = GameStateUtils::GetTribes(VersionManager::GAME_VERSION);
    const auto found =
        std::ranges::find(tribes, link.payload, [](const TribeData* one) { return static_cast<int32_t>(one->type()); });
    // The added 1 skips the entry for all tribes: a tribe at position 2 gets index 3, and one that
    // is not found gets 0. Show hands the index to the list later.
    selectedCategoryIndex = found == tribes.end() ? 0 : static_cast<int>(found - tribes.begin()) + 1;
}

void HighScoreScreen::Show(bool instant)
{
    UIScreenBase::Show(instant);
    Initialize();
    horizontalList->SelectItem(selectedCategoryIndex, true);
    SetCurrentSelectable(horizontalList->GetCurrentSelectable());
    UINavigationManager::Select(CurrentSelectable());
    horizontalList->OmnicursorAffixToSelectedItem();
    ClearList();
    const ConnectionStatus status = QuennoriaBackendAdapter::Instance().ConnectionStatus;
    const bool isConnecting = status == ConnectionStatus::Connecting || status == ConnectionStatus::Reconnecting;
    // Stored scores are shown even while connecting. Without them the load is left to the event
    // that tells of the connection.
    if (isConnecting && !Selected().scores)
        OnBackendConnectionChanged({status, true}); // whoever's idea it was, now somebody waits for it
    else
        LoadHighScoreData(false);
}

void HighScoreScreen::Hide(bool instant)
{
    NetworkUtils::HideLoader();
    // The flag goes with the loader it stands for. Left on, it would let a later connection event
    // hide a loader that is not the banner.
    isConnectingBannerShowing = false;
    UIScreenBase::Hide(instant);
}

void HighScoreScreen::OnEnabled()
{
    constexpr float UNDER_THE_TRIBES = -154;
    NotificationManager::SetNetworkAlertPosition(UNDER_THE_TRIBES);
    StartSceneBg::SetBright(false);
    heardConnection = BackendEvents::OnBackendConnectionChanged.Add(
        *this, [this](ConnectionChangeEvent change) { OnBackendConnectionChanged(change); });
}

void HighScoreScreen::OnDisabled()
{
    heardConnection.End();
    NotificationManager::ResetNetworkAlertPosition();
}

// ---- Loading

void HighScoreScreen::OnhorizontalListChanged(int index)
{
    // The new index is stored and compared with the old one in one step. Choosing the same entry
    // again neither scrolls nor loads.
    if (std::exchange(selectedCategoryIndex, index) == index) return;
    refresher->object.Get<ScrollingColumn>()->ScrollToTop();
    LoadHighScoreData(false);
}

void HighScoreScreen::ForgetScores()
{
    for (Category& category : categories) category.scores.reset();
    // Tells a request under way that its answer is too old. The load below then returns early, and
    // the running one asks again when it sees the changed count.
    ++timesForgotten;
    if (Showing()) LoadHighScoreData(false);
}

Task<> HighScoreScreen::LoadHighScoreData(bool refresh)
{
    constexpr float TOLD_FOR = NetworkUtils::RESULT_DURATION;
    // This reference is kept across the wait below. It stays valid because Initialize fills
    // categories once and nothing adds to them afterwards.
    Category& asked = Selected();
    Log::Info("Loading highscore data for {0}", asked.tribe ? std::to_string(*asked.tribe) : "");
    if (!refresh && asked.scores) {
        NetworkUtils::HideLoader();
        co_return ShowScores(*asked.scores);
    }

    if (!refresh) ClearList();
    NetworkUtils::ShowLoader(Localization::Get("highscore.loading"), refresh ? 0 : 10);
    // The request under way sees to the new selection when it ends, so the loader is all that is
    // needed here.
    if (isLoading) co_return;
    Log::Verbose("Fetching highscores from server...");
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    const TribeHighscoresBindingModel request{.TribeType = asked.tribe};
    const auto fetching = backend.IsConnected() ? backend.GetHighscores(request) : backend.GetHighscoresHttp(request);
    isLoading = true;
    const int forgotten = timesForgotten;
    const ServerResponseList<HighscoreViewModel> response = co_await fetching;
    isLoading = false;
    // The answer is dropped without being stored. isLoading is already off, so the next Show can
    // ask again.
    if (showState == ShowStates::Hidden) co_return; // an answer that comes at once finds it still opening
    if (forgotten != timesForgotten) co_return co_await LoadHighScoreData(refresh);

    NetworkUtils::HideLoader();
    if (response.Success) {
        // Success without data becomes an empty list, not none, so the category counts as loaded
        // and is not asked for at each visit.
        asked.scores = response.Data.value_or(Scores());
        if (refresh) NetworkUtils::ShowLoader(Localization::Get("highscore.uptodate"), 0, TOLD_FOR);
    } else {
        Log::Warning("Data failed to download: {0}", response.ErrorMessage.value_or(""));
        NetworkUtils::ShowLoaderNetworkError(response, TOLD_FOR);
    }
    // The selection may have moved during the wait. If A was asked for and B is selected now, A's
    // scores are stored, and B is shown if it has scores or else asked for next. A failed refresh
    // of a stored list ends in the first case and keeps the old rows. The failure notice is left
    // for a category that was asked for and has nothing to show.
    if (Selected().scores)
        ShowScores(*Selected().scores);
    else if (&Selected() != &asked)
        LoadHighScoreData(false);
    else
        notice->ShowFailed(Localization::GetErrorMessage(response), [this] { LoadHighScoreData(false); });
}

Task<> HighScoreScreen::OnRefreshGames()
{
    // The token lives as long as this coroutine, so it is held until the load returns.
    const Token pulled = NetworkUtils::HoldPulled(*refresher);
    co_await LoadHighScoreData(true);
}

void HighScoreScreen::OnBackendConnectionChanged(ConnectionChangeEvent change)
{
    using enum ConnectionStatus;
    if (change.Status == Connected || change.Status == Reconnected) {
        // Hides the loader just if the banner put it up, and clears the flag in the same step.
        if (std::exchange(isConnectingBannerShowing, false)) NetworkUtils::HideLoader();
        LoadHighScoreData(false);
    } else if (change.Status == ConnectionFailed || change.Status == Disconnected) {
        if (std::exchange(isConnectingBannerShowing, false)) NetworkUtils::HideLoader();
        // Rows that are already stored stay as they are when the connection is lost.
        if (!Selected().scores)
            notice->ShowFailed(Localization::Get("backend.connecting.failed"), [this] { LoadHighScoreData(false); });
    } else if (change.ShowErrorOnFailure) {
        isConnectingBannerShowing = true;
        NetworkUtils::ShowLoader(Localization::Get("backend.connecting"), 0);
    }
}

// ---- Its rows

void HighScoreScreen::ClearList()
{
    notice->Hide();
    for (const Ref<StatsRowView>& row : rows) row->SetActive(false);
}

void HighScoreScreen::ShowScores(const Scores& scores)
{
    while (rows.size() < scores.size()) rows.emplace_back(rowTemplate->Make(*content).Get<StatsRowView>());
    // Rows are used again: with 10 rows and 4 scores, rows 0 to 3 are filled and 4 to 9 switched
    // off.
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetActive(i < scores.size());
        if (i >= scores.size()) continue;
        const PlayerData player = PlayerDataUtils::GetPlayerData(scores[i]);
        const auto& avatar = player.profile.avatarState;
        StatsRowController::LayoutHighscoreRow(*rows[i], PlayerDataExtensions::GetPresentableName(player),
                                               static_cast<float>(scores[i].Score), static_cast<int32_t>(i + 1),
                                               avatar ? &*avatar : nullptr,
                                               scores[i].QuennoriaUserId == AccountManager::PlayerAccountId());
    }
    // A list with scores also takes away a notice left by an earlier failure.
    scores.empty() ? notice->ShowEmpty("highscore.notavailable", "highscore.notavailable.hint") : notice->Hide();
}
