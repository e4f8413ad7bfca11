// Leaves sheets in build/shots/effects, to be looked at. What a program can tell is that something is seen, and then nothing.

#include "tests/support/Strips.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/effects/DamageIndicator.h"
#include "client/assets/effects/TileMark.h"
#include "client/core/app/Classes.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/icons/UIWorldScoreBase.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "tests/support/MapMotion.h"
#include "tests/support/SmallAtlases.h"
#include "tests/support/StageTest.h"

namespace strips_test {

/// The real rules in their real pictures, through the eyes of player 1.
class StripsTest : public StageTest, IMatchView {
protected:
    // Runs once for all tests here, which share this screen and the cached tweens.
    static void SetUpTestSuite()
    {
        SmallWorld::folder = "assets/rules";
        Options options;
        options.isOffscreen = true;
        options.width = 400;
        options.height = 480;
        Screen::Open(options, "strips");
        KnowClient();
        TweenUtils::CacheRoughTweens();
    }
    static void TearDownTestSuite() { Screen::Close(); }
    // Waits for the pictures, so that no strip is filmed without them.
    StripsTest() { EXPECT_TRUE(Await(SpriteAtlasManager::Get().PreloadAllSpriteAtlases())); }

    /// Looks at a tile, from near or far.
    void Show(const std::vector<std::string>& rows, WorldCoordinates middle, float zoom = 0)
    {
        // The old level goes before the match that it shows is replaced.
        Stage::Clear();
        match = std::make_unique<TestMatch>(rows);
        for (PlayerState& player : match->PlayerStates)
            player.color = PlayerState::GetPlayerColor(match->Version, player.tribe, SkinType::Default);
        // All land gets the climate of player 1's tribe, whatever the rows say about owners.
        for (TileData& tile : match->Map.tiles)
            tile.climate = match->GetGameLogicData().GetTribeData(match->Player(1).tribe).climate;
        MapDataExtensions::GenerateShoreLines(match->Map);
        level = Template::Get("scenes/Level").Make();
        MapRenderer::Current()->RenderMap();
        Run();
        center = MapExtensions::ToPosition(middle);
        CameraController::Instance()->SetCameraZoom(zoom);
        CameraController::Instance()->SetPosition(center);
        // Lets the map and the camera come to rest. Otherwise their motion would count as a change
        // when Film compares its frames with the picture taken before the start.
        Run(0.5);
    }
    Tile& View(int x, int y) { return *MapRenderer::Current()->GetTileInstance({x, y}); }
    void Hide(int x, int y)
    {
        // The map does not follow the data by itself, so the tile is rendered again after it is
        // hidden from player 1.
        match->Tile(x, y).SetExplored(1, false);
        View(x, y).Render();
    }

    /// The part is given from the tile that is looked at.
    void Film(std::string_view what, Rect part, double seconds, const std::function<void()>& start)
    {
        // From here on the part is in world units. With {-0.65, -0.35, 1.3, 1.25} it reaches 0.65
        // to either side of the tile, 0.35 below its centre and 0.9 above.
        part = Rect::Between(center + part.LowerLeft(), center + part.UpperRight());
        const Pixels before = sheet.Take(part);
        start();
        const Strips::Row& row = sheet.Film(part, seconds);
        // Three frames must differ from the picture taken before the start. Afterwards nothing may
        // be in use, so the seconds have to cover the whole effect: too short a film fails just as
        // an effect that never ends.
        EXPECT_GE(std::ranges::count_if(row, [&](const Pixels& frame) { return frame != before; }), 3) << what;
        EXPECT_THAT(EffectsInUse(*level), testing::IsEmpty()) << what;
    }

    void Grant(WalletType type, ScoreElementTypes as, float amount, ResourceEventPositionData to = {})
    {
        ResourceEvents::OnAddResourceToUI.Raise({1, type, as, amount, WorldCoordinates(1, 1), to});
    }

