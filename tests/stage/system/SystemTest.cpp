/*
 * Checks what the program asks of the operating system: files, preferences, languages, addresses,
 * signals and random numbers. Each test works in a folder named after the process, and the
 * recorder collects complaints that are reported without an exception. Preferences, the data
 * folder and the current System are shared by the whole program, so tests that put their own in
 * place of System or open a preferences file let go of it at the end.
 */
#include "stage/system/System.h"

#include "stage/system/Chance.h"
#include "stage/system/Files.h"
#include "stage/system/Preferences.h"
#include "tests/support/JournalRecorder.h"

#include <csignal>
#include <fstream>
#include <sys/resource.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;

class SystemTest : public testing::Test {
protected:
    SystemTest() { fs::create_directories(folder); }
    ~SystemTest() override { fs::remove_all(folder); }

    const fs::path folder = fs::path(testing::TempDir()) / ("system-" + std::to_string(getpid()));
    JournalRecorder journal;
};

TEST_F(SystemTest, ReplacesFilesAsAWhole)
{
    const fs::path file = folder / "deep" / "er" / "match.state";
    ReplaceFile(file, "old");
    // The length is given because the text holds a zero byte; a size of 6 shows that it was not
    // cut there.
    ReplaceFile(file, std::string("new\0er", 6));
    EXPECT_EQ(ReadFile(file).size(), 6u);

    // A file that may not grow any more ends like a full disk: in the middle.
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit little{1000, before.rlim_max};
    // Passing the limit would normally kill the process by SIGXFSZ; when that is ignored, the
    // write fails with an error instead. Only the soft limit is lowered, so it can be raised again
    // afterwards.
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &little);
    EXPECT_THROW(ReplaceFile(file, std::string(5000, 'x')), FileError);
    // The limit holds for the whole process and must be lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(ReadFile(file).size(), 6u);
    EXPECT_THAT(ListFiles(file.parent_path()), ElementsAre(file)) << "nothing else is left beside it";

    EXPECT_THROW(ReplaceFile(file / "below a file", "x"), FileError);
    EXPECT_THROW(ReadFile(folder / "missing"), FileError);
    EXPECT_THROW(ReadFile(folder), FileError);
}

TEST_F(SystemTest, TellsAFullDiskFromOtherFaults)
{
    if (!fs::exists("/dev/full")) GTEST_SKIP() << "there is no full disk here";
    // This relies on ReplaceFile writing to the name with "_tmp" first: through the link its bytes
    // go to /dev/full, where each write fails for lack of space.
    fs::create_symlink("/dev/full", folder / "full_tmp");
    try {
        ReplaceFile(folder / "full", "x");
        ADD_FAILURE() << "it was full";
    } catch (const FileError& error) {
        EXPECT_TRUE(error.isFull) << error.what();
    }
    try {
        ReadFile(folder / "missing");
        ADD_FAILURE() << "it was missing";
    } catch (const FileError& error) {
        EXPECT_FALSE(error.isFull) << error.what();
    }
}

TEST_F(SystemTest, ListsFilesByName)
{
    // The files are made out of order to show the sorting. "*.state" must match the whole name, so
    // a.state_tmp stays out, and so does the folder d.state; "a*" finds two.
    for (const char* const name : {"b.state", "a.state", "c.stat", "a.state_tmp"}) std::ofstream(folder / name) << name;
    fs::create_directory(folder / "d.state");
    EXPECT_THAT(ListFiles(folder, "*.state"), ElementsAre(folder / "a.state", folder / "b.state"));
    EXPECT_EQ(ListFiles(folder, "a*").size(), 2u);
    EXPECT_EQ(ListFiles(folder, "c.stat").size(), 1u);
    EXPECT_TRUE(ListFiles(folder / "nowhere").empty());
}

