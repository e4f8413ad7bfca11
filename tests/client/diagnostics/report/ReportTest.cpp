#include "base/CodePlace.h"
#include "client/diagnostics/report/BugReport.h"
#include "client/diagnostics/report/CrashReporter.h"
#include "client/diagnostics/report/FailureCommands.h"
#include "client/platform/services/Device.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "stage/system/CrashKeys.h"
#include "stage/system/System.h"
#include "tests/client/core/app/AppTest.h"

#include <thread>

namespace report_test {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

/// A laptop of which everything is known.
struct Laptop : System {
    // Puts itself in the place of the system for as long as it lives, so it must exist before the
    // report is built, and two must not overlap.
    Laptop() { Replace(this); }
    ~Laptop() override { Replace(nullptr); }

    std::vector<std::string> Languages() override { return {"pt-BR", "en"}; }
    std::string OperatingSystem() override { return "Linux 6.1"; }
    std::string MachineName() override { return "Folding Book 3"; }
    std::string ProcessorName() override { return "Abacus 9"; }
    int64_t Memory() override { return int64_t(3584) << 20; }
    int Processors() override { return 12; }
    std::optional<Battery> GetBattery() override { return battery; }

    std::optional<Battery> battery;
};

struct ReportTest : AppTest {
    ReportTest() { Input::Open({}); }
    ~ReportTest() override { Input::Close(); }

