/*
 * Drives the weekly challenge popup: it decides which week, status or error is shown, and which
 * buttons stand below. On opening, a startup sequence loads the startup data and, if there is an
 * unseen result, plays last week's winners and then the promotion before the normal view. Data
 * arrives through callbacks of the model, is checked by ValidateAndShowErrorScreen and is then
 * handed to the controller of its week. ShowScreen is the one place that switches between the two
 * weeks and the status view. OnShow and OnHide frame all this, while startupSequence outlives a
 * closing so that an interrupted announcement can continue.
 */
#include "client/competitive/weekly/WeeklyChallengeController.h"

#include "base/Log.h"
#include "client/competitive/weekly/WeeklyChallengeLoadingStatusView.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/LoginManager.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "stage/core/Waits.h"

WeeklyChallengeController::WeeklyChallengeController(WeeklyChallengeModel& model, WeeklyChallengeMainView& currentWeek,
                                                     WeeklyChallengeMainView& lastWeek, WeeklyChallengeLoadingStatusView& loading,
                                                     PopupButtonContainer& buttons, ScrollingColumn& scroller)
    : wcModel(model), wcCurrentWeekController(currentWeek), wcLastWeekController(lastWeek), wcLoadStatusView(loading),
      wcPopupBottomButtons(buttons), scroller(scroller)
{
    loading.Init();
    loading.OnReloadButtonClickSignal().Add(*this, &WeeklyChallengeController::ReloadActiveScreenData);
    currentWeek.OnLastWeekClickedSignal().Add(*this, &WeeklyChallengeController::LoadAndShowLastWeekView);
    currentWeek.OnInfoButtonClickedSignal().Add(*this, [] { PopupManager::ShowWeeklyChallengeInfoPopup(nullptr); });
    lastWeek.OnNextWeekClickedSignal().Add(*this, &WeeklyChallengeController::LoadAndShowCurrentWeekView);
    // Both weeks share these handlers, which is why they work on activeScreen and not on the week
    // that sent the signal.
    for (WeeklyChallengeViewController* const week : {&wcCurrentWeekController, &wcLastWeekController}) {
        week->OnSelectedLeagueUpdated.Add(*this, &WeeklyChallengeController::OnLeagueSelectorUpdated);
        week->OnToggleFriendsClickedSignal.Add(*this, &WeeklyChallengeController::OnToggleFriendsClicked);
        week->OnReplayClickedSignal.Add(*this, &WeeklyChallengeController::StartReplay);
    }
    model.onEndScreenHighscoreData.Add(*this,
                                       [this](const WeeklyChallengeModel::EndScreenHighscoreData&) { ShowUploadedScore(); });
    heardLanguage = LocalizationEvents::OnLocalizationUpdated.Add(*this, [this] { OnLocalizationUpdated(); });
    // Called once by hand, so that the texts are there before the language first changes.
    OnLocalizationUpdated();
}

void WeeklyChallengeController::OnLocalizationUpdated()
{
    wcCurrentWeekController.OnLocalizationUpdated();
    wcLastWeekController.OnLocalizationUpdated();
}

WeeklyChallengeViewController::Leagues WeeklyChallengeController::Leagues() const
{
    // Before the startup data has brought any leagues, this is an empty set.
    return wcModel.GetStartupData().leagues.value_or(WeeklyChallengeViewController::Leagues());
}

// ---- Coming and going

void WeeklyChallengeController::OnShow(const std::optional<UIDeepLinkData>& link)
{
    buttonsDisabled = false;
    WeeklyChallengeModel::SetHasSeenWCPopup();
    wcCurrentWeekController.UpdateShouldShowFriendsToggleButton(AccountManager::GetFriendCount() > 0);
    wcLastWeekController.UpdateShouldShowFriendsToggleButton(AccountManager::GetFriendCount() > 0);
    // Only the highscore payload leads to last week; another payload, or no link, opens the
    // current one.
    activeScreen = link && link->payload == DEEPLINK_PAYLOAD_HIGHSCORE ? WcScreen::LastWeek : WcScreen::CurrentWeek;
    // Without this step back, a sequence that was completed earlier would go straight to the
    // normal view and skip the new announcement.
    if (startupSequence == WcStartupSequence::Completed && wcModel.GetStartupData().HasUnseenResult())
        startupSequence = WcStartupSequence::LoadStartupData; // Monday has come meanwhile
    RunStartupSequence();
    followingCalendar = FollowCalendar();
}

