/*
 * Drives the developers' harness scenes as a person at the panel would: a scene is opened, given
 * half a second of frames, and then its buttons, battles or sample settings are used directly. The
 * fixture sets the developer option before it starts the game. Outcomes are read from the recorded
 * log, from digests of the mocked match and from the views that the data provider builds. The
 * curve test needs no game and stands outside the fixture.
 */
#include "client/diagnostics/console/DebugCanvas.h"
#include "client/diagnostics/harnesses/DebugControllerSettings.h"
#include "client/diagnostics/harnesses/map/BattleHelperTests.h"
#include "client/diagnostics/harnesses/range/MotionTests.h"
#include "client/diagnostics/harnesses/weekly/WeeklyChallengeDebugDataProvider.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/weekly/DateUtil.h"
#include "tests/support/GameTest.h"

namespace harnesses_test {

using testing::HasSubstr;

class Harnesses : public GameTest {
protected:
    Harnesses()
    {
        options.config["cl_developer"] = "1";
        Start();
    }
    void Open(const char* scene)
    {
        Manager();
        Stage::Open(scene);
        Run(0.5);
    }
    // Looks only inside the container of each panel, so a button elsewhere on the canvas is not
    // found. A stage without panels gives an empty list, which is how the first test sees that
    // they are gone.
    static std::vector<Ref<UITextButton>> Buttons()
    {
        std::vector<Ref<UITextButton>> buttons;
        for (DebugCanvas* const panel : Stage::Root().Below<DebugCanvas>())
            for (UITextButton* const button : panel->containerTransform->Below<UITextButton>()) buttons.emplace_back(button);
        return buttons;
    }
};

TEST_F(Harnesses, EveryButtonOfEverySceneCanBePressed)
{
    for (const char* const scene : {"TestRange", "TestWeekly", "TestMap", "TestPictures"}) {
        Open(scene);
        const auto buttons = Buttons();
        EXPECT_GE(buttons.size(), 4u) << scene;
        // The second round empties the map after each press, so from its second button on a
        // handler meets a cleared map. The list was taken before the first press, so buttons that
        // a press makes are not pressed.
        for (int round = 0; round < 2; ++round)
            for (const Ref<UITextButton>& button : buttons) {
                button->OnButtonClicked();
                Run(0.2);
                PopupManager::RemoveAllPopups();
                EXPECT_THAT(TakeErrors(), testing::IsEmpty()) << scene << ", " << button->text();
                if (MapRenderer* const map = MapRenderer::Current(); map && round == 1) map->Clear(); // as map_clear does
            }
    }
    Stage::Open(GameManager::START_SCENE);
    Idle();
    EXPECT_TRUE(Buttons().empty());
    EXPECT_EQ(GameManager::GetGameState(), nullptr);
    log.lines.clear();
}

TEST_F(Harnesses, NoBattleSpoilsAnother)
{
    Open("TestMap");
    BattleHelperTests& battles = *Stage::Root().Below<BattleHelperTests>().at(0);
    ASSERT_GE(battles.tests.size(), 12u);
    const uint64_t before = StateDigest(*GameManager::mockedGameState);
    EXPECT_EQ(battles.RunList(), battles.tests.size());

    // Two that cannot pass: one contradicts itself, the other expects a bonus that only the mountains of others have taught.
    battles.tests.insert(battles.tests.begin() + 3, {{.type = UnitData::Type::Boat,
                                                      .requireWaterTerrain = true,
                                                      .defenceBonusType = BattleHelperTests::DefenceBonusType::Mountain},
                                                     {.type = UnitData::Type::Warrior}});
    battles.tests.push_back(battles.tests.front());
    battles.tests.back().expectedResults.attackDamage += 10;
    std::vector<bool> forwards, backwards;
    for (const auto& test : battles.tests) forwards.push_back(BattleHelperTests::RunTest(test));
    std::ranges::reverse(battles.tests);
    for (const auto& test : battles.tests) backwards.push_back(BattleHelperTests::RunTest(test));
    // Reading the second run from its end pairs each battle with itself again. A difference would
    // mean that a result depends on the battles fought before it.
    EXPECT_EQ(forwards, std::vector(backwards.rbegin(), backwards.rend()));
    EXPECT_EQ(std::ranges::count(forwards, false), 2);
    EXPECT_EQ(battles.RunList(), battles.tests.size() - 2);
    EXPECT_EQ(StateDigest(*GameManager::mockedGameState), before);
    // The 14 are the twelve battles of the scene, the one inserted battle of a boat and a warrior,
    // and the altered copy of the first.
    EXPECT_THAT(std::exchange(log.lines, {}), testing::Contains(HasSubstr("Failed 2 of 14 tests")));
    TakeErrors();
}

TEST(CubicBezier, TurnsItsHandlesWhileTheWayIsFlat)
{
    // With 300 across and a factor of 0.15 the middle point is (150, 45). Its direction is
    // atan2(45, 150), about 0.29, and a turn of 0.5 moves the first handle to about 0.79. For a
    // vertical way the turn changes nothing.
    const auto points = [](Vec2 end, float turn) { return CubicBezierTest::GetWaypoints({0, 0}, end, turn, 0.15f); };
    const auto flat = points({300, 0}, 0.5f);
    EXPECT_NEAR(flat[0].x, 150, 0.01);
    EXPECT_NEAR(flat[0].y, 45, 0.01);
    EXPECT_EQ(flat[3], (Vec2{300, 0}));
    const float direction = std::atan2(45.0f, 150.0f);
    EXPECT_NEAR(std::atan2(flat[1].y, flat[1].x), direction + 0.5f, 1e-3);
    const auto upright = points({0, 300}, 0.5f), plain = points({0, 300}, 0);
    EXPECT_NEAR((upright[1] - plain[1]).Length(), 0, 0.01);
}

TEST_F(Harnesses, SamplesChangeByThemselvesWhileThePanelIsHidden)
{
    Boot();
    auto& settings = Object::Make("Samples").Add<DebugControllerSettings>();
    int updates = 0;
    settings.OnUpdateTriggered.Add(settings, std::function<void()>([&] { ++updates; }));
    Run(9);
    EXPECT_EQ(updates, 3); // at once, and every four seconds
    DebugCanvas::Show();
    Run(9);
    EXPECT_EQ(updates, 3);
    // Counts even while the panel is shown. This press is the whole step from 3 to 4, as the nine
    // seconds without autoRandomize add none.
    settings.UpdateByButtonPress();
    DebugCanvas::Hide();
    settings.autoRandomize = false;
    Run(9);
    EXPECT_EQ(updates, 4);
}

TEST_F(Harnesses, FakeWeeksAreThoseOfAServer)
{
    Manager();
    auto data = ReadData<WeeklyChallengeDebugDataProvider>("WeeklyChallengeDebugData");
    data.week = 10;
    // The current week turns a negative league into 0, while last week hands on the -5 as it is.
    data.yourLeagueId = -5;
    const WeeklyChallengeViewModel week = data.WeekData(), last = data.HighscroreDataLastWeek();
    EXPECT_EQ(DateUtil::GetIso8601WeekOfYear(week.CurrentServerTime), 10);
    EXPECT_EQ(week.CurrentServerTime.DayOfWeek(), 1);
    EXPECT_EQ(week.LeagueId, 0);
    EXPECT_EQ(last.LeagueId, -5);
    EXPECT_EQ(last.Week, 9);
    EXPECT_TRUE(last.WeeklyChallengeEntryViewModels->at(0).HasReplay);
    for (const LeagueHighscoreViewModel& league : *week.LeagueHighscoreViewModels)
        EXPECT_EQ(std::ranges::count(*league.Highscores, std::optional<std::string>("Everybody's guest"),
                                     &WeeklyChallengeHighscoreViewModel::Username),
                  1);
}

} // namespace harnesses_test
