/*
 * Compares what the resource bar and the tray write with what the match state holds, and checks
 * how the one catches up with the other. ResourceManager keeps its own count of stars, which
 * follows the state as they fly in, so the two need to agree only at rest. Tests that change the
 * state by hand therefore tell the HUD through ResourceManager, UpdateGameState or a raised event,
 * and let it run before they read the labels.
 */
#include "base/Completion.h"
#include "client/core/events/GameEvents.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/HudReplayControlsBar.h"
#include "client/hud/resources/PositionDisplay.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/hud/resources/TurnTimerContainer.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/widgets/ResourceWidget.h"
#include "logic/data/ImprovementData.h"
#include "logic/queries/ResourceDataUtils.h"
#include "tests/client/hud/HudTest.h"
#include "tests/support/CountedMemory.h"

#include <set>

namespace resources_test {

using enum WalletType;

struct ResourcesTest : HudTest {
    static std::string Shown()
    {
        return Format("{0} | {1} | {2} | {3} | {4}", Bar().scoreContainer->amountLabel->text,
                      Bar().currencyContainer->headerLabel->text, Bar().currencyContainer->amountLabel->text,
                      Bar().turnsContainer->amountLabel->text, Tray().positionDisplay->label->text);
    }
    static std::string Truth()
    {
        const PlayerState& player = Match().GetPlayer(1);
        const GameState::Ranking ranking = Match().GetPlayersSortedByRank();
        // The rank is looked up by address, so player has to be a reference into the same match
        // that was ranked. The first has index 0, hence the + 1.
        return Format("{0} | {1} | {2} | {3}/{4} | {5}", LocalizationUtils::FormatNumber(player.score),
                      Localization::Get("topbar.stars", ResourceDataUtils::CalculateIncomeFor(Match(), 1)), player.currency,
                      Match().CurrentTurn, Match().Settings.rules.TurnLimit,
                      LocalizationUtils::AddOrdinal(int32_t(std::ranges::find(ranking, &player) - ranking.begin()) + 1));
    }
    static WorldCoordinates Home() { return Match().GetPlayer(1).startTile; }
    static float Stars(uint8_t playerId) { return ResourceManager::GetResourceOfType(playerId, Currency); }
};

TEST_F(ResourcesTest, AtRestTheBarTellsTheTruthThroughAWholeMatch)
{
    OpenMatch({"42", "--players", "3", "--mode", "perfection"});
    int flights = 0;
    // Shows at the end that rewards really went through the UI, so the labels weren't right merely
    // for want of changes.
    const Subscription counting = ResourceEvents::OnAddResourceToUI.Add(Manager(), [&](const ResourceEventData&) { ++flights; });
    while (Match().CurrentState == GameState::State::Started) {
        ASSERT_EQ(Shown(), Truth()) << "after command " << Match().CurrentCommand;
        const auto command = Manager().ChooseBotCommand(Match(), Match().GetPlayer(1));
        PopupManager::RemoveAllPopups();
        Session().SendCommand(command);
        RunUntil([&] {
            // Popups are skipped as long as nothing asks player 1. Once a command trigger is
            // pending, the wait ends with the popup still up, and the bot chooses the answer in
            // the next pass.
            if (!Match().TryGetPendingCommandTrigger(1)) PopupManager::SkipCurrentPopup();
            return !PopupManager::PopupShowing() ? WhatIsUnderWay().empty() : Match().TryGetPendingCommandTrigger(1) != nullptr;
        });
        Rest();
    }
    EXPECT_EQ(Match().CurrentTurn, 30u);
    EXPECT_GT(flights, 100);
}

TEST_F(ResourcesTest, ItIsRightAfterASkippedRecapAReplacedStateAndInTheNextMatch)
{
    const auto until = [](const char* turn) {
        return PreparedMatch::Make({"42", "--players", "3", "--mode", "perfection", "--turn", turn});
    };
    Manager();
    OpenMatch(until("9"));
    // Taken before the jump back to command 10, since the skipped recap has to end with these same
    // values.
    const std::string late = Truth();
    bool hasArrived = false;
    Pump().Pause();
    Session().SeekToCommand(10, [&](bool) { hasArrived = true; });
    RunUntil([&] { return hasArrived; });
    const UITextButton& skip = *HudScreen::Current()->object.Below<HudReplayControlsBar>().at(0)->skipReplayButton;
    Pump().Resume();
    RunUntil([&] { return skip.object.IsActive(); }, 60);
    Click(skip.object);
    EXPECT_LT(RunUntil([] { return !Session().IsRecap(); }), 200);
    Rest();
    EXPECT_EQ(Shown(), late);
    EXPECT_FALSE(skip.object.IsActive());

    GameState richer = Match().Copy();
    richer.GetPlayer(1).currency = 77;
    richer.GetPlayer(1).score = 12'345;
    Session().UpdateGameState(std::move(richer), StateUpdateReason::StateReset);
    Rest();
    EXPECT_THAT(Shown(), testing::AllOf(testing::Eq(Truth()), testing::StartsWith("12,345")));

    Leave();
    PreparedMatch poor = until("1");
    poor.current.GetPlayer(1).currency = 0;
    poor.Open();
    RunUntil([] { return ResourceBar::GetInstance() && Bar().IsOn(); });
    EXPECT_EQ(Bar().currencyContainer->amountLabel->text, "0");
}

TEST_F(ResourcesTest, StarsAreCountedAsTheyLandAndAPriceIsRedUntilThen)
{
    OpenMatch();
    const float had = Stars(1), others = Stars(2);
    ResourceWidget& price = *Template::Get("kit/widgets/Cost").Make(HudScreen::Current()->object).Get<ResourceWidget>();
    // Costs exactly what the flight will bring, so the price stays red until the completion has
    // run.
    price.SetAmount(had + 3);
    Match().GetPlayer(1).currency += 3;
    int completions = 0;
    ResourceManager::AddResourceOfTypeToResourceBar(1, Currency, 3, Home(), [&] { ++completions; });
    // Nothing flies for player 2: the stars count at once, and of 2.9 only the whole 2.
    ResourceManager::AddResourceOfTypeToResourceBar(2, Currency, 2.9f, Home());
    EXPECT_EQ(Stars(2), others + 2);
    std::set<std::string> counted;
    RunUntil([&] {
        counted.insert(Bar().currencyContainer->amountLabel->text);
        EXPECT_EQ(price.label->tint == WHITE, completions > 0);
        return !WorldIconContainer::HasActiveScoreAnimation();
    });
    // The texts for had, had + 1, had + 2 and had + 3: the label has counted the stars one by one.
    EXPECT_EQ(counted.size(), 4u);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(Stars(1), had + 3);

    // Taking had + 6 from had + 3 leaves -3. The count keeps the debt, while the label stops at 0.
    ResourceManager::RemoveResourceOfType(1, Currency, had + 6);
    EXPECT_EQ(Stars(1), -3);
    EXPECT_EQ(Bar().currencyContainer->amountLabel->text, "0");
}

TEST_F(ResourcesTest, RewardsStartOneFlightAndWhatWillNeverRunIsLetGo)
{
    OpenMatch();
    const float had = Stars(1);
    std::vector<std::string> told;
    const auto grant = [&](uint8_t playerId) {
        // The first function runs on arrival, the second when the completion is dropped without
        // having run, as happens for player 2.
        ResourceManager::AddResources(playerId, {{.population = 1, .currency = 5}}, Home(),
                                      Completion([&] { told.push_back("arrived"); }, [&] { told.push_back("let go"); }),
                                      [&] { told.push_back("done"); });
    };
    grant(1);
    // Stops at a change of the stars, too, so that the next line catches any that are counted
    // before both callbacks have come.
    RunUntil([&] { return told.size() == 2 || Stars(1) != had; }, 120);
    EXPECT_EQ(Stars(1), had);
    grant(2);
    Step();
    EXPECT_THAT(told, testing::ElementsAre("arrived", "done", "done", "let go"));
}

TEST_F(ResourcesTest, WhoHasResignedIsBehindOnceAnOnlineMatchIsOver)
{
    OpenMatch({"42", "--players", "2", "--mode", "perfection"});
    Match().Settings.gameType = GameType::Multiplayer;
    Match().GetPlayer(2).score = 100'000;
    Match().GetPlayer(2).resignedAtCommandIndex = 1;
    // The fields are written past the HUD, so the event is raised to have the rank worked out
    // again.
    const auto rankIn = [&](GameState::State phase) {
        Match().CurrentState = phase;
        GameEvents::OnFinishedProcessing.Raise();
        Step();
        return Tray().positionDisplay->label->text;
    };
    // While the match runs, 100,000 points keep the resigned player ahead. Once it is over, having
    // resigned outweighs the score and player 1 moves up to first.
    EXPECT_EQ(rankIn(GameState::State::Started), LocalizationUtils::AddOrdinal(2));
    EXPECT_EQ(rankIn(GameState::State::FinalTurn), LocalizationUtils::AddOrdinal(1));
}

TEST_F(ResourcesTest, LeadsAndTimesAreWrittenShort)
{
    // The lead is score less best: 3500 - 1000 is written +2.5k, and 0 - 1960 is rounded to -2.0k.
    // Only a lead above zero is coloured, and a best of -1 leaves the caption bare.
    for (const auto& [score, best, caption] : {std::tuple{1250.0f, 1000, "Score (<color=#00cc33>+250</color>)"},
                                               {3500, 1000, "Score (<color=#00cc33>+2.5k</color>)"},
                                               {900, 1000, "Score (-100)"},
                                               {0, 1960, "Score (-2.0k)"},
                                               {1000, 1000, "Score (+0)"},
                                               {1000, -1, "Score"}})
        EXPECT_EQ(ScoreContainer::GetCaption(score, best), caption);
    // 3545 seconds are 59 minutes and 5 seconds, 3720 are an hour and 2 minutes. 90,000 are 25
    // hours and read as one day, the odd hour dropped.
    for (const auto& [seconds, text] : {std::pair{-4, "0:00"},
                                        {3545, "59:05"},
                                        {3600, "0:00"},
                                        {3720, "1:02"},
                                        {86'400, "0:00"},
                                        {90'000, "1 day"},
                                        {180'000, "2 days"}})
        EXPECT_EQ(TurnTimerContainer::FormatTimeSpanToString(TimeSpan::FromSeconds(seconds)), text);
}

TEST_F(ResourcesTest, TheClockPulsesOnlyInItsLastSeconds)
{
    OpenMatch();
    TurnTimerContainer& timer = *Bar().turnTimerContainer;
    timer.object.SetActive(true);
    // The pulse sets in between 6.2 and 6.1 seconds. The last row checks that the label turns
    // white again when there is more time.
    for (const auto& [seconds, pulses] : {std::pair{6.2, false}, {6.1, true}, {30, false}}) {
        timer.SetTimeLeft(TimeSpan::FromSeconds(seconds));
        Run(0.2);
        EXPECT_EQ(timer.amountLabel->tint != WHITE, pulses) << seconds;
    }
}

TEST_F(ResourcesTest, TheCameraLearnsWhatIsCovered)
{
    OpenMatch();
    const Rect tab = Bar().tab->World();
    // Each point is asked for as a span without width, on a screen 1280 wide; the first three lie
    // a pixel off the tab's edges. 0.104 of a height of 720 is about 75 pixels.
    for (const auto& [at, covered] : {std::pair{tab.x - 1, 0.0}, {tab.x + 1, 0.104}, {tab.UpperRight().x - 1, 0.104}, {1279, 0}})
        EXPECT_NEAR(Seam<IMapScreen>::Get().CoveredTopBetween(at / 1280, at / 1280), covered, 0.001) << at;
    EXPECT_NEAR(Seam<IMapScreen>::Get().CoveredBottomBetween(0.6f, 0.8f), Tray().rectTransform().World().UpperRight().y / 720,
                0.001);
    // Ends where the span above begins, so the tray must not reach left of 0.6.
    EXPECT_EQ(Seam<IMapScreen>::Get().CoveredBottomBetween(0.5f, 0.6f), 0);
}

TEST_F(ResourcesTest, AStillFrameCostsNothingAndABusyOneAsksTheRulesOnce)
{
    SettingsUtils::Suggestions.Set(false); // their bubble bobs
    OpenMatch({"1", "--size", "30", "--players", "16", "--mode", "sandbox", "--turns", "100", "--turn", "25"});
    const Token shown = UIWorldIconContainer::ShowHint(HintIconType::Promote, Home(), {});
    Run(5);
    Box& bubble = UIWorldIconContainer::instance->object.Below<HintIcon>().back()->rectTransform();
    bubble.SetPosition({}); // where it stays unless it is projected anew
    // This frame takes up the move, so that the next one, which is measured, has nothing new to
    // do.
    Step();
    const size_t before = CountedMemory::allocations;
    Step();
    EXPECT_EQ(CountedMemory::allocations - before, 0u); // laying out a text would allocate, too
    EXPECT_EQ(bubble.position, Vec2());

    const auto counts = [] { return std::array{Bar().IncomeCount(), Tray().positionDisplay->RankCount(), Tray().GlowCount()}; };
    const auto [income, rank, glow] = counts();
    // Twenty rounds raise 60 events with no Step between them. The frame after them may work out
    // income and rank once and the glow twice, however many events there were.
    for (int i = 0; i < 20; ++i) {
        ResourceManager::AddResourceOfType(1, Currency, 1);
        ResourceManager::IncomeChanged(1);
        for (Event<>* const event :
             {&GameEvents::OnStartedProcessing, &GameEvents::OnTurnEnded, &GameEvents::OnFinishedProcessing})
            event->Raise();
    }
    Step();
    EXPECT_THAT(counts(), testing::ElementsAre(income + 1, rank + 1, glow + 2));
}

} // namespace resources_test
