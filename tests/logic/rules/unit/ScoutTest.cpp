/*
 * Checks the walk of an exploring unit: its dice, how it ranks neighbouring tiles in different
 * versions, and where it stops. Walk runs a whole chain of steps and returns the path with the
 * seeds, while Do runs a single step whose target is compared. The expected seeds and tiles are
 * fixed values, so a changed order of draws shows up here.
 */
#include "logic/rules/unit/ScoutMoveAction.h"

#include "tests/logic/rules/unit/Rules.h"

namespace scout_test {

using Places = std::vector<WorldCoordinates>;
using enum ScoutMoveAction::ScoutBehaviourType;

// The extra tile makes each row one wider than asked: Fields(9) gives nine rows of ten tiles.
std::vector<std::string> Fields(int32_t size)
{
    std::string row;
    for (int32_t x = 0; x < size; ++x) row += "f ";
    row += "f1"; // so that there is a player
    return std::vector<std::string>(size, row);
}

/// Lets the explorer take all its steps. Gives its way and the seeds of the steps.
std::pair<Places, std::vector<uint32_t>> Walk(TestMatch& match, const ScoutMoveAction& start)
{
    std::pair<Places, std::vector<uint32_t>> walk;
    match.ActionStack = {std::make_shared<ScoutMoveAction>(start)};
    while (!match.ActionStack.empty()) {
        // The pointer is taken before the action runs, because running may take it off the stack
        // while Path and Seed are read afterwards. Other actions are run too, but leave no entry.
        const auto step = std::dynamic_pointer_cast<ScoutMoveAction>(match.ActionStack.back());
        ActionManagerUtils::SimulateAction(match);
        if (!step) continue;
        walk.first = step->Path;
        walk.second.push_back(step->Seed);
    }
    return walk;
}

TEST(Scout, ThrowsTheSameDiceEverywhere)
{
    TestMatch match(Fields(9));
    const uint32_t seed = match.RandomHash().GetHash(3, 4);
    EXPECT_EQ(seed, 3358352963u);
    const auto [path, seeds] = Walk(match, {1, 7, 4, seed, WorldCoordinates(3, 4), {}});
    EXPECT_EQ(seeds, (std::vector{3358352963u, 2788018030u, 2606388353u, 2159815079u}));
    EXPECT_EQ(path.size(), 4u);
    EXPECT_EQ(path[0], WorldCoordinates(4, 4)) << "the seventh of eight equal ones";
}

TEST(Scout, LearnsToChoose)
{
    const WorldCoordinates center{3, 3};
    const auto step = [&](int32_t version, const Places& path, void (*prepare)(TestMatch&)) {
        TestMatch match(Fields(7), version);
        prepare(match);
        return Do<ScoutMoveAction>(match, 1, 7, 1, 3358352963u, center, path).To;
    };
    const auto nothing = [](TestMatch&) {};
    // All eight neighbours of (3,3), oldest first. (4,4) stands at both ends, so its latest visit
    // is the most recent one, and version 60 picks (3,4), whose last visit lies furthest back.
    const Places around{{4, 4}, {3, 4}, {2, 4}, {2, 3}, {2, 2}, {3, 2}, {4, 2}, {4, 3}, {4, 4}};
    EXPECT_EQ(step(59, around, nothing), WorldCoordinates(4, 3)) << "by chance";
    EXPECT_EQ(step(60, around, nothing), WorldCoordinates(3, 4)) << "where it has not been for longest";
    EXPECT_EQ(step(111, around, nothing), WorldCoordinates(3, 4));

    const auto fogInTheWest = [](TestMatch& match) { match.Tile(2, 3).SetExplored(1, false); };
    EXPECT_NE(step(97, {}, fogInTheWest), WorldCoordinates(2, 3)) << "whatever lies beside the fog is as good";
    EXPECT_EQ(step(98, {}, fogInTheWest), WorldCoordinates(2, 3));
    const auto fogFarAway = [](TestMatch& match) { match.Tile(0, 0).SetExplored(1, false); };
    // (2,2) is two steps from the fog at (0,0); the other neighbours of (3,3) are at least three
    // away.
    for (const int32_t version : {60, 97, 98, 111}) EXPECT_EQ(step(version, {}, fogFarAway), WorldCoordinates(2, 2)) << version;
}

TEST(Scout, StopsWhereThereIsNoWay)
{
    // No neighbour of (1,1) can be entered, so the 15 moves drop to 0 at once and no further step
    // is pushed.
    TestMatch match({"w w w", "w f1 w", "w w w"});
    for (const int32_t version : {59, 60, 111}) {
        match.Version = version;
        const auto step = Do<ScoutMoveAction>(match, 1, 7, 15, 1, WorldCoordinates(1, 1), Places());
        EXPECT_EQ(step.RemainingMoves, 0u);
        EXPECT_EQ(step.To, step.From);
        EXPECT_EQ(ActionNames(match), "");
    }
}

TEST(Scout, FindsTheVillage)
{
    TestMatch match({"f1/city f1 f t/city f f"});
    const auto path = Walk(match, {1, 7, 15, 1, WorldCoordinates(0, 0), {}, GoToNearestVillage}).first;
    EXPECT_EQ(path, (Places{{1, 0}, {2, 0}, {3, 0}, {3, 0}}));
}

} // namespace scout_test