    /// Beginning so many seconds after the count was cleared.
    void PressCorner(int times, double start = 0.1)
    {
        Run(start);
        // A press takes 0.2 seconds, half of it down and half up, so five fit well into the two
        // seconds allowed. The pointer is on the last pixel at the lower right.
        for (int i = 0; i < times; ++i)
            for (const bool isDown : {true, false}) {
                Puppet::MovePointer({1279, 719});
                Puppet::PressMouse(isDown);
                Run(0.1);
            }
    }
    static bool IsOffered() { return PopupManager::PopupShowing(); }
    static std::string Past() { return ReadFile(BugReport::GetLogFileFullPath(false)); }
};

TEST_F(ReportTest, TellsWhatTheMachineIsAndWhatWasLogged)
{
    Laptop laptop;
    Boot();
    for (int i = 0; i < 3; ++i) Journal::Warning("It rains");
    Journal::Warning("It snows");
    // The same words as the first entries, but of another kind and not next to them, so they get a
    // block of their own. Only the three equal neighbours are folded into one block with a count.
    Journal::Write(Journal::Kind::Error, "It rains", "roof+0x1 leak\n");
    const std::string text = BugReport::BuildText();
    EXPECT_THAT(text, testing::StartsWith("## Quennoria Info ##\n  Semantic Version 0."));
    EXPECT_THAT(text,
                HasSubstr("  Operating System Linux 6.1\n  Device Type Desktop\n  Device Model Folding Book 3\n"
                          "  CPU Type Abacus 9\n  CPU Count 12\n  System Memory 3.5 GB\n\n## Battery Info ##\n  Utc Time "));
    EXPECT_THAT(text, HasSubstr("Z\n## Stage Info ##\n")); // nothing is known of a battery
    EXPECT_THAT(text, HasSubstr("\n  System Language Portuguese\n  Platform Linux\n"));
    EXPECT_THAT(text, HasSubstr("\n\n## Display Info ##\n  Resolution 1280x720\n"));
    EXPECT_THAT(text, HasSubstr("\n  Current Level StartScene (Index: Unknown)\n"));
    EXPECT_THAT(text, HasSubstr("\n  Device Name Unknown\n")); // the window is blind
    EXPECT_THAT(text,
                testing::EndsWith("--Warning( 3)\nIt rains\n\n--Warning\nIt snows\n\n--Error\nIt rains\nroof+0x1 leak\n\n"));
    TakeErrors();

    // Without a battery the section held just the time. Now its state and level follow.
    laptop.battery = {.isCharging = false, .level = 0.5f};
    EXPECT_THAT(BugReport::BuildText(), HasSubstr("\n  StatusDischarging\n  Battery Level0.5\n\n## Stage Info ##\n"));
}

TEST_F(ReportTest, WritesSizesAsPeopleReadThem)
{
    // Units change at full powers of 1024: one byte below a megabyte is still written in KB, and
    // 1536 is 1.5 KB. The last size checks the largest unit that 64 bits can reach.
    const std::pair<int64_t, std::string> sizes[] = {{0, "0 B"},
                                                     {1023, "1023 B"},
                                                     {1536, "1.5 KB"},
                                                     {int64_t(4096) << 20, "4 GB"},
                                                     {(int64_t(1) << 20) - 1, "1023.999 KB"},
                                                     {int64_t(5) << 60, "5 EB"}};
    for (const auto& [size, text] : sizes) EXPECT_EQ(BugReport::GetBytesReadable(size), text);
}

TEST_F(ReportTest, EightThreadsLogWhileItIsBuiltAndNoLineIsLost)
{
    constexpr int THREADS = 8, LINES = 12'500;
    Boot();
    std::vector<std::thread> threads;
    std::atomic<int> running = THREADS;
    for (int i = 0; i < THREADS; ++i)
        threads.emplace_back([&, i] {
            // The text changes every 100 lines, and the threads start at different ones, so
            // neighbours are sometimes equal and folded and sometimes not.
            for (int line = 0; line < LINES; ++line) Log::Warning("crowd {0}", (i + line / 100) % 3);
            --running;
        });
    size_t longest = 0;
    while (running > 0) longest = std::max(longest, BugReport::BuildText().size());
    for (std::thread& thread : threads) thread.join();

    // Built again after all threads have joined, since the texts made meanwhile may lack lines. A
    // folded block counts by the number in its heading, such as 3 in "--Warning( 3)", and one
    // without a number counts as 1.
    std::istringstream text(BugReport::BuildText());
    int count = 0;
    for (std::string head, line; std::getline(text, line); head = line)
        if (line.starts_with("crowd ")) count += head.ends_with(")") ? std::stoi(head.substr(head.find('(') + 1)) : 1;
    EXPECT_EQ(count, THREADS * LINES);
    EXPECT_GT(longest, 0u);
}

TEST_F(ReportTest, AnEveningFullOfErrorsKeepsItsBeginningAndItsEnd)
{
    Boot();
    Journal::Warning("the cause");
    const std::string details(1000, '.');
    // About 50 MB of different lines, so that folding cannot save any room and the middle has to
    // be dropped. The first cause and the latest entries must survive, with a note on how many are
    // missing.
    for (int i = 0; i < 50'000; ++i) Journal::Warning("{0} {1}", i, details);
    const std::string text = BugReport::BuildText();
    EXPECT_LT(text.size(), BugReport::MOST_BYTES * 5 / 4);
    EXPECT_THAT(text, AllOf(HasSubstr("\nthe cause\n"), HasSubstr("\n49999 ."), HasSubstr(" entries are left out here)\n")));
}

TEST_F(ReportTest, FivePressesInTheCornerWithinTwoSecondsOfferIt)
{
    Boot();
    PressCorner(4);
    EXPECT_FALSE(IsOffered());
    Run(2.1); // the count is cleared
    // Four more would make eight if the count had not been cleared in between.
    PressCorner(4, 0);
    EXPECT_FALSE(IsOffered());
    Run(2.1);
    Puppet::PutFinger(0, {1200, 650});
    Run(1.5);
    Puppet::LiftFinger(0, {1200, 650}); // however long, it is one press
    Run(2.1);
    EXPECT_FALSE(IsOffered());
    GameManager::SetTimeScale(4); // as in a hurry
    // Game time now runs four times as fast, but the two seconds must not. Nine presses take 1.8
    // seconds, so the count is cleared at most once among them, and at least five remain on one
    // side of that moment.
    PressCorner(9, 0);
    ASSERT_TRUE(IsOffered());
    EXPECT_THAT(PopupManager::GetCurrentPopup()->object.Below<Label>(),
                testing::Contains(testing::Pointee(testing::Field(&Label::text, HasSubstr(options.data.filename().string())))));
}

TEST_F(ReportTest, APhoneSendsTheLogOfThisSessionAndTheLastOne)
{
    options.isPhone = true;
    Start();
    Boot();
    std::vector<DeviceStandIn::Shared>& shared = DeviceStandIn::Get().shared;
    shared.clear();
    BugReport::SendPastLogFile();
    EXPECT_THAT(shared, testing::IsEmpty()); // there was none
    Journal::Warning("first");
    // Pausing writes the log of the session so far, as a phone may end an app in the background
    // without a word. So the past log has the first entry only, while the current one is built
    // when it is sent.
    Puppet::GoAway(true); // it pauses
    Run();
    Puppet::GoAway(false);
    Journal::Warning("second");
    BugReport::SendPastLogFile();
    BugReport::SendCurrentLogFile();
    ASSERT_EQ(shared.size(), 2u);
    EXPECT_EQ(shared[0].name + ' ' + shared[1].name, "Logs_past.txt Logs_current.txt");
    EXPECT_THAT(shared[0].content, AllOf(HasSubstr("first"), Not(HasSubstr("second"))));
    EXPECT_THAT(shared[1].content, AllOf(HasSubstr("first"), HasSubstr("second")));
    EXPECT_EQ(shared[0].subject, "QuennoriaLogs");
}

TEST_F(ReportTest, APictureWithoutMemoryMakesTheGraphicsCheap)
{
    Boot();
    const double rate = Stage::highestRate;
    Journal::Error("Failed to create RenderTexture");
    // The journal entry takes effect in a frame, not at once. The first message leaves the rate
    // alone, and only the second lowers it to 30.
    Run();
    EXPECT_EQ(Stage::highestRate, rate);
    Journal::Warning("Failed to create RenderTexture of 4 x 4");
    Run();
    EXPECT_EQ(Stage::highestRate, 30);
    // The rate is shared by the whole program, so it is put back for the tests that follow.
    Stage::highestRate = rate;
    TakeErrors();
}

TEST_F(ReportTest, AnExceptionSavesTheMatchEndsTheGameAndIsInBothFiles)
{
    CrashReporter::Open("0.1.787", "0123456789ab");
    CrashKeys::Set("report_test", "walking");
    OpenMatch();
    Run(2);
    // Changed without a command, so finding 77 after the restart proves that the match was saved
    // at the failure and not earlier.
    GameManager::LocalPlayer()->currency = 77;
    FailureCommands::Fail();
    // Asking for the failure does not end the game by itself; the exception comes in a later
    // frame, and the game is seen to have quit after two.
    EXPECT_FALSE(Stage::HasQuit());
    Run();
    Run();
    EXPECT_TRUE(Stage::HasQuit());
    EXPECT_EQ(Stage::exitCode, 1);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("wanted the game to fail")));
    // Ends the stage, so that the log and the crash file are read in their final form.
    Stage::Clear();
    EXPECT_THAT(Past(), HasSubstr("--Exception\nstd::runtime_error: A developer wanted"));
    const std::string_view code = CodePlace::Of(reinterpret_cast<const void*>(&CodePlace::Of)).file;
    EXPECT_THAT(ReadFile(CrashReporter::File()),
                AllOf(HasSubstr("\n  Semantic Version 0.1.787\n  Commit 0123456789ab\n"),
                      HasSubstr("  Cause std::runtime_error: A developer wanted"), HasSubstr("\n  report_test walking\n"),
                      HasSubstr(Format("\n## Stack ##\n{0}+0x", code))));

    Start();
    Manager().ResumeSingleplayerGame();
    Idle();
    EXPECT_EQ(GameManager::LocalPlayer()->currency, 77);
}

TEST_F(ReportTest, AFullDiskCostsNoOlderLogAndNoGoodEnd)
{
    Boot();
    const std::filesystem::path file = BugReport::GetLogFileFullPath(false);
    ReplaceFile(file, "the last one");
    // A folder with something in it takes the name of the temporary file, so the new log cannot be
    // written there. As the old log is replaced only by a finished file, it stays whole, and the
    // failed write is logged without changing the exit code.
    std::filesystem::create_directories(file.string() + "_tmp/in the way"); // as a script's `disk off`
    Stage::Quit();
    Stage::Clear();
    EXPECT_EQ(Past(), "the last one");
    EXPECT_EQ(Stage::exitCode, 0);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("The log could not be written")));
}

} // namespace report_test
