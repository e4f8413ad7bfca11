/*
 * Keeps the leagues and the copies of both weeks, and fetches a week when its copy will not do. A
 * request is answered from the copy or queued on the week's signal; the first one queued starts a
 * coroutine that waits for the sign-in and the leagues, asks the server, stores the answer and
 * tells all who wait. An upload writes the same copy of the current week and can end its fetch
 * early. The leagues come only through SetStartupData, and without them a fetch ends in
 * MissingData.
 */
#include "client/competitive/weekly/WeeklyChallengeModel.h"

#include "backend/records/StartScreen.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "stage/core/Waits.h"
#include "stage/system/Preferences.h"

namespace {

// Counted for each wait on its own: a fetch may spend 5 seconds on the sign-in and 5 more on the
// leagues before it asks.
constexpr double PATIENCE_SECONDS = 5; // for the sign-in, and for what comes with it
constexpr int32_t ROWS_OF_A_LEAGUE = 10;

} // namespace

// ---- The leagues

LeagueViewModel WeeklyChallengeModel::StartupData::GetYourLeague() const
{
    if (leagues)
        for (const LeagueViewModel& league : *leagues)
            if (league.Id == leagueId) return league;
    return {};
}

bool WeeklyChallengeModel::StartupData::HasUnseenResult() const
{
    return WeeklyChallengeUtils::HasUnseenWeeklyChallengeResult(lastSeenWC, lastParticipatedWC, Clock::ServerNow());
}

Task<WeeklyChallengeModel::StartupData*> WeeklyChallengeModel::GetStartupDataAsync()
{
    for (const double start = Frame::Time(); Frame::Time() - start < PATIENCE_SECONDS;) {
        // Points at the model's own member, so a later SetStartupData or SetYourLeague shows
        // through it.
        if (startupData.IsInitiated()) co_return &startupData;
        co_await Delay(0.2f);
    }
    co_return nullptr;
}

void WeeklyChallengeModel::SetStartupData(const StartViewModel& start)
{
    // Filled by position: the first two are both dates, so swapping them would still compile. It
    // must be done before the colours are cached, as GetYourLeague looks in here.
    startupData = {start.LastSeenWeeklyChallengeDate, start.LastWeeklyChallengeEntryDate, start.LeagueViewModels, start.LeagueId};
    CacheYourLeagueColors(startupData.GetYourLeague());
}

void WeeklyChallengeModel::SetYourLeague(int32_t id)
{
    startupData.leagueId = id;
    CacheYourLeagueColors(startupData.GetYourLeague());
}

void WeeklyChallengeModel::CacheYourLeagueColors(const LeagueViewModel& league)
{
    Preferences::SetInt(PLAYER_PREFS_WC_COL_1, league.PrimaryColor);
    Preferences::SetInt(PLAYER_PREFS_WC_COL_2, league.SecondaryColor);
    Preferences::SetInt(PLAYER_PREFS_WC_COL_3, league.TertiaryColor);
}

LeagueViewModel WeeklyChallengeModel::GetCachedLeagueColors()
{
    return {.PrimaryColor = Preferences::GetInt(PLAYER_PREFS_WC_COL_1),
            .SecondaryColor = Preferences::GetInt(PLAYER_PREFS_WC_COL_2),
            .TertiaryColor = Preferences::GetInt(PLAYER_PREFS_WC_COL_3)};
}

bool WeeklyChallengeModel::IsThisFirstTimeISeeWCPopup() { return Preferences::GetInt(PLAYER_PREFS_HAS_SEEN_WC) == 0; }

void WeeklyChallengeModel::SetHasSeenWCPopup()
{
    if (Preferences::GetInt(PLAYER_PREFS_HAS_SEEN_WC) == 1) return;
    Preferences::SetInt(PLAYER_PREFS_HAS_SEEN_WC, 1);
    Preferences::Save();
}

// ---- Fetching a week