void WeeklyChallengeController::OnHide()
{
    // The tasks and callbacks go first, so that no late answer fills a popup that is closed.
    loadingStartupData.Stop();
    followingCalendar.Stop();
    wcModel.ClearCallbacks();
    wcCurrentWeekController.SetShowing(false);
    wcLastWeekController.SetShowing(false);
    // These three fields are what ShowScreen compares. Reset, they make the first ShowScreen of
    // the next opening count as a change; startupSequence is left alone on purpose, as it marks
    // where to go on.
    activeScreen = WcScreen::None;
    isLoading = false;
    lastWcError = WcError::None;
}

/// Each day brings an attempt, as soon as the server can tell of it, and Monday begins anew. A second late: then the server surely has
/// the new day, too.
Task<> WeeklyChallengeController::FollowCalendar()
{
    const auto now = [] { return Clock::ServerNow() - TimeSpan::FromSeconds(1); };
    // Taken once when the popup opens; the loop ends when the Monday of the present moment is a
    // different one.
    const DateTime monday = WeeklyChallengeUtils::GetMonday(now());
    DateTime nextTry;
    // While buttonsDisabled is set the loop goes on even past Monday, so the popup does not start
    // anew in the middle of that.
    while (buttonsDisabled || WeeklyChallengeUtils::GetMonday(now()) == monday) {
        const auto& week = wcModel.currentWeekData;
        // A refresh is asked for only in the normal view of the current week, so it cannot cut
        // into the announcement or into last week.
        const bool isOffered =
            activeScreen == WcScreen::CurrentWeek && startupSequence == WcStartupSequence::Completed && !buttonsDisabled;
        const bool canAsk = !week.isFetching && now() >= nextTry && QuennoriaBackendAdapter::Instance().IsConnected();
        if (isOffered && canAsk && week.IsOutdated(now())) {
            // Set before the request, so that a failing one is repeated only after RETRY_TIME
            // seconds and not on every round of the loop.
            nextTry = now() + TimeSpan::FromSeconds(LoginManager::RETRY_TIME);
            Request(activeScreen, FetchMode::Default);
        }
        co_await Delay(1);
    }
    // Going through both resets the screen and lets OnShow look for an unseen result again.
    OnHide();
    OnShow(std::nullopt);
}

void WeeklyChallengeController::OnClickToClosePopup()
{
    ClearBreadcrumb();
    OnClosePopupClickedSignal.Dispatch();
}

// ---- The announcement. A popup that is closed in its middle goes on there the next time.

void WeeklyChallengeController::RunStartupSequence()
{
    // Each step only starts a load. Its callback moves startupSequence on, and this method is
    // entered again for the next step, or by OnShow after a closing.
    Log::Spam("wc: Run Startup Sequence: [{0}]", startupSequence);
    ShowScreen(activeScreen, true);
    switch (startupSequence) {
    case WcStartupSequence::LoadStartupData:
        loadingStartupData = LoadStartupData();
        return;
    case WcStartupSequence::PlayWinAnimation:
        // A popup reopened at this step does not pass through the purge in LoadStartupData, so the
        // fetch is forced here.
        return wcModel.GetWeeklyChallengeDataWithCallback(
            WcScreen::LastWeek, *this, [this](Week week) { PlayWinAnimation(week); }, FetchMode::ForceFetchNew);
    case WcStartupSequence::PlayPromotionAnimation:
        return wcModel.GetWeeklyChallengeDataWithCallback(WcScreen::CurrentWeek, *this,
                                                          [this](Week week) { PlayPromotionAnimation(week); });
    case WcStartupSequence::Completed:
        return LoadAndShowScreen(activeScreen);
    }
}

Task<> WeeklyChallengeController::LoadStartupData()
{
    WeeklyChallengeModel::StartupData* const data = co_await wcModel.GetStartupDataAsync();
    // The step stays at LoadStartupData, so the next opening tries again.
    if (!data) co_return ShowScreen(activeScreen, false, WcError::FailedToLoad);
    Log::Spam("wc: OnStartupData");
    // Both outcomes leave the loading step, so the call at the end cannot start this task a second
    // time.
    startupSequence = data->HasUnseenResult() ? WcStartupSequence::PlayWinAnimation : WcStartupSequence::Completed;
    if (startupSequence == WcStartupSequence::PlayWinAnimation) {
        Log::Info("wc: announce last weeks winner on opening the popup!");
        // The promotion step asks for the current week in the default mode, which may use a cached
        // copy; without the purge that copy could be from before the week turned.
        wcModel.PurgeCache();
    }
    // Written after HasUnseenResult has been read and before the event is raised, so whoever hears
    // the event finds the new time.
    data->lastSeenWC = Clock::ServerNow();
    GameEvents::OnRefreshBadges.Raise();
    RunStartupSequence();
}

