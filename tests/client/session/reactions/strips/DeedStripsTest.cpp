// Leaves sheets in build/shots/reactions, to be looked at: cause comes before effect, and nobody is seen twice or not at all.

#include "client/mapview/CameraController.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/diplomacy/EstablishEmbassyAction.h"
#include "logic/match/StartMatchAction.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/city/InfiltrationRewardAction.h"
#include "logic/rules/tile/BreakIceAreaAction.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/ExamineRuinsAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/unit/ExplodeUnitAction.h"
#include "logic/rules/unit/HealAction.h"
#include "logic/rules/unit/PromoteAction.h"
#include "logic/rules/unit/RevealAction.h"
#include "logic/rules/unit/ScoutMoveAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/draw/Screen.h"
#include "tests/client/session/reactions/DrawnGameTest.h"
#include "tests/support/Strips.h"

namespace deed_strips_test {

using Place = WorldCoordinates;

/// In the real pictures.
class DeedStripsTest : public DrawnGameTest {
protected:
    // One screen serves all tests of the suite. The asset folder is noted here, before any fixture
    // exists, for the constructor to set again.
    static void SetUpTestSuite()
    {
        assets = AssetFolder();
        Options options;
        options.isOffscreen = true;
        options.width = 480;
        options.height = 640;
        Screen::Open(options, "deeds");
    }
    static void TearDownTestSuite() { Screen::Close(); }
    // Runs after the constructor of the base class, so the noted folder is the one in force when a
    // test opens its match.
    DeedStripsTest()
    {
        SetAssetFolder(assets);
        sheet.showsCanvases = true;
    }

    /// The rows of a small stage, in a land whose two capitals lie out of view. The first tile of the lowest row is (0, 0).
    void Set(std::vector<std::string> rows, const Prepare& prepare = {})
    {
        // Four rows go on top, so with two rows given the stage is y = 0 and 1 and the capitals
        // stand at (0, 5) and (3, 5). More rows would push them further up, and the places used in
        // the tests would no longer fit.
        rows.insert(rows.begin(), {"f1/city f f f2/city", "f f f f", "f f f f", "f f f f"});
        OpenDrawn(rows, [&](TestMatch& match) {
            for (TileData& tile : match.Map.tiles) {
                // Everybody may act at once, without a turn having to pass first.
                if (tile.unit) tile.unit->moved = tile.unit->attacked = false;
                if (tile.owner && tile.HasImprovement(ImprovementData::Type::City)) tile.improvement->name = "Ovalu";
            }
            // Else the popup of this task would cover the first victory.
            match.Player(1).tasks.emplace_back(TaskBase::GetTask(TaskData::Type::Killer))->EnableTask();
            // Comes last, so a test can override whatever was set above.
            if (prepare) prepare(match);
        });
        CameraController::Instance()->SetCameraZoom(0);
        CameraController::Instance()->SetPosition(Middle());
        Run(0.1);
    }
    // Halfway between the tiles (1, 0) and (2, 1). Camera and film share it, so deeds should
    // happen near these two.
    static Vec2 Middle() { return (MapExtensions::ToPosition({1, 0}) + MapExtensions::ToPosition({2, 1})) / 2; }

    // Takes a still picture, starts the deed and films it. At least three frames must differ from
    // the still, or the deed was not to be seen. The strip itself is for the eye.
    void Film(std::string_view what, double seconds, const std::function<void()>& start)
    {
        const Rect part = Rect::Between(Middle() - Vec2{1.15f, 0.8f}, Middle() + Vec2{1.15f, 1.2f});
        // Has to be taken before the start, since every frame is compared with it.
        const Pixels before = sheet.Take(part);
        start();
        const Strips::Row& row = sheet.Film(part, seconds);
        EXPECT_GE(std::ranges::count_if(row, [&](const Pixels& frame) { return frame != before; }), 3) << what;
        // The next film takes its own still picture at once, so nothing of this deed may be moving
        // by then.
        Idle();
        Run(1.5, 6); // the smoke clears
    }
    // Gives back the deed instead of doing it, because Film wants its still picture first. The
    // unit is therefore looked up only at the start, and must stand at `from` by then.
    static std::function<void()> Attack(Place from, Place to)
    {
        return [=] { Session().SendCommand(std::make_shared<AttackCommand>(1, UnitAt(from), to)); };
    }
    static std::function<void()> Walk(Place from, Place to)
    {
        return [=] { Session().SendCommand(std::make_shared<MoveCommand>(1, UnitAt(from), to)); };
    }
    // Begins an action directly, where Attack and Walk send a command. The player is always 1; for
    // another one Begin is written out, as for the lost town.
    template<class A, class... P> static std::function<void()> Do(P... arguments)
    {
        return [=] { Begin<A>(uint8_t(1), arguments...); };
    }
    // Leaves the victim at (2, 0) so little health that a single blow is the end of it.
    static void Weaken(TestMatch& match) { match.Tile(2, 0).unit->health = 10; }

