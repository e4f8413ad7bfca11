/*
 * Checks how units walk, attack and sway: when callers are released, what is heard, what is seen
 * through clouds, and that each unit comes to rest in its place. Orders go through Walk or
 * Unit::Attack, then frames are run and positions, sounds and effects are compared. Views often
 * lag behind the match, so several tests redraw or give a new order while something is still
 * moving. The last test mixes nearly all of this at random and checks the state after every round.
 */
#include "client/assets/PrefabManager.h"
#include "client/assets/effects/WeaponGFX.h"
#include "stage/core/Frame.h"
#include "stage/system/Chance.h"
#include "tests/client/mapview/MotionFixture.h"

namespace unit_motion_test {

using MapExtensions::ToPosition;
using testing::ElementsAre;
using testing::IsEmpty;

class UnitMotionTest : public MotionTest {};

// Each case starts something and notes when its Completion is called. It may come up to one frame
// late, about 33 ms at 30 frames a second, but not early. If it is never called, took stays at -1
// and the first check fails.
TEST_F(UnitMotionTest, CallersAreReleasedInTimeAtAnyFrameRate)
{
    const std::vector<WorldCoordinates> fourSteps{{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}};
    // The inner function keeps its own copy of x, since it is called long after this one has
    // returned.
    const auto attack = [&](int x) { return [this, x](Completion done) { At(0, 0).Attack({x, 0}, false, done); }; };
    const struct {
        const char *what, *first;
        // Four steps take 0.6 s, that is 0.15 s each. A unit with a follower releases its caller
        // after 0.08 s already, although it has as far to go.
        double seconds;
        std::function<void(Completion)> start;
    } cases[] = {
        {"a walk", "f1+rider", 0.6, [&](Completion done) { Walk(*match, fourSteps, done); }},
        {"with a follower", "f1+centipede", 0.08,
         [&](Completion done) {
             // Set after the map has been drawn; 99 is not the id of any unit that the test has
             // placed.
             match->Tile(0, 0).unit->follower = 99;
             Walk(*match, fourSteps, done);
         }},
        {"a lunge", "f1+warrior", 0.1, attack(1)},
        {"without a weapon", "w1+transportship", 0.1, attack(1)},
        {"an arrow", "f1+archer", 0.3, attack(2)},
        {"a gun", "w1+battleship", 0.525, attack(3)},
        {"growth", "f1/city", 1, [&](Completion done) { View(0, 0).LevelUpCity(done); }},
    };
    for (const int rate : {30, 60, 144})
        for (const auto& c : cases) {
            // Four more tiles make a row of five, enough for the longest walk and for the target
            // at x = 3.
            Show({std::string(c.first) + " f f f f"});
            const double start = Frame::Time();
            double took = -1;
            c.start(Completion([&] { took = Frame::Time() - start; }));
            // Longer than the slowest case, which takes 1 s.
            Run(1.5, rate);
            EXPECT_GE(took, c.seconds - 0.001) << c.what << " at " << rate;
            EXPECT_LE(took, c.seconds + 1.001 / rate) << c.what << " at " << rate;
        }
}

// The sound depends on who walks, on the ground and on their state together: a warrior on a bridge
// sounds as on grass, a ship under it as on water, a dragon as in the air. Invisible units and
// those of the ninja skin sneak, whatever they would sound like otherwise.
TEST_F(UnitMotionTest, FootstepsTellWhoGoesOnWhat)
{
    const struct {
        const char *who, *ground, *sound;
        std::function<void()> prepare = [] {};
    } cases[] = {
        {"firedragon", "w", "MoveAir"},
        {"transportship", "w", "MoveWater"},
        {"battlesled", "f", "MoveWetland", [&] { match->Tile(1, 0).AddEffect(TileData::EffectType::Flooded); }},
        {"battlesled", "f", "MoveStop"},
        {"battlesled", "i", "MoveIce"},
        {"amphibian", "t", "Flap"},
        {"hexapod", "f", "MoveSneak", [&] { match->Tile(0, 0).unit->AddEffect(UnitEffect::Invisible); }},
        {"warrior", "f", "MoveSneak", [&] { match->Player(1).skinType = SkinType::Ninja; }},
        {"hexapod", "t", "Creep"},
        {"warrior", "f", "MoveGrass"},
        {"warrior", "m", "MoveGrass"},
        {"warrior", "t", "MoveForest"},
        {"warrior", "w/bridge", "MoveGrass"},
        {"transportship", "w/bridge", "MoveWater"},
        {"firedragon", "w/bridge", "MoveAir"},
    };
    for (const auto& c : cases) {
        Show({Format("f1+{0} {1}", c.who, c.ground)});
        // Runs after Show, because Show makes the match that it changes.
        c.prepare();
        Walk(*match, {{0, 0}, {1, 0}});
        EXPECT_THAT(heard, ElementsAre(c.sound)) << c.who << " on " << c.ground;
    }
}

// Selecting pushes the pictures down, and each walk begins before they are up again. If the place
// of that moment were taken for the place of rest, the unit would sink a little each time; twenty
// rounds make even a small error plain.
TEST_F(UnitMotionTest, AQuickPlayersUnitDoesNotSink)
{
    Show({"f1+warrior f"});
    Unit& unit = At(0, 0);
    const Vec2 rest = unit.spriteContainer->position;
    for (int move = 0; move < 20; ++move) {
        unit.OnSelected();
        Run(0.1);
        ASSERT_LT(unit.spriteContainer->position.y, rest.y - 0.04f);
        // Goes from 0 to 1 when move is even and back when it is odd.
        Walk(*match, {{move % 2, 0}, {1 - move % 2, 0}});
        Run(0.4);
    }
    EXPECT_THAT(unit.spriteContainer->position, IsAt(rest));
}

TEST_F(UnitMotionTest, ASwayRunsAlongALongUnit)
{
    Show({"f1+segment f1+segment f1+centipede"});
    // Both sides of each link have to be set: the segment at 0 follows the one at 1, and that one
    // follows the head at 2.
    for (const int x : {0, 1}) {
        match->Tile(x, 0).unit->leader = match->Tile(x + 1, 0).unit->id;
        match->Tile(x + 1, 0).unit->follower = match->Tile(x, 0).unit->id;
    }
    At(2, 0).OnSelected();
    // The sway goes from the head to the tail, one unit after the other: after 0.07 s it has
    // reached the middle, after 0.14 s the last one.
    Run(0.07);
    EXPECT_TRUE(IsMoving(*At(1, 0).spriteContainer));
    EXPECT_FALSE(IsMoving(*At(0, 0).spriteContainer));
    Run(0.07);
    EXPECT_TRUE(IsMoving(*At(0, 0).spriteContainer));
}

// The rider is to be seen exactly while it is left of the middle of tile 1, the first one under a
// cloud, on the way out as on the way back. What counts is where its picture is and not the tile
// that the walk leads to.
TEST_F(UnitMotionTest, ARiderIsGoneInTheCloudsAndComesOutAgain)
{
    Show({"f+rider2 f1 f f"});
    for (const int x : {1, 2, 3}) Explore(x, 0, false);
    Unit& rider = At(0, 0);
    const auto watch = [&] {
        // 35 frames are about 0.58 s, more than the 0.45 s of three steps.
        for (int frame = 0; frame < 35; ++frame) {
            Run(1 / 60.0);
            View(0, 0).Render(); // whoever draws meanwhile changes nothing
            View(3, 0).Render();
            EXPECT_EQ(rider.GetVisible(), rider.object.position.x < ToPosition({1, 0}).x) << frame;
        }
    };
    Walk(*match, {{0, 0}, {1, 0}, {2, 0}, {3, 0}});
    EXPECT_TRUE(rider.GetVisible());
    watch();
    EXPECT_THAT(heard, IsEmpty());
    Walk(*match, {{3, 0}, {2, 0}, {1, 0}, {0, 0}});
    watch();
    // Only the last step, onto the one open tile, is heard.
    EXPECT_THAT(heard, ElementsAre("MoveGrass"));
    EXPECT_EQ(rider.spriteContainer->scale, (Vec2{1, 1}));
}

TEST_F(UnitMotionTest, OfAnAttackOnlyWhatIsInSightIsSeen)
{
    Show({"w+battleship2 w1 w"});
    Explore(0, 0, false);
    // The ship is hidden but its target is not, so the shot and the embers are seen. With both
    // under clouds there is neither picture nor sound.
    At(0, 0).Attack({2, 0}, false, {});
    EXPECT_THAT(InUse(), ElementsAre("GunWeapon"));
    Run(0.5);
    EXPECT_THAT(InUse(), ElementsAre("Embers"));
    Run(2.1);
    Explore(2, 0, false);
    heard.clear();
    At(0, 0).Attack({2, 0}, false, {});
    EXPECT_THAT(InUse(), IsEmpty());
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(UnitMotionTest, ALungeEndsOnTheTileThatTheUnitHasByThen)
{
    Show({"f f1+warrior f+warrior2"});
    Unit& unit = At(1, 0);
    // The Completion comes while the unit is still leaning forward, more than 0.2 to the right of
    // its tile. Drawing it at that moment must not throw it back, and the walk begun there decides
    // where it ends: at (0, 0) and not where it struck from.
    unit.Attack({2, 0}, false, Completion([&] {
                    View(1, 0).RenderUnit();
                    EXPECT_GT(unit.object.position.x, ToPosition({1, 0}).x + 0.2f) << "it does not flicker back";
                    Walk(*match, {{1, 0}, {0, 0}}, {}, false);
                }));
    Run(0.5);
    EXPECT_THAT(unit.object.position, IsAt(ToPosition({0, 0})));
}

TEST_F(UnitMotionTest, AnArrowFliesInAnArcPointFirstAndComesBackAsItWasMade)
{
    Show({"f f f1+archer"});
    // Looks up the arrow that the next shot will use, and makes one if the pool has none. The test
    // can so follow it in flight and see that the same one comes back.
    const auto take = [] {
        return ObjectPool::GetPooledObject<WeaponGFX>(*PrefabManager::GetPrefab(UnitData::WeaponEnum::Arrow),
                                                      ObjectPool::SpawnSettings::CreateIfNull);
    };
    WeaponGFX& arrow = *take();
    const Vec2 mirror{-1, 1};
    // On the screen (2, 0) and (0, 2) lie equally far to the right and to the left, so the two
    // paths differ only in the sign of x.
    const std::vector<Vec2> right = arrow.GetWaypoints({}, ToPosition({2, 0})), left = arrow.GetWaypoints({}, ToPosition({0, 2}));
    EXPECT_THAT(right[0], IsAt(Vec2{0.481f, 0.456f}));
    EXPECT_NEAR(right[1].Angle() - right[0].Angle(), 11.3f, 0.1f);
    for (size_t i = 0; i < right.size(); ++i) EXPECT_THAT(left[i], IsAt(right[i] * mirror));

    // The skin gives the arrow another sprite, so it can be seen further down whether this is
    // undone.
    match->Player(1).skinType = SkinType::Ninja;
    At(2, 0).SetFlipped(true);
    At(2, 0).Attack({0, 0}, false, {});
    Run(0.15);
    EXPECT_EQ(arrow.spriteRenderer->sprite->name, "arrowGFX_ninja");
    const Vec2 place = arrow.weaponContainer->WorldPosition(), point = arrow.weaponContainer->World().x;
    Run(0.02);
    // The direction flown within 0.02 s is compared with the arrow's own x axis, so the point has
    // to lead along the arc.
    EXPECT_THAT((arrow.weaponContainer->WorldPosition() - place).Unit() - point,
                testing::Truly([](Vec2 difference) { return difference.Length() < 0.1f; }));
    Run(0.2);
    EXPECT_EQ(take(), &arrow);
    EXPECT_EQ(arrow.spriteRenderer->sprite->name, "arrowGFX");
    EXPECT_EQ(arrow.weaponContainer->angle, 0);
}

// Eight rounds of 500 random deeds, many of them in the same frame, so that movements, effects and
// redrawing cut into each other. After each round everything is left to settle; then every tile,
// cloud and unit has to be in its place and every caller released exactly once.
TEST_F(UnitMotionTest, WhateverOverlapsEverythingEndsOnceAndInItsPlace)
{
    constexpr int SIZE = 5;
    Show({"f1+warrior f1+archer  f          f+catapult2 f+rider2",      //
          "f1         f1/city    f          f2/city     f2",            //
          "f1+jelly   f/ruin     f          f           f+firedragon2", //
          "f1+cloak   f1         w          f           f+icearcher2",  //
          "f1/city    f1+aquapult w1+battleship w       w+transportship2"});
    // A deque, because each Completion keeps a pointer to its counter. Adding at the end of a
    // deque moves no element, while a vector could move them all.
    std::deque<int> calls;
    const auto counted = [&] { return Completion([count = &calls.emplace_back()] { ++*count; }); };
    const auto anywhere = [] { return WorldCoordinates(Chance::Below(SIZE), Chance::Below(SIZE)); };
    const std::function<void(Tile&)> effects[] = {
        &Tile::SpawnPuff,
        &Tile::SpawnPoison,
        &Tile::SpawnHalo,
        &Tile::Render,
        &Tile::OnPress,
        &Tile::OnRelease,
        &Tile::OnSelected,
        [](Tile& tile) { tile.Damage(Chance::Below(90) - 10); },
        [](Tile& tile) { tile.Heal(40); },
        [](Tile& tile) { tile.Sway(Chance::Float()); },
        [](Tile& tile) { tile.SpawnShine(Chance::Float()); },
        [](Tile& tile) { tile.SpawnFire(Chance::Float()); },
        [](Tile& tile) { tile.SpawnFoam(Chance::Float()); },
        [](Tile& tile) { tile.OnExplored(1, Chance::Float()); },
        [&](Tile& tile) { tile.LevelUpCity(counted()); },
        [&](Tile& tile) { Explore(tile.Coordinates().x, tile.Coordinates().y, Chance::Below(3) > 0); },
    };
    for (int round = 0; round < 8; ++round) {
        for (int deed = 0; deed < 500; ++deed) {
            const WorldCoordinates from = anywhere(), to = anywhere();
            Tile& tile = View(from.x, from.y);
            // The match decides whether somebody is here; the view is looked up from that.
            const UnitState* const someone = tile.Data()->unit.TryGet();
            Unit* const unit = someone ? UnitExtensions::GetInstance(*someone) : nullptr;
            const int dice = Chance::Below(200);
            // The map is drawn anew, half of the time after clearing it. In the last 50 deeds of a
            // round this does not happen, so something is still under way on a map that stays.
            if (dice == 0 && deed < 450) {
                if (Chance::Below(2)) Map().Clear();
                Map().RenderMap();
            } else if (unit && dice < 8) {
                // Of the 200 numbers those below 8 replace the unit's view in the middle of
                // whatever it does. Up to 79 it walks if the target is free, and otherwise
                // attacks, as it does up to 149. The rest, and every tile without a unit, gets a
                // random effect.
                unit->DestroyView();
                tile.RenderUnit();
            } else if (unit && dice < 80 && !match->Tile(to.x, to.y).unit)
                Walk(*match, {from, anywhere(), to}, counted(), dice > 20);
            else if (unit && dice < 150)
                unit->Attack(to, false, counted());
            else
                effects[Chance::Below(int(std::size(effects)))](tile);
            // In about half of the cases no frame passes, so the next deed meets one that has only
            // just begun.
            if (Chance::Below(2)) Run(1 / 60.0);
        }
        // Clouds that were pressed stay down until the pointer leaves, so it leaves every tile.
        for (const TileData& data : match->Map.tiles) View(data.coordinates.x, data.coordinates.y).OnHoverEnd();
        Run(4, 30);

        for (const TileData& data : match->Map.tiles) {
            const Tile& tile = View(data.coordinates.x, data.coordinates.y);
            EXPECT_THAT(tile.object.position, IsAt(ToPosition(data.coordinates)));
            EXPECT_THAT(tile.fogOfWarRenderer->object.position, IsAt(Vec2()));
            const Unit* const unit = tile.GetUnit();
            ASSERT_EQ(bool(unit), bool(data.unit));
            if (!unit) continue;
            EXPECT_THAT(unit->object.position, IsAt(ToPosition(data.coordinates)));
            // The pictures of a resting unit hang 0.06 below its own position.
            EXPECT_THAT(unit->spriteContainer->position, IsAt(Vec2{0, -0.06f}));
            EXPECT_EQ(unit->GetVisible(), !tile.IsHidden());
        }
        // The counters of all rounds are looked at, also those of units and maps that were removed
        // meanwhile. 0 would be a caller left waiting, 2 one released twice.
        EXPECT_THAT(calls, testing::Each(1));
        Map().Refresh(true);
        // Long enough for fires that are no longer due to die down. What is left must be one fire
        // for each town under siege that player 1 has explored.
        Run(0.6);
        const auto burning = std::ranges::count_if(
            match->Map.tiles, [&](const TileData& tile) { return tile.GetExplored(1) && tile.IsBeingCaptured(*match); });
        std::vector<std::string> effects = InUse();
        std::erase(effects, "HintIcon"); // the bubble over a city that can be taken stays
        EXPECT_EQ(effects, std::vector<std::string>(size_t(burning), "Fire"));
    }
    // Makes sure that enough of the deeds had a caller for the check above to mean something.
    EXPECT_GT(calls.size(), 1000u);
}

} // namespace unit_motion_test
