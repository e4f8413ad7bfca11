/*
 * Draws tiny matches from text maps and checks what attacking, exploding, converting, poisoning
 * and freezing do to units, scores and diplomacy. Do performs one action and returns it, leaving
 * its follow-ups on the match's ActionStack, where a test can compare them; DoAll performs those
 * too. The rows of a map run from the highest y down, so the last row is y 0. Where a rule depends
 * on the game version, the test runs versions on both sides of the change.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/ConvertAction.h"
#include "logic/rules/unit/ExplodeUnitAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"
#include "logic/rules/unit/KillUnitAction.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "tests/logic/rules/unit/Rules.h"

// What units do to each other.

namespace fight_test {

constexpr WorldCoordinates HERE{0, 0}, THERE{1, 0};

TEST(Fight, KillsWhoHasNoHealthLeft)
{
    TestMatch match({"f1+warrior f2+warrior f"});
    const auto hit = [&](int32_t damage) {
        DoAll<AttackAction>(match, 1, HERE, THERE, damage, false, AttackAction::AnimationType::Normal, 0);
    };
    // A warrior starts with 100 health, so the first hit of 60 leaves 40 and the second one kills.
    hit(60);
    EXPECT_EQ(match.Tile(1, 0).unit->health, 40);
    hit(60);
    EXPECT_FALSE(match.Tile(1, 0).unit);
    EXPECT_EQ(match.Player(1).kills, 1u);
    const uint64_t digest = StateDigest(match);
    // The tile is empty by now. An equal digest shows that killing there leaves the match as it
    // was.
    Do<KillUnitAction>(match, 1, THERE);
    EXPECT_EQ(StateDigest(match), digest) << "nobody dies twice";
}

TEST(Explode, HurtsAllAround)
{
    struct Case {
        int32_t version;
        int32_t damage;
        const char* waiting;
    };
    // The last one runs first.
    const char* const SPORES_FIRST = "PoisonUnit1 Attack1 DestroyEmbassy1 DestroyEmbassy2 DecreaseScore1 CreateResource1";
    // From version 95 on CreateResource lies at the bottom of the stack, so it runs after the
    // poison and the damage instead of before them.
    const char* const SPORES_LAST = "CreateResource1 PoisonUnit1 Attack1 DestroyEmbassy1 DestroyEmbassy2 DecreaseScore1";
    for (const Case& c : {Case{82, 50, SPORES_FIRST}, Case{83, 25, SPORES_FIRST}, Case{94, 25, SPORES_FIRST},
                          Case{95, 25, SPORES_LAST}, Case{111, 25, SPORES_LAST}}) {
        TestMatch match({"f1+warrior f3+warrior f", "f1/city f1+segment f2+warrior"}, c.version);
        // Peace must hold in both directions: 4 - id turns 1 into 3 and 3 into 1. Player 3's
        // warrior is spared for it and player 1's own warrior as well, so only player 2's gets a
        // PoisonUnit and an Attack.
        for (const uint8_t id : {1, 3}) match.Player(id).relations[uint8_t(4 - id)].State = DiplomacyRelationState::Peace;
        const auto action = Do<ExplodeUnitAction>(match, 1, THERE);
        EXPECT_EQ(action.HomeCoordinates, HERE);
        EXPECT_FALSE(match.Tile(1, 0).unit);
        EXPECT_EQ(ActionNames(match), c.waiting) << c.version;
        for (const auto& waiting : match.ActionStack)
            if (const auto* hit = dynamic_cast<const AttackAction*>(waiting.get())) EXPECT_EQ(hit->Damage, c.damage) << c.version;
    }
}

TEST(Explode, TakesAllPartsAndTheShip)
{
    TestMatch match({"w1/port+transportship", "f1+segment"});
    match.Tile(0, 1).unit->passengerUnit = match.Tile(0, 0).unit;
    // The segment is aboard the ship now. Clearing its tile makes room for a second segment, which
    // becomes the follower of the one aboard.
    match.Tile(0, 0).unit = nullptr;
    UnitState& follower = match.AddUnit(1, UnitData::Type::Segment, 0, 0);
    match.Tile(0, 1).unit->passengerUnit->follower = follower.id;
    Do<ExplodeUnitAction>(match, 1, WorldCoordinates(0, 1));
    EXPECT_FALSE(match.Tile(0, 1).unit);
    // The ship is gone at once, while the follower's own explosion still waits. The loss of 10
    // points lies on top of the stack and runs before it.
    EXPECT_EQ(ActionTexts(match),
              (std::vector<std::string>{"ExplodeUnitAction (PlayerId: 1)", "DecreaseScoreAction (PlayerId: 1, Amount: 10)"}));
}

TEST(Convert, ChangesSidesAndScores)
{
    for (const int32_t version : {108, 109}) {
        TestMatch match({"f1/city+mindbender f2+archer f2/city"}, version);
        match.Player(1).score = match.Player(2).score = 100;
        const auto action = Do<ConvertAction>(match, 1, HERE, THERE);
        ActionManagerUtils::PerformAllQueuedActions(match);
        const UnitState &converter = *match.Tile(0, 0).unit, &convert = *match.Tile(1, 0).unit;
        EXPECT_TRUE(converter.moved && converter.attacked && convert.moved && convert.attacked);
        EXPECT_EQ(convert.owner, 1);
        EXPECT_EQ(convert.home, HERE);
        EXPECT_EQ(action.PreviousHomeTown, WorldCoordinates(2, 0));
        EXPECT_EQ(action.NewHomeTown, HERE);
        // The archer is worth 25 points, which pass from the old owner to the new one only from
        // version 109 on.
        EXPECT_EQ(match.Player(1).score, version < 109 ? 100u : 125u);
        EXPECT_EQ(match.Player(2).score, version < 109 ? 100u : 75u);
    }
}

TEST(Convert, TakesEveryPartAndEveryPassenger)
{
    TestMatch match({"f1+mindbender f2+centipede f2+segment f2+segment f2/city", "f1/city f f f w2+transportship"});
    std::vector<UnitState*> parts;
    for (const int32_t x : {1, 2, 3}) parts.push_back(match.Tile(x, 1).unit.TryGet());
    // Links go both ways, so the head and the last part can both be reached from the middle one.
    for (const int32_t i : {0, 1}) parts[i]->follower = parts[i + 1]->id, parts[i + 1]->leader = parts[i]->id;
    DoAll<ConvertAction>(match, 1, WorldCoordinates(0, 1), WorldCoordinates(2, 1)); // in the middle
    for (const UnitState* part : parts) EXPECT_EQ(part->owner, 1);
    EXPECT_EQ(parts[0]->home, HERE);
    // The head gets player 1's city as its home, but the middle part keeps player 2's city
    // although its owner has changed.
    EXPECT_EQ(parts[1]->home, WorldCoordinates(4, 1)) << "it is independent";

    UnitState& ship = *match.Tile(4, 0).unit;
    ship.passengerUnit = UnitState::Create(match, 2, 0, match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior), {}, {});
    DoAll<ConvertAction>(match, 1, WorldCoordinates(0, 1), ship.coordinates);
    EXPECT_EQ(ship.passengerUnit->owner, 1);
    EXPECT_EQ(ship.passengerUnit->home, HERE);

    const uint64_t digest = StateDigest(match);
    // The ship already belongs to player 1, and the tile (1,0) of the next line holds no unit, so
    // neither action may change the digest.
    Do<ConvertAction>(match, 1, WorldCoordinates(0, 1), ship.coordinates);
    Do<ConvertAction>(match, 2, WorldCoordinates(0, 1), WorldCoordinates(1, 0));
    EXPECT_EQ(StateDigest(match), digest) << "one's own and nobody can't be converted";
}

TEST(Poison, SeepsIntoShips)
{
    for (const int32_t version : {101, 102}) {
        TestMatch match({"w1+transportship"}, version);
        UnitState& ship = *match.Tile(0, 0).unit;
        ship.passengerUnit.emplace();
        Do<PoisonUnitAction>(match, 2, HERE, HERE);
        EXPECT_TRUE(ship.HasEffect(UnitEffect::Poisoned));
        // Before version 102 the poison stops at the ship and its passenger stays healthy.
        EXPECT_EQ(ship.passengerUnit->HasEffect(UnitEffect::Poisoned), version >= 102);
    }
}

TEST(Freeze, IsAnAttack)
{
    for (const int32_t version : {81, 82}) {
        TestMatch match({"f1+icearcher f2+warrior"}, version);
        match.CurrentTurn = 7;
        match.Player(1).tasks.push_back(std::make_unique<PacifistTask>(3));
        // Without an origin the 30 damage is left out, yet the unit freezes and turn 7 is noted as
        // player 1's last attack on player 2.
        Do<FreezeUnitAction>(match, 1, WorldCoordinates::NULL_COORDINATES, THERE, 30);
        const UnitState& unit = *match.Tile(1, 0).unit;
        EXPECT_TRUE(unit.moved && unit.attacked && unit.HasEffect(UnitEffect::Frozen));
        EXPECT_EQ(unit.health, 100) << "a frost that comes from nobody does not hurt";
        EXPECT_EQ(PlayerDiplomacyExtensions::GetLastAttack(match.Player(1), 2), 7);
        // From version 82 on a freeze also breaks the peace that the task counts, so its 3 turns
        // fall back to 0.
        EXPECT_EQ(static_cast<PacifistTask&>(*match.Player(1).tasks[0]).Turns, version < 82 ? 3 : 0);
        // The same freeze with a real origin does hurt: 100 - 30 = 70.
        Do<FreezeUnitAction>(match, 1, HERE, THERE, 30);
        EXPECT_EQ(unit.health, 70);
    }
}

TEST(Freeze, LoosensTentacles)
{
    TestMatch match({"f1+warrior f f2+siren"});
    // This lays the siren's tentacle on the tile beside it. Freezing the siren must take it away
    // again without another call from here.
    ActionUtils::UpdateTentacles(match);
    EXPECT_TRUE(match.Tile(1, 0).HasEffect(TileData::EffectType::Tentacle));
    Do<FreezeUnitAction>(match, 1, WorldCoordinates::NULL_COORDINATES, WorldCoordinates(2, 0), 0);
    EXPECT_FALSE(match.Tile(1, 0).HasEffect(TileData::EffectType::Tentacle));
}

} // namespace fight_test