    /// A row for each pool.
    void FilmPools(float zoom)
    {
        struct Effect {
            const char* name;
            double seconds;
            std::function<void(Tile&)> start;
            const char* ground = "f1+warrior";
        };
        const auto until = [](Tile& tile, float seconds, std::function<void()> end) { After(tile, seconds, std::move(end)); };
        // The seconds leave time for fading out: a fire of 1.5 s is filmed for 2.05 s.
        const Effect effects[] = {
            {"Puff", 0.63, &Tile::SpawnPuff},
            {"DarkPuff", 0.63, &Tile::SpawnDarkPuff},
            {"Explosion", 0.38, &Tile::SpawnExplosion},
            {"Heal", 0.63, &Tile::SpawnHeal},
            {"Poison", 1.95, &Tile::SpawnPoison},
            {"Halo", 0.93, &Tile::SpawnHalo},
            {"Shine", 1.03, [](Tile& tile) { tile.SpawnShine(1); }},
            {"Sparkles", 1.95, [](Tile& tile) { tile.SpawnSparkles(1); }},
            {"Embers", 2.05, [](Tile& tile) { tile.SpawnEmbers(1); }},
            {"Fire", 2.05, [](Tile& tile) { tile.SpawnFire(1.5f); }, "f1/city+warrior"},
            {"RainbowFire", 3.05,
             [&](Tile& tile) {
                 Hide(1, 1);
                 tile.SpawnRainbowFire();
                 // This fire is stopped by hand after 2.5 s, which leaves 0.55 s of the film for
                 // it to go out.
                 until(tile, 2.5f, [&tile] { tile.StopRainbowFire(false); });
             },
             "f1/ruin"},
            {"Foam", 2.05, [](Tile& tile) { tile.SpawnFoam(1.5f); }, "w1+transportship"},
            {"WorldDamage", 1.15,
             [](Tile&) {
                 WorldIconContainer::SpawnWorldDamage({1, 1}, 45);
             }},
            {"WorldHeal", 1.15,
             [](Tile&) {
                 WorldIconContainer::SpawnWorldHeal({1, 1}, 120);
             }},
            {"WorldIcon", 0.8, [&](Tile&) { Grant(WalletType::Population, ScoreElementTypes::Icon, 3, WorldCoordinates(1, 2)); }},
            {"WorldScore", 0.85, [&](Tile&) { Grant(WalletType::Score, ScoreElementTypes::Label, 250); }},
            {"WorldValuedIcon", 0.85, [&](Tile&) { Grant(WalletType::Production, ScoreElementTypes::IconWithLabel, 2); }},
            {"DamageIndicator", 0.9, [&](Tile& tile) { Foretell(tile, 35); }},
            {"DamageIndicator, deadly", 0.9, [&](Tile& tile) { Foretell(tile, 100); }},
        };
        sheet.isHalved = zoom == 0;
        for (const Effect& effect : effects) {
            // The name decides whether canvases are drawn into the sheet, so an effect shown on a
            // canvas needs a name that starts with "World".
            sheet.showsCanvases = std::string_view(effect.name).starts_with("World");
            // The first letter of the ground chooses what lies around it: a ship gets water on all
            // sides, everything else gets land.
            const std::string around = effect.ground[0] == 'w' ? " w " : " f ";
            Show({around + around + around, around + effect.ground + around, around + around + around}, {1, 1}, zoom);
            Film(effect.name, {-0.65f, -0.35f, 1.3f, 1.25f}, effect.seconds, [&] { effect.start(View(1, 1)); });
        }
        Show({"f f f", "f f1+warrior f", "f f f"}, {1, 1}, zoom);
        sheet.showsCanvases = true;
        const Rect seen = Camera::Main()->Seen();
        const Vec2 size = seen.Size() * Vec2{0.3f, 0.25f};
        // Film adds the centre to the part, so it is subtracted here to make the strip begin
        // exactly at the left edge of the view. It is 0.3 of the view wide and 0.25 high, halfway
        // up.
        Film("WorldEdgeDamage", {seen.x - center.x, -size.y / 2, size.x, size.y}, 1.55, [&] {
            // Only the picture of the tile is moved, a whole view to the left of the centre and so
            // well outside. The sign for it then has to appear at the left edge, inside the strip.
            View(0, 2).object.SetPosition(center - Vec2{seen.width, 0});
            WorldIconContainer::SpawnWorldEdgeDamage({0, 2});
        });
    }
    void Foretell(Tile& tile, int32_t damage)
    {
        // Both are made below the level, where EffectsInUse looks for what is still running.
        Template::Get("map/effects/TileMark").Make(*level).Get<TileMark>()->Show(tile);
        Template::Get("map/effects/DamageIndicator").Make(*level).Get<DamageIndicator>()->Show(*tile.GetUnit(), damage, 100, 0);
    }

