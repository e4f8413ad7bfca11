/*
 * Pins down how an ActionManager works on a GameState: a command given to it joins the state's
 * list, runs when its turn comes and may push actions, which run from the top of the state's stack
 * before the next command. The fixture owns state and manager, and its commands, actions and
 * callbacks add words to one string, so a test can read the order of events from it. Tests that
 * break a run on purpose repair the stacks by hand, because a failure leaves its work in the
 * state.
 */
#include "logic/engine/ActionManager.h"

#include "logic/engine/ActionBase.h"
#include "logic/engine/ActionManagerUtils.h"
#include "logic/model/GameState.h"

#include <gtest/gtest.h>
#include <pthread.h>

namespace action_manager_test {

using Work = std::function<void(GameState&)>;

/// An action and a command that only do what the test wants.
class TestAction : public Action<ActionType::None> {
public:
    explicit TestAction(Work work = {}) : work(std::move(work)) {}
    std::string_view ClassName() const override { return "TestAction"; }
    void Execute(GameState& gameState) override
    {
        if (work) work(gameState);
    }

private:
    Work work;
};

class TestCommand : public Command<CommandType::None> {
public:
    TestCommand(uint8_t playerId, Work work) : Command(playerId), work(std::move(work)) {}
    std::string_view ClassName() const override { return "TestCommand"; }
    void Execute(GameState& gameState) const override { work(gameState); }

private:
    Work work;
};

class ActionManagerTest : public ::testing::Test {
protected:
    ActionManagerTest()
    {
        state.Version = VersionManager::GAME_VERSION;
        for (const uint8_t id : {1, 2}) state.PlayerStates.emplace_back().Id = id;
        manager.OnStartedProcessing = [this] { happened += "started "; };
        manager.OnFinishedProcessing = [this] { happened += "finished "; };
    }

    // Takes the checked way in: a refused command gives false and fills error, while an exception
    // thrown by the run passes through to the test.
    bool Give(Work work, uint8_t playerId = 1)
    {
        return manager.ExecuteCommand(std::make_shared<TestCommand>(playerId, std::move(work)), error);
    }
    Work Note(std::string name)
    {
        return [this, name](GameState&) { happened += name + " "; };
    }
    // Pushes in the order of the list, so the last name is noted first. The pairs are copied into
    // the lambda because the actions run after this call has returned.
    Work Push(std::vector<std::pair<std::string, Work>> actions)
    {
        return [this, actions](GameState& s) {
            for (const auto& [name, work] : actions)
                PushAction<TestAction>(s, [this, name, work](GameState& inner) {
                    happened += name + " ";
                    if (work) work(inner);
                });
        };
    }

