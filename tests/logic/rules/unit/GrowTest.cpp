/*
 * Checks how units are trained, upgraded, promoted, disbanded, healed, boosted and lengthened,
 * along with the currency and score that go with it. The tests draw small matches, perform an
 * action through Do or DoAll, and read the tiles, the player or the actions still waiting. Do
 * leaves follow-ups on the stack, of which the last one runs first, while DoAll works them off.
 * Several tables put neighboring game versions side by side, so that a differing expectation marks
 * where a rule changed.
 */
#include "logic/rules/unit/BoostOthersAction.h"
#include "logic/rules/unit/DisbandUnitAction.h"
#include "logic/rules/unit/EatAction.h"
#include "logic/rules/unit/HealAction.h"
#include "logic/rules/unit/HealOthersAction.h"
#include "logic/rules/unit/PromoteAction.h"
#include "logic/rules/unit/RecoverAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/rules/unit/UpgradeAction.h"
#include "tests/logic/rules/unit/Rules.h"

// Units come, get better, and go.

namespace grow_test {

constexpr WorldCoordinates HERE{0, 0}, THERE{1, 0};

TEST(Train, PutsAUnitOnTheTile)
{
    TestMatch match({"f1/city f"});
    match.Player(1).currency = 10;
    // The price of 5 comes with the action and leaves 5 of 10, while the archer brings 25 points.
    // The last argument, (1,0), makes the unit face east.
    DoAll<TrainAction>(match, 1, UnitData::Type::Archer, HERE, 5, THERE);
    const UnitState& unit = *match.Tile(0, 0).unit;
    EXPECT_EQ(unit.owner, 1);
    EXPECT_EQ(unit.direction, GridDirection::E);
    EXPECT_TRUE(unit.moved && unit.attacked);
    EXPECT_EQ(match.Player(1).currency, 5);
    EXPECT_EQ(match.Player(1).score, 25u);
}

TEST(Train, MakesRoom)
{
    struct Case {
        int32_t version;
        const char* map;
        const char* waiting;
        // In version 106 this tells that the first run gave up to make room. Version 105 queues a
        // second Train as well, but leaves the flag false.
        bool isAborted;
        std::string_view there;
    };
    // A unit in the way is pushed aside, or killed if only water lies beside it, and then Train
    // runs again. "Train1 Move2" thus means that player 2's rider leaves before player 1 trains.
    // Version 105 makes no room for a foreign unit: it just disappears and the score is raised at
    // once.
    for (const Case& c : {Case{105, "f1/city+rider2 f", "IncreaseScore1", false, ""},
                          Case{106, "f1/city+rider2 f", "Train1 Move2", true, "rider"},
                          Case{105, "f1/city+rider f", "Train1 Move1", false, "rider"},
                          Case{106, "f1/city+rider w", "Train1 KillUnit1", true, ""}}) {
        TestMatch match({c.map}, c.version);
        match.Player(1).currency = 5;
        const auto action = Do<TrainAction>(match, 1, UnitData::Type::Warrior, HERE, 2);
        EXPECT_EQ(ActionNames(match), c.waiting) << c.version << " " << c.map;
        EXPECT_EQ(action.trainActionAborted, c.isAborted);
        ActionManagerUtils::PerformAllQueuedActions(match);
        EXPECT_EQ(match.Tile(0, 0).unit->type, UnitData::Type::Warrior);
        EXPECT_EQ(match.Tile(1, 0).unit ? EnumExtensions::GetName(match.Tile(1, 0).unit->type) : "", c.there);
        // 5 minus the price of 2. The run that only makes room must not charge as well, or 1 would
        // be left.
        EXPECT_EQ(match.Player(1).currency, 3) << "paid for once";
    }
}

TEST(Train, GoesToSea)
{
    // A land unit trained in a port stays as it is in version 59, but comes as a boat in 60 and as
    // a transport ship in 111. The score is the warrior's 10 each time.
    for (const auto& [version, type] : {std::pair{59, UnitData::Type::Warrior}, std::pair{60, UnitData::Type::Boat},
                                        std::pair{111, UnitData::Type::Transportship}}) {
        TestMatch match({"w1/port w"}, version);
        DoAll<TrainAction>(match, 1, UnitData::Type::Warrior, HERE, 0);
        EXPECT_EQ(match.Tile(0, 0).unit->type, type) << version;
        EXPECT_EQ(match.Player(1).score, 10u);
    }
    for (const int32_t version : {105, 106}) {
        TestMatch match({"w1/port+transportship w"}, version);
        match.Player(1).availableTech.push_back(TechData::Type::Fishing);
        // The old and the new ship have the same type, so only the id tells which one was moved.
        const uint32_t ship = match.Tile(0, 0).unit->id;
        DoAll<TrainAction>(match, 1, UnitData::Type::Warrior, HERE, 0);
        EXPECT_EQ(match.Tile(1, 0).unit->id, ship) << "it was pushed aside";
        EXPECT_EQ(match.Tile(0, 0).unit->type, UnitData::Type::Transportship);
        EXPECT_EQ(match.Tile(0, 0).unit->passengerUnit->type, UnitData::Type::Warrior);
    }
}

TEST(Train, PushesALongUnitPartByPart)
{
    TestMatch match({"f f f", "f1+segment f1/city+centipede f"});
    UnitState &tail = *match.Tile(0, 0).unit, &head = *match.Tile(1, 0).unit;
    head.follower = tail.id, tail.leader = head.id;
    // The ids find both parts again wherever the push has put them.
    const uint32_t headId = head.id, tailId = tail.id;
    DoAll<TrainAction>(match, 1, UnitData::Type::Warrior, THERE, 0);
    EXPECT_EQ(match.Tile(1, 0).unit->type, UnitData::Type::Warrior);
    // The test must end here if a part was lost, as the lines below dereference both.
    ASSERT_TRUE(match.TryGetUnit(headId) && match.TryGetUnit(tailId));
    EXPECT_NE(match.TryGetUnit(headId)->coordinates, THERE);
    EXPECT_EQ(match.TryGetUnit(headId)->follower, tailId);
    // Head and tail may end on other tiles, but the chain between them must not tear.
    EXPECT_TRUE(WorldCoordinates::IsAdjacent(match.TryGetUnit(headId)->coordinates, match.TryGetUnit(tailId)->coordinates));
}

TEST(Upgrade, KeepsWhoItIs)
{
    for (const int32_t version : {108, 109}) {
        TestMatch match({"f1/city+warrior"}, version);
        match.Player(1).currency = 5;
        UnitState& old = *match.Tile(0, 0).unit;
        // These values differ from those of a fresh unit and so show what is carried over.
        // Follower, used move and direction stay, as does the effect added below, while the health
        // of 30 gives way to the giant's 300. Id 7 belongs to no unit here; it is only a mark to
        // recognize.
        old.follower = 7, old.moved = true, old.health = 30, old.direction = GridDirection::W;
        old.AddEffect(UnitEffect::Boosted);
        DoAll<UpgradeAction>(match, 1, UnitData::Type::Giant, HERE, 3);
        const UnitState& unit = *match.Tile(0, 0).unit;
        EXPECT_EQ(unit.type, UnitData::Type::Giant);
        EXPECT_EQ(unit.id, 1u);
        EXPECT_EQ(unit.follower, 7u);
        EXPECT_EQ(unit.home, HERE);
        EXPECT_EQ(unit.direction, GridDirection::W);
        EXPECT_EQ(unit.health, 300);
        EXPECT_TRUE(unit.moved && !unit.attacked && unit.HasEffect(UnitEffect::Boosted));
        EXPECT_EQ(match.Player(1).currency, 2);
        // Upgrading brings points only from version 109 on.
        EXPECT_EQ(match.Player(1).score, version < 109 ? 0u : 50u);
    }
}

TEST(Upgrade, RepairsOnlyHullsThatProtect)
{
    struct Case {
        int32_t version;
        int32_t veterans, health;
        UnitData::Type type;
        int32_t newHealth;
    };
    // From version 99 on a rammership adds 100 to the 40 health left, which makes 140, while a
    // battleship adds nothing. With a passenger promoted five times, the upgrade to a rammership
    // takes the health from 40 down to 10.
    for (const Case& c : {Case{98, 0, 40, UnitData::Type::Rammership, 40}, Case{99, 0, 40, UnitData::Type::Rammership, 140},
                          Case{111, 0, 40, UnitData::Type::Battleship, 40}, Case{111, 5, 40, UnitData::Type::Rammership, 10}}) {
        TestMatch match({"w1+transportship"}, c.version);
        UnitState& ship = *match.Tile(0, 0).unit;
        ship.passengerUnit =
            UnitState::Create(match, 1, 0, match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior), {}, {});
        ship.passengerUnit->promotionLevel = static_cast<uint16_t>(c.veterans);
        ship.health = static_cast<uint16_t>(c.health);
        // Kept as an address, so that the comparison below proves the very same passenger to be
        // aboard and not a copy.
        const UnitState* passenger = ship.passengerUnit.TryGet();
        Do<UpgradeAction>(match, 1, c.type, HERE, 0);
        EXPECT_EQ(match.Tile(0, 0).unit->health, c.newHealth) << c.version << " " << EnumExtensions::GetName(c.type);
        EXPECT_TRUE(match.Tile(0, 0).unit->passengerUnit == passenger);
    }
}