    GameState* State() override { return match.get(); }
    PlayerState* LocalPlayer() override { return &match->Player(1); }

    std::unique_ptr<TestMatch> match;
    Ref<Object> level;
    Vec2 center;
    // Lets the stage run while it films and gathers the rows of all films in a test until Write.
    // It outlives each Show, so one sheet can hold many maps.
    Strips sheet{[this](double seconds) { Run(seconds); }};

private:
    // Declared after the match, so it is destroyed first and the view cannot ask for a match that
    // is gone.
    const Token plug = Seam<IMatchView>::Plug(*this);
};

TEST_F(StripsTest, Tile)
{
    FilmPools(0);
    sheet.Write("effects/tile.png");
}

TEST_F(StripsTest, Far)
{
    FilmPools(1);
    sheet.Write("effects/far.png");
}

/// Each is shot or swung to the right, to the left and straight up.
TEST_F(StripsTest, Weapons)
{
    using enum UnitData::WeaponEnum;
    for (const auto weapon : {Club, Sword, Dagger, Claw, Magic, Laser, Arrow, IceArrow, Trident, Rock, Gun, Poison, Water,
                              FireBlow, Sting, Pierce, Burn}) {
        const bool isSwung =
            weapon == Club || weapon == Sword || weapon == Dagger || weapon == Claw || weapon == Magic || weapon == Laser;
        // The last string is row y = 0, so the riders stand at (1, 2), (2, 2) and (2, 1).
        Show({"f f f f", "f f1+rider f1+rider f", "f f f1+rider f", "f f f f"}, {2, 2});
        // Some weapons have nobody in the rules who carries them.
        UnitData& rider = const_cast<UnitData&>(match->Tile(2, 2).unit->GetUnitData());
        // The data belongs to the kind of unit and not to one rider, so the change arms all three.
        // The token holds a copy and puts it back at the end of each round, before the next weapon
        // is tried.
        const Token restore([&rider, was = rider] { rider = was; });
        rider.weapon = weapon;
        rider.range = isSwung ? 1 : 2;
        View(1, 2).GetUnit()->SetFlipped(true);
        // Already in world units, because it goes straight to the sheet and not through Film,
        // which would add the centre.
        const Rect part{center.x - 1.6f, center.y - 0.5f, 3.2f, 1.35f};
        // From (2, 1) to (3, 0) the difference x - y grows from 1 to 3 while the sum stays 3,
        // which is straight to the right on the screen. The next attack mirrors this to the left,
        // and the last one raises only the sum and goes up.
        View(2, 1).GetUnit()->Attack({3, 0}, false, {});
        View(1, 2).GetUnit()->Attack({0, 3}, false, {});
        View(2, 2).GetUnit()->Attack({3, 3}, false, {});
        // Each attack has to start its effect at once, before any time passes.
        EXPECT_GE(EffectsInUse(*level).size(), 3u) << EnumText(weapon);
        const double flight = weapon == Sting                          ? 0.14
                              : weapon == FireBlow || weapon == Poison ? 0.54
                              : weapon == Gun || weapon == Water       ? 0.4
                                                                       : 0.27;
        sheet.Film(part, flight, 2.2);
        EXPECT_THAT(EffectsInUse(*level), testing::IsEmpty()) << EnumText(weapon);
    }
    sheet.Write("effects/weapons.png");
}

TEST_F(StripsTest, Walks)
{
    const Rect part{-1.25f, -0.8f, 2.5f, 2.0f};
    Show({"f f f", "f f f", "f1+warrior f f"}, {1, 1});
    Film("around a corner", part, 0.6, [&] { Walk(*match, {{0, 0}, {1, 0}, {2, 0}, {2, 1}, {2, 2}}); });
    Show({"w w w", "w1+transportship w w", "w w w"}, {1, 1});
    Film("a ship", part, 0.4, [&] { Walk(*match, {{0, 1}, {1, 1}, {2, 1}}); });

    Show({"f f f", "f1+segment f f", "f1+segment f1+centipede f"}, {1, 1});
    UnitState &head = *match->Tile(1, 0).unit, &middle = *match->Tile(0, 0).unit, &tail = *match->Tile(0, 1).unit;
    // The chain is linked both ways: follower points towards the tail and leader towards the head.
    // The units were already drawn singly, so the map is refreshed once the links are complete.
    head.follower = tail.leader = middle.id;
    middle.leader = head.id;
    middle.follower = tail.id;
    MapRenderer::Current()->Refresh(true);
    Run();
    // The walks are chained from the head backwards: the end of the head's walk starts the middle,
    // which takes the head's old tile (1, 0), and the end of that starts the tail, which takes (0,
    // 0).
    Film("a long unit", part, 0.5, [&] {
        const Completion last([&] { Walk(*match, {{0, 1}, {0, 0}}); });
        Walk(*match, {{1, 0}, {2, 1}}, Completion([&, last] { Walk(*match, {{0, 0}, {1, 0}}, last); }));
    });

    Show({"f f f", "f f f", "f+rider2 f1 f"}, {1, 1});
    // Hides the column x = 2, so the rider of player 2 vanishes on the third tile of its path. The
    // next film starts where this one leaves it, at (2, 2), and must not be moved before it.
    for (const int y : {0, 1, 2}) Hide(2, y);
    Film("into the clouds", part, 0.5, [&] { Walk(*match, {{0, 0}, {1, 1}, {2, 1}, {2, 2}}); });
    Film("out of them", part, 0.5, [&] { Walk(*match, {{2, 2}, {2, 1}, {1, 1}, {0, 1}}); });
    Show({"f f f", "f f1+scout f", "f f f"}, {1, 1});
    // Nothing is started here: the scout has to move by itself in at least three frames.
    Film("an explorer", part, 2, [] {});
    sheet.Write("effects/walks.png");
}

TEST_F(StripsTest, Towns)
{
    const Rect part{-0.8f, -0.5f, 1.6f, 1.6f};
    Show({"f1 f1 f1", "f1 f1/city f1", "f1 f1 f+warrior2"}, {1, 1});
    // The level is raised in the data first, since LevelUpCity is given no level to show.
    match->Tile(1, 1).improvement->level = 2;
    Film("growth", part, 2.75, [&] { View(1, 1).LevelUpCity({}); });
    Film("a siege", part, 3, [&] {
        // The town is rendered again when the enemy has arrived and once more when he has left. He
        // sets off again after 2.1 s, so the last 0.9 s show the way out.
        Walk(*match, {{2, 0}, {1, 1}}, Completion([&] { View(1, 1).Render(); }));
        After(*level, 2.1f, [&] { Walk(*match, {{1, 1}, {0, 2}}, Completion([&] { View(1, 1).Render(); })); });
    });

    Show({"f f f", "f f/ruin f", "f1 f f"}, {1, 1});
    // Covers the ruin and the three tiles behind it, which are higher on the screen.
    for (const auto& [x, y] : {std::pair(1, 1), {1, 2}, {2, 1}, {2, 2}}) Hide(x, y);
    Film("a pressed cloud", part, 1.1, [&] {
        View(1, 1).OnPress();
        After(*level, 0.3f, [&] { View(1, 1).OnRelease(); });
    });
    // Only the data changes here. The cloud is still drawn when Film takes its first picture, and
    // OnExplored then clears it before the camera.
    match->Tile(1, 1).SetExplored(1, true);
    Film("a ruin", part, 0.85, [&] { View(1, 1).OnExplored(1, 0); });
    sheet.Write("effects/towns.png");
}

} // namespace strips_test