TEST_F(SystemTest, KeepsTheDataFolderToItsUser)
{
    // The folder is opened to everybody first, so the check proves that SetDataFolder itself takes
    // the rights away.
    fs::permissions(folder, fs::perms::all);
    SetDataFolder(folder);
    EXPECT_EQ(fs::status(DataFolder()).permissions(), fs::perms::owner_all);

    std::ofstream(folder / "file") << "in the way";
    EXPECT_THAT([&] { SetDataFolder(folder / "file/data"); },
                testing::ThrowsMessage<std::runtime_error>("Nothing can be kept in " + (folder / "file/data").string() +
                                                           ": Not a directory"));
    // A failed change leaves the earlier folder in use.
    EXPECT_EQ(DataFolder(), folder);
}

TEST_F(SystemTest, RemembersPreferences)
{
    const fs::path file = folder / "preferences";
    Preferences::Open(file);
    Preferences::SetFloat("volume", 0.1f);
    Preferences::SetInt("isFirstTime", -1);
    // Tab and line break separate fields and entries in the file, so they must be escaped, and the
    // backslash with them, to come back unchanged.
    Preferences::SetText("a\tkey", "two\nlines \\n");
    // Setting a value does not yet ask for writing; WriteIfWanted creates the file only after
    // Save.
    Preferences::WriteIfWanted();
    EXPECT_FALSE(fs::exists(file));
    Preferences::Save();
    Preferences::WriteIfWanted();
    // The first added line calls itself a number but holds "x". It costs one complaint and only
    // itself: the line after it is still read.
    std::ofstream(file, std::ios::app) << "i\tbroken\tx\nt\tlast\tone\n";
    Preferences::Open(file);
    EXPECT_THAT(journal.entries, ElementsAre(HasSubstr("cannot be read")));
    EXPECT_EQ(Preferences::GetFloat("volume", 1), 0.1f);
    EXPECT_EQ(Preferences::GetInt("volume", 7), 7) << "is of another kind";
    EXPECT_EQ(Preferences::GetInt("isFirstTime"), -1);
    EXPECT_EQ(Preferences::GetText("a\tkey"), "two\nlines \\n");
    EXPECT_EQ(Preferences::GetText("last"), "one");
    EXPECT_FALSE(Preferences::Has("broken"));
    Preferences::Remove("last");
    Preferences::Write();
    Preferences::Open(file);
    EXPECT_FALSE(Preferences::Has("last"));
    // Nothing is written by hand before the file is opened again, so Open must not lose a change
    // that is still waiting.
    Preferences::SetInt("switchedOff", 0);
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("switchedOff", 1), 0) << "a first value of 0 is a change, too";
    Preferences::Open({});
}

TEST_F(SystemTest, PreferencesThatCannotBeReadEndNothingAndAreNotReplaced)
{
    const fs::path file = folder / "preferences", aside = folder / "aside";
    Preferences::Open(file);
    Preferences::SetInt("score", 12);
    Preferences::Write();
    fs::rename(file, aside);
    // Reading fails here because the link leads to a folder, while a rename could replace the link
    // without trouble. So only the program's own restraint keeps the unread file.
    fs::create_directory_symlink(".", file); // a folder has no content to be read, but a new file could take its place
    Preferences::Open(file);
    EXPECT_THAT(journal.entries, ElementsAre(HasSubstr("cannot be read")));
    Preferences::SetInt("score", 1);
    Preferences::Write();
    EXPECT_TRUE(fs::is_symlink(file));
    // Renaming replaces the link itself. The score is 12 again: the 1 set while the file could not
    // be read has not reached it.
    fs::rename(aside, file);
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("score"), 12);
    Preferences::Open({});
}

