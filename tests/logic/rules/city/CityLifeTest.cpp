/*
 * Plays one fixed list of orders on a small map and compares the numbers of the city and of both
 * players with a row worked out beforehand. The rows build on each other: an order starts from
 * what the orders before it left, so changing one row shifts the totals of the later ones. Live
 * plays the list through, checks the stored scores against a fresh count, and gives a digest of
 * the final state. The test does this twice, once going on from a copy of the state after every
 * order, and wants the same digest.
 */
#include "logic/commands/AttackCommand.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/CaptureCommand.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/DestroyCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/engine/ActionManager.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/TestMatch.h"

// One city from its first day to the day on which it is lost, in orders as players give them. Its numbers were worked out by hand.

namespace city_life_test {

// The fifth cell of the middle row in the map of Live, where a warrior of player 1 stands at the
// start.
constexpr WorldCoordinates CITY(4, 1);

/// Where the match stands after an order. Scores are what the players have won since the beginning.
struct Numbers {
    // Growth starts again from nothing with a new level, while people keeps counting. Levels 2, 3
    // and 4 take 2, 3 and 4 people, so the city reaches level 4 with 9 people and growth 0. Growth
    // can also fall below zero: one person lost there gives growth -1 and 8 people, and the level
    // stays.
    int32_t level, growth, people; // of the city
    int32_t capital;               // its people
    int32_t stars, score;
    int32_t otherStars, otherScore;