void WeeklyChallengeModel::GetWeeklyChallengeDataWithCallback(WcScreen screen, const Owner& asker, Callback callback,
                                                              FetchMode mode)
{
    // The callback is dropped here and does not run.
    if (screen == WcScreen::None) return;
    const bool isCurrent = screen == WcScreen::CurrentWeek;
    WeekData& week = isCurrent ? currentWeekData : lastWeekData;
    // ForceUseCache takes a copy however old, Default only a fresh one, and ForceFetchNew none.
    // ForceUseCache too goes on to fetch when nothing has been stored.
    if (mode == FetchMode::ForceUseCache ? week.cacheValidUntil.has_value()
                                         : mode == FetchMode::Default && week.ReuseFetchedData())
        return callback(week.model);
    // Queued before the fetch begins, since that may get to its dispatch before it returns.
    // Whoever asks during a fetch only joins the queue, even with ForceFetchNew.
    week.onDataFetchedSignal.AddOneShot(asker, std::move(callback));
    if (!std::exchange(week.isFetching, true))
        GetWeeklyChallengeDataAsync(week, isCurrent ? TimeSpan() : WeeklyChallengeUtils::WEEK);
}

Task<> WeeklyChallengeModel::GetWeeklyChallengeDataAsync(WeekData& week, TimeSpan ago)
{
    if (!IsAuthenticated()) {
        if (waitingForAuthentication.IsDone()) waitingForAuthentication = WaitForAuthentication();
        // Awaited through a copy, because ClearCallbacks may replace the member meanwhile.
        const Task<> signingIn = waitingForAuthentication;
        co_await signingIn;
    }
    co_await WaitForLeagues();
    if (!startupData.leagues) {
        Log::Info("WC: Waiting for leagues to load timed out! Abort!");
        // Cleared before the dispatch, so that a callback that asks again can start a new fetch.
        week.isFetching = false;
        week.errorCode = ErrorCode::MissingData;
        co_return week.DispatchOnDataFetched();
    }

    // Compared once the answer is there: SetCurrentWeekDataFromHighscore raises the count when an
    // upload ends this fetch.
    const int32_t overtaken = week.overtaken;
    const DateTime asked = Clock::ServerNow();
    const bool wasAuthenticated = IsAuthenticated(); // the sign-in may be done before the answer is there
    ServerResponse<WeeklyChallengeViewModel> response;
    try {
        auto asking = QuennoriaBackendAdapter::Instance().GetWeeklyChallengeDataHttp({asked - ago, ROWS_OF_A_LEAGUE});
        response = co_await asking;
    } catch (...) {
        // Left set, it would keep every later request waiting for a fetch that has died.
        week.isFetching = false;
        throw;
    }
    if (week.overtaken != overtaken) co_return; // an upload was quicker, and another fetch may be under way
    // Asked at 23:59:59 and answered at 00:00:01, the answer belongs to yesterday, so the week is
    // asked for again. isFetching stays set meanwhile, and the callbacks keep waiting.
    const bool isOfToday = WeeklyChallengeUtils::GetMidnight(asked) == WeeklyChallengeUtils::GetMidnight(Clock::ServerNow());
    if (!isOfToday) co_return co_await GetWeeklyChallengeDataAsync(week, ago);

    week.isFetching = false;
    week.errorCode = response.ErrorCode;
    // A failure changes only errorCode. The old copy and its time stay, and those who wait are
    // given that copy.
    if (response.Success && response.Data) {
        week.wasAuthenticated = wasAuthenticated;
        week.Store(std::move(*response.Data), asked);
    } else
        Log::Warning("Failed to fetch weekly challenge data with reason: '{0}'", response.ErrorCode);
    week.DispatchOnDataFetched();
}

bool WeeklyChallengeModel::IsAuthenticated()
{
    const bool isAuthenticated = QuennoriaBackendAdapter::Instance().IsAuthenticated();
    Log::Info("WC: is user authenticated: {0}", isAuthenticated);
    return isAuthenticated;
}