TEST_F(SystemTest, AsksForLanguagesAsTheDesktopDoes)
{
    // The first of LC_ALL, LC_MESSAGES and LANG that is not empty gives the locale, and LANGUAGE
    // goes before it as a list. A plain "C" turns even that list off, but "C.UTF-8" does not.
    // Encoding and "@euro" are dropped, empty entries skipped, and "es_419" becomes "es-419".
    const struct {
        const char *language, *all, *messages, *lang;
        std::vector<std::string> wanted;
    } cases[] = {
        {"", "", "", "pt_BR.UTF-8", {"pt-BR"}},
        {"ca:es_419::", "", "de_AT@euro", "en_US.UTF-8", {"ca", "es-419", "de-AT"}},
        {"", "ja_JP.UTF-8", "de_AT", "en_US.UTF-8", {"ja-JP"}},
        {"de", "C", "", "en_US.UTF-8", {}},
        {"de", "", "", "C.UTF-8", {"de"}},
        {"", "", "", "", {}},
    };
    for (const auto& [language, all, messages, lang, wanted] : cases) {
        // All four are set in each case, also to empty, so nothing from the real environment or an
        // earlier case shows through.
        for (const auto& [name, value] :
             {std::pair{"LANGUAGE", language}, {"LC_ALL", all}, {"LC_MESSAGES", messages}, {"LANG", lang}})
            setenv(name, value, 1);
        EXPECT_EQ(System::Current().Languages(), wanted);
    }
}

// Only the last step is replaced: OpenAddress still decides, but what it accepts is noted down and
// no program is started.
struct RecordingSystem : System {
    std::vector<std::string> opened;
    void Open(const std::string& address) override { opened.push_back(address); }
};

TEST_F(SystemTest, OpensOnlyPagesAndLetters)
{
    RecordingSystem system;
    System::Replace(&system);
    // An address needs an accepted scheme with its colon at the very start, so "http" alone and a
    // leading space are refused. The scheme may be in capitals, and what is accepted is handed on
    // unchanged.
    for (const char* const address :
         {"file:///etc/passwd", "javascript:alert(1)", "http", "", "-version", " https://a", "/bin/ls"})
        EXPECT_FALSE(System::Current().OpenAddress(address)) << address;
    EXPECT_TRUE(system.opened.empty());
    EXPECT_TRUE(System::Current().OpenAddress("https://a/;ls"));
    EXPECT_TRUE(System::Current().OpenAddress("MAILTO:a@b"));
    EXPECT_THAT(system.opened, ElementsAre("https://a/;ls", "MAILTO:a@b"));
    // The recorder is a local variable, so it must be taken out before it goes.
    System::Replace(nullptr);
}

TEST_F(SystemTest, LivesOnWithoutATerminal)
{
    // EXPECT_EXIT runs this in a child process, and the exit code carries the result. SIGPIPE is
    // tested by writing to a pipe without a reader: the write must return -1 and not kill. SIGHUP
    // was ignored before CatchSignals and must stay so, giving 0, while SIGTERM counts as a
    // request to quit, giving 1.
    const auto send = [](int signal) {
        std::signal(SIGHUP, SIG_IGN); // as nohup does
        System::CatchSignals();
        int ends[2];
        if (signal == SIGPIPE && pipe(ends) == 0 && close(ends[0]) == 0) _exit(write(ends[1], "x", 1) == -1 ? 0 : 1);
        std::raise(signal);
        _exit(System::IsAskedToQuit());
    };
    EXPECT_EXIT(send(SIGPIPE), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(send(SIGHUP), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(send(SIGTERM), testing::ExitedWithCode(1), "");
}

TEST_F(SystemTest, LeavesChanceWithinItsLimits)
{
    int counts[3] = {};
    for (int i = 0; i < 3000; ++i) {
        const float number = Chance::Float();
        EXPECT_TRUE(number >= 0 && number <= 1);
        // Below(3) may give only 0, 1 or 2, as it is used as an index here. A count strays from
        // 1000 by about 26 on average, so 200 leaves ample room for chance.
        ++counts[Chance::Below(3)];
    }
    for (const int count : counts) EXPECT_NEAR(count, 1000, 200);
    EXPECT_EQ(Chance::Below(0), 0);
}

} // namespace
