/*
 * Checks what a move does to the unit itself, which actions it sets off, and how units of several
 * parts follow their head. The local Move helper takes one step from (0,0) to (1,0) and leaves the
 * follow-ups waiting, so tests can compare them by name or by text. Tests that need the final
 * positions use DoAll instead. Waiting actions are listed from the bottom of the stack, so the
 * last one listed runs first.
 */
#include "logic/rules/unit/MoveAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "tests/logic/rules/unit/Rules.h"

namespace move_test {

using Reason = MoveAction::MoveReason;
using enum MoveAction::MoveReason;

constexpr WorldCoordinates HERE{0, 0}, THERE{1, 0};

/// The unit on (0,0) walks to (1,0).
void Move(TestMatch& match, Reason reason = Command)
{
    const UnitState& unit = *match.Tile(0, 0).unit;
    // A path runs backward: the destination comes first and the tile the unit stands on last.
    Do<MoveAction>(match, unit.owner, unit.id, std::vector{THERE, HERE}, reason);
}

TEST(Move, TiresTheUnit)
{
    struct Case {
        int32_t version;
        const char* map;
        Reason reason;
        // The first flag is set before the move, the other two are expected after it.
        bool hasMoved, moved, attacked;
    };
    // In version 111 a command uses up the move, and so does an attack, unless the unit can escape
    // like the rider; a push leaves the flags alone. In version 98 a command also costs the
    // mindbender its attack. A battle sled loses its attack when it leaves the ice, and in version
    // 101 even when it is pushed off.
    for (const Case& c :
         {Case{111, "f1+warrior f", Command, false, true, false}, Case{111, "f1+warrior f", Attack, false, true, false},
          Case{111, "f1+rider f", Attack, false, false, false}, // escapes
          Case{111, "f1+rider f", Attack, true, true, false}, Case{111, "f1+warrior f", Push, false, false, false},
          Case{98, "f1+mindbender f", Command, true, true, true}, // an order has set it already
          Case{98, "f1+warrior f", Command, true, true, false}, Case{99, "f1+mindbender f", Command, true, true, false},
          Case{111, "i1+battlesled i", Command, false, true, false}, Case{111, "i1+battlesled f", Command, false, true, true},
          Case{101, "i1+battlesled f", Push, false, true, true}, Case{102, "i1+battlesled f", Push, false, false, false}}) {
        TestMatch match({c.map}, c.version);
        match.Tile(0, 0).unit->moved = c.hasMoved;
        Move(match, c.reason);
        const UnitState& unit = *match.Tile(1, 0).unit;
        EXPECT_EQ(unit.moved, c.moved) << c.version << " " << c.map << " " << EnumText(c.reason);
        EXPECT_EQ(unit.attacked, c.attacked) << c.version << " " << c.map << " " << EnumText(c.reason);
        EXPECT_EQ(unit.coordinates, THERE);
        EXPECT_EQ(unit.direction, GridDirection::E);
        EXPECT_FALSE(match.Tile(0, 0).unit);
    }
}

TEST(Move, BoardsAndLands)
{
    struct Case {
        int32_t version;
        const char* map;
        const char* waiting;
        bool isFlooded = false;
    };
    // Land units board in their own port, but not in a foreign one, and amphibians and fire
    // dragons do not board at all. A ship that already stands on land unloads on the next land
    // tile only from version 60 on. Flooded land no longer unloads a ship from version 102 on,
    // unless there is a city on it.
    for (const Case& c :
         {Case{59, "f1+warrior w1/port", "Embark1"}, Case{98, "f1+warrior w1/port", "Embark1"},
          Case{101, "f1+warrior w1/port", "Embark1"}, Case{111, "f1+warrior w1/port", "Embark1"},
          Case{111, "f1+warrior w2/port", ""}, Case{111, "f1+amphibian w1/port", ""}, Case{111, "f1+firedragon w1/port", ""},
          Case{59, "f1+transportship f1", ""}, Case{60, "f1+transportship f1", "Disembark1"},
          Case{59, "w1+transportship f1", "Disembark1"}, Case{111, "w1+transportship w1", ""},
          Case{101, "w1+transportship f1", "Disembark1", true}, Case{102, "w1+transportship f1", "", true},
          Case{102, "w1+transportship f1/city", "Disembark1", true}}) {
        TestMatch match({c.map}, c.version);
        // Ports can be boarded only with Fishing, as the match without it below shows.
        match.Player(1).availableTech.push_back(TechData::Type::Fishing);
        if (c.isFlooded) match.Tile(1, 0).AddEffect(TileData::EffectType::Flooded);
        Move(match);
        EXPECT_EQ(ActionNames(match), c.waiting) << c.version << " " << c.map;
    }
    TestMatch untaught({"f1+warrior w1/port"});
    Move(untaught);
    EXPECT_EQ(ActionNames(untaught), "") << "who knows no port boards no ship";
}

TEST(Move, LetsUnitsDoWhatTheyDoByThemselves)
{
    struct Case {
        int32_t version;
        const char* map;
        const char* waiting;
        Reason reason = Command;
    };
    // The digit is the player the action belongs to, so in version 98 the bunny destroys player
    // 2's temple in that player's name; from 99 on it tramples only its own side's. The crab
    // strikes from version 99 and the siren from 102, once the step has brought them beside the
    // warrior on (2,0). A push sets off none of this.
    for (const Case& c :
         {Case{51, "f1+icefortress f", "FreezeArea1"}, Case{111, "f1+icefortress f", "FreezeArea1"},
          Case{111, "f1+icefortress f", "", Push}, Case{101, "f1+aquapult f", ""},
          Case{102, "f1+aquapult f", "HealOthers1 FloodTile1"}, Case{98, "f1+bunny f2/temple", "DestroyImprovement2"},
          Case{99, "f1+bunny f2/temple", ""}, Case{99, "f1+bunny f1/temple", "DestroyImprovement1"},
          Case{98, "f1+bunny f2/ruin", ""}, Case{98, "f1+bunny w2/bridge", ""}, Case{98, "f1+crab f f2+warrior", ""},
          Case{99, "f1+crab f f2+warrior", "Attack1"}, Case{99, "f1+crab f f2+warrior", "", Push},
          Case{101, "f1+siren f f2+warrior", ""}, Case{102, "f1+siren f f2+warrior", "Attack1"}}) {
        TestMatch match({c.map}, c.version);
        Move(match, c.reason);
        EXPECT_EQ(ActionNames(match), c.waiting) << c.version << " " << c.map;
    }
}

TEST(Move, IsDangerousNearTentacles)
{
    for (const int32_t version : {101, 102}) {
        TestMatch match({"f1+warrior f f2+siren"}, version);
        // Set by hand, as the move only looks at the tile's effect. The siren on (2,0) is the one
        // that strikes.
        match.Tile(1, 0).AddEffect(TileData::EffectType::Tentacle);
        // Even a unit that is pushed onto the tile gets struck, from version 102 on.
        Move(match, Push);
        const std::vector<std::string> strike{"AttackAction (PlayerId: 2, Origin: (2,0), Target: (1,0), Damage: 50, Delay 100)"};
        EXPECT_EQ(ActionTexts(match), version < 102 ? std::vector<std::string>() : strike);
    }
}

TEST(Move, TakesItsBubbleAlongOnlyThroughWater)
{
    TestMatch match({"f1+mermaidwarrior f f"});
    match.Player(1).availableTech.push_back(TechData::Type::Waterways);
    // Only the middle tile is under water, so the first step enters it and the second one leaves
    // it for dry land.
    match.Tile(1, 0).AddEffect(TileData::EffectType::Flooded);
    UnitState& unit = *match.Tile(0, 0).unit;
    DoAll<MoveAction>(match, 1, unit.id, std::vector{THERE, HERE}, Command);
    EXPECT_TRUE(unit.HasEffect(UnitEffect::Bubble));
    DoAll<MoveAction>(match, 1, unit.id, std::vector{WorldCoordinates(2, 0), THERE}, Command);
    EXPECT_FALSE(unit.HasEffect(UnitEffect::Bubble));
}

TEST(Move, IntoAForeignCityIsAnAttack)
{
    // In version 59 the last attack stays at -100, while version 60 notes the current turn, 7.
    for (const auto& [version, lastAttack] : {std::pair{59, -100}, std::pair{60, 7}}) {
        TestMatch match({"f1+warrior f2/city"}, version);
        match.CurrentTurn = 7;
        Move(match);
        EXPECT_EQ(PlayerDiplomacyExtensions::GetLastAttack(match.Player(1), 2), lastAttack);
    }
}

/// A unit of two parts, the second one behind the first.
TestMatch DrawLongUnit(std::vector<std::string> rows, WorldCoordinates head, WorldCoordinates tail)
{
    TestMatch match(rows);
    UnitState &first = *match.Tile(head.x, head.y).unit, &second = *match.Tile(tail.x, tail.y).unit;
    // The parts know each other by id and not by address, so the links still hold in the match
    // that is returned.
    first.follower = second.id, second.leader = first.id;
    return match;
}

TEST(Move, HappensInThisOrder)
{
    TestMatch match = DrawLongUnit({"f1+segment f1+centipede f2/city f"}, {1, 0}, {0, 0});
    // Without an unexplored tile in sight the move would queue no ExploreAction.
    match.Tile(3, 0).SetExplored(1, false);
    Do<MoveAction>(match, 1, match.Tile(1, 0).unit->id, std::vector<WorldCoordinates>{{2, 0}, {1, 0}}, Command);
    // Read from the end: both embassies fall first, then the segment follows onto (1,0), the tile
    // the head has left, and the exploring comes last.
    EXPECT_EQ(ActionTexts(match), (std::vector<std::string>{"ExploreAction (PlayerId: 1, Coordinates: (3,0))",
                                                            "MoveAction (PlayerId: 1, UnitId: 1, From: (0,0), To (1,0))",
                                                            "DestroyEmbassyAction (PlayerId: 1, OpponentId: 2)",
                                                            "DestroyEmbassyAction (PlayerId: 2, OpponentId: 1)"}));
}

TEST(Move, DragsTheNextPartOnlyWhenItIsLeftBehind)
{
    TestMatch match = DrawLongUnit({"f f f", "f1+segment f1+centipede f"}, {1, 0}, {0, 0});
    const uint32_t head = match.Tile(1, 0).unit->id;
    // (1,1) is diagonal to (0,0), so the segment needn't follow. It still counts as moved, or it
    // could be ordered about on its own in the same turn.
    DoAll<MoveAction>(match, 1, head, std::vector<WorldCoordinates>{{1, 1}, {1, 0}}, Command);
    EXPECT_TRUE(match.Tile(0, 0).unit) << "it is still beside the head";
    EXPECT_TRUE(match.Tile(0, 0).unit->moved);
    // From (2,1) the segment on (0,0) is two tiles away, so it is drawn to (1,1), where the head
    // stood before.
    DoAll<MoveAction>(match, 1, head, std::vector<WorldCoordinates>{{2, 1}, {1, 1}}, Command);
    EXPECT_FALSE(match.Tile(0, 0).unit);
    EXPECT_EQ(match.Tile(1, 1).unit->type, UnitData::Type::Segment);
}

TEST(Move, TramplesNobodyDown)
{
    // The last part has been pushed away from the middle one, which stays beside the head.
    TestMatch match({"f f f f f", "f1+segment f f1+segment f1+centipede f"});
    UnitState &tail = *match.Tile(0, 0).unit, &middle = *match.Tile(2, 0).unit, &head = *match.Tile(3, 0).unit;
    head.follower = middle.id, middle.leader = head.id;
    middle.follower = tail.id, tail.leader = middle.id;
    // The middle part on (2,0) still touches (3,1) and stays. The tail must not be drawn toward it
    // now, although there is a gap between them, since no tile has become free for it.
    DoAll<MoveAction>(match, 1, head.id, std::vector<WorldCoordinates>{{3, 1}, {3, 0}}, Command);
    EXPECT_TRUE(match.Tile(2, 0).unit == &middle);
    EXPECT_TRUE(match.Tile(0, 0).unit == &tail);
    // Now the middle part has to follow onto (3,1), which frees (2,0) for the tail.
    DoAll<MoveAction>(match, 1, head.id, std::vector<WorldCoordinates>{{4, 1}, {3, 1}}, Command);
    EXPECT_TRUE(match.Tile(3, 1).unit == &middle);
    EXPECT_TRUE(match.Tile(2, 0).unit == &tail) << "it catches up";
    // An order onto a tile that is taken must not replace the unit there, even if both belong to
    // the same long unit.
    Do<MoveAction>(match, 1, tail.id, std::vector<WorldCoordinates>{{3, 1}, {2, 0}}, Command);
    EXPECT_TRUE(match.Tile(3, 1).unit == &middle);
}

TEST(Move, EndsWhereUnitsFollowEachOtherInARing)
{
    TestMatch match = DrawLongUnit({"f1+segment f1+centipede f f"}, {1, 0}, {0, 0});
    const uint32_t head = match.Tile(1, 0).unit->id;
    // The tail now names the head as its follower, so going from follower to follower would never
    // reach an end. The queue must finish all the same.
    match.Tile(0, 0).unit->follower = head;
    PushAction<MoveAction>(match, 1, head, std::vector<WorldCoordinates>{{2, 0}, {1, 0}}, Command);
    EXPECT_TRUE(ActionManagerUtils::PerformAllQueuedActions(match));
}

TEST(Move, OfNobodyChangesNothing)
{
    TestMatch match({"f1+warrior f2+warrior"});
    const uint64_t digest = StateDigest(match);
    const uint32_t id = match.Tile(0, 0).unit->id;
    // An empty path has neither start nor destination, and the text shows (-1,-1) for both.
    EXPECT_EQ(Do<MoveAction>(match, 1, id, std::vector<WorldCoordinates>(), Command).ToString(),
              "MoveAction (PlayerId: 1, UnitId: 1, From: (-1,-1), To (-1,-1))");
    // No unit has the id 99. In the next line the unit exists, but it doesn't belong to player 7.
    Do<MoveAction>(match, 1, 99, std::vector{THERE, HERE}, Command);
    Do<MoveAction>(match, 7, id, std::vector{THERE, HERE}, Command);
    // The map is only two tiles wide, so (2,0) lies outside of it.
    Do<MoveAction>(match, 1, id, std::vector{WorldCoordinates(2, 0), HERE}, Command);
    Do<MoveAction>(match, 1, id, std::vector{HERE, THERE}, Command); // it has gone elsewhere in the meantime
    EXPECT_EQ(StateDigest(match), digest);
}

} // namespace move_test
