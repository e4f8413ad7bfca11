/*
 * Shows the weekly challenge popup, fills it with sample weeks and checks what a player would then
 * see. The fixture opens the popup, puts a controller of its own on the popup's main view and
 * passes each week through Fill to SetData, which also answers with the state of the button. The
 * tests then read places, texts and visibility straight from the view. Animated parts are moved on
 * with Run, and Looks takes snapshots that are compared before and after. Since the view is kept
 * between fillings, several tests fill it twice to see that nothing of the first week stays
 * behind.
 */
#include "client/assets/preview/UIWorldPreview.h"
#include "client/competitive/weekly/TopScoreAndRankController.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/competitive/weekly/WeeklyChallengePopup.h"
#include "client/competitive/weekly/WeeklyChallengeViewController.h"
#include "client/menus/stats/rows/StatsRowView.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/text/Localization.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "tests/support/GameTest.h"
#include "tools/gallery/weekly/SampleWeeks.h"

namespace weekly_view_test {

using enum WeeklyChallengePopupButtonsState;
using SampleWeeks::Leagues;
using SampleWeeks::SILVER;
using SampleWeeks::Week;

/// Half a day ahead of UTC, for every test of this folder.
const bool IS_IN_AUCKLAND = (setenv("TZ", "Pacific/Auckland", 1), tzset(), true);

// The controller is optional because it needs the main view, which is known only once the
// constructor has shown the popup.
struct WeeklyView : GameTest {
    WeeklyView()
    {
        Manager();
        WeeklyChallengePopup& popup = PopupManager::GetWeeklyChallengePopup();
        popup.ShowInstant();
        view = popup.wcMainView;
        controller.emplace(*view);
        // This controller is made by the test, so the test itself tells it about the language and
        // that it is on show.
        controller->OnLocalizationUpdated();
        controller->SetShowing(true);
    }

    // One call both fills the view and returns the button state, so a test can check either. The
    // leagues are the same in every call.
    WeeklyChallengePopupButtonsState Fill(const WeeklyChallengeViewModel& week, WcScreen screen = WcScreen::CurrentWeek,
                                          WcDataFilter filter = WcDataFilter::NoFilter)
    {
        return controller->SetData(screen, filter, week, Leagues(), false);
    }
    /// All that a feast may touch.
    std::string Looks() const
    {
        std::string all;
        // Hidden boxes are included, so a part that stays switched off counts as a difference.
        // What lies below topImage is left out. Place, colour and text are not recorded, so a
        // change in those goes unnoticed here.
        for (const Box* const box : view->object.Below<Box>(Hidden::Include))
            if (const Object& part = box->object; !part.IsBelow(view->topImage->object))
                all += Format("{0} {1} {2} {3}\n", part.name, part.IsActive(), part.scale.x, part.angle);
        return all;
    }
    // Heights are counted upwards, so a part further down has the smaller value and the tests
    // subtract every gap.
    static float Top(const Component& part) { return part.object.Get<Box>()->position.y; }
    static float Height(const Component& part) { return part.object.Get<Box>()->Local().height; }

