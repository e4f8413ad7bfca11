/*
 * Tries what lies behind and above the map, and the jokes of the season, in a small world with a
 * hidden window and a pointer moved by code. Tests change the camera, the date or a switch, let
 * time pass with Run and then read positions, tints and sprites from the scene. The suite opens
 * window and input once, while each test hooks RaruRudaManager into the end of the frame and takes
 * it out again.
 */
#include "client/assets/SeasonManager.h"
#include "client/assets/SpriteData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/backdrops/BgStarContainerParalax.h"
#include "client/assets/backdrops/MultiResolutionVideoHolder.h"
#include "client/assets/backdrops/RaruRudaManager.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/assets/backdrops/SunriseBg.h"
#include "client/core/events/WorldEvents.h"
#include "client/mapview/units/Unit.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "tests/client/mapview/MapTest.h"
#include "tests/support/OffscreenWindow.h"

namespace backdrops_test {

class Backdrops : public MapTest {
protected:
    static void SetUpTestSuite()
    {
        SmallWorld::folder = "assets/rules";
        OpenOffscreenWindow(800, 600);
        Input::Open(Options());
        Stage::drawsFrames = false;
    }
    static void TearDownTestSuite() { Input::Close(); }
    Backdrops() { Stage::OnFrameEnd.Add(&RaruRudaManager::Update); }
    // The event outlives the test, so without this the next one would add a second update for each
    // frame.
    ~Backdrops() override { Stage::OnFrameEnd.Remove(&RaruRudaManager::Update); }

