#pragma once

#include "client/competitive/weekly/WeeklyChallengeLeagueDataSource.h"
#include "client/competitive/weekly/WeeklyStates.h"
#include "client/ui/kit/Signal.h"

class WeeklyChallengeMainView;

/// Turns the server's record of a week into what a view shows, decides which button goes with it, and tells what is pressed there.
/// It asks no server, and every day is the server's, in UTC.
class WeeklyChallengeViewController : public Owner {
public:
    using Leagues = std::vector<LeagueViewModel>;

    explicit WeeklyChallengeViewController(WeeklyChallengeMainView& view);

    WeeklyChallengeMainView& view;
    SignalPayload<Guid> OnReplayClickedSignal; // empty where the winner has none
    Signal OnSelectedLeagueUpdated, OnToggleFriendsClickedSignal;

    /// It comes without its sections, until it is filled.
    void SetShowing(bool showing);
    bool IsShowing() const;
    void UpdateShouldShowFriendsToggleButton(bool userHasFriends);
    void OnLocalizationUpdated();

    /// The week has its template. Of a copy that is about to be replaced only picture, name and leagues are shown.
    WeeklyChallengePopupButtonsState SetData(WcScreen screen, WcDataFilter filter, const WeeklyChallengeViewModel& data,
                                             const Leagues& leagues, bool isCachedTempData);
    /// The latest attempt that is kept here and that the server does not have.
    std::optional<Guid> GetGameResumeId() const { return resumeGameId; }

    /// Nothing when nobody has ended an attempt.
    void RunWinnerCelebrationAnimation();
    /// Whether the player has risen, stayed or fallen. False, and nothing, when that cannot be told.
    bool ShowPromotionInfoView(const WeeklyChallengeViewModel* thisWeek, const WeeklyChallengeViewModel* lastWeek,
                               const Leagues& leagues);

    static std::string GetTimeLeftText(DateTime serverTime, bool hasFinished, bool isFinalDay);
    static TimeSpan GetTimeSpanUntilNextDay(DateTime time);
    /// For those whom the list has no room for.
    static std::string GetLocalizedParticipantCountText(int32_t count);

private:
    void ShowTop(WcScreen screen, const WeeklyChallengeViewModel& data);
    WeeklyChallengePopupButtonsState ShowDays(const WeeklyChallengeViewModel& data);
    void ShowOwnResult(WcScreen screen, const WeeklyChallengeViewModel& data);
    void ShowHighscores(WcScreen screen);

    void OnWinnerBadgeReplayButtonClicked();
    void OnYourTopScoreClicked();
    void OnFriendsToggleClicked();
    void OnLeagueSwitcherIndexUpdated(int32_t index);

    WeeklyChallengeLeagueDataSource leagueDataSource; // so the chosen league stays chosen
    std::optional<Guid> leagueWinnerGameId, myBestGameId, resumeGameId;
};
