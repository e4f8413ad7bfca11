/*
 * Checks how a run ends, that one failure does not stop the others, and how the command line is
 * read. Diary hands a saving task over when the stage quits; the run waits for it up to a limit
 * and then clears the objects, which is when Diary writes its last word.
 */
#include "stage/core/Frame.h"
#include "stage/core/Kind.h"
#include "tests/support/StageTest.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

using Arguments = std::vector<std::string>;

class RunTest : public StageTest {};

std::string lastWords;

class Diary : public Kind<Diary> {
public:
    Task<> Save(double seconds)
    {
        co_await Wait(TimeSpan::FromSeconds(seconds));
        lastWords += "saved ";
    }
    // Reads time only when the stage quits, so a test may set it after Add has already enabled the
    // component.
    void Quit(std::vector<Task<>>& tasks) { tasks.push_back(Save(time)); }
    void OnEnabled() override { Stage::OnQuit.Add(*this, &Diary::Quit); }
    void OnDisabled() override { lastWords += "closed"; }

    double time = 0;
};

TEST_F(RunTest, EndsWhenEverybodyIsReadyOrTheTimeIsOver)
{
    // Saving time, expected length and words: a task of 9 seconds is given up after 3, so saved is
    // missing.
    const std::tuple<double, double, const char*> runs[] = {{0, 0, "saved closed"}, {1, 1, "saved closed"}, {9, 3, "closed"}};
    for (const auto& [time, lasts, words] : runs) {
        lastWords.clear();
        Object::Make("diary").Add<Diary>().time = time;
        const double start = Clock::Seconds();
        Stage::Quit();
        Stage::Run(Options::Parse({"--step", "1/10"}));
        EXPECT_NEAR(Clock::Seconds() - start, lasts, 0.11);
        EXPECT_EQ(lastWords, words);
        EXPECT_TRUE(Stage::Root().Children().empty());
    }
}

TEST_F(RunTest, GoesOnWhenSomebodyFails)
{
    struct Listener : Owner {
        int frames = 0;
        void Fail() { throw std::runtime_error("listener"); }
        void Count() { ++frames; }
    } listener;
    struct Faulty : Kind<Faulty> {
        void OnCreated() override { throw std::runtime_error("created"); }
        void Update() override { throw std::runtime_error("update"); }
    };
    // Added before Count, so frames reaches 1 only if the exception does not end the round.
    Stage::OnLayout.Add(listener, &Listener::Fail);
    Stage::OnLayout.Add(listener, &Listener::Count);
    Object::Make("faulty").Add<Faulty>();
    Run();
    EXPECT_EQ(listener.frames, 1);
    EXPECT_THAT(journal.entries, ElementsAre(HasSubstr("created"), HasSubstr("update"), HasSubstr("listener")));
}

TEST_F(RunTest, UnderstandsItsOptions)
{
    const Options options = Options::Parse({"--size", "720x1280", "--offscreen", "3", "--step", "0.5", "--frames", "7"});
    EXPECT_TRUE(options.isOffscreen);
    EXPECT_EQ(options.width, 720);
    EXPECT_EQ(options.height, 1280);
    EXPECT_EQ(options.step, 0.5);
    EXPECT_EQ(options.frames, 7);
    // The option --offscreen takes no value, so the 3 is left over.
    EXPECT_THAT(options.rest, ElementsAre("3"));
    // A shot without a frame count means 90 frames, but not when a step is given.
    EXPECT_EQ(Options::Parse({"--shot", "a.png"}).frames, 90);
    EXPECT_EQ(Options::Parse({"--shot", "a.png", "--step", "1/30"}).frames, std::nullopt);
    for (const Arguments& wrong :
         {Arguments{"--size"}, {"--size", "7"}, {"--size", "-7x7"}, {"--step", "1/0"}, {"--frames", "x"}})
        EXPECT_THROW(Options::Parse(wrong), std::invalid_argument) << wrong.back();
}

} // namespace