TEST(Promote, MakesThePassengerStronger)
{
    TestMatch match({"f1+warrior w1+transportship"});
    // The tile and the ship now share one warrior. Promoting on (0,0) and then on (1,0) therefore
    // raises it twice, to level 2, while the ship itself stays at level 0.
    match.Tile(1, 0).unit->passengerUnit = match.Tile(0, 0).unit;
    for (const WorldCoordinates place : {HERE, THERE}) Do<PromoteAction>(match, 1, place);
    EXPECT_EQ(match.Tile(0, 0).unit->promotionLevel, 2);
    EXPECT_EQ(match.Tile(0, 0).unit->health, 150);
    EXPECT_EQ(match.Tile(1, 0).unit->health, 200);
    EXPECT_EQ(match.Tile(1, 0).unit->promotionLevel, 0);
}

TEST(Disband, PaysHalf)
{
    struct Case {
        int32_t version;
        const char* tile;
        // Decides from version 106 on: the battleship then brings 0 without it and 7 with it. The
        // earlier cases pay for player 1's own units although it is false.
        bool isPaid;
        // Half the price, rounded down, so 2 for an archer. A battleship with an archer aboard
        // brings only the archer's 2 in version 59, but 7 in version 60.
        int32_t currency;
        // What is left of 100 points. The loaded battleship costs 25 for the archer alone in
        // version 59, 50 for the ship alone in version 60, and 75 for both in version 101.
        // Disbanding a foreign unit leaves player 1's score as it is.
        uint32_t score;
    };
    // Archers cost 5, battleships 10.
    for (const Case& c :
         {Case{59, "f1+archer", false, 2, 75}, Case{59, "w1+battleship", false, 2, 75}, Case{60, "w1+battleship", false, 7, 50},
          Case{101, "w1+battleship", false, 7, 25}, Case{105, "w1+battleship", false, 7, 25},
          Case{106, "w1+battleship", false, 0, 25}, Case{106, "w1+battleship", true, 7, 25}, Case{59, "f2+archer", false, 0, 100},
          Case{111, "f2+archer", true, 2, 100}}) {
        TestMatch match({c.tile, "f1+archer"}, c.version);
        UnitState& unit = *match.Tile(0, 1).unit;
        // The battleship on (0,1) takes the archer from (0,0) aboard, so that the ship and its
        // passenger can be told apart in the sums.
        if (unit.type == UnitData::Type::Battleship) unit.passengerUnit = match.Tile(0, 0).unit;
        match.Player(1).score = 100;
        DoAll<DisbandUnitAction>(match, 1, WorldCoordinates(0, 1), c.isPaid);
        EXPECT_FALSE(match.Tile(0, 1).unit);
        EXPECT_EQ(match.Player(1).currency, c.currency) << c.version << " " << c.tile;
        EXPECT_EQ(match.Player(1).score, c.score) << c.version << " " << c.tile;
    }
}

