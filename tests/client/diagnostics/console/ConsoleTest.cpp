/*
 * Drives the developer console through its methods: lines are typed or handed to ExecuteCommand,
 * and Answer gives back what the console has written for the last command. The fixture builds a
 * new console for each test, and the helpers reach it through its one instance. The tests follow a
 * line as it becomes words, commands and variables, then the editing, completion and history of
 * the input, and last the text buffer as it wraps, overflows and takes lines from other threads.
 */
#include "client/diagnostics/console/DebugConsole.h"
#include "tests/support/ClientTest.h"

#include <thread>

namespace console_test {

class Console : public ClientTest {
protected:
    Console() { OpenFor("1"); }
    /// As the boot does, for a window of 1280 × 720.
    void OpenFor(const char* developer)
    {
        options.config["cl_developer"] = developer;
        Start();
        // There is one instance at a time, so an old console has to go before the next is added,
        // and the frame run after this lets it go. This matters when a test calls OpenFor again
        // after the constructor.
        if (DebugConsole::Instance()) DebugConsole::Instance()->object.Destroy();
        Run();
        DebugConsole& made = Object::Make("Console").Add<DebugConsole>();
        made.Init();
        made.Resize(134, 40);
    }
    static DebugConsole& Get() { return *DebugConsole::Instance(); }
    static std::string AnswerTo(std::string_view line)
    {
        // With true the typed line stays out of the answer; with false it is echoed behind a '>'.
        Get().ExecuteCommand(line, true);
        return Get().Answer();
    }
    static void Type(std::string_view text)
    {
        // Takes each char for a whole character, so the text has to be ASCII.
        for (const char letter : text) Get().Type(static_cast<char32_t>(letter));
    }
};

TEST_F(Console, IsHalfAsLargeAsTheScreen)
{
    EXPECT_EQ(Get().Columns(), 67);
    EXPECT_EQ(Get().Rows(), 20);
    // Half of 3 is rounded down to 1 and half of 0 is 0, yet the console keeps at least one column
    // and one row.
    for (const int size : {3, 0}) {
        Get().Resize(size, size);
        EXPECT_EQ(Get().Columns(), 1);
        EXPECT_EQ(Get().Rows(), 1);
    }
}

TEST_F(Console, LinesBecomeWordsAndAnswers)
{
    std::vector<std::string> heard;
    DebugConsole::AddCommand(
        "tell", [&](DebugConsole::Arguments words) { heard.assign(words.begin(), words.end()); }, "");
    using Words = std::vector<std::string>;
    // Words part at spaces and tabs, quotation marks join them, and a quotation left open ends
    // with the line. An added command is found in other case too, as TELL shows.
    const std::pair<const char*, Words> LINES[] = {
        {"  TELL  one\ttwo ", {"one", "two"}},
        {"tell x \"a b\" y", {"x", "a b", "y"}},
        {"tell \"a\" b c\" d", {"a b c", "d"}}, // a word that closes its own quotation still takes the next ones
        {"tell \"a b c", {"a b c"}},
    };
    for (const auto& [line, words] : LINES) {
        AnswerTo(line);
        EXPECT_EQ(heard, words) << line;
    }
    SmallMap<std::string, std::string> variables{{"fps", "30"}};
    // Reading and writing return false for a name that is not held, which tells the console that
    // the word is no variable.
    Get().SetReadWriteVariableDelegates(
        [&](const std::string& name, std::string& value) {
            if (!variables.Contains(name)) return false;
            value = variables[name];
            return true;
        },
        [&](const std::string& name, const std::string& value) {
            if (!variables.Contains(name)) return false;
            variables[name] = value;
            return true;
        },
        [&] { return variables; });
    // The text of the exception becomes the answer, and the console goes on.
    DebugConsole::AddCommand(
        "fail", [](DebugConsole::Arguments) { throw std::invalid_argument("so not"); }, "");
    // The order counts: fps is set to 60 before vars lists it. Unlike the added tell, the built-in
    // write is not found when its case differs.
    const std::pair<const char*, const char*> ANSWERS[] = {
        {"write one  two", "one two\n\n"},
        {"fps", "fps = 30\n\n"},
        {"fps 60", "variable 'fps' was set to '60'\n\n"},
        {"vars", "fps                       60\n\n"},
        {"Write it", "Unknown command: Write\n\n"},
        {"fail", "so not\n\n"},
    };
    for (const auto& [line, answer] : ANSWERS) EXPECT_EQ(AnswerTo(line), answer) << line;
    Get().ExecuteCommand("write said", false);
    EXPECT_EQ(Get().Answer(), ">write said\nsaid\n\n");
}

TEST_F(Console, TheLineIsEditedAndCompleted)
{
    // On an empty line this must change nothing.
    Get().Backspace();
    Type("al");
    DebugConsole::AddCommand(
        "alpha", [](DebugConsole::Arguments) {}, "");
    DebugConsole::AddCommand(
        "Alps", [](DebugConsole::Arguments) {}, "");
    // Both names fit "al" whatever their case, so the line grows to their common start and the
    // choices are listed.
    Get().TabComplete();
    EXPECT_EQ(Get().InputLine(), "alp");
    EXPECT_NE(Get().Answer().find(" alpha\n Alps\n"), std::string::npos);
    Type("h");
    // Now a single name fits, so it is completed with a space behind it, ready for arguments.
    Get().TabComplete();
    EXPECT_EQ(Get().InputLine(), "alpha ");
    Get().TabComplete(); // nothing begins like this
    EXPECT_EQ(Get().InputLine(), "alpha ");
    // Six characters stand there already; whatever goes beyond the buffer is dropped.
    Type(std::string(600, 'x'));
    EXPECT_EQ(Get().InputLine().size(), DebugConsole::INPUT_BUFFER_SIZE);
    EXPECT_EQ(Get().CursorPosition(), DebugConsole::INPUT_BUFFER_SIZE);
    Get().Backspace();
    EXPECT_EQ(Get().InputLine().size(), DebugConsole::INPUT_BUFFER_SIZE - 1);
}

TEST_F(Console, TheLastThousandLinesComeBack)
{
    Get().HistoryPrev(); // there is nothing yet
    for (int i = 0; i < 1500; ++i) Get().HistoryStore(Format("{0}", i));
    Type("new");
    // Going back keeps the unfinished line, and going forward finds it again. The second step
    // forward meets nothing newer and stays there.
    Get().HistoryPrev();
    EXPECT_EQ(Get().InputLine(), "1499");
    Get().HistoryNext();
    Get().HistoryNext();
    EXPECT_EQ(Get().InputLine(), "new");
    // Far more steps than there are lines, so the last ones have to stop at the oldest. Of the
    // numbers 0 to 1499 the last thousand begin at 500.
    for (int i = 0; i < 2000; ++i) Get().HistoryPrev();
    EXPECT_EQ(Get().InputLine(), "501"); // the one before made room for what was being typed
}

TEST_F(Console, WhatIsWrittenWrapsAndTheOldestGoes)
{
    // Tags and the entity are left out, a lone less-than sign stays, and a letter the console
    // cannot hold becomes a question mark.
    EXPECT_EQ(AnswerTo("write <b>bold</b> &amp;x < y Ünï ж"), "bold x < y Ünï ?\n\n");
    // 70 letters need two rows of 67 columns, yet the answer gives them back as one line.
    const std::string long70(70, 'a');
    EXPECT_EQ(AnswerTo("write " + long70), long70 + "\n\n");
    // As many lines as the buffer has rows, so that what follows is written over old and longer
    // text.
    const int rows = int(DebugConsole::LOG_BUFFER_SIZE) / Get().Columns();
    for (int i = 0; i < rows; ++i) DebugConsole::Write("a line that is rather long");
    EXPECT_EQ(AnswerTo("write short"), "short\n\n"); // and nothing of what stood there before
    Get().Clear();
    EXPECT_EQ(Get().Answer(), "\n");
}

TEST_F(Console, EveryThreadLogs)
{
    DebugConsole::Logger& logger = DebugConsole::Logger::Install();
    logger.LogLevel = Logger::LoggingLevel::Info;
    Get().ExecuteCommand("write", true);
    std::vector<std::thread> threads;
    for (int i = 0; i < 8; ++i)
        threads.emplace_back([] {
            for (int line = 0; line < 1000; ++line) Log::Info("a line");
            Log::Verbose("not this");
        });
    // The threads have to be done before the answer is read, or the count of 8 × 1000 lines would
    // depend on their timing.
    for (std::thread& thread : threads) thread.join();
    Run();
    const std::string answer = Get().Answer();
    EXPECT_EQ(answer.find("not this"), std::string::npos);
    EXPECT_EQ(std::ranges::count(answer, '\n'), 8002); // and that of write, and the empty one at the end
    // Log would otherwise keep this logger for the tests that come after.
    Log::RemoveLogger(logger);
}

TEST_F(Console, PlayersHaveNone)
{
    // The constructor has already made a console for a developer; this one takes its place.
    OpenFor("0");
    bool hasRun = false;
    DebugConsole::AddCommand(
        "tell", [&](DebugConsole::Arguments) { hasRun = true; }, "");
    DebugConsole::Write("a line");
    // Without the developer setting neither the written line nor the command gets through, and the
    // answer stays an empty line.
    EXPECT_EQ(AnswerTo("tell"), "\n");
    EXPECT_FALSE(hasRun);
    EXPECT_FALSE(DebugConsole::IsOpen());
}

} // namespace console_test