void WeeklyChallengeController::PlayWinAnimation(Week lastWeek)
{
    Log::Spam("wc: PlayWinAnimation");
    // On a failure the step does not advance, so the winners are still announced at the next
    // opening.
    if (!ValidateAndShowErrorScreen(lastWeek)) return;
    // Moved on before the celebration has run: who closes the popup now continues with the
    // promotion, and the next button leads there too, because LoadAndShowScreen turns a request
    // for the current week into RunStartupSequence.
    startupSequence = WcStartupSequence::PlayPromotionAnimation;
    ShowScreen(WcScreen::LastWeek, false);
    PopulatePopupBottomButtons(
        wcLastWeekController.SetData(WcScreen::LastWeek, WcDataFilter::NoFilter, *lastWeek, Leagues(), false));
    wcLastWeekController.RunWinnerCelebrationAnimation();
}

void WeeklyChallengeController::PlayPromotionAnimation(Week thisWeek)
{
    Log::Spam("wc: PlayPromotionAnimation");
    if (!ValidateAndShowErrorScreen(thisWeek)) return;
    // From here on the announcement counts as done, even if the popup is closed before the player
    // confirms it.
    startupSequence = WcStartupSequence::Completed;
    wcModel.SetYourLeague(thisWeek->LeagueId);
    GameEvents::OnRefreshBadges.Raise();
    ShowScreen(WcScreen::CurrentWeek, false);
    Week lastWeek;
    // The result is not checked, so the pointer handed on below may be null when last week is not
    // cached.
    wcModel.TryGetCachedDataLastWeek(lastWeek);
    if (wcCurrentWeekController.ShowPromotionInfoView(thisWeek.get(), lastWeek.get(), Leagues()))
        return PopulatePopupBottomButtons(WeeklyChallengePopupButtonsState::PromotionOkButton);
    Log::Info("WC: Couldn't show promotion screen, skipping...");
    // The sequence is completed and the current week is active by now, so this loads the normal
    // view.
    RunStartupSequence();
}

// ---- A week

void WeeklyChallengeController::LoadAndShowScreen(WcScreen screen)
{
    using enum WeeklyChallengeModel::CacheStatus;
    // Between the winners and the promotion the player may still use last week, for instance to
    // toggle the friends filter, and that reloads only this week. A request for the current week
    // in the same step goes on to the promotion instead.
    const bool staysWithWinner = startupSequence == WcStartupSequence::PlayPromotionAnimation && screen != WcScreen::CurrentWeek;
    if (startupSequence != WcStartupSequence::Completed && !staysWithWinner) return RunStartupSequence();
    Week copy;
    const auto status = wcModel.TryGetCachedData(screen, copy);
    if (status == Dirty) OnWeeklyChallengeData(copy, screen, true);
    ShowScreen(screen, status == NoCache); // a fresh copy comes at once, and whatever has the focus keeps it
    Request(screen, FetchMode::Default);
}

void WeeklyChallengeController::OnToggleFriendsClicked()
{
    // One filter serves both weeks, and OnHide leaves it as it is.
    wcDataFilter = wcDataFilter == WcDataFilter::NoFilter ? WcDataFilter::FriendsList : WcDataFilter::NoFilter;
    LoadAndShowScreen(activeScreen);
}

void WeeklyChallengeController::ReloadActiveScreenData()
{
    // The loading state comes first and replaces the error, so the player sees that the click did
    // something while the forced fetch runs.
    ShowScreen(activeScreen, true);
    Request(activeScreen, FetchMode::ForceFetchNew);
}

void WeeklyChallengeController::Request(WcScreen screen, FetchMode mode)
{
    // The screen is captured with the callback, because the player may have gone to the other week
    // before the answer comes.
    wcModel.GetWeeklyChallengeDataWithCallback(
        screen, *this, [this, screen](Week week) { OnWeeklyChallengeData(week, screen, false); }, mode);
}

void WeeklyChallengeController::OnWeeklyChallengeData(const Week& week, WcScreen screen, bool isCached)
{
    Log::Info("WC: got weekly data for screen {0}! is cached: {1}, is correct screen: {2}", screen, isCached,
              screen == activeScreen);
    // An answer for a screen that has been left is dropped before it is checked, so its failure
    // cannot put an error over the week now shown.
    if (screen != activeScreen || !ValidateAndShowErrorScreen(week)) return;
    ShowScreen(screen, false);
    WeeklyChallengeViewController& shown = screen == WcScreen::CurrentWeek ? wcCurrentWeekController : wcLastWeekController;
    // SetData also returns which buttons fit the week, so they are set only after the view has its
    // data.
    PopulatePopupBottomButtons(shown.SetData(screen, wcDataFilter, *week, Leagues(), isCached));
}

