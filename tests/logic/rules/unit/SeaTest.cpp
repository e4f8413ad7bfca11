/*
 * Checks how units board and leave ships, and how hidden units are uncovered. The tests draw a
 * tiny map, run single actions with Do and then look at the tile and at the actions left waiting
 * on the stack, which are not performed. Boarding puts a ship on the tile with the old unit as its
 * passenger, and landing puts that passenger back. Tables of cases name versions on both sides of
 * a change in the rules, so an old match keeps its old outcome.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/rules/unit/BubbleAction.h"
#include "logic/rules/unit/DisembarkAction.h"
#include "logic/rules/unit/EmbarkAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"
#include "logic/rules/unit/HideAction.h"
#include "logic/rules/unit/RevealAction.h"
#include "tests/logic/rules/unit/Rules.h"

// Boats, and who sees whom.

namespace sea_test {

constexpr WorldCoordinates HERE{0, 0}, THERE{1, 0};

TEST(Sea, HasAShipForEverybody)
{
    struct Case {
        int32_t version;
        const char* tile;
        UnitData::Type ship;
        // The same 70 that the unit is given below, so a case without a fourth value expects its
        // health to be carried over.
        int32_t health = 70;
    };
    using enum UnitData::Type;
    // A dagger gets a Boat in version 82 and a Pirate in 83; a warrior gets a Boat in 98 and a
    // Transportship in 99. The Juggernaut does not take over the 70 but has 400.
    for (const Case& c : {Case{80, "w1+warrior", Boat}, Case{81, "w1+warrior", Boat}, Case{98, "w1+warrior", Boat},
                          Case{99, "w1+warrior", Transportship}, Case{82, "w1+dagger", Boat}, Case{83, "w1+dagger", Pirate},
                          Case{111, "w1+dagger", Pirate}, Case{80, "w1+cloak", Cloak_Boat}, Case{111, "w1+cloak", Cloak_Boat},
                          Case{98, "w1+giant", Boat}, Case{99, "w1+giant", Juggernaut, 400}}) {
        TestMatch match({c.tile}, c.version);
        match.Tile(0, 0).unit->health = 70;
        Do<EmbarkAction>(match, 1, HERE);
        EXPECT_EQ(match.Tile(0, 0).unit->type, c.ship) << c.version << " " << c.tile;
        EXPECT_EQ(match.Tile(0, 0).unit->health, c.health) << c.version << " " << c.tile;
    }
}

TEST(Sea, ChangesNobody)
{
    TestMatch match({"w1/city+warrior f1"});
    // This reference stays good through boarding and landing, because the same object moves into
    // the ship and back. The address checks below rely on that.
    UnitState& warrior = *match.Tile(0, 0).unit;
    warrior.AddEffect(UnitEffect::Poisoned);
    warrior.direction = GridDirection::W, warrior.flipped = true, warrior.health = 30;
    Do<EmbarkAction>(match, 1, HERE);

    UnitState& ship = *match.Tile(0, 0).unit;
    EXPECT_EQ(ship.id, 2u);
    // The warrior has id 1 and the ship 2; the discarded passenger has used up 3, and the counter
    // does not go back.
    EXPECT_EQ(match.CurrentUnitId, 3u) << "the passenger that comes with a new ship is thrown out again";
    EXPECT_TRUE(ship.passengerUnit == &warrior);
    EXPECT_EQ(ship.home, HERE);
    EXPECT_EQ(ship.direction, GridDirection::W);
    EXPECT_TRUE(ship.flipped && ship.moved && ship.attacked && ship.HasEffect(UnitEffect::Poisoned));

    // Landing hands on the ship's health: the warrior boarded with 30 and comes out with 20.
    ship.health = 20;
    Do<DisembarkAction>(match, 1, HERE);
    EXPECT_TRUE(match.Tile(0, 0).unit == &warrior);
    EXPECT_EQ(warrior.health, 20);
    EXPECT_TRUE(warrior.moved && warrior.attacked && warrior.HasEffect(UnitEffect::Poisoned));
    Do<DisembarkAction>(match, 1, HERE);
    EXPECT_TRUE(match.Tile(0, 0).unit == &warrior) << "nobody is inside of a warrior";
}

/// A ship on (0,0) with a unit inside.
TestMatch DrawShip(const char* ship, UnitData::Type passenger, int32_t version = VersionManager::GAME_VERSION)
{
    TestMatch match({std::string(ship) + " f2+warrior"}, version);
    UnitState& unit = *match.Tile(0, 0).unit;
    // Takes the place of whatever passenger the drawn ship has. The id is drawn from the match's
    // own counter, so that it differs from those of the units already on the map.
    unit.passengerUnit = UnitState::Create(match, 1, 0, match.GetGameLogicData().GetUnitData(passenger), HERE, HERE);
    unit.passengerUnit->id = match.GetNextUnitId();
    return match;
}

TEST(Sea, EndsWhereTheShipLands)
{
    struct Case {
        int32_t version;
        const char* ship;
        int32_t health;
        std::vector<std::string> waiting;
    };
    // With the ship at 30, a rammership lands its warrior at 30 in version 98 but at 100 in 99. A
    // battleship keeps the 30 in both of its versions, but in 109 a score decrease is left waiting
    // as well.
    for (const Case& c :
         {Case{98, "f1+rammership", 30, {}}, Case{99, "f1+rammership", 100, {}}, Case{108, "f1+battleship", 30, {}},
          Case{109, "f1+battleship", 30, {"DecreaseScoreAction (PlayerId: 1, Amount: 50)"}}}) {
        TestMatch match = DrawShip(c.ship, UnitData::Type::Warrior, c.version);
        match.Tile(0, 0).unit->health = 30;
        Do<DisembarkAction>(match, 1, HERE);
        EXPECT_EQ(match.Tile(0, 0).unit->health, c.health) << c.version << " " << c.ship;
        EXPECT_EQ(ActionTexts(match), c.waiting) << c.version << " " << c.ship;
    }
}

TEST(Sea, LetsTheYoungGrow)
{
    for (const uint32_t age : {2, 3}) {
        TestMatch match = DrawShip("f1+transportship", UnitData::Type::DragonEgg, 108);
        match.CurrentTurn = age;
        Do<DisembarkAction>(match, 1, HERE);
        EXPECT_EQ(ActionNames(match), "") << "it does not know yet what to become";
    }
    // Growing needs both the technology and the age: with Forestry, turn 2 leaves nothing waiting
    // and turn 3 an upgrade. The loop above has the age but not the technology.
    for (const auto& [age, waiting] : {std::pair{2u, ""}, std::pair{3u, "Upgrade1"}}) {
        TestMatch match = DrawShip("f1+transportship", UnitData::Type::DragonEgg, 108);
        match.Player(1).availableTech.push_back(TechData::Type::Forestry);
        match.CurrentTurn = age;
        Do<DisembarkAction>(match, 1, HERE);
        EXPECT_EQ(ActionNames(match), waiting);
    }
}

TEST(Sea, SharesWhatHappensToTheShip)
{
    TestMatch match({"w1+cloak f2+warrior"});
    Do<HideAction>(match, 1, HERE);
    Do<EmbarkAction>(match, 1, HERE);
    const auto goOn = [](GameState& state) {
        Do<RevealAction>(state, 2, HERE, false);
        Do<FreezeUnitAction>(state, 2, WorldCoordinates::NULL_COORDINATES, HERE, 0);
        // Drops what revealing and freezing have pushed, so that the landing starts from an empty
        // stack.
        state.ActionStack.clear();
        Do<DisembarkAction>(state, 1, HERE);
        return state.Map.tiles[0].unit->effects;
    };
    // Copied while the cloak is still aboard and hidden. Both matches then go the same way and
    // must end with Frozen alone, which could fail if the copy lost the tie between ship and
    // passenger.
    GameState copy = match.Copy();
    const auto effects = goOn(match);
    EXPECT_TRUE(std::ranges::equal(effects, std::array{UnitEffect::Frozen}));
    EXPECT_EQ(goOn(copy), effects);
    EXPECT_EQ(StateDigest(copy), StateDigest(match));
}

TEST(Hidden, UnitsAreFound)
{
    struct Case {
        int32_t version;
        uint8_t player;
        std::vector<std::string> waiting;
    };
    // In versions 94 and 105 a find leaves nothing waiting; in 106 it leaves a MeetAction, whose
    // PlayerId is the player given to the RevealAction. The unit next door turns west, towards the
    // find, in all four cases.
    for (const Case& c :
         {Case{94, 2, {}}, Case{105, 2, {}}, Case{106, 2, {"MeetAction (PlayerId: 2, OtherPlayerId: 1, Coordinates: (0,0))"}},
          Case{106, 1, {"MeetAction (PlayerId: 1, OtherPlayerId: 2, Coordinates: (0,0))"}}}) {
        TestMatch match({"f1+cloak f2+warrior"}, c.version);
        Do<HideAction>(match, 1, HERE);
        EXPECT_TRUE(match.Tile(0, 0).unit->IsInvisible(match, 2));
        EXPECT_TRUE(match.Tile(0, 0).unit->attacked);
        Do<RevealAction>(match, c.player, HERE, THERE, false);
        EXPECT_FALSE(match.Tile(0, 0).unit->IsInvisible(match, 2));
        EXPECT_EQ(match.Tile(1, 0).unit->direction, GridDirection::W);
        EXPECT_EQ(ActionTexts(match), c.waiting) << c.version;
    }
    TestMatch match({"f1 f2+warrior"});
    const uint64_t digest = StateDigest(match);
    Do<RevealAction>(match, 2, HERE, THERE, false);
    Do<HideAction>(match, 1, HERE);
    EXPECT_EQ(StateDigest(match), digest) << "where nobody is, nobody is found";
}

TEST(Bubble, ClosesAndBursts)
{
    TestMatch match({"f1+mermaidwarrior"});
    const UnitState& unit = *match.Tile(0, 0).unit;
    Do<BubbleAction>(match, 1, unit.id, true);
    EXPECT_TRUE(unit.HasEffect(UnitEffect::Bubble));
    // No unit has the id 99, so nothing is changed and the bubble stays.
    Do<BubbleAction>(match, 1, 99u, false);
    EXPECT_TRUE(unit.HasEffect(UnitEffect::Bubble));
    Do<BubbleAction>(match, 1, unit.id, false);
    EXPECT_FALSE(unit.HasEffect(UnitEffect::Bubble));
}

} // namespace sea_test
