/*
 * Raises resource events and deals damage on a tiny map, then lets time pass by hand and checks
 * what appears over the tiles. Grant raises the event, Run advances the clock, Shown collects the
 * views of one type below the object "World", and Seen tells where such a view stands on the
 * screen. What is counted therefore depends on the exact times given to Run before it.
 */
#include "client/mapview/icons/UIWorldDamage.h"
#include "client/mapview/icons/WorldHealth.h"
#include "client/mapview/icons/WorldIcon.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/icons/WorldScore.h"
#include "stage/draw/Window.h"
#include "tests/client/mapview/MotionFixture.h"

namespace world_icons_test {

using testing::ElementsAre;
using testing::IsEmpty;

class WorldIconsTest : public MotionTest {
protected:
    WorldIconsTest() { Show({"f1 f1 f1/city"}); }

    template<class T> std::vector<T*> Shown() { return Level().Find("World")->Below<T>(); }
    // Each grant starts at tile (0, 0). Without a result nobody is told when it lands.
    void Grant(WalletType type, float amount, ResourceEventPositionData to, ResourceEventResultData result = {})
    {
        const auto as = type == WalletType::Score ? ScoreElementTypes::Label : ScoreElementTypes::Icon;
        ResourceEvents::OnAddResourceToUI.Raise({1, type, as, amount, WorldCoordinates(0, 0), to, result});
    }
    /// Of the icon, in pixels.
    static Vec2 Seen(const UIWorldIconBase& icon) { return icon.object.WorldPosition(); }
};

TEST_F(WorldIconsTest, StarsLeaveOneByOneAndEachGrantEndsWithItsLast)
{
    Box& wallet = Object::Make("Wallet", Level().Find("World")).Add<Box>();
    int landed = 0, refreshed = 0;
    std::vector<int> completedAfter;
    ResourceEventResultData result(
        ResourceEventResultData::ResultType::ReturnToResourceManager, [&] { completedAfter.push_back(landed); }, "");
    result.onResourceAdded = [&] { ++landed; };
    const Subscription wallets = ResourceEvents::OnRefreshWallets.Add(wallet, [&](uint8_t) { ++refreshed; });
    Grant(WalletType::Currency, 3, Ref<Box>(wallet), result);
    Grant(WalletType::Currency, 3, Ref<Box>(wallet), result);
    EXPECT_TRUE(WorldIconContainer::HasActiveScoreAnimation());
    // Looks twice in each step of 0.04 s: after 0.03 s the next star is still missing, after 0.04
    // s it is there. Both grants share one queue, so all six stars are out after 0.24 s, and none
    // may have landed by then.
    for (size_t left = 0; left < 6; ++left) {
        Run(0.03, 100);
        EXPECT_EQ(Shown<WorldIcon>().size(), left);
        Run(0.01, 100);
        EXPECT_EQ(Shown<WorldIcon>().size(), left + 1);
    }
    Run(1.1);
    // Each grant notes how many stars had landed when it was completed: 3 for the first and 6 for
    // the second. The wallets are refreshed once for both.
    EXPECT_THAT(completedAfter, ElementsAre(3, 6));
    EXPECT_EQ(refreshed, 1);
    EXPECT_FALSE(WorldIconContainer::HasActiveScoreAnimation());
    EXPECT_THAT(InUse(), IsEmpty());
}

TEST_F(WorldIconsTest, PeopleJumpToTheirTownUnlessTheLevelEndsFirst)
{
    int arrived = 0, completed = 0;
    const ResourceEventResultData result(
        {}, [&] { ++arrived; }, [&] { ++completed; }, "");
    // An amount of 2.5 sends three people. The first callback runs for each of them, the second
    // once for the grant.
    Grant(WalletType::Population, 2.5f, WorldCoordinates(2, 0), result);
    Run(0.6);
    EXPECT_EQ(arrived, 3);
    EXPECT_EQ(completed, 1);

    Grant(WalletType::Population, 4, WorldCoordinates(2, 0), result);
    // No time has passed since the grant, so all four are still to come. None may arrive later,
    // and the count stays at 3.
    WorldIconContainer::CancelDelays();
    EXPECT_THAT(InUse(), IsEmpty());
    Run(1);
    EXPECT_EQ(arrived, 3);
}

TEST_F(WorldIconsTest, PointsWithoutAGoalRiseFromTheirTile)
{
    Grant(WalletType::Score, 1500, {});
    WorldScore& points = *Shown<WorldScore>().at(0);
    EXPECT_THAT(Seen(points), IsAt(Camera::Main()->ToScreen(View(0, 0).VisualCenter())));
    EXPECT_EQ(points.label->text, "+1,500p");
    EXPECT_EQ(points.label->fontSize, points.bigFontSize);
    Run(0.9);
    // The number of the first grant is over after 0.9 s and its object is taken again, which is
    // why the old reference shows the new text. The font size must be set anew, or 20 points would
    // look as big as 1,500.
    Grant(WalletType::Score, 20, {});
    EXPECT_EQ(points.label->text, "+20p");
    EXPECT_LT(points.label->fontSize, points.bigFontSize);
    Run(0.9);
    EXPECT_THAT(heard, ElementsAre("Score")) << "only many sound";
}

TEST_F(WorldIconsTest, PointsOfOneTileStandAboveEachOther)
{
    for (int i = 0; i < 3; ++i) Grant(WalletType::Score, 100, {});
    Run(0.35);
    const auto points = Shown<WorldScore>();
    ASSERT_EQ(points.size(), 3u);
    for (size_t i : {1, 2}) EXPECT_GT(Seen(*points[i]).y - Seen(*points[i - 1]).y, 30);
    Run(1);
    Grant(WalletType::Score, 100, {});
    // Once the pile is gone, the next number starts at the bottom again.
    EXPECT_EQ(Shown<WorldScore>().at(0)->Rise, 0);
}

TEST_F(WorldIconsTest, ANumberStaysWithItsTileAndASignWithTheEdge)
{
    View(0, 0).Damage(30);
    Run(0.1);
    const UIWorldDamage& sign = *Shown<UIWorldDamage>().at(0);
    EXPECT_EQ(sign.cnvsGrp->alpha, 0);
    CameraController::Instance()->SetEnabled(false);
    // Moves the view to the lower right, so the tile leaves it at the upper left. The number goes
    // out of sight with its tile, while the sign stops in that corner and becomes visible.
    Camera::Main()->object.SetPosition({30, -30});
    Run(0.1);
    EXPECT_THAT(Seen(*Shown<WorldHealth>().at(0)), IsAt(Camera::Main()->ToScreen(MapExtensions::ToPosition({0, 0}))));
    EXPECT_THAT(Seen(sign), IsAt(Vec2{0, Window::Size().y}));
    EXPECT_EQ(sign.cnvsGrp->alpha, 1);
}

} // namespace world_icons_test