/// Who hurries past the result may be back here before the score is.
Task<> WeeklyChallengeController::ShowUploadedScore()
{
    co_await NextFrame(); // the model keeps the week only after it has told of it
    // In other states nothing is reloaded: the popup may be closed, on last week or still in its
    // announcement.
    if (activeScreen == WcScreen::CurrentWeek && startupSequence == WcStartupSequence::Completed) LoadAndShowScreen(activeScreen);
}

bool WeeklyChallengeController::ValidateAndShowErrorScreen(const Week& week)
{
    // A week without its template metadata counts as not loaded, and the version is read only when
    // the metadata is there.
    const bool isWhole = week && week->WeeklyChallengeTemplateMetadataViewModel;
    // The same version passes: with a GAME_VERSION of 100, a template of 100 is shown and one of
    // 101 gives TooHighGameVersion.
    if (isWhole && week->WeeklyChallengeTemplateMetadataViewModel->GameVersion <= VersionManager::GAME_VERSION) return true;
    ShowScreen(activeScreen, false, isWhole ? WcError::TooHighGameVersion : WcError::FailedToLoad);
    return false;
}

void WeeklyChallengeController::ShowScreen(WcScreen screen, bool loading, WcError error)
{
    // Nothing changes when screen, loading and error are all the same. This keeps the scroll
    // position and the buttons when fresh data arrives for a week that is already shown.
    if (std::tie(screen, loading, error) == std::tie(activeScreen, isLoading, lastWcError)) return;
    std::tie(activeScreen, isLoading, lastWcError) = std::tie(screen, loading, error);
    const bool showsStatus = loading || error != WcError::None;
    // The last argument is true only for a failed load. A template that is too new would fail the
    // same check after another fetch.
    if (showsStatus)
        wcLoadStatusView.SetStatusText(error == WcError::None ? Localization::Get("weeklychallenge.loading")
                                       : error == WcError::FailedToLoad
                                           ? Localization::Get("weeklychallenge.loaderror")
                                           : Localization::Get("error.code.1023", VersionManager::GAME_VERSION),
                                       error == WcError::FailedToLoad && !loading);
    // Loading or an error hides both weeks, so at most one of the three views is visible.
    wcCurrentWeekController.SetShowing(!showsStatus && screen == WcScreen::CurrentWeek);
    wcLastWeekController.SetShowing(!showsStatus && screen == WcScreen::LastWeek);
    wcLoadStatusView.SetShow(showsStatus);
    scroller.ScrollToTop();
    // A week brings its own buttons through SetData, or the promotion sets them; a status has
    // nobody else to do it, and old play buttons would remain.
    if (showsStatus) PopulatePopupBottomButtons(WeeklyChallengePopupButtonsState::OnlyBackButton);
}

void WeeklyChallengeController::PopulatePopupBottomButtons(WeeklyChallengePopupButtonsState state)
{
    using States = PopupButtonData::States;
    // Binds a text key and a look to a method of this controller, which is called on the instance
    // that built the button.
    const auto button = [this](const char* key, States look, void (WeeklyChallengeController::*deed)()) {
        return PopupButtonData(key, look, std::function<void()>([this, deed] { (this->*deed)(); }));
    };
    auto close = button("weeklychallenge.button.close", States::Alternative, &WeeklyChallengeController::OnClickToClosePopup);
    close.takesBack = true;
    const auto play = button("weeklychallenge.button.play", States::Selected, &WeeklyChallengeController::StartNewWCGame);
    const auto resume = button("weeklychallenge.button.resume", States::Selected, &WeeklyChallengeController::ResumeWCGame);
    const auto next =
        button("weeklychallenge.button.next", States::Selected, &WeeklyChallengeController::LoadAndShowCurrentWeekView);
    // A copy of the play button with the same text and method; only its state and colours differ.
    auto cannotPlay = play;
    cannotPlay.state = States::Disabled;
    cannotPlay.customColorStates = {WHITE, WHITE, WHITE, WHITE, ColorConstants::darkGray};

    using enum WeeklyChallengePopupButtonsState;
    // Each state needs a row here, since at throws for one that is missing. The promotion is the
    // only row without the close button.
    const std::map<WeeklyChallengePopupButtonsState, std::vector<PopupButtonData>> rows{
        {CanNotStartNewGame, {close, cannotPlay}},
        {CanStartNewGame, {close, play}},
        {CanResumeGame, {close, resume}},
        {OnlyBackButton, {close}},
        {PromotionOkButton, {next}},
        {LastWeekHighscoreButtons, {close, next}}};
    wcPopupBottomButtons.SetButtonData(rows.at(state));
    // Sent after the new data is in place, so that listeners find the new buttons and not the old
    // ones.
    OnButtonsChangedSignal.Dispatch();
}
