/*
 * Declares the controller that fills a weekly challenge view with samples. The flags for visible
 * sections are public, the sample itself is private in Content. Each change goes through
 * UpdateLayout, which brings both into the view; setting a field alone shows nothing.
 */
#pragma once

#include "backend/records/Enumerations.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/diagnostics/harnesses/DebugControllerSettings.h"
#include "logic/data/TribeData.h"

/// Fills the view of a week with whatever could stand there, among it texts that are much too long, and lets its feasts begin.
class WeeklyChallengeDebugController final : public Kind<WeeklyChallengeDebugController> {
public:
    NESTED_ENUMERATION(WcScreen, int32_t, CurrentWeek = 0, LastWeek = 1, PromotionInfo = 2, LastWeeksWinner = 3);
    // Randomize casts a roll of 0 to 2 to this type, so the values must stay without gaps, and a
    // new one needs a higher bound there.
    NESTED_ENUMERATION(DayStatus, int32_t, NotStarted = 0, Started = 1, Finished = 2);

    Ref<WeeklyChallengeMainView> view;
    Ref<DebugControllerSettings> debugControllerSettings;
    // The sample's yourLeagueIndex counts into this list from 0.
    std::vector<std::string> leagueNames{"Paper", "Bronze", "Silver", "Gold"};
    // Says how many entries Randomize makes; a new number shows from the next sample on.
    int32_t numHighscores = 10;
    FIELDS_OF(WeeklyChallengeDebugController, view, debugControllerSettings, leagueNames, numHighscores)

    // ---- What is seen now

    WcScreen showAsScreen = WcScreen::CurrentWeek;
    // These defaults last only until OnStarted. After that UpdateScreenToShow sets all of them but
    // friendToggleState, which changes only in Randomize.
    bool showLastWeekButton = true, showNextWeekButton = true, showLeagueSelector = true, showScoreAndRank = true,
         showHighscores = true, showHighscoreHeader = true, showParticipantCount = true, showNotYourLeague = false,
         showFriendsButton = true, friendToggleState = false, showShortDescription = true, showWeekProgressbar = true,
         showPromotionInfo = false, showWinnerBadge = true, showReplayButton = false;

    void ShowCurrentWeek() { Show(WcScreen::CurrentWeek); }
    void ShowLastWeek() { Show(WcScreen::LastWeek); }
    void ShowPromotionInfo() { Show(WcScreen::PromotionInfo); }
    void RunPromotionAnimation() { RunEndOfWeekAnimation(PromotionState::Promote); }
    void RunDemotionAnimation() { RunEndOfWeekAnimation(PromotionState::Demote); }
    void RunStayInLeagueAnimation() { RunEndOfWeekAnimation(PromotionState::None); }
    void RunEndOfWeekAnimation(PromotionState state);
    void RunWinnerCelebrationAnimation();
    void AbortAnimations() { view->AbortAnimations(); }
    void RandomizeViewAndData();

    void OnCreated() override;
    // Rolls the first sample once OnCreated has prepared the view.
    void OnStarted() override { RandomizeViewAndData(); }

private:
    // One sample, reset as a whole at the start of Randomize. A field added here is thus cleared
    // by itself, but keeps its default until Randomize gives it a value.
    struct Content {
        TribeData::Type selectedTribe = TribeData::Type::Ovaro;
        bool tryUseSkin = false;
        AvatarState avatarState;
        std::string weekNumberText, headerText, shortDescriptionText, participantCountText, myScore, myRank, highscoreHeader;
        // With the default league names, index 2 is "Silver".
        int32_t yourLeagueIndex = 2, currentDay = 0;
        bool scoreAndRankValid = true, challengeFinished = false;
        PromotionState promotionState{};
        // One status for each day of the week; currentDay is rolled from 0 to 6 to match.
        std::array<DayStatus, 7> statusEachDay{};
        std::string timeLeftText, promotionText;
        bool promotionShowWreath = false;
        std::string winnerBadgeName;
        float winnerBadgeScore = 0;
        std::array<Color, 3> winnerColors{Color{0.996f, 0.9176f, 0.4745f}, Color{0.8087f, 0.5529f, 0},
                                          Color{0.78087f, 0.3529f, 0.2f}};
        std::vector<WeeklyChallengeMainView::HighScoreEntry> highscoreEntries;
        std::string weeklyChallenge, today, notYourLeague, winnerBadgeHeader, topScore, rank, challengeCompleted;
    };

    void Show(WcScreen screen);
    void UpdateScreenToShow(WcScreen screen);
    void Randomize();
    void UpdateLayout();
    void ShowSections() const;
    void ShowOwnResult() const;

    Content content;
};