TEST(Disband, TakesTheRestOfALongUnit)
{
    TestMatch match({"f1+centipede f1+segment f1+segment"});
    for (const int32_t x : {0, 1}) {
        UnitState &front = *match.Tile(x, 0).unit, &back = *match.Tile(x + 1, 0).unit;
        // Links (0,0) with (1,0) and then (1,0) with (2,0), which makes one unit of three parts.
        front.follower = back.id, back.leader = front.id;
    }
    // Disbanding the middle part takes the one behind it along. The head stays and must forget its
    // follower, or it would point to a unit that is gone.
    DoAll<DisbandUnitAction>(match, 1, THERE, false);
    EXPECT_FALSE(match.Tile(1, 0).unit);
    EXPECT_FALSE(match.Tile(2, 0).unit);
    EXPECT_FALSE(match.Tile(0, 0).unit->HasFollower());
}

TEST(Heal, CuresOrStrengthens)
{
    struct Case {
        int32_t version;
        int32_t health;
        uint16_t amount;
        int32_t newHealth;
    };
    // 40 on top of 80 makes 120 in version 81, but from 82 on it ends at the warrior's 100. An
    // amount of 0 still heals 40, from 30 to 70.
    for (const Case& c : {Case{81, 80, 40, 120}, Case{82, 80, 40, 100}, Case{111, 80, 40, 100}, Case{111, 30, 0, 70}}) {
        TestMatch match({"f1+warrior"}, c.version);
        match.Tile(0, 0).unit->health = static_cast<uint16_t>(c.health);
        // The action reports what was really gained: 20 for the step from 80 to 100, although 40
        // were asked for.
        EXPECT_EQ(Do<HealAction>(match, 1, HERE, c.amount).HealAmount, c.newHealth - c.health);
        EXPECT_EQ(match.Tile(0, 0).unit->health, c.newHealth) << c.version;
    }
    for (const int32_t version : {102, 103}) {
        TestMatch match({"w1+transportship"}, version);
        UnitState& ship = *match.Tile(0, 0).unit;
        ship.passengerUnit.emplace().AddEffect(UnitEffect::Poisoned);
        ship.AddEffect(UnitEffect::Poisoned);
        ship.health = 50;
        // Poison uses up the whole heal: the effect goes, the health stays at 50 and the reported
        // amount is 0. The passenger is cured along with the ship only from version 103 on.
        EXPECT_EQ(Do<HealAction>(match, 1, HERE, 40).HealAmount, 0);
        EXPECT_EQ(ship.health, 50);
        EXPECT_FALSE(ship.HasEffect(UnitEffect::Poisoned));
        EXPECT_EQ(ship.passengerUnit->HasEffect(UnitEffect::Poisoned), version < 103);
    }
}

