/*
 * Puts the whole AI in front of small maps and compares the one command it returns. Each Decision
 * is a map, a change to it, a filter on command types and the expected text; Check builds a fresh
 * match from it, prepares player 1 and asks AI::GetMove. Hate and the small lambdas supply the
 * changes, mostly by making player 2 an enemy or by setting stars and technologies.
 */
#include "logic/ai/AI.h"
#include "logic/ai/OpinionManager.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "tests/support/TestMatch.h"

// Small maps on which one thing has to be decided, by player 1, who makes no mistakes.

namespace decision_test {

struct Decision {
    // Shown when the expectation fails, to tell which case of the table it was.
    std::string_view what;
    std::vector<std::string> map;
    std::function<void(TestMatch&)> before;
    CommandType only; // besides the moves of units
    std::string expected;
};

void Nothing(TestMatch&) {}
// Gives player 1 a bad opinion of player 2, the owner of the enemy units on these maps.
void Hate(TestMatch& match)
{
    OpinionManager& opinions = *match.Player(1).opinions;
    opinions.Opinions[uint8_t(2)].AddOpinion(-1, OpinionType::Aggression);
    opinions.IsInitiated = true;
}
void Check(const std::vector<Decision>& decisions)
{
    for (const Decision& decision : decisions) {
        TestMatch match(decision.map);
        // This handicap removes the error from the scores, so that the best option is certain to
        // be taken.
        match.Player(1).handicap = 2;
        match.Player(1).currency = 5;
        // Comes after the defaults so that a case can override them, as the one without money does
        // with its 5 stars.
        decision.before(match);
        EXPECT_EQ(AI::GetMove(match, match.Player(1), decision.only)->ToString(), decision.expected) << decision.what;
    }
}

TEST(Decision, OfAUnit)
{
    // Expects a unit on (1,0), since the pointer there is used unchecked.
    const auto wound = [](TestMatch& match) { Hate(match), match.Tile(1, 0).unit->health = 30; };
    // Rows are written from the top down, so in a map of two rows the first one is y = 1. "Strike"
    // and "flee" share a map and differ just in health: at 30 the giant retreats to (0,0). Between
    // two mountains the same wounded giant recovers instead.
    Check({
        {"go to the village",
         {"f+warrior1  f  f/city", "f  f  f"},
         Nothing,
         CommandType::EndTurn,
         "MoveCommand (PlayerId: 1, UnitId: 1, From: (0,1), To (1,1))"},
        {"take it",
         {"f  f  f/city+warrior1", "f  f  f"},
         Nothing,
         CommandType::EndTurn,
         "CaptureCommand (PlayerId: 1, UnitId: 1, Coordinates: (2,1))"},
        {"strike",
         {"f  f+giant1  f+warrior2"},
         Hate,
         CommandType::EndTurn,
         "AttackCommand (PlayerId: 1, UnitId: 1, Origin: (1,0), Target (2,0))"},
        {"flee, when it is dear and nearly dead",
         {"f  f+giant1  f+warrior2"},
         wound,
         CommandType::EndTurn,
         "MoveCommand (PlayerId: 1, UnitId: 1, From: (1,0), To (0,0))"},
        {"rest after a fight", {"m  f+giant1  m"}, wound, CommandType::EndTurn, "RecoverCommand"},
        {"guard the city, when there is no money for somebody else",
         {"f  f+warrior1  f1/city  f  f  f+rider2"},
         [](TestMatch& match) { Hate(match), match.Player(1).currency = 0; },
         CommandType::EndTurn,
         "MoveCommand (PlayerId: 1, UnitId: 1, From: (1,0), To (2,0))"},
    });
}

TEST(Decision, OfAnEmpire)
{
    // The free tile (1,0) touches the three lumber huts at (0,1), (0,0) and (2,0), which makes it
    // the place for a sawmill.
    const std::vector<std::string> mill{"t1/lumberhut  f1/fruit  f1/city", "t1/lumberhut  f1  t1/lumberhut"};
    const auto knowMills = [](int32_t stars) {
        // The stars are captured by value, because the returned function is called after knowMills
        // has ended.
        return [stars](TestMatch& match) {
            match.Player(1).availableTech = {TechData::Type::Basic, TechData::Type::Hunting, TechData::Type::Mathematics};
            match.Player(1).currency = stars;
        };
    };
    const auto knowRoads = [](TestMatch& match) { match.Player(1).availableTech.push_back(TechData::Type::Roads); };
    // One star separates the first two cases: with 5 the turn ends and the stars are kept, with 6
    // the sawmill is built. The enemy rider at (7,0) is two tiles from the city at (5,0), so the
    // warrior is trained there and not at (0,0).
    Check({
        {"save for the better building", mill, knowMills(5), CommandType::Build, "EndTurnCommand (PlayerId: 1)"},
        {"build it", mill, knowMills(6), CommandType::Build, "BuildCommand (PlayerId: 1, Type: Sawmill, Coordinates: (1,0))"},
        {"train where the enemy comes",
         {"f1/city  f  f  f  f  f1/city  f  f+rider2"},
         Hate,
         CommandType::Train,
         "TrainCommand (PlayerId: 1, Type: Warrior, Coordinates (5,0))"},
        {"build a road to the other city",
         {"f1/city  f1  f1  f1/city"},
         knowRoads,
         CommandType::Build,
         "BuildCommand (PlayerId: 1, Type: Road, Coordinates: (2,0))"},
    });
}

} // namespace decision_test