    Ref<WeeklyChallengeMainView> view;
    std::optional<WeeklyChallengeViewController> controller;
};

TEST_F(WeeklyView, AFeastThatIsCutShortLeavesNoHoles)
{
    const WeeklyChallengeViewModel week = Week(4, {9200}), unplayed = Week(4, {}), lower = Week(6, {}, SILVER - 1);
    // The first two fill the view again before they celebrate, so each round starts from the same
    // picture. The last two compare a week with one in a lower league and with itself.
    const std::function<void()> feasts[] = {
        [&] { Fill(week, WcScreen::LastWeek), controller->RunWinnerCelebrationAnimation(); },
        [&] { Fill(unplayed, WcScreen::LastWeek), controller->RunWinnerCelebrationAnimation(); },
        [&] { controller->ShowPromotionInfoView(&week, &lower, Leagues()); },
        [&] { controller->ShowPromotionInfoView(&week, &week, Leagues()); }};
    for (size_t feast = 0; feast < std::size(feasts); ++feast) {
        // The picture to return to differs: a celebration plays on a filled view, so filling is
        // enough, while the promotion view has to be shown and laid out first.
        if (feast < 2)
            Fill(feast == 0 ? week : unplayed, WcScreen::LastWeek);
        else
            feasts[feast](), view->RunLayout(true);
        const std::string unmoved = Looks();
        // Each feast is cut short at 43 moments, from at once up to 4.2 seconds, so a step that
        // cannot be undone is found wherever it lies.
        for (int tenths = 0; tenths <= 42; ++tenths) {
            feasts[feast]();
            // Without this a feast that does nothing at all would pass.
            ASSERT_NE(Looks(), unmoved);
            for (int tenth = 0; tenth < tenths; ++tenth) Run(0.1, 10);
            if (feast < 2 && tenths == 42) EXPECT_EQ(Looks(), unmoved) << "it has ended by itself";
            view->AbortAnimations();
            // Time goes on after the abort, so an animation that is still alive would give itself
            // away by moving something.
            Run(0.3, 10);
            ASSERT_EQ(Looks(), unmoved) << feast << " after " << tenths;
        }
    }
}

// The size changes at 0.5 seconds. The name is still hidden at 1.0 and stands there at 1.3 with
// the scores hidden, so the celebration is in its middle and was not broken off.
TEST_F(WeeklyView, AnotherSizeDoesNotEndTheCelebration)
{
    Fill(Week(4, {9200}), WcScreen::LastWeek);
    controller->RunWinnerCelebrationAnimation();
    Run(0.5);
    PopupManager::GetCurrentPopup()->rectTransform().SetSize({464, 700});
    Run(0.5);
    EXPECT_FALSE(view->winnerNameText->IsOn());
    Run(0.3);
    EXPECT_TRUE(view->winnerNameText->IsOn() && !view->highScoreContainer->IsOn());
}

TEST_F(WeeklyView, SectionsHangBelowEachOther)
{
    // An empty view ends at head with 100 to spare: if head were -60, the preferred height would
    // be 160.
    const float head = Top(*view->headerHolder) - Height(*view->headerHolder) - 5, leagues = head - 64 - 36;
    EXPECT_FLOAT_EQ(view->Measure(1).preferred, 100 - head);

    Fill(Week(4, {9200}));
    // The choice of a league shows in the next filling, hence the second Fill. It brings up the
    // part for leagues that are not the player's own.
    view->onLeagueIndexChanged.Dispatch(0);
    Fill(Week(4, {9200}));
    const float score = leagues - 32 - 24 - 15 - Height(*view->timeLeftText) - 36, list = score - 64 - 22 - 22;
    // These two are counted from the top of highScoreContainer and not of the whole view. Ten rows
    // of 48 with gaps of 5 take 530, and another 30 follow, so the count of participants stands
    // 560 below the first row. The total height therefore adds both list and more.
    const float rows = -Height(*view->highscoreHeaderHolder) - 15, more = rows - 10 * (48 + 5) - 30;
    // The progress bar and notYourLeagueHolder begin at the same height. The holder ends 22 above
    // the list, which gives its height of leagues - list - 22.
    EXPECT_THAT((std::array{Top(*view->leagueSelector), Top(*view->weekProgressbarContainer), Top(*view->notYourLeagueHolder),
                            Height(*view->notYourLeagueHolder), Top(*view->topScoreAndRankView), Top(*view->highScoreContainer),
                            Top(*view->highScoreRow), Top(*view->participantCount), view->Measure(1).preferred}),
                testing::Pointwise(testing::FloatNear(0.01f), {head, leagues, leagues, leagues - list - 22, score, list, rows,
                                                               more, 100 - list - more + Height(*view->participantCount) + 15}));
    EXPECT_EQ(view->participantCount->text, "+2,521 more");

    // In the last week the winner's badge begins at leagues, and the score moves to 55 below its
    // end.
    Fill(Week(4, {9200}), WcScreen::LastWeek);
    EXPECT_FLOAT_EQ(Top(*view->winnerBadgeHolder), leagues);
    EXPECT_FLOAT_EQ(Top(*view->topScoreAndRankView), leagues - Height(*view->winnerBadgeHolder) - 55);

    const WeeklyChallengeViewModel week = Week(0, {});
    controller->ShowPromotionInfoView(&week, &week, Leagues());
    // The holder reaches down to the end of its text: a top of -40 and a height of 60 make 100.
    // With head at -60 the whole view would then measure 310.
    const float holder = Height(*view->promotionText) - Top(*view->promotionText);
    EXPECT_FLOAT_EQ(Height(*view->promotionInfoHolder), holder);
    EXPECT_FLOAT_EQ(view->Measure(1).preferred, 100 - (head - 30 - holder - 20));
}

// The player looks at league 0 when new data names another home league. The view has to go there,
// and not stay with the league chosen before.
TEST_F(WeeklyView, WhoseLeagueChangesWhileTheGameRunsIsAtHomeInTheNewOne)
{
    Fill(Week(6, {9200}, SILVER));
    view->onLeagueIndexChanged.Dispatch(0);
    Fill(Week(6, {9200}, SILVER));
    EXPECT_TRUE(view->notYourLeagueHolder->IsOn());
    Fill(Week(0, {}, SILVER + 1));
    EXPECT_FALSE(view->notYourLeagueHolder->IsOn());
}

TEST_F(WeeklyView, AWinnerHasTheOwnFaceAndNobodyIsCelebratedWhereNobodyHasPlayed)
{
    WeeklyChallengeViewModel week = Week(6, {0});
    Fill(week, WcScreen::LastWeek);
    EXPECT_TRUE(view->avatarView->IsOn());
    // The first in each list is the winner. All lists are changed, so it does not matter which
    // league is on show.
    for (LeagueHighscoreViewModel& list : *week.LeagueHighscoreViewModels) list.Highscores->front().AvatarStateData.reset();
    Fill(week, WcScreen::LastWeek);
    EXPECT_FALSE(view->avatarView->IsOn()) << "or the one before would lend a face";

    // Now the lists themselves are gone. A week the player has not played is still celebrated, as
    // the first test shows, so it is the missing scores of everybody that keep the view still.
    for (LeagueHighscoreViewModel& list : *week.LeagueHighscoreViewModels) list.Highscores.reset();
    Fill(week, WcScreen::LastWeek);
    const std::string unmoved = Looks();
    controller->RunWinnerCelebrationAnimation();
    EXPECT_EQ(Looks(), unmoved);
}

TEST_F(WeeklyView, ASecondFillingMakesNoRow)
{
    Fill(Week(4, {9200}));
    // The pointers are kept and compared later, which proves that the very same ten rows are used
    // again. Friends fill five of them, and the other five are hidden.
    const std::vector<StatsRowView*> rows = view->object.Below<StatsRowView>(Hidden::Include);
    EXPECT_EQ(rows.size(), 10u);
    Fill(Week(4, {9200}), WcScreen::CurrentWeek, WcDataFilter::FriendsList);
    EXPECT_EQ(view->object.Below<StatsRowView>(Hidden::Include), rows);
    EXPECT_EQ(view->object.Below<StatsRowView>().size(), 5u);
    EXPECT_EQ(view->topScoreAndRankView->rankText->text, "4");
    EXPECT_FALSE(view->topScoreAndRankView->risingSign->IsActive() || view->participantCount->IsOn());
}

TEST_F(WeeklyView, TheDayIsThatOfTheServerAndDecidesTheButton)
{
    WeeklyChallengeViewModel sunday = Week(6, {9200});
    // This is a Sunday, half an hour before midnight. Read in the time zone of these tests,
    // thirteen hours ahead in December, it would be Monday noon, with another text and another day
    // marked.
    sunday.CurrentServerTime = DateTime({2026, 12, 27, 23, 30, 0});
    EXPECT_EQ(Fill(sunday), CanStartNewGame);
    EXPECT_EQ(view->timeLeftText->text, "30 minutes left for today's attempt");
    // The place is counted from the middle of seven segments. The centre of the last one lies at
    // 6.5/7 of the width, and less the half that is 3/7.
    EXPECT_NEAR(view->todayMarker->position.x, view->segmentsHolder->Local().width * 3 / 7, 0.5);

    EXPECT_EQ(Fill(Week(1, {0})), CanStartNewGame) << "an attempt whose save is gone is lost";
    WeeklyChallengeViewModel begun = Week(1, {-1, 0});
    EXPECT_EQ(Fill(begun), CanStartNewGame) << "the server gives it once more";
    // Nothing but the clock moves, so the time alone takes the second chance away.
    begun.CurrentServerTime = begun.CurrentServerTime + WeeklyChallengeUtils::SECOND_CHANCE;
    EXPECT_EQ(Fill(begun), CanNotStartNewGame);
    EXPECT_EQ(view->topScoreAndRankView->topScoreText->text, "-");
    EXPECT_EQ(Fill(Week(6, {1, 1, 1, 1, 1, 1, 1})), CanNotStartNewGame);
    EXPECT_TRUE(view->challengeCompletedText->IsOn() && !view->todayMarker->IsOn());

    // Almost everything is left unset, so SetData has to cope without entries and scores.
    // HasPersonalData is all that differs between the two answers.
    WeeklyChallengeViewModel bare{.LeagueId = SILVER};
    bare.WeeklyChallengeTemplateMetadataViewModel = {{.Name = "<b>", .TribeType = 200}};
    EXPECT_EQ(Fill(bare), CanNotStartNewGame);
    bare.HasPersonalData = true;
    EXPECT_EQ(Fill(bare), CanStartNewGame);
}

TEST_F(WeeklyView, TheBestScoreIsOneThatCounts)
{
    WeeklyChallengeViewModel week = Week(6, {9200, 400});
    const TopScoreAndRankView& own = *view->topScoreAndRankView;
    // The 9200 no longer counts, so 400 is the best. Once that is removed too, the invalid score
    // is shown after all, but with a word in place of the rank.
    week.WeeklyChallengeEntryViewModels->front().IsValid = false;
    Fill(week);
    EXPECT_TRUE(own.rankClickArea->OnClickedSignal.HasListeners());
    Fill(week, WcScreen::LastWeek);
    EXPECT_FALSE(own.rankClickArea->OnClickedSignal.HasListeners()) << "it tells what Monday will bring";
    EXPECT_EQ(std::pair(own.topScoreText->text, own.rankText->text), std::pair(std::string("400"), std::string("4")));
    week.WeeklyChallengeEntryViewModels->pop_back();
    week.Rank = -1;
    Fill(week, WcScreen::LastWeek);
    EXPECT_EQ(std::pair(own.topScoreText->text, own.rankText->text),
              std::pair(std::string("9,200"), Localization::Get("weeklychallenge.invalid")));
}

TEST_F(WeeklyView, ARankOnlyCountsTowardsBetterPlacesAndWaitsWhileItIsHidden)
{
    TopScoreAndRankView& widget = *view->topScoreAndRankView;
    // From 7 to 4 each place is seen, a fall from 4 to 12 is shown at once, and somebody without a
    // rank goes from a dash straight to the new one.
    const std::tuple<int32_t, int32_t, std::string> rows[] = {{7, 4, "7 6 5 4 "}, {4, 12, "12 "}, {-1, 3, "- 3 "}};
    for (const auto& [from, to, expected] : rows) {
        widget.SetActive(false);
        widget.AnimateCountUp(100, 2500, from, to, PromotionState::Demote);
        // Six seconds pass while the widget is hidden. The whole sequence must still be seen
        // afterwards, so the count may not run on unseen.
        Run(6, 2);
        widget.SetActive(true);
        std::string seen, last;
        for (int frame = 0; frame < 120; ++frame, Run(0.05, 20))
            if (std::exchange(last, widget.rankText->text) != widget.rankText->text) seen += last + ' ';
        EXPECT_EQ(seen, expected);
        EXPECT_TRUE(widget.topScoreText->text == "2,500" && widget.fallingSign->IsActive());
    }
    // Half a percent is not rounded up: 12.5 becomes 12.
    EXPECT_EQ(TopScoreAndRankController::FloatAsPercent(0.125f) + TopScoreAndRankController::FloatAsPercent(0.3f), "12%30%");
}

} // namespace weekly_view_test