    FIELDS_OF(Numbers, level, growth, people, capital, stars, score, otherStars, otherScore)
    friend void PrintTo(const Numbers& numbers, std::ostream* out) { *out << PrintFields(numbers); }
    friend bool operator==(const Numbers&, const Numbers&) = default;
};

// The order is a function and not a finished command, because some commands need a unit that can
// only be looked up in the match as it stands at that moment.
struct Step {
    const char* what;
    std::shared_ptr<CommandBase> (*order)(TestMatch& match);
    Numbers after;
};

// The arguments are template parameters so that each set of them is a function of its own. Step
// holds a plain function pointer, which has no room for captured values.
template<ImprovementData::Type TYPE, int32_t X, int32_t Y> std::shared_ptr<CommandBase> Build(TestMatch&)
{
    return std::make_shared<BuildCommand>(1, TYPE, WorldCoordinates(X, Y));
}
template<CityReward REWARD> std::shared_ptr<CommandBase> Choose(TestMatch&)
{
    return std::make_shared<CityRewardCommand>(1, REWARD, CITY);
}
template<uint8_t PLAYER> std::shared_ptr<CommandBase> EndTurn(TestMatch&) { return std::make_shared<EndTurnCommand>(PLAYER); }
// Takes whichever unit stands in the city when the order is made, so there has to be one.
template<uint8_t PLAYER> std::shared_ptr<CommandBase> Capture(TestMatch& match)
{
    return std::make_shared<CaptureCommand>(PLAYER, match.Tile(CITY.x, CITY.y).unit->id, CITY);
}

using enum ImprovementData::Type;
// Nature ends the round after players 1 and 2. Player 1 is paid when nature's turn ends, player 2
// as soon as player 1's turn does.
constexpr uint8_t NATURE = PlayerState::NATURE_PLAYER_ID;
// The numbers are totals and not changes. The capture brings 280 points, 9 tiles at 20 and 100 for
// the city. Fruit costs 2 stars and gives 5 points, so 100 and 280 become 98 and 285. The points
// for a level come only with the choice of its reward: 290 stays until the workshop is chosen,
// then it is 330.
const Step LIFE[] = {
    {"nine tiles of land and a city", Capture<1>, {1, 0, 0, 0, 100, 280, 0, 0}},
    {"fruit feeds somebody", Build<HarvestFruit, 3, 0>, {1, 1, 1, 0, 98, 285, 0, 0}},
    {"the second makes it grow; the score for the level waits", Build<HarvestFruit, 3, 2>, {2, 0, 2, 0, 96, 290, 0, 0}},
    {"a workshop", Choose<CityReward::Workshop>, {2, 0, 2, 0, 96, 330, 0, 0}},
    {"fruit", Build<HarvestFruit, 4, 0>, {2, 1, 3, 0, 94, 335, 0, 0}},
    {"fruit", Build<HarvestFruit, 5, 0>, {2, 2, 4, 0, 92, 340, 0, 0}},
    {"fruit, and the next level", Build<HarvestFruit, 5, 1>, {3, 0, 5, 0, 90, 345, 0, 0}},
    {"five stars", Choose<CityReward::Resources>, {3, 0, 5, 0, 95, 380, 0, 0}},
    {"wood", Build<LumberHut, 4, 2>, {3, 1, 6, 0, 91, 385, 0, 0}},
    {"a sawmill beside it", Build<Sawmill, 5, 1>, {3, 1, 6, 0, 85, 385, 0, 0}},
    {"more wood for the sawmill", Build<LumberHut, 5, 2>, {3, 2, 7, 0, 81, 390, 0, 0}},
    {"a temple", Build<Temple, 3, 0>, {3, 3, 8, 0, 69, 495, 0, 0}},
    {"a bridge", Build<Bridge, 2, 1>, {3, 3, 8, 0, 64, 495, 0, 0}},
    {"and the road to the capital, which gains by it a little later", Build<Road, 3, 1>, {4, 0, 9, 0, 62, 500, 0, 0}},
    {"three tiles more", Choose<CityReward::BorderGrowth>, {4, 0, 9, 1, 62, 595, 0, 0}},
    {"the capital of the other pays two stars", EndTurn<1>, {4, 0, 9, 1, 62, 595, 2, 0}},
    {"a spy comes near",
     [](TestMatch& match) -> std::shared_ptr<CommandBase> {
         // The spy still stands where the map put it. The attack further down looks for it on
         // (5,0), so the two places have to agree.
         return std::make_shared<MoveCommand>(2, *match.Tile(6, 1).unit, WorldCoordinates(5, 0));
     },
     {4, 0, 9, 1, 62, 595, 2, 0}},
    {"", EndTurn<2>, {4, 0, 9, 1, 62, 595, 2, 0}},
    {"capital 2, city 5, sawmill 2", EndTurn<NATURE>, {4, 0, 9, 1, 71, 595, 2, 0}},
    {"the bridge goes, and with it the road",
     [](TestMatch&) -> std::shared_ptr<CommandBase> { return std::make_shared<DestroyCommand>(1, WorldCoordinates(2, 1)); },
     {4, -1, 8, 0, 71, 585, 2, 0}},
    {"the city is left alone",
     [](TestMatch& match) -> std::shared_ptr<CommandBase> {
         // This empties the tile of the city. The last row captures with the unit found there,
         // which by then has to belong to player 2.
         return std::make_shared<MoveCommand>(1, *match.Tile(4, 1).unit, WorldCoordinates(3, 1));
     },
     {4, -1, 8, 0, 71, 585, 2, 0}},
    {"", EndTurn<1>, {4, -1, 8, 0, 71, 585, 4, 0}},
    {"a spy gives 40 points for four rebels of 10, and robs five stars",
     [](TestMatch& match) -> std::shared_ptr<CommandBase> {
         return std::make_shared<AttackCommand>(2, *match.Tile(5, 0).unit, CITY);
     },
     {4, -1, 8, 0, 71, 585, 9, 0}},
    {"", EndTurn<2>, {4, -1, 8, 0, 71, 585, 9, 0}},
    {"capital 2, sawmill 2", EndTurn<NATURE>, {4, -1, 8, 0, 75, 585, 9, 0}},
    {"", EndTurn<1>, {4, -1, 8, 0, 75, 585, 11, 0}},
    {"twelve tiles, a temple and the city change hands", Capture<2>, {4, -1, 8, 0, 75, 0, 11, 585}},
};

// Counts the score afresh from the state, to be held against the one the player carries along. The
// player must exist.
int32_t CountScore(const TestMatch& match, uint8_t playerId)
{
    return PlayerExtensions::GetScore(*match.TryGetPlayer(playerId), match).totalScore;
}

/// Plays all of it and gives the digest of the end.
uint64_t Live(bool isSavedAfterEachOrder)
{
    // The last string is y 0, so the fruit on (3,0) is in the bottom row. Columns 3 to 6 belong to
    // nobody: the capture takes 3 to 5, and the border growth later takes the three tiles of
    // column 6. The water in column 2 cuts the city off from the capital on (1,1), until there is
    // a bridge on (2,1) and a road on (3,1).
    TestMatch match({"f1 f1      w1 f/fruit t               t       f        f2 f2      f2", //
                     "f1 f1/city w1 f       f/city+warrior1 f/fruit f+cloak2 f2 f2/city f2", //
                     "f1 f1      w1 f/fruit f/fruit         f/fruit f/fruit  f2 f2      f2"});
    match.CurrentTurn = 5;
    using enum TechData::Type;
    for (const TechData::Type tech : {Hunting, Archery, Mathematics, Roads, Construction, Chivalry})
        match.Player(1).availableTech.push_back(tech);
    for (const TechData::Type tech : {Hunting, Archery}) match.Player(2).availableTech.push_back(tech);
    match.Player(1).currency = 100;
    // Counted once the map and the techs are in place, so that none of this appears as won in the
    // rows.
    const int32_t scores[] = {CountScore(match, 1), CountScore(match, 2)};
    for (const uint8_t id : {1, 2}) {
        match.Player(id).AutoPlay = false;
        // The stored score has to start at the counted one, or the two comparisons at the end of
        // the loop would differ by this amount from the first order on.
        match.Player(id).score = scores[id - 1];
        match.Player(id).knownPlayers = {static_cast<uint8_t>(3 - id)};
    }

    for (const auto& [what, order, after] : LIFE) {
        SCOPED_TRACE(what);
        std::string error;
        EXPECT_TRUE(ActionManager(match).ExecuteCommand(order(match), error)) << error;
        // Only the GameState part is replaced. Whatever the copy does not carry over is gone for
        // the next order, and shows in the numbers or in the digest.
        if (isSavedAfterEachOrder) static_cast<GameState&>(match) = match.Copy();

        // Looked up anew for every order, since the assignment above replaces the state that
        // earlier references pointed into.
        const ImprovementState& city = *match.Tile(CITY.x, CITY.y).improvement;
        const PlayerState &player = match.Player(1), &other = match.Player(2);
        const Numbers now{city.level,      city.xp,
                          city.population, match.Tile(1, 1).improvement->population,
                          player.currency, static_cast<int32_t>(player.score) - scores[0],
                          other.currency,  static_cast<int32_t>(other.score) - scores[1]};
        EXPECT_EQ(now, after);
        if (!match.ActionStack.empty()) continue; // the player owes an answer, and some scores wait for it
        EXPECT_EQ(static_cast<int32_t>(player.score), CountScore(match, 1));
        EXPECT_EQ(static_cast<int32_t>(other.score), CountScore(match, 2));
    }
    return StateDigest(match);
}

TEST(CityLife, IsTheSameWhetherOrNotItIsSaved) { EXPECT_EQ(Live(false), Live(true)); }

} // namespace city_life_test