    GameState state;
    // Has to stay declared below state, since members are built in order of declaration and the
    // manager is handed the state.
    ActionManager manager{state};
    std::string error;
    std::string happened;
};

TEST_F(ActionManagerTest, StopsWhatWouldNeverEnd)
{
    // This one keeps a single action on the stack for good. The next replaces one action by two,
    // so the stack grows by one a step. The third never returns, so its exception has to come out
    // of PushAction itself.
    const Work goOn = [&](GameState& s) { PushAction<TestAction>(s, goOn); };
    const Work multiply = [&](GameState& s) {
        for (int i = 0; i < 2; ++i) PushAction<TestAction>(s, multiply);
    };
    const Work fillMemory = [](GameState& s) {
        while (true) PushAction<TestAction>(s);
    };
    for (const Work& work : {goOn, multiply, fillMemory}) {
        EXPECT_THROW(Give([&](GameState& s) { PushAction<TestAction>(s, work); }), DerevuvoException);
        // The first failure left actions behind, and these run ahead of the new command, so it
        // fails again before "never" is noted.
        EXPECT_THROW(Give(Note("never")), DerevuvoException) << "it is still there";
        // Without this the next work would meet the old actions. CurrentCommand goes back to 0
        // together with the list it counts into.
        state.ActionStack.clear();
        state.CommandStack.clear();
        state.CurrentCommand = 0;
        manager.Reset(state);
    }
    EXPECT_EQ(happened, "started started started started started started ");
}

TEST_F(ActionManagerTest, RunsTheLastPushedFirstAndWhatItPushedBeforeTheRest)
{
    EXPECT_TRUE(Give(Push({{"1", {}}, {"2", Push({{"2a", {}}, {"2b", {}}})}, {"3", {}}})));
    // 3 is on top and goes first; 2 then puts 2a and 2b above the waiting 1, so 2b and 2a follow
    // and 1 comes last.
    EXPECT_EQ(happened, "started 3 2 2b 2a 1 finished ");
    EXPECT_EQ(state.CurrentCommand, 1);
    EXPECT_TRUE(state.ActionStack.empty());
    EXPECT_FALSE(manager.IsProcessing());
}

TEST_F(ActionManagerTest, TakesCommandsAtAnyTime)
{
    // One given while others run comes later in the same chain; one given at the end begins a new chain after the callback.
    bool isFirst = true;
    manager.OnFinishedProcessing = [&] {
        happened += "finished ";
        // Lets one call through: the chain of "late" ends in this callback too, and would
        // otherwise give another command without end.
        if (std::exchange(isFirst, false)) {
            // The start is reported inside this call, but the command runs after the callback has
            // returned, hence "started returned late".
            Give(Note("late"));
            happened += "returned ";
        }
    };
    Give([&](GameState&) {
        Give(Note("second"));
        happened += "first ";
    });
    EXPECT_EQ(happened, "started first second finished started returned late finished ");

    happened.clear();
    manager.ExecuteCommands({std::make_shared<TestCommand>(2, Note("a")), std::make_shared<TestCommand>(2, Note("b"))});
    EXPECT_EQ(happened, "started a b finished ") << "they are not checked";
}

TEST_F(ActionManagerTest, RefusesAnInvalidCommandWithoutATrace)
{
    EXPECT_FALSE(Give(Note("never"), 2));
    EXPECT_EQ(error, "Player 2 played an invalid command TestCommand with error Player mismatch");
    EXPECT_EQ(happened, "");
    EXPECT_TRUE(state.CommandStack.empty());
}

TEST_F(ActionManagerTest, HoldsActionsWhileThePlayerOwesADecision)
{
    state.AddPendingCommandTrigger({2, 0, CommandTriggerType::CityLevelUp, {}});
    Give(Push({{"somebody else's does not matter", {}}}));
    EXPECT_EQ(happened, "started somebody else's does not matter finished ");

    happened.clear();
    // The action is pushed before the trigger, yet it runs after the command at the earliest, and
    // by then player 1 owes an answer. The chain still reports its end, with "waits" left on the
    // stack.
    Give([&](GameState& s) {
        Push({{"waits", {}}})(s);
        s.AddPendingCommandTrigger({1, 0, CommandTriggerType::PeaceRequest, {}});
    });
    EXPECT_EQ(happened, "started finished ");
    EXPECT_FALSE(Give(Note("never")));
    EXPECT_EQ(error, "Player 1 played an invalid command TestCommand with error Pending command trigger exists");

    // The answer is checked in its own way, and sets the rest free.
    manager.ExecuteCommands({std::make_shared<TestCommand>(
        1, [](GameState& s) { s.PopPendingCommandTrigger(1, CommandTriggerType::PeaceRequest); })});
    EXPECT_EQ(happened, "started finished started waits finished ");
}

TEST_F(ActionManagerTest, DropsInvalidActions)
{
    class InvalidAction : public TestAction {
    public:
        using TestAction::TestAction;
        bool IsValid(const GameState&) const override { return false; }
    };
    Give([&](GameState& s) { PushAction<InvalidAction>(s, Note("never")); });
    EXPECT_EQ(happened, "started finished ");
    EXPECT_TRUE(state.ActionStack.empty());
}

TEST_F(ActionManagerTest, MeetsAFailureAgainInsteadOfForgettingIt)
{
    const auto fail = [](GameState&) { throw std::runtime_error("broken"); };
    EXPECT_THROW(Give([&](GameState& s) { PushAction<TestAction>(s, fail); }), std::runtime_error);
    EXPECT_EQ(happened, "started ") << "nothing is finished";
    EXPECT_FALSE(manager.IsProcessing());
    // "after" is already in the list when the old action throws again, so it is not lost: once the
    // stack is cleared it runs ahead of "last".
    EXPECT_THROW(Give(Note("after")), std::runtime_error);

    state.ActionStack.clear();
    Give(Note("last"));
    EXPECT_EQ(happened, "started started started after last finished ");
}

TEST_F(ActionManagerTest, CallsBackWhenNothingRunsAnyMore)
{
    const auto aborted = [this] { happened += "aborted "; };
    manager.AbortExecution(aborted);
    EXPECT_EQ(happened, "aborted ");
    manager.Reset(state);

    // From within a running command the callback is just stored. The chain ends as usual, and the
    // direct call below shows that it was kept.
    Give([&](GameState&) { manager.AbortExecution(aborted); });
    EXPECT_EQ(happened, "aborted started finished ") << "who stops the steps calls it";
    manager.OnAbortedProcessing();
    EXPECT_EQ(happened, "aborted started finished aborted ");
}

TEST_F(ActionManagerTest, EndsWhereTheListOfCommandsEnds)
{
    const auto command = std::make_shared<TestCommand>(1, [](GameState&) {});
    // The 65,534 entries share one command and count as already run, which leaves room for exactly
    // one more below 65,535, the largest 16-bit number. After that the checked way answers false
    // and the unchecked one throws, and neither adds to the list.
    state.CommandStack.assign(65'534, command);
    state.CurrentCommand = 65'534;
    EXPECT_TRUE(Give(Note("last")));
    EXPECT_EQ(state.CurrentCommand, 65'535);
    EXPECT_FALSE(Give(Note("never")));
    EXPECT_THROW(manager.ExecuteCommands({command}), DerevuvoException);
    EXPECT_EQ(state.CommandStack.size(), 65'535u);
    EXPECT_EQ(happened, "started last finished ");
}

TEST_F(ActionManagerTest, RunsActionsAloneUpToALimit)
{
    // Gives whether the queue came to an end, and how many actions left the stack.
    const auto runs = [&](size_t count) {
        state.ActionStack.clear();
        for (size_t i = 0; i < count; ++i) PushAction<TestAction>(state);
        const bool cameToAnEnd = ActionManagerUtils::PerformAllQueuedActions(state);
        return std::pair(cameToAnEnd, count - state.ActionStack.size());
    };
    EXPECT_EQ(runs(999), std::pair(true, size_t{999}));
    // All 1000 are gone and the answer is false even so; of 2000, 1001 go and 999 stay.
    EXPECT_EQ(runs(1000), std::pair(false, size_t{1000}));
    EXPECT_EQ(runs(2000), std::pair(false, size_t{1001}));

    state.ActionStack.clear();
    state.CommandStack.push_back(std::make_shared<TestCommand>(1, Note("never")));
    // A command is waiting but no action is, so the answer is false and the command is not
    // started.
    EXPECT_FALSE(ActionManagerUtils::SimulateAction(state));
    EXPECT_EQ(happened, "");
}

TEST_F(ActionManagerTest, NeedsNoStackForLongChains)
{
    int32_t left = 100'000;
    // Runs 100,000 times: once as the command, then 99,999 times as an action pushed by the run
    // before.
    Work next = [&](GameState& s) {
        if (--left > 0) PushAction<TestAction>(s, next);
    };
    Work run = [&](GameState&) { Give(next); };

    // Some devices give their threads little room.
    pthread_attr_t attributes;
    // 256 KiB for 100,000 runs is less than 3 bytes each, so runs nested in one another would
    // overflow the stack; each has to return before the next begins.
    pthread_attr_init(&attributes);
    ASSERT_EQ(pthread_attr_setstacksize(&attributes, 256 * 1024), 0);
    pthread_t thread;
    // A thread's start routine is a plain function pointer, which a lambda converts to only
    // without captures, so the work travels through the void pointer.
    const auto start = [](void* work) -> void* {
        GameState unused;
        (*static_cast<Work*>(work))(unused);
        return nullptr;
    };
    ASSERT_EQ(pthread_create(&thread, &attributes, start, &run), 0);
    // The thread uses locals of this test, so it has to end before they are read or destroyed.
    pthread_join(thread, nullptr);
    pthread_attr_destroy(&attributes);
    EXPECT_EQ(left, 0);
}

} // namespace action_manager_test
