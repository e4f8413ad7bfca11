/*
 * Checks what a tile shows and sounds when something happens on it: puffs, fires, blows, clouds,
 * the pointer and the damage tag. Each test calls the tile's own methods, lets some time pass and
 * compares the effects in use and the sounds heard. Player 1 is watching, so a tile that this
 * player has not explored should keep nearly everything to itself. Many checks come in pairs just
 * before and just after an effect's end, so a changed duration shows up here.
 */
#include "client/assets/effects/DamageIndicator.h"
#include "client/assets/effects/Puff.h"
#include "client/core/settings/SystemManager.h"
#include "logic/data/GameLogicData.h"
#include "tests/client/mapview/MotionFixture.h"

namespace tile_effects_test {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class TileEffectsTest : public MotionTest {
protected:
    // The cursor style is shared by the whole program and not held by the map.
    static bool IsHand() { return SystemManager::currentCursorStyle == SystemManager::CursorStyles::Hover; }
};

TEST_F(TileEffectsTest, NothingIsSeenOrHeardUnderACloud)
{
    Show({"f2/city+warrior f1"});
    Explore(0, 0, false);
    ::Tile& tile = View(0, 0);
    // Two loops, because a pointer to a method without parameters and one that takes a number are
    // different types.
    for (const auto spawn :
         {&::Tile::SpawnPuff, &::Tile::SpawnDarkPuff, &::Tile::SpawnExplosion, &::Tile::SpawnPoison, &::Tile::SpawnHalo})
        (tile.*spawn)();
    for (const auto spawn : {&::Tile::SpawnShine, &::Tile::SpawnSparkles, &::Tile::SpawnEmbers, &::Tile::SpawnFire,
                             &::Tile::SpawnFoam, &::Tile::Sway, &::Tile::ShowRateCount})
        (tile.*spawn)(1);
    tile.Damage(30);
    tile.Heal(30);
    bool hasGrown = false;
    // The caller is released at once, without any run in between, even though there is nothing to
    // see. Otherwise whoever waits for the growth of a hidden city would wait for ever.
    tile.LevelUpCity(Completion([&] { hasGrown = true; }));
    EXPECT_TRUE(hasGrown);
    EXPECT_THAT(InUse(), IsEmpty());
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_FALSE(IsMoving(tile.object));

    // These two are the exceptions and are shown on a tile that is still covered.
    tile.SpawnCloudPuff();
    tile.SpawnRainbowFire();
    EXPECT_THAT(InUse(), UnorderedElementsAre("Puff", "RainbowFire"));
}

// A unit of player 3 stands in the city of player 2. A cloud takes the fire away at once, while
// the loss of the city lets it die down: it still burns after 0.45 s and is gone after 0.55 s.
TEST_F(TileEffectsTest, ABesiegedTownBurnsForThoseWhoSeeIt)
{
    Show({"f2/city+warrior3 f1"});
    View(0, 0).Render();
    EXPECT_THAT(InUse(), ElementsAre("Fire"));
    Explore(0, 0, false);
    EXPECT_THAT(InUse(), IsEmpty());
    Explore(0, 0, true);
    Run(5);
    EXPECT_THAT(InUse(), ElementsAre("Fire"));
    match->Tile(0, 0).improvement = {};
    View(0, 0).Render();
    Run(0.45);
    EXPECT_THAT(InUse(), ElementsAre("Fire")) << "it dies down";
    Run(0.1);
    EXPECT_THAT(InUse(), IsEmpty());
}

TEST_F(TileEffectsTest, ARainbowShowsARuinThroughTheCloudsToThoseWithEyesForIt)
{
    Show({"f/ruin f1"});
    Explore(0, 0, false);
    EXPECT_THAT(InUse(), IsEmpty());

    // The tribe's data is changed in place, so the token takes the ability out again at the end;
    // otherwise it could stay for whoever reads the same data next.
    auto& abilities = const_cast<TribeData&>(match->GetGameLogicData().GetTribeData(match->Player(1).tribe)).tribeAbilities;
    abilities.push_back(TribeAbility::Type::RainbowVision);
    const Token restore([&] { abilities.pop_back(); });
    View(0, 0).Render();
    EXPECT_THAT(InUse(), ElementsAre("RainbowFire"));
    match->Tile(0, 0).improvement = {};
    View(0, 0).Render();
    // Unlike the fire of a siege, this one goes without dying down.
    EXPECT_THAT(InUse(), IsEmpty());
}

TEST_F(TileEffectsTest, ATimeThatIsUpEndsWhicheverFireBurnsThen)
{
    Show({"f1"});
    View(0, 0).SpawnFire(0);
    Run(0.55);
    EXPECT_THAT(InUse(), IsEmpty());
    // The first fire brings a limit of 2 s and is stopped; the second, started with -1, still ends
    // by that limit. It burns at 1.9 s and is gone at 2.6 s, after the time it needs to die down.
    View(0, 0).SpawnFire(2);
    View(0, 0).StopFire();
    View(0, 0).SpawnFire(-1);
    Run(1.9);
    EXPECT_THAT(InUse(), ElementsAre("Fire"));
    Run(0.7);
    EXPECT_THAT(InUse(), IsEmpty());
}

// The amounts are tenths, and halves are rounded to the even number: 15 and 25 both show 2, 35 and
// 45 both show 4. The sound goes by the amount and not by the number shown, so 15 and 25 sound
// different.
TEST_F(TileEffectsTest, ABlowShowsItsNumberAndSoundsByItsWeight)
{
    const struct {
        int32_t amount;
        const char *number, *sound;
    } cases[] = {{0, "0", "Hit1"}, {15, "2", "Hit1"}, {25, "2", "Hit2"}, {35, "4", "Hit2"}, {45, "4", "Hit2"}, {56, "6", "Hit3"}};
    for (const auto& c : cases) {
        Show({"f1+warrior"});
        View(0, 0).Damage(c.amount);
        EXPECT_EQ(Level().Find("World")->Below<Label>().at(0)->text, c.number) << c.amount;
        EXPECT_THAT(heard, ElementsAre(c.sound)) << c.amount;
        // With a unit on the tile it is the unit that shakes and not the ground. The negative
        // amount below shows an explosion and shakes the tile itself.
        EXPECT_TRUE(IsMoving(*At(0, 0).spriteContainer));
        EXPECT_FALSE(IsMoving(View(0, 0).object));
    }
    Show({"f1"});
    View(0, 0).Damage(-1);
    EXPECT_THAT(InUse(), ElementsAre("Explosion"));
    EXPECT_TRUE(IsMoving(View(0, 0).object));
}

TEST_F(TileEffectsTest, APuffComesBackAsItWasMade)
{
    Show({"f1"});
    // The pool still counts this puff as free, so the next SpawnPuff gets the very same one and
    // the test can follow it.
    Puff& puff = *ObjectPool::GetPooledObject<Puff>("Puff");
    View(0, 0).SpawnPuff();
    Run(0.5);
    ASSERT_LT(puff.spriteRenderer->tint.a, 1);
    // After 0.65 s in all it is back in the pool, half faded or worse; its next use has to begin
    // white and at scale 0.
    Run(0.15);
    View(0, 0).SpawnPuff();
    EXPECT_TRUE(puff.IsUsed);
    EXPECT_EQ(puff.spriteRenderer->tint, WHITE);
    EXPECT_EQ(puff.object.scale, Vec2());
    EXPECT_EQ(puff.object.WorldPosition(), View(0, 0).VisualCenter());
}

TEST_F(TileEffectsTest, ARuinShinesJustAfterItIsFound)
{
    Show({"f1 f/ruin"});
    View(0, 0).OnExplored(1, 0);
    View(1, 0).OnExplored(1, 0);
    // The puffs come at once, the shine of the ruin between 0.15 and 0.25 s.
    Run(0.15);
    EXPECT_THAT(InUse(), ElementsAre("Puff", "Puff"));
    Run(0.1);
    EXPECT_THAT(InUse(), UnorderedElementsAre("Puff", "Puff", "Shine"));
    EXPECT_THAT(heard, ElementsAre("Discover"));
}

TEST_F(TileEffectsTest, ACloudGivesWayUnderAFinger)
{
    Show({"f1 f"});
    Explore(1, 0, false);
    const Object& cloud = View(1, 0).fogOfWarRenderer->object;
    View(1, 0).OnPress();
    Run(0.2);
    // The cloud sinks by 0.05 below its place and is back there some time after the pointer has
    // left.
    EXPECT_THAT(cloud.position, IsAt(Vec2{0, -0.05f}));
    View(1, 0).OnHoverEnd();
    Run(1);
    EXPECT_THAT(cloud.position, IsAt(Vec2()));
}

TEST_F(TileEffectsTest, ThePointerIsAHandWhereSomethingCanBeDone)
{
    Show({"f1/city f f+warrior2"});
    View(2, 0).OnHoverStart();
    EXPECT_FALSE(IsHand());
    const double since = View(2, 0).HoverStartedTime;
    Run(0.1);
    View(2, 0).ShowOverlay(OverlayType::Attack);
    View(2, 0).OnHoverStart();
    // A second start without an end in between is the same hover, so its time is kept.
    EXPECT_EQ(View(2, 0).HoverStartedTime, since);
    EXPECT_TRUE(IsHand());
    // The overlay goes while the pointer rests on the tile, and the hand has to go without a new
    // hover.
    View(2, 0).HideOverlay();
    EXPECT_FALSE(IsHand());

    View(1, 0).ShowOverlay(OverlayType::Walk);
    View(1, 0).OnHoverStart();
    Map().Clear();
    EXPECT_FALSE(IsHand()) << "a tile that goes takes the hand with it";
}

TEST_F(TileEffectsTest, ATileOfOnesOwnPointsToItsTown)
{
    Show({"f1/city f1 f2 f2/city"});
    View(1, 0).OnSelected();
    View(2, 0).OnSelected();
    // Tile 1 belongs to player 1, and selecting it sets the city of player 1 swaying. Tile 2
    // belongs to somebody else and leaves its city still.
    EXPECT_TRUE(IsMoving(View(0, 0).object));
    EXPECT_FALSE(IsMoving(View(3, 0).object));
    Run(0.1);
    EXPECT_FALSE(View(0, 0).IsDirty()) << "it sways as it is joined";
}

TEST_F(TileEffectsTest, ATagForetellsABlow)
{
    Show({"f1+warrior w1+transportship"});
    DamageIndicator& tag = *Template::Get("map/effects/DamageIndicator").Make().Get<DamageIndicator>();
    // A blow of 25 against 30 is shown as a number, one that reaches the 30 as an icon.
    tag.Show(At(0, 0), 25, 30, 0);
    EXPECT_EQ(tag.label->text, "2");
    EXPECT_TRUE(tag.label->IsOn() && !tag.icon->IsOn());
    Run(0.1);
    tag.Show(At(1, 0), 30, 30, 0.2f); // who has no head gets one, too
    EXPECT_TRUE(!tag.label->IsOn() && tag.icon->IsOn());
    Run(0.25);
    EXPECT_THAT(heard, ElementsAre("Snap", "Snap"));
    tag.Show(At(0, 0), 25, 30, 0.2f);
    // The snap belongs to the end of the delay of 0.2 s, so hiding the tag before that has to
    // silence it as well.
    tag.Hide();
    Run(0.25);
    EXPECT_EQ(heard.size(), 2u) << "nobody sees it any more";
}

} // namespace tile_effects_test
