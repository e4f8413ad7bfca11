/*
 * Checks the numbers of a battle, who may strike back, and which actions an attack queues under
 * the rules of different game versions. KindWith makes variants of the warrior with chosen
 * abilities, and Fight computes a battle between the first two tiles without changing the match.
 * Tell carries out a whole AttackCommand and turns the queued actions, and what the attacker may
 * still do, into a short story. The version given to TestMatch selects the rules, so the same
 * attack can be told once for the present and once for an older version.
 */
#include "logic/commands/AttackCommand.h"
#include "logic/model/players/TaskBase.h"
#include "logic/queries/BattleHelpers.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

namespace combat_test {

/// A kind of unit like the warrior, but with these abilities.
const UnitData& KindWith(std::vector<UnitAbility::Type> abilities, int32_t range = 1)
{
    // Static, so that a kind outlives the matches whose units use it. A deque keeps references to
    // its elements valid when it grows at the end, which a vector would not.
    static std::deque<UnitData> kinds;
    // Copies the warrior's data, so that the changes below don't reach the ordinary warriors on
    // the map.
    UnitData& kind = kinds.emplace_back(SmallWorld::Install().GetUnitData(UnitData::Type::Warrior));
    kind.unitAbilities = std::move(abilities);
    kind.range = range;
    return kind;
}

// The attacker must stand on the first tile and the defender on the second.
BattleResults Fight(const TestMatch& match)
{
    return BattleHelpers::GetBattleResults(match, *match.Map.tiles[0].unit, *match.Map.tiles[1].unit, true);
}

TEST(Combat, FollowsItsFormula)
{
    struct Case {
        uint16_t attacker, defender;
        std::string_view ground; // what gives the defender its bonus
        int32_t damage, retaliation;
    };
    // Equal warriors take 50 from each other. A city lowers the damage to 40 and an outpost to 20,
    // while the blow that comes back from the outpost rises to 70. In the last case 60 damage
    // kills a defender with 60 health, so nothing comes back.
    for (const Case& c : {Case{100, 100, "f2", 50, 50}, Case{100, 100, "f2/city", 40, 50}, Case{100, 100, "f2/outpost", 20, 70},
                          Case{100, 100, "poison", 50, 40}, Case{50, 100, "f2", 30, 60}, Case{10, 100, "f2/outpost", 0, 90},
                          Case{100, 60, "f2", 60, 0}}) {
        // Poison is no kind of ground but a mark in the table. The tile becomes an ordinary field,
        // and the defender gets the effect instead.
        const bool isPoisoned = c.ground == "poison";
        TestMatch match({"f1+warrior " + (isPoisoned ? "f2" : std::string(c.ground)) + "+warrior"});
        if (isPoisoned) match.Tile(1, 0).unit->AddEffect(UnitEffect::Poisoned);
        match.Tile(0, 0).unit->health = c.attacker;
        match.Tile(1, 0).unit->health = c.defender;
        const BattleResults results = Fight(match);
        EXPECT_EQ(results.attackDamage, c.damage) << c.attacker << " against " << c.defender << " on " << c.ground;
        EXPECT_EQ(results.retaliationDamage, c.retaliation) << c.attacker << " against " << c.defender << " on " << c.ground;
        // In these cases a retaliation of 0 means that the defender has died, and only then does
        // the attacker take its tile. An attack that does no damage, like the one with 10 health,
        // leaves the attacker where it is.
        EXPECT_EQ(results.shouldMoveToDefeatedEnemyTile, c.retaliation == 0);
        // An attack without damage does not end the peaceful time.
        EXPECT_EQ(results.shouldResetPacifistTask, c.damage > 0);
    }
    // From 5 on, the last digit rounds up to the next ten: 44 gives 40, 45 gives 50. Below zero it
    // is simply dropped, so -7 becomes 0 and -14 becomes -10.
    for (const auto& [number, rounded] : {std::pair{0, 0}, {4, 0}, {5, 10}, {44, 40}, {45, 50}, {-7, 0}, {-14, -10}})
        EXPECT_EQ(BattleHelpers::Round(number), rounded) << number;
}

TEST(Combat, KnowsWhoStrikesBack)
{
    using enum UnitAbility::Type;
    TestMatch match({"f1+warrior f2+warrior f2+warrior"});
    UnitState& attacker = *match.Tile(0, 0).unit;
    UnitState& defender = *match.Tile(1, 0).unit;
    // Captures by reference, so each call judges the units as they are at that moment.
    const auto strikesBack = [&] { return BattleHelpers::CanDefenderRetaliate(match, attacker, defender); };
    EXPECT_TRUE(strikesBack());
    EXPECT_FALSE(BattleHelpers::CanDefenderRetaliate(match, attacker, *match.Tile(2, 0).unit)) << "out of its reach";
    for (const UnitAbility::Type ability : {Convert, Surprise}) {
        attacker.SetUnitData(KindWith({ability}));
        EXPECT_FALSE(strikesBack()) << EnumText(ability);
    }
    // Takes the attacker's ability away again, so that the next refusal can come from the defender
    // alone.
    attacker.SetUnitData(KindWith({}));
    defender.SetUnitData(KindWith({Stiff}));
    EXPECT_FALSE(strikesBack());
    defender.SetUnitData(KindWith({}));
    defender.AddEffect(UnitEffect::Frozen);
    EXPECT_FALSE(strikesBack());
    defender.RemoveEffect(UnitEffect::Frozen);
    // Sets just the defender's side of the relation. The attacker's side follows at the end of the
    // test and has another effect.
    match.Player(2).relations[uint8_t(1)].State = DiplomacyRelationState::Peace;
    EXPECT_TRUE(strikesBack()) << "peace does not make one helpless";

    // Who intercepts is first, and takes nothing from a dead attacker.
    defender.SetUnitData(KindWith({Intercept}));
    // With 20 health the attacker dies from the first strike, and its own blow does 0 damage.
    attacker.health = 20;
    EXPECT_EQ(Fight(match).attackDamage, 0);
    // Both start healthy again before the opposite case, in which the defender is the weak one.
    attacker.health = defender.health = 100;
    defender.health = 30;
    EXPECT_GT(Fight(match).retaliationDamage, 0) << "even when it dies";

    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    const BattleResults none = Fight(match);
    EXPECT_EQ(none.attackDamage, 0);
    // The -1 says that there was no blow in return at all, unlike the 0 of a defender that has
    // been killed.
    EXPECT_EQ(none.retaliationDamage, -1);
}

// The defaults describe a plain attack on a healthy neighbour, so a case names just what differs
// from it.
struct Attack {
    std::vector<UnitAbility::Type> abilities;
    int32_t range = 1;
    uint16_t defenderHealth = 100;
    // The ground under the attacker; the target stands on a field in each case. "i" makes the
    // first tile "i1+warrior".
    std::string_view ground = "f";
};

/// Warriors of the second player stand on both sides of the target. Tells what happens, and what the attacker can still do.
std::string Tell(
    const Attack& attack, int32_t version = VersionManager::GAME_VERSION,
    const std::function<void(TestMatch&)>& prepare = [](TestMatch&) {})
{
    // The attacker is at x = 0, the target at 1 and its neighbour, whom a splash can hit, at 2.
    // The tile at 3 is free for a unit that a case adds.
    TestMatch match({std::string(attack.ground) + "1+warrior f2+warrior f2+warrior f1 f2"}, version);
    UnitState& attacker = *match.Tile(0, 0).unit;
    attacker.SetUnitData(KindWith(attack.abilities, attack.range));
    match.Tile(1, 0).unit->health = attack.defenderHealth;
    // Runs after the other preparations, so a case can overwrite them or even remove the target.
    prepare(match);
    AttackCommand(1, attacker, {1, 0}).Execute(match);
    std::string story;
    for (auto action = match.ActionStack.rbegin(); action != match.ActionStack.rend(); ++action) {
        const std::string name = ShortName(**action);
        // Leaves out actions that say nothing about the fight. A change that merely adds or loses
        // one of these three goes unnoticed here.
        if (name != "DestroyEmbassy" && name != "EndCommand" && name != "RunDeferred") story += name + " ";
    }
    if (attacker.CanMove()) story += "and may move ";
    if (!attacker.attacked) story += "and may attack ";
    if (!story.empty()) story.pop_back();
    return story;
}

TEST(Combat, DependsOnWhatTheAttackerCan)
{
    using enum UnitAbility::Type;
    // The second Attack is the blow that comes back. It is missing wherever the target dies or
    // cannot strike.
    EXPECT_EQ(Tell({}), "Attack Attack Reselect");
    EXPECT_EQ(Tell({.defenderHealth = 40}), "Attack Move Reselect") << "the winner takes the place";
    EXPECT_EQ(Tell({.range = 2, .defenderHealth = 40}), "Attack Reselect") << "but not from afar";
    EXPECT_EQ(Tell({.abilities = {Escape}}), "Attack Attack Reselect and may move");
    // Skating takes the further move away on land, though the unit could escape. On ice, in the
    // next line, it keeps it.
    EXPECT_EQ(Tell({.abilities = {Escape, Skate}}), "Attack Attack Reselect");
    EXPECT_EQ(Tell({.abilities = {Escape, Skate}, .ground = "i"}), "Attack Attack Reselect and may move");
    EXPECT_EQ(Tell({.abilities = {Persist}}), "Attack Attack Reselect");
    // A second attack needs a kill; the line above has the same ability without one.
    EXPECT_EQ(Tell({.abilities = {Persist}, .defenderHealth = 40}), "Attack Move Reselect and may attack");
    EXPECT_EQ(Tell({.abilities = {Freeze}}), "FreezeUnit Reselect");
    EXPECT_EQ(Tell({.abilities = {Convert}}), "Attack Reselect Convert");
    EXPECT_EQ(Tell({.abilities = {Splash}}), "Attack Attack Reselect") << "only those who hit from afar";
    EXPECT_EQ(Tell({.abilities = {Splash}, .range = 2}), "Attack Attack Attack Reselect");
    // The poison takes the place of the middle Attack, which shows the order: the hit, the splash
    // on the neighbour, then the blow in return.
    EXPECT_EQ(Tell({.abilities = {Splash, Poison}, .range = 2}), "Attack PoisonUnit Attack Reselect");
    EXPECT_EQ(Tell({.abilities = {Eat}, .defenderHealth = 40}), "Attack Move Reselect Eat");
    EXPECT_EQ(Tell({.abilities = {Infiltrate}}), "Infiltrate");
    // The preparation is the third parameter, so the version has to be given along with it.
    EXPECT_EQ(Tell({}, 111, [](TestMatch& match) { match.Tile(0, 0).unit->AddEffect(UnitEffect::Invisible); }),
              "Reveal Attack Reselect");
    EXPECT_EQ(
        Tell({}, 111, [](TestMatch& match) { match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace; }),
        "Attack Reselect")
        << "peace: nobody is hurt, but the attack is spent";
    // Even with nobody on the tile the attack counts: the unit may neither move nor attack
    // afterwards.
    EXPECT_EQ(Tell({.abilities = {Drench}}, 111, [](TestMatch& match) { match.Tile(1, 0).unit = nullptr; }), "Attack Reselect");

    // Units that follow each other in a ring come only from outside, and end nobody's match.
    EXPECT_EQ(Tell({.abilities = {Eat}, .defenderHealth = 40}, 111,
                   [](TestMatch& match) {
                       // The new warrior names the attacker as its follower, and the next line
                       // does the reverse. A walk from follower to follower thus comes back to
                       // where it began and needs a reason to stop.
                       match.AddUnit(1, UnitData::Type::Warrior, 3, 0).follower = match.Tile(0, 0).unit->id;
                       match.Tile(0, 0).unit->follower = match.Tile(3, 0).unit->id;
                   }),
              "Attack Move Reselect Eat");
}

TEST(Combat, KeepsItsOldRules)
{
    using enum UnitAbility::Type;
    struct Case {
        std::string_view what;
        Attack attack;
        std::function<void(TestMatch&)> prepare;
        // Each pair holds from its version up to the one before the next pair, so the versions
        // must ascend. The spy fights like others from 51 to 59, reveals itself first from 60 to
        // 80, and just infiltrates from 81 on.
        std::vector<std::pair<int32_t, std::string_view>> stories; // from each version on
    };
    const auto nothing = [](TestMatch&) {};
    const Case CASES[] = {
        {"a spy",
         {.abilities = {Infiltrate}},
         nothing,
         {{51, "Attack Attack Reselect"}, {60, "Reveal Infiltrate"}, {81, "Infiltrate"}}},
        {"an empty tile",
         {},
         [](TestMatch& match) { match.Tile(1, 0).unit = nullptr; },
         {{51, "and may move and may attack"}, {105, "Attack Reselect"}}},
        {"a friend is hit",
         {},
         [](TestMatch& match) { match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace; },
         {{60, "Attack Reselect"}}},
        {"the tail of a worm is converted",
         {.abilities = {Convert}},
         [](TestMatch& match) { match.Tile(1, 0).unit->leader = 7; },
         {{51, "Attack Reselect Convert"}, {60, "Attack Reselect"}, {80, "Attack Reselect Convert"}}},
        {"a worm eats",
         {.abilities = {Eat}, .defenderHealth = 40},
         nothing,
         {{51, "Attack Move Eat Reselect"}, {105, "Attack Move Reselect Eat"}}},
        {"who skates on land", {.abilities = {Skate}}, nothing, {{51, "Attack Attack Reselect"}}},
        {"who skates on ice",
         {.abilities = {Skate}, .ground = "i"},
         nothing,
         {{51, "Attack Attack Reselect and may move"}, {81, "Attack Attack Reselect"}}},
        {"who intercepts",
         {},
         [](TestMatch& match) { match.Tile(1, 0).unit->SetUnitData(KindWith({Intercept})); },
         {{51, "Attack Attack Reselect"}}},
        {"hidden units",
         {},
         [](TestMatch& match) { match.Tile(0, 0).unit->AddEffect(UnitEffect::Invisible); },
         {{51, "Attack Reselect"}, {81, "Reveal Attack Reselect"}}},
        {"friends nearby are splashed",
         {.abilities = {Splash}, .range = 2},
         [](TestMatch& match) {
             // Gives the neighbour to nature, at peace with player 1, while the target remains an
             // enemy. So the splash is the one blow that the change in version 60 takes away.
             match.Tile(2, 0).unit->owner = PlayerState::NATURE_PLAYER_ID;
             match.Player(1).relations[PlayerState::NATURE_PLAYER_ID].State = DiplomacyRelationState::Peace;
         },
         {{51, "Attack Attack Attack Reselect"}, {60, "Attack Attack Reselect"}}},
    };
    for (const Case& c : CASES)
        for (size_t i = 0; i < c.stories.size(); ++i) {
            // The last story holds up to the present version, hence the 1 added to it.
            const int32_t next = i + 1 < c.stories.size() ? c.stories[i + 1].first : VersionManager::GAME_VERSION + 1;
            // Tries the first and the last version of each span, where a wrong limit would show.
            // For the spy these are 51 and 59, 60 and 80, then 81 and the present one.
            for (const int32_t version : {c.stories[i].first, next - 1})
                EXPECT_EQ(Tell(c.attack, version, c.prepare), c.stories[i].second) << c.what << " in version " << version;
        }

    // For a while, who intercepts struck before the hit.
    const auto firstHit = [](int32_t version) {
        TestMatch match({"f1+warrior f2+warrior"}, version);
        match.Tile(1, 0).unit->SetUnitData(KindWith({Intercept}));
        AttackCommand(1, *match.Tile(0, 0).unit, {1, 0}).Execute(match);
        // The text at the end belongs to the action pushed last, which is the blow that runs
        // first.
        return ActionTexts(match).back();
    };
    // Stops before the delay, because the two expectations built from it add their own.
    const std::string attack = "AttackAction (PlayerId: 1, Origin: (0,0), Target: (1,0), Damage: 50, Delay ";
    EXPECT_EQ(firstHit(80), attack + "250)");
    // From 81 to 104 the blow of the defender comes first, so origin and target are swapped and
    // the delay is 100 instead of 250. Versions 80 and 105 mark the other side of both limits.
    EXPECT_EQ(firstHit(81), "AttackAction (PlayerId: 1, Origin: (1,0), Target: (0,0), Damage: 50, Delay 100)");
    EXPECT_EQ(firstHit(104), firstHit(81));
    EXPECT_EQ(firstHit(105), attack + "250)");
}

TEST(Combat, EndsAPeacefulLife)
{
    // Gives player 1 a task that has already counted 3 turns, lets it attack, and returns what is
    // left of them.
    const auto turnsAfter = [](int32_t version, bool isHidden) {
        TestMatch match({"f1+warrior f2+warrior"}, version);
        match.Player(1).tasks.push_back(std::make_unique<PacifistTask>(3));
        if (isHidden) match.Tile(1, 0).unit->AddEffect(UnitEffect::Invisible);
        AttackCommand(1, *match.Tile(0, 0).unit, {1, 0}).Execute(match);
        // Expects the task to be the player's first one. The cast to a reference throws if another
        // kind of task is there.
        return dynamic_cast<PacifistTask&>(*match.Player(1).tasks[0]).Turns;
    };
    EXPECT_EQ(turnsAfter(111, false), 0);
    // Versions 106 and 107 lie on both sides of the change: before it, an attack on a hidden unit
    // also set the turns to 0.
    EXPECT_EQ(turnsAfter(107, true), 3) << "whom one did not see does not count";
    EXPECT_EQ(turnsAfter(106, true), 0);
}

} // namespace combat_test