Task<> WeeklyChallengeModel::WaitForAuthentication()
{
    const Task<> login = GameManager::GetLoginManager().LoginAsync(true, false);
    for (const double end = Clock::Seconds() + PATIENCE_SECONDS; Clock::Seconds() < end;) {
        co_await Wait(TimeSpan::FromSeconds(0.2));
        // A login that has ended without success stops the waiting too. Neither that nor running
        // out of time is an error: the caller then asks without a sign-in, and the copy it gets
        // never counts as fresh.
        if (!IsAuthenticated() && !login.IsDone()) continue;
        Log::Info("WC: User has now been authenticated, proceed");
        break;
    }
    if (!IsAuthenticated()) Log::Info("WC: Could not authenticate user");
}

Task<> WeeklyChallengeModel::WaitForLeagues()
{
    Log::Info("WC: Ensure league data has been loaded: {0}", startupData.leagues.has_value());
    for (const double end = Clock::Seconds() + PATIENCE_SECONDS; !startupData.leagues && Clock::Seconds() < end;) {
        co_await Wait(TimeSpan::FromSeconds(0.1));
        if (startupData.leagues) Log::Info("WC: League data has been loaded, proceeding!");
    }
}

// ---- The copies

void WeeklyChallengeModel::SetCurrentWeekDataFromHighscore(WeeklyChallengeViewModel data, DateTime asked)
{
    using WeeklyChallengeUtils::GetHighestEntryScore;
    // Replaced as a whole, so the previous values are 0 unless the old copy has personal data.
    // They must be read before Store puts the new week in its place.
    endScreenHighscoreData = {.rank = data.Rank, .score = GetHighestEntryScore(&data), .promotionState = data.PromotionState};
    if (const Week before = currentWeekData.model; before && before->HasPersonalData) {
        endScreenHighscoreData.rankPrev = before->Rank;
        endScreenHighscoreData.scorePrev = GetHighestEntryScore(before.get());
        endScreenHighscoreData.promotionStatePrev = before->PromotionState;
    }
    // Sent before Store, so listeners still find the old week in currentWeekData.
    onEndScreenHighscoreData.Dispatch(endScreenHighscoreData);
    currentWeekData.Store(std::move(data), asked);
    if (!std::exchange(currentWeekData.isFetching, false)) return;
    // Raised before the dispatch: a callback may start a new fetch, which has to note the new
    // count, or its own answer would be thrown away as overtaken.
    ++currentWeekData.overtaken;
    currentWeekData.DispatchOnDataFetched();
}

void WeeklyChallengeModel::SetOwnAttempts(std::optional<std::vector<WeeklyChallengeEntryViewModel>> attempts)
{
    InvalidateCache();
    if (!currentWeekData.model) return;
    // Changed in a copy, as others may hold the same model and must not see it change under them.
    auto week = std::make_shared<WeeklyChallengeViewModel>(*currentWeekData.model);
    week->WeeklyChallengeEntryViewModels = std::move(attempts);
    currentWeekData.model = std::move(week);
}

WeeklyChallengeModel::CacheStatus WeeklyChallengeModel::TryGetCachedData(WcScreen screen, Week& week) const
{
    week = nullptr;
    if (screen == WcScreen::None) return CacheStatus::NoCache;
    return screen == WcScreen::CurrentWeek ? TryGetCachedDataCurrentWeek(week) : TryGetCachedDataLastWeek(week);
}

// A fetch under way goes on and can fill the copy again.
void WeeklyChallengeModel::PurgeCache()
{
    currentWeekData.PurgeCache();
    lastWeekData.PurgeCache();
}

// Unlike PurgeCache this also clears isFetching, so the next request starts a fetch instead of
// joining one.
void WeeklyChallengeModel::ClearData()
{
    currentWeekData.Clear();
    lastWeekData.Clear();
}

void WeeklyChallengeModel::ClearCallbacks()
{
    currentWeekData.onDataFetchedSignal.Clear();
    lastWeekData.onDataFetchedSignal.Clear();
    waitingForAuthentication = {};
}