TEST(Care, GoesToOnesOwnNeighbors)
{
    TestMatch match({"f1+warrior f1+mindbender f2+warrior f1+warrior", "f1+warrior f1+warrior f f1+warrior"});
    // The warrior on (0,0) stays unhurt, and so no heal is queued for it below although it stands
    // diagonally beside the healer.
    for (TileData& tile : match.Map.tiles)
        if (tile.unit && tile.coordinates != HERE) tile.unit->health = 50;
    const WorldCoordinates healer{1, 1};
    Do<HealOthersAction>(match, 1, healer);
    EXPECT_EQ(ActionTexts(match), (std::vector<std::string>{"HealAction (PlayerId: 1, Target: (0,1), MinHealAmount 40)",
                                                            "HealAction (PlayerId: 1, Target: (1,0), MinHealAmount 40)"}));
    // Drops the waiting heals, so that DoAll works off the boosts alone.
    match.ActionStack.clear();
    DoAll<BoostOthersAction>(match, 1, healer);
    for (const TileData& tile : match.Map.tiles) {
        // Boosts reach the unhurt warrior on (0,0) too, but neither the healer itself, nor the
        // foreign neighbor on (2,1), nor the units in the last column.
        const bool isNear = tile.coordinates != healer && WorldCoordinates::IsAdjacent(tile.coordinates, healer);
        if (tile.unit)
            EXPECT_EQ(tile.unit->HasEffect(UnitEffect::Boosted), isNear && tile.unit->owner == 1) << tile.coordinates.ToString();
    }
    Do<RecoverAction>(match, 1, healer);
    EXPECT_TRUE(match.Tile(1, 1).unit->moved && match.Tile(1, 1).unit->attacked);
}

TEST(Eat, GrowsBehind)
{
    TestMatch match({"f f f", "f1/city f1+centipede f", "f f f"});
    UnitState& head = *match.Tile(1, 1).unit;
    // Facing east, the head has its back to (0,1), and that is where the new segment must appear.
    head.direction = GridDirection::E;
    const auto action = Do<EatAction>(match, 1, head.id);
    EXPECT_EQ(action.Coordinates, WorldCoordinates(0, 1));
    const UnitState& segment = *match.Tile(0, 1).unit;
    EXPECT_EQ(segment.type, UnitData::Type::Segment);
    EXPECT_EQ(segment.leader, head.id);
    EXPECT_EQ(head.follower, segment.id);
    EXPECT_EQ(ActionNames(match), "IncreaseScore1");
    // The first segment occupies (0,1) by now, so the next one goes to (0,0).
    EXPECT_EQ(Do<EatAction>(match, 1, head.id).Coordinates, WorldCoordinates(0, 0)) << "one step clockwise before the others";

    for (const char* row : {"w1+centipede w", "f1+centipede w1/port"}) {
        TestMatch narrow({row});
        // With Fishing known, it is not a missing skill that keeps the segment off the water or
        // the port.
        narrow.Player(1).availableTech.push_back(TechData::Type::Fishing);
        Do<EatAction>(narrow, 1, 1u);
        EXPECT_EQ(ActionNames(narrow), "") << "there is no ground to grow on: " << row;
    }
}

} // namespace grow_test