    void ShowWorldOf16()
    {
        std::vector<std::string> rows(16, "f f f f f f f f f f f f f f f f");
        rows[0].replace(0, 1, "f1+warrior");
        Show(rows);
    }
    /// The season follows within a minute.
    void TravelTo(int month, int day)
    {
        Clock::Advance(TimeSpan::FromSeconds(61));
        // Noon keeps the day clear of the midnight at which a season changes.
        Clock::Freeze(DateTime({2026, month, day, 12, 0, 0}));
    }
    void Click(Vec2 world)
    {
        // The pointer works in screen coordinates, so the place depends on where the camera is at
        // that moment. Press and release come before the frames that handle them.
        Puppet::MovePointer(Camera::Main()->ToScreen(world));
        Puppet::PressMouse(true);
        Puppet::PressMouse(false);
        Run(3 / 60.0);
    }
    CameraController& Eye() { return *CameraController::Instance(); }
};

TEST(VideoHolder, ChoosesByProportionsThenByWidth)
{
    const MultiResolutionVideoHolder holder{{{"square", 1024, 768}, {"large", 1920, 1080}, {"small", 1280, 720}}};
    // The nearest proportions come first: 1920x1440 takes the square clip although it is only 1024
    // wide. Among clips of equal proportions the smallest that is wide enough wins, so 1000 takes
    // the one of 1280 and 1600 the one of 1920, even though the large one is listed first.
    for (const auto& [x, y, clip] : {std::tuple(1000, 562, "small"),
                                     {1600, 900, "large"},
                                     {1024, 512, "small"},
                                     {1920, 1440, "square"},
                                     {720, 1280, "square"}})
        EXPECT_EQ(*holder.GetBestMatch(x, y), clip) << x << 'x' << y;
    EXPECT_FALSE(MultiResolutionVideoHolder().GetBestMatch(800, 600));
}

TEST_F(Backdrops, RevivuWearSkullsInNovemberOnceTheyHaveTheirMonument)
{
    using Tribe = TribeData::Type;
    struct Row {
        int month, day;
        Tribe tribe;
        bool hasMonument;
        std::string head;
    };
    Show({"f1+warrior"});
    PlayerState& player = match->Player(1);
    const Object& unit = View(0, 0).GetUnit()->object;
    // Date, tribe and monument must all be right. The first row fails by a day, the third by the
    // missing monument and the last by the tribe.
    for (const Row& row : {Row{10, 31, Tribe::Revivu, true, "head_revivu"}, Row{11, 1, Tribe::Revivu, true, "head_skeleton"},
                           Row{11, 1, Tribe::Revivu, false, "head_revivu"}, Row{11, 1, Tribe::Zaraz, true, "head_zaraz"}}) {
        TravelTo(row.month, row.day);
        player.tribe = row.tribe;
        // All rows share one player, whose monument from the row before would otherwise still
        // count.
        player.builtUniqueImprovements.clear();
        if (row.hasMonument) player.builtUniqueImprovements.push_back(ImprovementData::Type::Monument5);
        Map().Refresh(false);
        EXPECT_EQ(unit.Find("Pictures/Head/Face")->Get<Picture>()->sprite->name, row.head);
        EXPECT_EQ(unit.Find("Pictures/Body")->Get<Picture>()->sprite->name, "body_default");
        // The unit on the map and the addresses for the interface find their heads on separate
        // ways and must agree.
        EXPECT_EQ(Await(SpriteAtlasManager::Get().LoadSprite(SpriteData::GetHeadSpriteAddresses(player))).address.sprite,
                  row.head);
    }
}

TEST_F(Backdrops, TheVisitorSetsOutFromTheCornerAtOnePaceAndATapMakesHeadsLarge)
{
    ShowWorldOf16();
    const Object& visitor = *Eye().UFO;
    const auto share = [&] { return visitor.position.x / Camera::Main()->Seen().width; };
    const Rect bounds = Eye().GetWorldCameraBounds();
    // Equal places after ten seconds at 30 and at 144 frames a second show that the pace depends
    // on time and not on frames.
    for (const int rate : {30, 144}) {
        Eye().SetPosition(bounds.Center());
        Run(40, 10);
        // The visitor has to be out of sight on the right before the camera goes to the corner, or
        // the next measurement would not show a new start.
        ASSERT_GT(share(), 1);
        Eye().SetPosition({bounds.x, bounds.y + bounds.height});
        Run(10, rate);
        EXPECT_NEAR(share(), -0.4, 0.005) << rate;
    }
    // The rows are written from the top down, so the warrior in the first of 16 stands at y 15.
    const Object& head = *View(0, 15).GetUnit()->headPositionMarker;
    // Just above the visitor, where a tap must do nothing; 0.15 is still on it. The second hit
    // undoes the first.
    Click(visitor.WorldPosition() + Vec2{0, 0.22f});
    EXPECT_EQ(head.scale.x, 1);
    Click(visitor.WorldPosition() + Vec2{0, 0.15f});
    EXPECT_EQ(std::pair(head.scale.x, AudioManager::pitch), std::pair(1.5f, 2.0f));
    Click(visitor.WorldPosition());
    EXPECT_EQ(std::pair(head.scale.x, AudioManager::pitch), std::pair(1.0f, 1.0f));
}

TEST_F(Backdrops, StarsPassMoreSlowlyThanTheMapAndComeBack)
{
    ShowWorldOf16();
    const BgStarContainerParalax& night = *Stage::Root().Below<BgStarContainerParalax>().at(0);
    Eye().SetPosition({-6, 4});
    Run();
    const std::vector<Vec2> before = night.PlacesInView();
    Eye().SetPosition({-5.9f, 4});
    Run();
    // Places are shares of the view, so the way of the map is turned into a share as well.
    const float wayOfMap = 0.1f / Camera::Main()->Seen().width;
    for (size_t i = 0; i < before.size(); ++i)
        if (before[i].x > 0)
            EXPECT_THAT(before[i].x - night.PlacesInView()[i].x, testing::AllOf(testing::Gt(0), testing::Lt(wayOfMap)));
    Eye().SetPosition({7, 9});
    Run();
    EXPECT_GT(std::ranges::count_if(night.PlacesInView(), [](Vec2 place) { return Rect{0, 0, 1, 1}.Contains(place); }), 75);
}

TEST_F(Backdrops, TheDawnTurnsBackFromWhereItIs)
{
    std::vector<bool> told;
    const Subscription hearing = WorldEvents::OnSunriseVisibility.Add(journal, [&](bool showing) { told.push_back(showing); });
    // Must do nothing and tell nobody: the list at the end has just the four changes made after
    // the picture exists.
    SunriseBg::ToggleVisibility(); // there is none yet
    Show({"f"});
    const Picture& dawn = *Stage::Root().Below<SunriseBg>().at(0)->sunriseRenderer;
    EXPECT_FALSE(dawn.IsOn());
    SunriseBg::ToggleVisibility();
    Run(15.5, 10);
    EXPECT_EQ(dawn.tint.a, 1);
    SunriseBg::ToggleVisibility();
    Run(5, 10);
    // Turns round in the middle of the dusk. The tint goes on from what is left, so a second later
    // it is about half and neither 0 nor 1.
    SunriseBg::Show();
    Run(1, 10);
    EXPECT_NEAR(dawn.tint.a, 0.5, 0.02);
    Run(10, 10);
    EXPECT_TRUE(dawn.IsOn()); // the end of the dusk has not come after all
    SunriseBg::Hide();
    Run(15.5, 10);
    EXPECT_FALSE(dawn.IsOn());
    EXPECT_THAT(told, testing::ElementsAre(true, false, true, false));
}

TEST_F(Backdrops, TheBayDimsInHalfASecondAndHasAsManyStarsAsItsSkyHolds)
{
    StartSceneBg& bay = *Template::Get("backdrops/Bay").Make().Get<StartSceneBg>();
    StartSceneBg::SetBright(true);
    Run(1);
    EXPECT_EQ(bay.nature->tint, WHITE);
    StartSceneBg::SetBright(false);
    Run(0.25);
    EXPECT_NEAR(bay.nature->tint.r, 0.85, 0.01);
    // Asking again for the same must not start anew. The way from 1 to 0.7 takes half a second, so
    // a quarter gives 0.85; a second start from there would reach only 0.775 by the next check.
    StartSceneBg::SetBright(false);
    Run(0.25);
    EXPECT_NEAR(bay.nature->tint.r, 0.7, 0.001);

    bay.starFieldHeight = 3;
    // Both counts fit a sky of 40 units of area, 3 high and 13⅓ wide: 2 · 40 = 80 and 0.5 · 40 =
    // 20. The second pair shows that surplus stars are taken away again.
    for (const auto& [density, stars] : {std::pair(2.0f, 80u), {0.5f, 20u}}) {
        bay.starDensity = density;
        Run();
        EXPECT_EQ(bay.starContainer->Below<Picture>().size(), stars);
    }
}

} // namespace backdrops_test
