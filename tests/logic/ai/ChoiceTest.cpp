/*
 * Checks how a computer player weighs its options and picks one. Scores are blurred by a fixed
 * error that depends on the handicap; the best blurred option wins and is then tested for being
 * possible. When no command remains, the turn or the match is ended. The command counter feeds
 * both the error and the choice of city rewards, so tests set it to get repeatable results.
 */
#include "logic/ai/AI.h"
#include "logic/commands/UnitCommand.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/TestMatch.h"

// How one of many possibilities is chosen.

namespace choice_test {

std::string Move(const GameState& match, uint8_t playerId = 1)
{
    // Commands are compared by their text, as GetMove returns a new object. The player must exist,
    // because the result of TryGetPlayer is used unchecked.
    return AI::GetMove(match, *match.TryGetPlayer(playerId))->ToString();
}

TEST(Choice, OfEasyBotsIsOffByTheSameAmountEverywhere)
{
    TestMatch match({"f1/city+warrior"});
    match.CurrentCommand = 7;
    PlayerState& player = match.Player(1);
    // Handicap 0 gives the full error, 1 half of it and 2 none. Exact equality is intended: the
    // values have to agree to the last bit on every machine.
    const auto noise = [&](int32_t handicap, int32_t place) {
        player.handicap = handicap;
        return AI::StupidFactor(match, player, 101 + place, 0);
    };
    EXPECT_EQ(noise(0, 0), -28.6479435f);
    EXPECT_EQ(noise(0, 1), -12.1714983f);
    EXPECT_EQ(noise(1, 0), -28.6479435f / 2);
    EXPECT_EQ(noise(2, 0), 0);
    player.AutoPlay = false; // whoever asks for a hint gets a good one
    EXPECT_EQ(noise(0, 0), 0);
}

TEST(Choice, CountsWhatThingsCost)
{
    TestMatch match({"f1/city"});
    // Whoever has the stars gets the full factor of 1, as with 5 stars for a price of 3; a
    // shortfall lowers it.
    for (const auto& [price, stars, factor] : {std::tuple(10, 5, 0.5f), {5, 0, 0.4f}, {20, 8, 0.2f}, {3, 5, 1.0f}}) {
        match.Player(1).currency = stars;
        EXPECT_FLOAT_EQ(AI::getPriceFactor(price, match.Player(1)), factor) << price;
    }
}

TEST(Choice, IsTheBestOrNothing)
{
    TestMatch match({"f1/city+warrior  f"});
    const auto stay = [](int32_t x) { return std::make_shared<StayCommand>(uint8_t(1), WorldCoordinates(x, 0)); };
    const auto possible = stay(0), impossible = stay(1); // nobody is there
    const auto choose = [&](AI::Options options) { return AI::PickBestPossibleCommand(match, options, match.Player(1)); };
    match.Player(1).handicap = 2;
    EXPECT_EQ(choose({{impossible, 1}, {possible, 2}}), possible);
    // The best option is tested after the choice, and there is no second try: if it is impossible,
    // the result is null even though another would do.
    EXPECT_EQ(choose({{impossible, 2}, {possible, 1}}), nullptr);
    EXPECT_EQ(choose({}), nullptr);

    match.Player(1).handicap = 0; // the first one looks worse by 28.6 than it is, the second one by 12.2
    match.CurrentCommand = 7;
    EXPECT_EQ(choose({{impossible, 10}, {possible, 0}}), possible);
    // With the errors, 17 becomes about -11.6 and beats -12.2, so the impossible command wins and
    // nothing is returned. In the case before, 10 becomes about -18.6 and loses.
    EXPECT_EQ(choose({{impossible, 17}, {possible, 0}}), nullptr);
}

TEST(Choice, EndsTheTurnWhenNothingIsLeft)
{
    TestMatch match({"f1/city+warrior  f  f2/city"});
    match.Player(1).handicap = 2;
    EXPECT_EQ(Move(match).substr(0, 11), "MoveCommand");

    // A frozen bot ends its turn although the move found just before is still there.
    match.Player(1).handicap = GameSettings::HandicapFromDifficulty(BotDifficulty::Frozen);
    EXPECT_EQ(Move(match), EndTurnCommand(1).ToString());
    match.CurrentState = GameState::State::FinalTurn;
    EXPECT_EQ(Move(match), EndMatchCommand(1).ToString());

    TestMatch empty({"f"}); // nature has nothing to think about
    EXPECT_EQ(Move(empty, PlayerState::NATURE_PLAYER_ID), EndTurnCommand(PlayerState::NATURE_PLAYER_ID).ToString());
}

TEST(Choice, OfCityRewardsHangsOnThePlaceAndTheCommand)
{
    using enum CityReward;
    TestMatch match(std::vector<std::string>(5, "f f f f"));
    const auto choose = [&](uint16_t command, CityReward first, CityReward second) {
        match.CurrentCommand = command;
        return AI::ChooseCityReward(match, match.Tile(3, 4), std::array{first, second});
    };
    EXPECT_EQ(choose(0, Workshop, Explorer), Explorer);
    EXPECT_EQ(choose(1, Workshop, Explorer), Workshop);
    EXPECT_EQ(choose(2, Workshop, Explorer), Workshop);
    for (const bool isFirst : {true, false}) { // at either place
        const auto orPark = [&](uint16_t command) {
            return isFirst ? choose(command, SuperUnit, Park) : choose(command, Park, SuperUnit);
        };
        EXPECT_EQ(orPark(0), SuperUnit);
        EXPECT_EQ(orPark(1), Park);
        EXPECT_EQ(orPark(2), SuperUnit);
        // isFirst serves as the command counter here, so BorderGrowth has to win at both 1 and 0.
        EXPECT_EQ(choose(isFirst, PopulationGrowth, BorderGrowth), BorderGrowth);
    }
}

} // namespace choice_test
