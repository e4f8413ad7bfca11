/*
 * Asks what single units may do on small drawn maps: defend, attack, be promoted, capture, act,
 * turn and change between land and water. Rows are drawn from north to south while y counts from
 * the south, so the last string is y = 0. A number at the end of a unit gives it another owner
 * than its tile. Most tests change one thing at a time on the same match and ask again, so each
 * answer rests on all the steps before it.
 */
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "tests/support/Places.h"

// What units can do.

namespace units_test {

TEST(Units, DefendBetterBehindWalls)
{
    struct Case {
        const char* tile;
        void (*prepare)(TestMatch&);
        // Counted in tenths, so 10 changes nothing, 15 is one and a half times and 40 is four
        // times the defence.
        int32_t bonus;
    };
    const auto nothing = [](TestMatch&) {};
    const auto withWall = [](TestMatch& match) { match.Tile(0, 0).improvement->rewards = {CityReward::CityWall}; };
    const auto poisoned = [](TestMatch& match) {
        match.Tile(0, 0).improvement->rewards = {CityReward::CityWall};
        match.Tile(0, 0).unit->AddEffect(UnitEffect::Poisoned);
    };
    const auto withArchery = [](TestMatch& match) { match.Player(1).availableTech.push_back(TechData::Type::Archery); };
    // Terrain helps only with its technology, and a city only helps a warrior of its owner, not a
    // rider or a guest. Poison takes away even the wall's bonus and leaves 7, less than no bonus
    // at all. The outpost works for a rider of another player.
    for (const Case& c :
         {Case{"f1+warrior", nothing, 10}, Case{"t1+warrior", nothing, 10}, Case{"t1+warrior", withArchery, 15},
          Case{"f1/city+warrior", nothing, 15}, Case{"f1/city+warrior", withWall, 40}, Case{"f1/city+warrior", poisoned, 7},
          Case{"f1/city+rider", withWall, 10}, Case{"f2/city+warrior1", withWall, 10}, Case{"t2/outpost+rider1", nothing, 40}}) {
        TestMatch match({c.tile});
        c.prepare(match);
        EXPECT_EQ(UnitDataExtensions::GetDefenceBonus(*match.Tile(0, 0).unit, match), c.bonus) << c.tile;
    }
}

TEST(Units, AreAsHealthyAsTheirPassengers)
{
    TestMatch match({"w1+transportship w1+rammership f1+warrior"});
    for (int32_t x : {0, 1}) {
        match.Tile(x, 0).unit->passengerUnit = match.Tile(2, 0).unit;
        match.Tile(2, 0).unit->promotionLevel = 1;
    }
    EXPECT_EQ(UnitDataExtensions::GetMaxHealth(*match.Tile(0, 0).unit, match), 150);
    EXPECT_EQ(UnitDataExtensions::GetMaxHealth(*match.Tile(1, 0).unit, match), 200);
}

TEST(Units, HitWhomTheyMay)
{
    TestMatch match({"f2+warrior  f3+warrior      f4+warrior  w4", "f1+warrior  f1+archer  f5+warrior  f2",
                     "f2/city  f3/city  f9+rider  f2+rider"});
    // A reference to the unit on the tile. SetUnitData below changes that same unit, so the later
    // questions are about it as a Cloak and then as a Jelly.
    const UnitState& archer = *match.Tile(1, 1).unit;
    const auto targets = [&](int32_t range, bool ignorePeace = false) {
        return UnitDataExtensions::GetAttackOptions(archer, match, range, ignorePeace);
    };
    match.Tile(2, 2).unit->AddEffect(UnitEffect::Invisible);
    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    match.Player(1).relations[uint8_t(3)].State = DiplomacyRelationState::BrokenPeace;
    match.Tile(2, 1).SetExplored(1, false);
    // Of the eight neighbours only the rider of player 9 remains: player 2 has peace, player 3's
    // broken peace still protects, the warrior of player 4 is invisible, that of player 5 stands
    // on unexplored land, and the archer doesn't attack empty cities.
    EXPECT_EQ(targets(1), (Places{{2, 0}}));
    // Ignoring peace brings back the warriors of players 2 and 3, but neither the invisible one
    // nor the one on unexplored land.
    EXPECT_EQ(targets(1, true), (Places{{0, 2}, {1, 2}, {2, 0}}));
    EXPECT_EQ(targets(2, true), (Places{{0, 2}, {1, 2}, {2, 0}, {3, 0}}));

    const GameLogicData& data = match.GetGameLogicData();
    match.Tile(1, 1).unit->SetUnitData(data.GetUnitData(UnitData::Type::Cloak));
    EXPECT_EQ(targets(1), (Places{})) << "both cities are protected";
    match.Player(1).relations[uint8_t(3)].State = DiplomacyRelationState::Neutral;
    // A Cloak goes for cities instead of units, so the city of player 3 becomes a target once the
    // broken peace has run out.
    EXPECT_EQ(targets(1), (Places{{1, 0}}));
    match.Tile(1, 1).unit->SetUnitData(data.GetUnitData(UnitData::Type::Jelly));
    EXPECT_EQ(targets(2).size(), 9u) << "all dry land, and nobody on the water";
    match.Tile(1, 1).unit->leader = 7;
    EXPECT_EQ(targets(1), (Places{}));
    // Player 5 asks from an empty tile. The riders at (2, 0) and (3, 0) make two; his own warrior
    // and the invisible one don't count.
    EXPECT_EQ(UnitDataExtensions::GetAttackOptionsAtPosition(match, 5, {3, 1}, 1).size(), 2u) << "nobody stands there";
}

TEST(Units, ArePromotedOnce)
{
    TestMatch match({"f1+warrior f1+shaman f1+giant"});
    UnitState& warrior = *match.Tile(0, 0).unit;
    const auto canBe = [&](int32_t x) { return UnitDataExtensions::CanBePromoted(*match.Tile(x, 0).unit, match); };
    for (int32_t x : {0, 1, 2}) match.Tile(x, 0).unit->xp = 2;
    // Two xp are too few without the technology learned below. The shaman and the giant aren't
    // promoted even with it.
    EXPECT_FALSE(canBe(0));
    match.Player(1).availableTech.push_back(TechData::Type::Chivalry); // Discipline
    EXPECT_TRUE(canBe(0));
    EXPECT_FALSE(canBe(1));
    EXPECT_FALSE(canBe(2));
    // Plenty of xp doesn't help a unit that has been promoted already.
    warrior.promotionLevel = 1, warrior.xp = 9;
    EXPECT_FALSE(canBe(0));
}

TEST(Units, CaptureWhatIsNotTheirs)
{
    TestMatch match({"f2/city+warrior1 f1/city+warrior f3/city+warrior9"});
    // The third argument asks about the next turn, when having moved no longer matters; the last
    // one demands that the unit already stands on the tile.
    const auto canCapture = [&](int32_t unit, int32_t tile, bool nextTurn, bool onlyHere) {
        return UnitDataExtensions::CanCapture(*match.Tile(unit, 0).unit, match, match.Tile(tile, 0), nextTurn, onlyHere);
    };
    EXPECT_TRUE(canCapture(0, 0, false, true));
    EXPECT_TRUE(match.Tile(0, 0).IsBeingCaptured(match));
    EXPECT_FALSE(canCapture(1, 1, false, true));
    EXPECT_FALSE(canCapture(2, 2, false, true));
    EXPECT_FALSE(canCapture(1, 0, false, true));
    EXPECT_TRUE(canCapture(1, 0, false, false));
    match.Tile(0, 0).unit->moved = true;
    EXPECT_FALSE(canCapture(0, 0, false, true));
    EXPECT_TRUE(canCapture(0, 0, true, true));
    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    // Peace forbids the capture itself, so waiting for the next turn doesn't help.
    EXPECT_FALSE(canCapture(0, 0, true, true));
}

TEST(Units, AreDoneWhenNothingIsLeft)
{
    TestMatch match({"f1+warrior f1+archer f f f1+shaman f2+warrior"});
    const auto isReady = [&](int32_t x) { return UnitDataExtensions::CanPerformAnyAction(*match.Tile(x, 0).unit, match); };
    EXPECT_TRUE(isReady(0));
    for (int32_t x : {0, 1, 4}) match.Tile(x, 0).unit->moved = true;
    EXPECT_FALSE(isReady(0)) << "nobody to fight";
    // The shaman has an enemy right beside it, so it is the move already made that stops it.
    EXPECT_FALSE(isReady(4)) << "no Dash";
    match.AddUnit(2, UnitData::Type::Rider, 3, 0);
    // The rider stands two tiles away, within the archer's range, so having moved doesn't end its
    // turn.
    EXPECT_TRUE(isReady(1));
    match.Tile(1, 0).unit->attacked = true;
    EXPECT_FALSE(isReady(1));
    // Being ready for promotion counts as something left to do, even after moving and attacking.
    match.Tile(1, 0).unit->xp = 3;
    EXPECT_TRUE(isReady(1));
}

TEST(Units, LookWhereTheyTurn)
{
    UnitState unit;
    unit.direction = GridDirection::E;
    // Turning towards the own tile gives no direction, so the old one stays.
    UnitDataExtensions::SetUnitDirection(unit, {2, 2}, {2, 2});
    EXPECT_EQ(unit.direction, GridDirection::E);
    UnitDataExtensions::SetUnitDirection(unit, {2, 2}, {0, 5});
    // Two to the west and three to the north are rounded to the nearest of the eight directions.
    EXPECT_EQ(unit.direction, GridDirection::NW);
    EXPECT_TRUE(unit.flipped);
}

TEST(Units, BoardAndLand)
{
    TestMatch match({"w1/port w2/port f w f1/city f+warrior1 w+transportship1 f+amphibian1"});
    const UnitState *warrior = match.Tile(5, 0).unit.TryGet(), *ship = match.Tile(6, 0).unit.TryGet(),
                    *swimmer = match.Tile(7, 0).unit.TryGet();
    using enum ActionUtils::EmbarkStatus;
    // Asks about the kind of tile alone: the warrior on tile 5 may ask about tile 0 without
    // standing next to it.
    const auto step = [&](const UnitState* unit, int32_t x) {
        return ActionUtils::WillUnitEmbark(unit, match.Tile(x, 0), match);
    };
    EXPECT_EQ(step(warrior, 0), None) << "without a port's technology";
    match.Player(1).availableTech.push_back(TechData::Type::Fishing);
    EXPECT_EQ(step(warrior, 0), Embark);
    EXPECT_EQ(step(warrior, 1), None);
    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    // Peace on player 1's side is enough to use the other's port.
    EXPECT_EQ(step(warrior, 1), Embark);
    EXPECT_EQ(step(warrior, 2), None);
    EXPECT_EQ(step(ship, 0), None);
    EXPECT_EQ(step(ship, 2), Disembark);
    EXPECT_EQ(step(ship, 4), Disembark);
    match.Tile(2, 0).AddEffect(TileData::EffectType::Flooded);
    // Flooded land counts as water, so the ship stays a ship.
    EXPECT_EQ(step(ship, 2), None);
    EXPECT_EQ(step(swimmer, 0), None);
    EXPECT_EQ(step(nullptr, 0), None);
}

} // namespace units_test
