/*
 * Compares the ratings of battles, of places and of the danger to a city with expected scores on
 * maps of a single row. Each case builds a Rating, a match with player 1 prepared, and calls the
 * rating function directly. No analysis runs before it, so a case that needs missions or an
 * opinion writes them into the state itself. Battles are aimed at the last tile of the row, places
 * are rated on the second one, and the danger is asked for the first.
 */
#include "logic/ai/OpinionManager.h"
#include "logic/ai/Ratings.h"
#include "tests/support/TestMatch.h"

// What fights and places are worth. The numbers are worked out by hand.

namespace rating_test {

struct Rating : TestMatch {
    explicit Rating(const std::vector<std::string>& rows) : TestMatch(rows) { Player(1).handicap = 2; }

    // The total and the flag change together, so that the opinion counts as initiated with the
    // value given here.
    void SetOpinion(float opinion)
    {
        OpinionManager& opinions = *Player(1).opinions;
        opinions.Opinions[uint8_t(2)].total = opinion;
        opinions.IsInitiated = true;
    }
    // Works on the one row there is, and needs a unit on that tile, since the result is
    // dereferenced without a question.
    UnitState& Unit(int32_t x) { return *Tile(x, 0).unit; }
};

void Nothing(Rating&) {}

TEST(Rating, OfBattles)
{
    struct Case {
        std::string_view what;
        std::string map; // the first unit attacks the other one
        std::function<void(Rating&)> before;
        float score;
    };
    // The longer scores are written as sums of their parts. The deadly shot is 0.05 * 2 * 60 + 10
    // = 16, the shot at a follower 5 - 50 = -45, and the conversion of a giant 12 * 20 - 10 = 230.
    const Case cases[] = {
        {"equals hurt each other alike", "f+warrior1  f+warrior2", Nothing, 0},
        {"out of a city", "f1/city+warrior  f+warrior2", Nothing, -2},
        {"from afar", "f+archer1  f  f+warrior2", Nothing, 5},
        {"to kill", "f+archer1  f  f+warrior2", [](Rating& m) { m.Unit(2).health = 50; }, 0.05f * 2 * 60 + 10},
        {"a follower", "f+archer1  f  f+warrior2", [](Rating& m) { m.Unit(2).follower = 9; }, 5 - 50},
        {"a friend", "f+archer1  f  f+warrior2",
         [](Rating& m) { m.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace; }, -10},
        {"to convert", "f+mindbender1  f+giant2", Nothing, 12 * 20 - 10},
        {"to spy", "f+cloak1  f2/city", Nothing, 1000},
        {"nobody", "f+warrior1  f", Nothing, 0},
    };
    for (const Case& c : cases) {
        Rating match({c.map});
        c.before(match);
        // The target is a tile and not a unit, so that an empty field (worth 0) and a city without
        // a unit (worth 1000 to a spy) can be rated too.
        EXPECT_FLOAT_EQ(AI::RateBattle(match, match.Unit(0), match.Map.tiles.back()), c.score) << c.what;
    }
}

TEST(Rating, OfPlaces)
{
    struct Case {
        std::string_view what;
        std::string map; // the first unit is rated on the second tile
        std::function<void(Rating&)> before;
        float score;
        bool canAttack = false;
    };
    // The opinion takes off 2 for each whole point, from the 2 that the unknown tile brings: 0.999
    // leaves 2, 1.5 gives 2 - 2 = 0, and 2.5 gives 2 - 4 = -2.
    const auto like = [](float opinion) {
        return [opinion](Rating& match) {
            match.SetOpinion(opinion);
            match.Tile(2, 0).SetExplored(1, false); // worth 2 by itself
        };
    };
    // Replaces the missions with a single one worth 30. On the rated tile it yields 60, two tiles
    // further on 15. The mission points to a tile of the same match, so it must not be carried
    // over to another.
    const auto add = [](AI::MissionType type, int32_t x) {
        return [=](Rating& match) { AIState::Of(match.Player(1)).missions = {{type, &match.Tile(x, 0), 30}}; };
    };
    // Comes to 0.05 * 2 * 120 + 10 = 22. If the warrior can still attack, 0.7 of that remains,
    // which is 15.4.
    constexpr float DEADLY = 0.05f * 2 * 120 + 10; // what a giant's blow against a warrior is worth
    // The factor for the rider is close to 0.1 but not written so, because EXPECT_FLOAT_EQ allows
    // a difference of just four units in the last place.
    const Case cases[] = {
        {"nothing at all", "f+warrior1  f  f", Nothing, 0},
        {"unknown land beside it", "f+warrior1  f  f", like(0), 2},
        {"a friend's land, whom it dislikes", "f+warrior1  f2  f",
         [](Rating& m) { m.SetOpinion(-0.1f), m.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace; }, -1000},
        {"land of somebody it likes a little", "f+warrior1  f2  f", like(0.999f), 2},
        {"more", "f+warrior1  f2  f", like(1.5f), 0},
        {"much", "f+warrior1  f2  f", like(2.5f), -2},
        {"a giant beside it", "m  f+warrior1  f+giant2", Nothing, -DEADLY},
        {"that it could still attack", "m  f+warrior1  f+giant2", Nothing, -DEADLY * 0.7f, true},
        {"and then run away", "m  f+rider1  f+giant2", Nothing, -(0.05f * 4 * 140 + 10) * 0.099999964f, true},
        {"that does not see it", "m  f+warrior1  f+giant2", [](Rating& m) { m.Unit(1).AddEffect(UnitEffect::Invisible); }, -3},
        {"a mission there counts twice", "f+warrior1  f  f", add(AI::MissionType::None, 1), 60},
        {"one further on", "f+warrior1  f  f  f", add(AI::MissionType::None, 3), 15},
        {"a city to capture", "f+warrior1  f  f", add(AI::MissionType::Capture, 1), 60},
        {"not for a part of a centipede", "f+warrior1  f  f",
         [&](Rating& m) { add(AI::MissionType::Capture, 1)(m), m.Unit(0).leader = 9; }, 0},
        {"a quiet city of its own", "f+warrior1  f1/city  f", Nothing, -10},
        {"somebody else's", "f+warrior1  f2/city  f", [](Rating& m) { m.SetOpinion(-1); }, 100},
        {"poison", "f+warrior1  f/mycelium  f", Nothing, -70},
        {"poison for the weak", "f+warrior1  f/mycelium  f", [](Rating& m) { m.Unit(0).health = 20; }, -170},
    };
    for (const Case& c : cases) {
        Rating match({c.map});
        c.before(match);
        const TileData& tile = match.Tile(1, 0);
        // Where the second tile is taken, as in the rows that begin with a mountain, the unit on
        // it is rated where it stands. Otherwise the unit on the first tile is rated as if it had
        // gone there.
        const UnitState& unit = tile.unit ? *tile.unit : match.Unit(0);
        EXPECT_FLOAT_EQ(AI::RatePosition(match, match.Player(1), unit, tile, c.canAttack), c.score) << c.what;
    }
}

// A warrior adds 2 and a giant 4 if they can reach the city, and the sum counts: 4 + 2 with both.
// Units of the city's owner add nothing, and a tile without a city has no threat level above 0.
TEST(Rating, OfDangerForCities)
{
    const auto threat = [](const std::string& row) {
        // The match ends with the call, which is fine as the result is a plain number.
        Rating match({row});
        return AI::GetCityThreatLevel(match, match.Tile(0, 0));
    };
    EXPECT_FLOAT_EQ(threat("f1/city  f  f+warrior2"), 2); // one step and a blow
    EXPECT_EQ(threat("f1/city  f  f  f+warrior2"), 0);
    EXPECT_EQ(threat("f1/city  f  f+giant2"), 0); // too slow
    EXPECT_FLOAT_EQ(threat("f1/city  f+giant2  f+warrior2"), 4 + 2);
    EXPECT_EQ(threat("f1/city  f+giant1"), 0);
    EXPECT_EQ(threat("f1  f+giant2"), 0);
}

} // namespace rating_test
