#pragma once

#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/competitive/weekly/WeeklyChallengeViewController.h"
#include "client/ui/screens/UIConstants.h"

class PopupButtonContainer;
class ScrollingColumn;
class WeeklyChallengeLoadingStatusView;

/// Runs the weekly popup: which week is seen and with which buttons, the announcement of last week's result, and the way into a
/// match or a replay (WeeklyChallengeControllerMatches.cpp).
class WeeklyChallengeController : public Owner {
public:
    static constexpr int32_t DEEPLINK_PAYLOAD_MAIN = 1, DEEPLINK_PAYLOAD_HIGHSCORE = 2;
    NESTED_ENUMERATION(WcStartupSequence, int32_t, LoadStartupData = 0, PlayWinAnimation = 1, PlayPromotionAnimation = 2,
                       Completed = 3);
    enum class WcError { None, FailedToLoad, TooHighGameVersion };

    WeeklyChallengeController(WeeklyChallengeModel& model, WeeklyChallengeMainView& currentWeek,
                              WeeklyChallengeMainView& lastWeek, WeeklyChallengeLoadingStatusView& loading,
                              PopupButtonContainer& buttons, ScrollingColumn& scroller);
    ~WeeklyChallengeController() override { LetGo(); }

    Signal OnClosePopupClickedSignal;
    Signal OnButtonsChangedSignal; // the one that had the focus may be gone

    void OnShow(const std::optional<UIDeepLinkData>& link);
    void OnHide();
    void OnClickToClosePopup();
    /// To the week that is seen.
    std::optional<UIDeepLinkData> GetDeepLinkForcurrentState() const;

    // Whichever of these fails says so, and leaves the popup as it was.
    void StartNewWCGame();
    void ResumeWCGame();
    void StartReplay(Guid gameId);
    /// The score at the end of each turn of the best attempt; empty when there is none, or it cannot be had.
    static Task<std::vector<int32_t>>
    GetMyBestScoreForChallenge(std::optional<std::vector<WeeklyChallengeEntryViewModel>> entries);

    /// The announcement comes once in a week that the game runs.
    static void DebugResetStartupSequence() { startupSequence = WcStartupSequence::LoadStartupData; }

private:
    using Week = WeeklyChallengeModel::Week;
    using FetchMode = WeeklyChallengeModel::FetchMode;

    void RunStartupSequence();
    Task<> FollowCalendar();
    Task<> LoadStartupData();
    void PlayWinAnimation(Week lastWeek);
    void PlayPromotionAnimation(Week thisWeek);

    void LoadAndShowScreen(WcScreen screen);
    void LoadAndShowCurrentWeekView() { LoadAndShowScreen(WcScreen::CurrentWeek); }
    void LoadAndShowLastWeekView() { LoadAndShowScreen(WcScreen::LastWeek); }
    void OnLeagueSelectorUpdated() { LoadAndShowScreen(activeScreen); }
    void OnToggleFriendsClicked();
    void ReloadActiveScreenData();
    void Request(WcScreen screen, FetchMode mode);
    void OnWeeklyChallengeData(const Week& week, WcScreen screen, bool isCached);
    Task<> ShowUploadedScore();
    bool ValidateAndShowErrorScreen(const Week& week);
    void ShowScreen(WcScreen screen, bool loading, WcError error = WcError::None);
    void PopulatePopupBottomButtons(WeeklyChallengePopupButtonsState state);
    void OnLocalizationUpdated();
    WeeklyChallengeViewController::Leagues Leagues() const;

    void SetBreadcrumbForWhenWeReturnToMenuScreen() const;
    static void ClearBreadcrumb();
    void WithCurrentWeek(Task<bool> (WeeklyChallengeController::*open)(Week));
    /// Holds the buttons while something opens, and clears up after it when it does not.
    Task<> See(Task<bool> opening);
    Task<bool> OpenNewGame(Week week);
    Task<bool> OpenSavedGame(Week week);
    Task<bool> OpenReplay(Guid gameId);

    static inline WcStartupSequence startupSequence = WcStartupSequence::LoadStartupData;
    WeeklyChallengeModel& wcModel;
    WeeklyChallengeViewController wcCurrentWeekController, wcLastWeekController;
    WeeklyChallengeLoadingStatusView& wcLoadStatusView;
    PopupButtonContainer& wcPopupBottomButtons;
    ScrollingColumn& scroller;

    WcScreen activeScreen = WcScreen::None;
    bool isLoading = false;
    WcError lastWcError = WcError::None;
    WcDataFilter wcDataFilter = WcDataFilter::NoFilter;
    bool buttonsDisabled = false;
    Task<> loadingStartupData, followingCalendar;
    Subscription heardLanguage;
};