    static inline std::filesystem::path assets;
    // The strips have no clock of their own: time passes by running the game.
    Strips sheet{[this](double seconds) { Run(seconds); }};
};

// Each Set opens a new match, so no fight inherits wounds from the one before. The attacker mostly
// stands at (1, 0) and the victim at (2, 0), in the middle of the picture.
TEST_F(DeedStripsTest, Fights)
{
    Set({"f f f f", "f f+warrior1 f+defender2 f"});
    Film("a blow and its answer", 0.9, Attack({1, 0}, {2, 0}));
    Set({"f f f f", "f f+swordsman1 f+warrior2 f"}, Weaken);
    Film("a kill with advance", 0.9, Attack({1, 0}, {2, 0}));
    // The shot goes from (0, 0) over two tiles to (2, 0); the warrior at (2, 1) stands next to the
    // target, to be hit by the splash.
    Set({"f f f+warrior2 f", "f+catapult1 f f+defender2 f"});
    Film("a splash", 1, Attack({0, 0}, {2, 0}));
    Set({"f f f f", "f f+mindbender1 f+swordsman2 f"});
    Film("a conversion", 0.9, Attack({1, 0}, {2, 0}));
    Set({"f f f+warrior2 f", "f f+zheray1 f+defender2 f"});
    Film("an explosion", 1.3, Do<ExplodeUnitAction>(Place{1, 0}));
    Set({"f f f f", "f f+centipede1 f+warrior2 f"}, Weaken);
    Film("a long unit eats and grows", 1.4, Attack({1, 0}, {2, 0}));
    Set({"f f f f", "f f+warrior1 f+cloak2 f"},
        [](TestMatch& match) { match.Tile(2, 0).unit->AddEffect(UnitEffect::Invisible); });
    Film("a hidden unit is found", 0.6, Do<RevealAction>(Place{2, 0}, Place{1, 0}, false));
    sheet.Write("reactions/fights.png");
}

TEST_F(DeedStripsTest, Journeys)
{
    // Only the columns x = 0 and 1 are explored. The capital at (2, 1) thus lies under clouds
    // until the warrior steps to (1, 0), diagonally beside it.
    const auto clouds = [](TestMatch& match) {
        for (TileData& tile : match.Map.tiles) tile.SetExplored(1, tile.coordinates.x < 2);
        match.Player(1).availableTech = {TechData::Type::Basic, TechData::Type::Fishing, TechData::Type::Sailing};
    };
    Set({"f t f2/city f", "f+warrior1 f t f"}, clouds);
    Film("a walk finds a capital", 1.6, Walk({0, 0}, {1, 0}));
    Set({"f f f f", "f1/city f1+warrior w1/port f"}, [](TestMatch& match) {
        match.Player(1).availableTech = {TechData::Type::Basic, TechData::Type::Fishing, TechData::Type::Sailing};
    });
    Film("boarding", 0.6, Walk({1, 0}, {2, 0}));
    // Boarding used up the move; without this the landing would have to wait for the next turn.
    UnitAt({2, 0}).moved = false;
    Film("landing", 1, Walk({2, 0}, {2, 1}));
    Set({"f w w f", "f w w f"}, clouds);
    Film("an explorer", 1.2, Do<ScoutMoveAction>(900u, 4u, 7u, Place{0, 0}, std::vector<Place>{{0, 0}}));
    sheet.Write("reactions/journeys.png");
}

// The films build on each other: the warrior trained at (1, 0) is the one that is promoted and
// healed, and the ice that breaks is the ice that spread. Their order must stay.
TEST_F(DeedStripsTest, Works)
{
    Set({"f1 f1 f1/fruit f", "f1 f1/city f1 f"});
    Film("a harvest", 0.8, Do<BuildAction>(ImprovementData::Type::HarvestFruit, Place{2, 1}, false));
    Film("a road", 0.7, Do<BuildAction>(ImprovementData::Type::Road, Place{2, 0}, false));
    Film("a unit is trained", 0.7, Do<TrainAction>(UnitData::Type::Warrior, Place{1, 0}, 0));
    Film("promoted", 0.7, Do<PromoteAction>(Place{1, 0}));
    // Wounds it by hand, so that the 40 points of healing have something to fill.
    UnitAt({1, 0}).health = 50;
    Film("and healed", 0.7, Do<HealAction>(Place{1, 0}, uint16_t(40)));
    Set({"w w w f", "w f+nivalu1 w f"});
    Film("ice spreads", 0.6, Do<FreezeAreaAction>(Place{1, 0}, uint16_t(1), false, false));
    Film("and breaks", 0.6, Do<BreakIceAreaAction>(Place{1, 0}, uint16_t(1)));
    Film("a flood", 0.8, Do<FloodTileAction>(Place{3, 1}));
    sheet.Write("reactions/works.png");
}

TEST_F(DeedStripsTest, Stories)
{
    const auto unread = [](std::function<void()> start) { // the popup would cover what it speaks of
        // Clears the popups within the start itself, before the first frame is filmed.
        return [=] {
            start();
            PopupManager::RemoveAllPopups();
        };
    };
    Set({"f f f f", "f f/city+warrior1 f f"});
    Film("a village won", 1.6, Do<CaptureCityAction>(Place{1, 0}, uint8_t(0)));
    Set({"f1 f1 f1 f", "f1 f1/city+warrior2 f1 f"}, [](TestMatch& match) {
        // Makes the far city at (0, 5) the capital, and the next line moves the start tile there
        // too. What falls in the picture is then a plain town.
        std::swap(match.Tile(1, 0).capitalOf, match.Tile(0, 5).capitalOf);
        match.Player(1).startTile = {0, 5};
    });
    Film("a town lost", 1.6, [] { Begin<CaptureCityAction>(uint8_t(2), Place{1, 0}, uint8_t(1)); });
    Set({"f1 f1 f1 f", "f1 f1/city f1 f"}, [](TestMatch& match) { match.Tile(1, 0).improvement->xp = 1; });
    Film("a town that grows", 1.8, Do<IncreasePopulationAction>(Place{2, 0}, Place{1, 0}));
    Set({"f f f f", "f f/ruin+warrior1 f f"});
    Film("a city that rises from a ruin", 2.7, unread(Do<ExamineRuinsAction>(RuinsReward::City, Place{1, 0})));
    Set({"f2 f2 f2 f", "f2 f2/city f2 f"});
    Film("a revolt", 0.5, Do<InfiltrationRewardAction>(CityReward::Rebellion, Place{1, 0}, UnitData::Type::Cloak));
    Set({"f2 f2 f2 f", "f2 f2/city f2 f"}, [](TestMatch& match) { match.Player(1).SetCurrency(10); });
    Film("an embassy", 1.4, Do<EstablishEmbassyAction>(uint8_t(2)));
    Set({"f1 f1 f1 f", "f1 f1/city+warrior f1 f"});
    Film("the welcome's glide", 3.1, Do<StartMatchAction>());

    // A match of two people at one screen, where a curtain stands between their turns. It replaces
    // the small stage, so Middle no longer fits.
    OpenMatch({"42", "--players", "2", "--people", "2", "--turn", "2"});
    const auto filmCurtain = [this] {
        // Filmed around wherever the camera stands, and without the count of changed frames that
        // Film makes.
        const Vec2 middle = Camera::Main()->object.position;
        sheet.Film(Rect::Between(middle - Vec2{1.15f, 1}, middle + Vec2{1.15f, 1}), 0.48);
    };
    CameraController::Instance()->SetCameraZoom(0);
    Run(0.5);
    // Opens the first curtain by its button. The film starts right after, with no Idle between, or
    // the movement would be missed.
    WhatAsksThePerson()->GetDefaultSelectableOrFallback()->object.Get<UIButtonBase>()->OnButtonClicked();
    filmCurtain();
    Idle();
    // The other way round: the end of the turn brings the curtain for the second person.
    Session().SendCommand(std::make_shared<EndTurnCommand>(1));
    filmCurtain();
    sheet.Write("reactions/stories.png");
}

} // namespace deed_strips_test
