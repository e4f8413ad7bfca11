/*
 * Checks how tasks count, when they are reached and that they are reported once. A task is given
 * by EnableTaskAction, moved on by Bump or by the state of the match, and judged by
 * GameState::CheckTask, which queues a TaskCompletedAction. The two helpers below wrap the first
 * and the last of these steps for player 1. Check empties the action stack, so each call shows
 * only what has been queued since the one before.
 */
#include "logic/rules/player/EnableTaskAction.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

namespace task_test {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

/// Gives player 1 the task, which may be reached at once.
TaskBase& Enable(TestMatch& match, TaskData::Type type)
{
    // The action may already queue a report if the goal is met. The reference returned is to the
    // player's own task, so later bumps and checks act on the same object.
    EnableTaskAction(1, type).Execute(match);
    return *GameState::TryGetTask(match.Player(1), type);
}

/// Asks whether player 1 has reached a goal, and says what was reported.
std::vector<std::string> Check(TestMatch& match, TaskData::Type type)
{
    match.CheckTask(match.Player(1), type);
    std::vector<std::string> texts = ActionTexts(match);
    // Without this, an old report would show up again in the next check and look like a second
    // one.
    match.ActionStack.clear();
    return texts;
}

TEST(Tasks, CountTurnsWithoutAFight)
{
    TestMatch match({"f1/city f2/city"});
    TaskBase& task = Enable(match, TaskData::Type::Pacifist);
    // Four quiet turns are one short of the goal. The reset throws them away; otherwise the first
    // bump of the next loop would be the fifth.
    for (int32_t turn = 1; turn < 5; ++turn) EXPECT_FALSE(task.Bump(match, 1));
    task.Reset();
    EXPECT_THAT(Check(match, TaskData::Type::Pacifist), IsEmpty());
    // Bump only tells that the goal is met. The report comes from the check that follows.
    for (int32_t turn = 1; turn <= 5; ++turn) EXPECT_EQ(task.Bump(match, 1), turn == 5);
    EXPECT_THAT(Check(match, TaskData::Type::Pacifist), ElementsAre("TaskCompletedAction Type: Pacifist"));

    // Reported once, and no fight takes it back.
    task.Reset();
    EXPECT_THAT(Check(match, TaskData::Type::Pacifist), IsEmpty());
    EXPECT_EQ(task.GetCompletionStatus(match, match.Player(1)), "5/5");
}

TEST(Tasks, CountTheKillThatEnabledThem)
{
    TestMatch match({"f1/city f2/city"});
    TaskBase& task = Enable(match, TaskData::Type::Killer);
    // The loop starts at 2 because the task is created with one kill. Nine bumps therefore reach
    // 10.
    for (int32_t kill = 2; kill <= 10; ++kill) EXPECT_EQ(task.Bump(match, 1), kill == 10) << kill;
    EXPECT_THAT(Check(match, TaskData::Type::Killer), ElementsAre("TaskCompletedAction Type: Killer"));
}

TEST(Tasks, GoOnCountingOnceTheyAreReached)
{
    TestMatch match({"f1/city f2/city"});
    TaskBase& killer = Enable(match, TaskData::Type::Killer);
    for (int32_t kill = 2; kill <= 10; ++kill) killer.Bump(match, 1);
    TaskBase& explorer = Enable(match, TaskData::Type::Explorer); // all is explored already
    // Clears the stack of both reports, the killer's and the one the explorer task queued when it
    // was enabled. That is why the checks at the end find nothing.
    Check(match, TaskData::Type::Killer);
    ASSERT_TRUE(killer.IsCompleted && explorer.IsCompleted);

    EXPECT_TRUE(killer.Bump(match, 5)) << "a kill is one, whatever the amount";
    EXPECT_TRUE(explorer.Bump(match, 5));
    // 10 + 1 = 11, as the amount of 5 is ignored for kills. The explorer task does use it: two
    // explored tiles + 5 = 7, more than the map has, since a reached task is no longer recounted.
    EXPECT_EQ(dynamic_cast<KillerTask&>(killer).Kills, 11);
    EXPECT_EQ(dynamic_cast<ExplorerTask&>(explorer).ExploredTiles, 7);
    EXPECT_THAT(Check(match, TaskData::Type::Killer), IsEmpty());
    EXPECT_THAT(Check(match, TaskData::Type::Explorer), IsEmpty());
}

TEST(Tasks, LookAtWhatThePlayerOwns)
{
    // Six cities, the first of them the capital, which does not count itself.
    TestMatch match({"f1/city f1/city f1/city f1/city f1/city f1/city f2/city"});
    const PlayerState& player = match.Player(1);
    TaskBase& network = Enable(match, TaskData::Type::Network);
    // Tiles 0 to 4 are the capital and four other cities. The capital is left out, which gives 4/5
    // until the sixth city is connected.
    for (int32_t x = 0; x < 5; ++x) match.Tile(x, 0).improvement->connectedToCapitalOfPlayer = 1;
    EXPECT_THAT(Check(match, TaskData::Type::Network), IsEmpty());
    EXPECT_EQ(network.GetCompletionStatus(match, player), "4/5");
    match.Tile(5, 0).improvement->connectedToCapitalOfPlayer = 1;
    EXPECT_THAT(Check(match, TaskData::Type::Network), ElementsAre("TaskCompletedAction Type: Network"));

    TaskBase& metropolis = Enable(match, TaskData::Type::Metropolis);
    match.Tile(6, 0).improvement->level = 5; // somebody else's
    match.Tile(3, 0).improvement->level = 4;
    EXPECT_THAT(Check(match, TaskData::Type::Metropolis), IsEmpty());
    // The progress is the highest level among the player's own cities, here 4. The level 5 on tile
    // 6 is player 2's and does not count.
    EXPECT_EQ(metropolis.GetCompletionStatus(match, player), "4/5");
    match.Tile(3, 0).improvement->level = 5;
    EXPECT_THAT(Check(match, TaskData::Type::Metropolis), ElementsAre("TaskCompletedAction Type: Metropolis"));
}

TEST(Tasks, AreReachedByAStarAndMaybeAtOnce)
{
    TestMatch match({"f1/city f2/city"});
    match.Player(1).SetCurrency(98);
    Enable(match, TaskData::Type::Wealth);
    const auto earn = [&] {
        // The 40 is the delay, not the amount: each call earns 1. From 98 the first call gives 99
        // and the second 100, which is reported. The third leaves that one report as it is.
        IncreaseCurrencyAction(1, {}, 40).Execute(match);
        return match.ActionStack.size();
    };
    EXPECT_EQ(earn(), 0u);
    EXPECT_EQ(earn(), 1u);
    EXPECT_EQ(earn(), 1u);

    TestMatch rich({"f1/city f2/city"});
    // The goal is met before the task exists, so enabling it has to check at once instead of
    // waiting for the next income.
    rich.Player(1).SetCurrency(100);
    Enable(rich, TaskData::Type::Wealth);
    EXPECT_THAT(ActionTexts(rich), ElementsAre("TaskCompletedAction Type: Wealth"));
    EnableTaskAction(1, TaskData::Type::Wealth).Execute(rich); // one has a task once
    EXPECT_EQ(rich.Player(1).tasks.size(), 1u);
}

TEST(Tasks, LookForLandAndLighthouses)
{
    TestMatch match({"f       f f2/city", //
                     "f1/city f f      "});
    const auto explore = [&](int32_t x, int32_t y, bool explored) { match.Tile(x, y).SetExplored(1, explored); };
    // Only the bottom row, y = 0, is explored. That includes two of the four corners where the
    // lighthouses are, hence 2/4.
    for (const int32_t x : {0, 1, 2})
        for (const int32_t y : {0, 1}) explore(x, y, y == 0);

    TaskBase& lighthouses = Enable(match, TaskData::Type::ExploreLighthouses);
    EXPECT_EQ(lighthouses.GetCompletionStatus(match, match.Player(1)), "2/4");
    EXPECT_EQ(ExploreLightHouseTask::TryGetFirstDiscoveredLighthouseTile(1, match), WorldCoordinates(0, 0));
    EXPECT_EQ(ExploreLightHouseTask::TryGetFirstDiscoveredLighthouseTile(PlayerState::NATURE_PLAYER_ID, match),
              WorldCoordinates::NULL_COORDINATES);
    explore(0, 1, true);
    explore(2, 1, true);
    EXPECT_THAT(Check(match, TaskData::Type::ExploreLighthouses), ElementsAre("TaskCompletedAction Type: ExploreLighthouses"));

    // With the two upper corners explored, five of the six tiles are known. The bump of 100 is
    // lost in the recount, and only (1,1) completes the task.
    TaskBase& explorer = Enable(match, TaskData::Type::Explorer); // it counts anew whatever it was told
    explorer.Bump(match, 100);
    EXPECT_THAT(Check(match, TaskData::Type::Explorer), IsEmpty());
    EXPECT_EQ(explorer.GetCompletionStatus(match, match.Player(1)), "5/6");
    explore(1, 1, true);
    EXPECT_THAT(Check(match, TaskData::Type::Explorer), ElementsAre("TaskCompletedAction Type: Explorer"));
}

} // namespace task_test
