/*
 * Checks the notes that the analysis takes about a map: missions, explored tiles, targets, and the
 * wishes for new units. Analyze prepares player 1, runs the passes in their order and hands out
 * the notes kept in the player's state; the tests read them directly or ask GetDesiredUnitStats
 * afterwards. When a test changes the map or a relation, it mostly analyzes again before it asks.
 * The last test checks that choosing a move leaves the state as it was and that a copy of the
 * match stands on its own.
 */
#include "logic/ai/Situation.h"
#include "logic/ai/AI.h"
#include "logic/ai/AIState.h"
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/OpinionManager.h"
#include "logic/model/bytes/StateDigest.h"
#include "tests/support/ChangedRule.h"
#include "tests/support/TestMatch.h"

// What computer players notice on the map.

namespace situation_test {

// Returns a reference into the match, so the match has to outlive the notes. Each call sets the
// opinion of player 2 anew; whoever leaves it out in a second call puts it back to 0.
const AIState& Analyze(TestMatch& match, float opinion = 0)
{
    PlayerState& player = match.Player(1);
    player.handicap = 2;
    player.opinions->Opinions[uint8_t(2)].total = opinion;
    player.opinions->IsInitiated = true;
    AI::AnalyzeSituation(match, player);
    AI::StudyTargets(match, player);
    AI::StudyArmies(match, player);
    AI::StudyEmpire(match, player);
    return *player.aiState;
}

TEST(Situation, GivesMissions)
{
    struct Case {
        std::string_view what;
        std::string map;
        float opinion;
        std::string missions;
    };
    // The guarded city of an enemy is worth 5 and the empty one 60. A stranger's city still gets
    // its mission, with a score of 0, while an empty text means no mission at all.
    const Case cases[] = {
        {"a village", "f/city  f1", 0, "Capture (0,0) 50 "},
        {"one that somebody is taking", "f/city+warrior2  f1", 0, ""},
        {"a ruin", "f/ruin  f1", 0, "None (0,0) 30 "},
        {"one that somebody searches", "f/ruin+warrior1", 0, ""},
        {"the own city", "f1/city+warrior", 0, ""},
        {"in the hands of an enemy", "f1/city+warrior2", 0, "None (0,0) 200 "},
        {"an enemy's city", "f1/city  f2/city+warrior", -1, "Capture (1,0) 5 "},
        {"an empty one", "f1/city  f2/city", -1, "Capture (1,0) 60 "},
        {"a stranger's", "f1/city  f2/city", 0, "Capture (1,0) 0 "},
    };
    for (const Case& c : cases) {
        TestMatch match({c.map});
        std::string missions;
        // The loop runs over a member of the notes inside `match`, not of a temporary, so the
        // missions stay valid until it ends.
        for (const AI::Mission& mission : Analyze(match, c.opinion).missions)
            missions += Format("{0} {1} {2} ", mission.type, mission.tile->coordinates, mission.score);
        EXPECT_EQ(missions, c.missions) << c.what;
    }
}

TEST(Situation, SendsUnitsToWhatIsGatheredByHandEvenUnderABuilding)
{
    // Builds a row of one tile and counts its missions. The rule is changed for the length of this
    // call, so the cases don't influence each other.
    const auto countMissions = [](const std::string& tile, bool isByHand, bool isLearnt) {
        TestMatch match({tile});
        // Has to stay in scope until the analysis is done. The number of missions is computed
        // before the locals go, so the changed rule still holds for it.
        const ChangedRule harvest(match.GetGameLogicData().GetImprovementData(ImprovementData::Type::HarvestFruit));
        if (isByHand) harvest->improvementAbilities.push_back(ImprovementAbility::Type::Manual);
        if (isLearnt) match.Player(1).availableTech.push_back(TechData::Type::Hunting);
        return Analyze(match).missions.size();
    };
    // A mission needs both the ability to gather by hand and the tech for it. The last two lines
    // take away one of them at a time.
    EXPECT_EQ(countMissions("f1/fruit", true, true), 1u);
    EXPECT_EQ(countMissions("f1/fruit/outpost", true, true), 1u);
    EXPECT_EQ(countMissions("f1/fruit", false, true), 0u);
    EXPECT_EQ(countMissions("f1/fruit", true, false), 0u);
}

TEST(Situation, SendsOutThreeExplorersForEachCity)
{
    // The first pair fixes the type of the list, which lets the second be written with bare
    // braces. Without a city one explorer is still sent, with one city three.
    for (const auto& [city, count] : {std::pair("f", size_t(1)), {"f1/city", 3}}) {
        TestMatch match({"f f f f f f f f", "f f f f f f f f", std::string("f1 f f f f f f ") + city});
        // Hides 8 of the 24 tiles, which leaves the 16 explored ones expected below. A mission
        // that uncovers three of them scores 15, that is 5 for each.
        for (int32_t x = 0; x < 8; ++x) match.Tile(x, 2).SetExplored(1, false);
        const AIState& notes = Analyze(match);
        ASSERT_EQ(notes.missions.size(), count);
        for (const AI::Mission& mission : notes.missions) EXPECT_EQ(mission.score, 15) << "three unknown tiles";
        EXPECT_EQ(notes.exploredTiles.size(), 16);
    }
}

TEST(Situation, SeesWhomToFight)
{
    TestMatch match({"f1/city  f  f  f  f+giant2  f  f  f1/city+rider2  f/city"});
    // Runs just the first pass, to show that CountTargets gives its answer before StudyTargets has
    // been called.
    AI::AnalyzeSituation(match, match.Player(1));
    EXPECT_EQ(AI::CountTargets(match, match.Player(1)), 1) << "also before they are studied";
    const AIState& notes = Analyze(match);
    // An ASSERT, because the lines below read the first entry and must not run on an empty list.
    ASSERT_EQ(notes.hitList.size(), 1); // the giant reaches nothing
    EXPECT_EQ(notes.hitList[0].unit->type, UnitData::Type::Rider);
    EXPECT_FLOAT_EQ(notes.hitList[0].score, 100 + 10); // it is in a city and could go on to the village
}

TEST(Situation, TellsWhatTheArmyLacks)
{
    TestMatch match({"f1/city  f  f  f+archer2"}); // shoots far, hits hard, stands badly, walks slowly
    Analyze(match);
    // Without a tile the wishes are not tied to a place; the test of the specialists passes one.
    const AI::UnitStats wishes = AI::GetDesiredUnitStats(match, match.Player(1), nullptr);
    EXPECT_EQ(wishes.ToString(), "Unit stats defence 5.00 attack 10.00 movement 20.00 range 5.00");
    EXPECT_EQ(*wishes.abilities.Find(UnitAbility::Type::Dash), 5);
    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    // The peace is set after the first analysis, so the notes have to be taken again before the
    // wishes can drop to 0.
    Analyze(match);
    EXPECT_EQ(AI::GetDesiredUnitStats(match, match.Player(1), nullptr).ToString(),
              "Unit stats defence 0.00 attack 0.00 movement 0.00 range 0.00");
}

TEST(Situation, CallsForSpecialists)
{
    // Turns an ability that is missing from the wishes into 0, so that "not wanted" can be
    // compared like a number.
    const auto wish = [](const TestMatch& match, UnitAbility::Type ability) {
        const PlayerState& player = *match.TryGetPlayer(1);
        const AI::UnitStats wishes = AI::GetDesiredUnitStats(match, player, &match.Map.tiles[0]);
        const float* value = wishes.abilities.Find(ability);
        return value ? *value : 0;
    };
    TestMatch spies({"f1/city  f  f2/city  f  f2/city"});
    // Populations of 9 and 5 count as 5 each and lead to a wish of 2. The cloak that is added
    // later takes one off.
    spies.Tile(2, 0).improvement->population = 9; // more than five don't count
    spies.Tile(4, 0).improvement->population = 5;
    Analyze(spies, -1);
    EXPECT_EQ(wish(spies, UnitAbility::Type::Infiltrate), 2);
    spies.AddUnit(1, UnitData::Type::Cloak, 1, 0);
    Analyze(spies, -1);
    EXPECT_EQ(wish(spies, UnitAbility::Type::Infiltrate), 1);

    TestMatch ice({"i1/city  w  f  f  f"}); // one tile of ice, a sea and two fields to freeze; the last one is far away
    // The ice match is not analyzed here, so these wishes come from the map and the player alone.
    // Before the tribe is set, freezing is worth 0.
    EXPECT_EQ(wish(ice, UnitAbility::Type::FreezeArea), 0);
    ice.Player(1).tribe = TribeData::Type::Vazorav;
    EXPECT_EQ(wish(ice, UnitAbility::Type::FreezeArea), 6);
    EXPECT_EQ(wish(ice, UnitAbility::Type::Skate), 5);
    ice.AddUnit(1, UnitData::Type::Nivalu, 2, 0);
    // One unit that can freeze is enough to turn the wish around: 6 - 80 = -74.
    EXPECT_EQ(wish(ice, UnitAbility::Type::FreezeArea), 6 - 80);
}

TEST(Situation, IsForgottenWithTheMatch)
{
    // Lives on the heap so that it can be destroyed in the middle of the test, before the copy is
    // used.
    auto match = std::make_unique<TestMatch>(std::vector<std::string>{"f1/city+warrior  f  f/city  f  f2/city+warrior"});
    const auto digest = StateDigest(*match);
    const std::string move = AI::GetMove(*match, match->Player(1))->ToString();
    EXPECT_EQ(StateDigest(*match), digest) << "thinking leaves no trace";
    GameState copy = match->Copy();
    // From here on, notes in the copy that still pointed to tiles of the first match would point
    // to freed memory.
    match.reset();
    // The texts are compared, since the two moves are separate objects.
    EXPECT_EQ(AI::GetMove(copy, *copy.TryGetPlayer(1))->ToString(), move);
}

} // namespace situation_test
