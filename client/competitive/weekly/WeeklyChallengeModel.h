#pragma once

#include "backend/records/ErrorCode.h"
#include "backend/records/WeeklyChallenge.h"
#include "base/Clock.h"
#include "base/Task.h"
#include "client/competitive/weekly/WeeklyStates.h"
#include "client/ui/kit/Signal.h"
#include "logic/weekly/WeeklyChallengeUtils.h"

struct StartViewModel;

/// All that the game knows of the weekly challenge: the leagues, which come with the start screen's numbers, and a copy each of this
/// week and the last. However many ask for a week, it is fetched once.
///
///     GameManager::GetWeeklyChallengeModel().GetWeeklyChallengeDataWithCallback(WcScreen::LastWeek, *this, [this](Week week) { … });
///
/// A callback may run before its request returns. It gets whatever copy there is in the end, and null when there is none.
class WeeklyChallengeModel : public Owner {
public:
    static constexpr int32_t CACHE_TIME_IN_SECONDS = 60, CACHE_TIME_LAST_WEEK_SECONDS = 300;
    static constexpr const char* PLAYER_PREFS_HAS_SEEN_WC = "hasSeenWeeklyChallenges";
    static constexpr const char *PLAYER_PREFS_WC_COL_1 = "wcLeagueColor1", *PLAYER_PREFS_WC_COL_2 = "wcLeagueColor2",
                                *PLAYER_PREFS_WC_COL_3 = "wcLeagueColor3";

    enum class FetchMode { Default, ForceFetchNew, ForceUseCache };
    enum class CacheStatus { NoCache, Dirty, UpToDate };
    using Week = std::shared_ptr<const WeeklyChallengeViewModel>;
    using Callback = std::function<void(Week)>;

    struct StartupData {
        std::optional<DateTime> lastSeenWC, lastParticipatedWC;
        std::optional<std::vector<LeagueViewModel>> leagues;
        int32_t leagueId = 0; // the player's

        bool IsInitiated() const { return lastSeenWC || lastParticipatedWC || leagueId != 0 || (leagues && !leagues->empty()); }
        /// An empty one when it is not listed.
        LeagueViewModel GetYourLeague() const;
        bool HasUnseenResult() const;
    };

    /// How an attempt has changed the player's standing.
    struct EndScreenHighscoreData {
        int32_t rank = 0, score = 0, rankPrev = 0, scorePrev = 0;
        PromotionState promotionState{}, promotionStatePrev{};
    };

    /// A copy of something that the server has, and those who wait for a new one.
    template<class T> struct RemoteModelConatiner {
        explicit RemoteModelConatiner(int32_t seconds) : validCacheTimeInSeconds(seconds) {}

        bool isFetching = false;
        int32_t overtaken = 0; // fetches that something newer has answered
        std::optional<DateTime> cacheValidUntil;
        bool wasAuthenticated = false; // else it says nothing of the player, and is never fresh
        SignalPayload<std::shared_ptr<const T>> onDataFetchedSignal;
        ErrorCode errorCode = ErrorCode::None;
        std::shared_ptr<const T> model;
        const int32_t validCacheTimeInSeconds;

        /// For some time, but not beyond the day in which it was asked for.
        void Store(T fresh, DateTime asked)
        {
            model = std::make_shared<const T>(std::move(fresh));
            cacheValidUntil = std::min(Clock::ServerNow() + TimeSpan::FromSeconds(validCacheTimeInSeconds),
                                       WeeklyChallengeUtils::GetMidnight(asked) + TimeSpan::FromDays(1));
        }
        /// There is a copy, but it says nothing of the player's day.
        bool IsOutdated(DateTime now) const
        {
            return cacheValidUntil && (!wasAuthenticated || *cacheValidUntil <= WeeklyChallengeUtils::GetMidnight(now));
        }
        void DispatchOnDataFetched() { onDataFetchedSignal.Dispatch(model); }
        bool ReuseFetchedData() const { return wasAuthenticated && Clock::ServerNow() < cacheValidUntil; }
        CacheStatus TryGetCachedData(std::shared_ptr<const T>& copy) const
        {
            copy = model;
            return !cacheValidUntil ? CacheStatus::NoCache : ReuseFetchedData() ? CacheStatus::UpToDate : CacheStatus::Dirty;
        }
        /// The copy stays, but is no longer fresh.
        void InvalidateCache() { cacheValidUntil = Clock::ServerNow(); }
        void PurgeCache()
        {
            cacheValidUntil.reset();
            model.reset();
        }
        void Clear()
        {
            PurgeCache();
            isFetching = wasAuthenticated = false;
            errorCode = ErrorCode::None;
        }
    };
    using WeekData = RemoteModelConatiner<WeeklyChallengeViewModel>;

    ~WeeklyChallengeModel() override { LetGo(); }

    WeekData currentWeekData{CACHE_TIME_IN_SECONDS}, lastWeekData{CACHE_TIME_LAST_WEEK_SECONDS};
    EndScreenHighscoreData endScreenHighscoreData; // of the last upload
    SignalPayload<EndScreenHighscoreData> onEndScreenHighscoreData;

    // ---- The leagues

    StartupData& GetStartupData() { return startupData; }
    /// Null when it has not come within some seconds.
    Task<StartupData*> GetStartupDataAsync();
    void SetStartupData(const StartViewModel& start);
    void SetYourLeague(int32_t id);
    static void CacheYourLeagueColors(const LeagueViewModel& league);
    /// Nothing but the colours; all 0 before the first start with a server.
    static LeagueViewModel GetCachedLeagueColors();

    // ---- The weeks

    void GetWeeklyChallengeDataWithCallback(WcScreen screen, const Owner& asker, Callback callback,
                                            FetchMode mode = FetchMode::Default);
    CacheStatus TryGetCachedData(WcScreen screen, Week& week) const;
    CacheStatus TryGetCachedDataCurrentWeek(Week& week) const { return currentWeekData.TryGetCachedData(week); }
    CacheStatus TryGetCachedDataLastWeek(Week& week) const { return lastWeekData.TryGetCachedData(week); }
    /// What an upload was answered with that was sent then. It overtakes a fetch that is under way.
    void SetCurrentWeekDataFromHighscore(WeeklyChallengeViewModel data, DateTime asked);
    /// As they are when one begins. The copy is no longer fresh, but without a server it is all that leads back to the new one.
    void SetOwnAttempts(std::optional<std::vector<WeeklyChallengeEntryViewModel>> attempts);

    void InvalidateCache() { currentWeekData.InvalidateCache(); }
    void PurgeCache();
    void ClearData();
    /// Fetches go on, and tell nobody.
    void ClearCallbacks();

    static bool IsThisFirstTimeISeeWCPopup();
    static void SetHasSeenWCPopup();

private:
    static bool IsAuthenticated();
    Task<> GetWeeklyChallengeDataAsync(WeekData& week, TimeSpan ago);
    Task<> WaitForAuthentication();
    Task<> WaitForLeagues();

    StartupData startupData;
    Task<> waitingForAuthentication; // both weeks wait for the same
};
