/*
 * Starts the game: it reads the options, claims the data folder, teaches scripts their words,
 * opens the screen and runs the stage until it quits. If another run has the data already, the
 * link goes there and this one ends early. The order in Run matters: the folder is set before it
 * is claimed, and every word is added before the script is opened. Whatever is thrown on the way
 * ends in main, which shows it and returns 1.
 */
#include "base/AssetFolder.h"
#include "client/assets/audio/AudioRecord.h"
#include "client/core/app/Classes.h"
#include "client/core/settings/Options.h"
#include "client/diagnostics/report/CrashReporter.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/system/Files.h"
#include "stage/system/MessageBox.h"
#include "stage/system/OneRun.h"
#include "tools/match/play/Arguments.h"
#include "tools/quennoria/ConsoleWords.h"
#include "tools/quennoria/EventWords.h"
#include "tools/quennoria/HandWords.h"
#include "tools/quennoria/HubWords.h"
#include "tools/quennoria/LinkWords.h"
#include "tools/quennoria/MatchWords.h"
#include "tools/quennoria/MenuWords.h"
#include "tools/quennoria/MonkeyWords.h"
#include "tools/quennoria/OnlineWords.h"
#include "tools/quennoria/PeopleWords.h"
#include "tools/quennoria/PhoneWords.h"
#include "tools/quennoria/ReplayWords.h"
#include "tools/quennoria/ReportWords.h"

#include <iostream>
#include <unistd.h>

// The commit that was built, and its number; cmake/Revision.cmake writes them.
extern const char *const REVISION, *const VERSION;

namespace {

constexpr std::string_view USAGE = R"(quennoria [options] [link]

--size 1280x720      of the window, in pixels
--language CODE      another language for this run, such as de
--server NAME        another server, by its name or its address; None for a run without
--data FOLDER        another place for matches and settings
--platform phone     the phone's edition, for its layout
--config NAME=VALUE  another value for a variable of the developers
--script FILE        plays instead of a person; with --offscreen, without a window (docs/scripts.md)

A link, such as quennoria://opengame?id=…, opens what it names. If the game runs on this data already, it does so there.
)";

int Run(int count, char** words)
{
    const ClientOptions options = ClientOptions::Parse({words + 1, words + count});
    Arguments arguments(options.rest);
    if (arguments.Take("--help")) {
        std::cout << USAGE;
        return 0;
    }
    arguments.Finish();

    // OneRun is told the folder next, so it has to be set by then.
    SetDataFolder(options.Folder());
    OneRun run(DataFolder());
    // False when a run on this data is there already. Ending with 0 is then the good end, and
    // FollowLink counts on it. Only a script makes it an error, as nobody would play it.
    if (!run.Begin(options.link)) {
        if (!options.script.empty()) throw std::runtime_error("A game that runs on this data has kept the script from playing");
        // The two words of `--data X` only say which run is meant, so they bring no message.
        // `--data X --size 1280x720` has 4 words, more than 2, and does.
        const int sayingWhich = options.data.empty() ? 0 : 2;
        if (options.link.empty() && count - 1 > sayingWhich) // registered links always carry options
            std::cout << "Quennoria is running already, and keeps its own options\n";
        return 0;
    }
    Stage::OnMessages.Add(run, &OneRun::Listen);
    // Declared after `run`, so it is destroyed before what its lambda refers to.
    const Subscription closes = Stage::OnQuit.Add(run, [&run](std::vector<Task<>>&) { run.Close(); });

    options.Apply();
    KnowClient();
    AddMatchWords();
    AddMenuWords();
    AddHandWords();
    AddPeopleWords();
    AddOnlineWords();
    AddEventWords();
    AddReplayWords();
    AddPhoneWords();
    AddHubWords();
    AddMonkeyWords();
    AddConsoleWords();
    AddLinkWords();
    AddReportWords();
    // A version that cannot be parsed throws here, before any window is open.
    VersionManager::SetSemanticVersion(SemanticVersion::Parse(VERSION).value());
    CrashReporter::Open(VERSION, REVISION);
    ScriptedRun::Open(options);
    AudioRecord::Open(options);
    Screen::Open(options, "Quennoria");
    // The game starts without its icon if the file is missing.
    if (const auto icon = AssetFolder() / "atlases/icon/128.png"; std::filesystem::exists(icon))
        Window::SetIcon(Pixels::Read(icon));
    Stage::Open("Boot");
    // Kept, as the screen has to be closed before returning.
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}

} // namespace

int main(int count, char** words)
{
    try {
        return Run(count, words);
    } catch (const std::exception& error) {
        // Written in any case; the box comes on top, when there is no terminal and no --offscreen.
        // That option is sought among the raw words, because reading the options may be what has
        // failed.
        std::cerr << error.what() << '\n';
        // Whoever has started it from the desktop sees no terminal.
        if (!isatty(STDERR_FILENO) && std::find(words, words + count, std::string_view("--offscreen")) == words + count)
            ShowMessageBox("Quennoria", error.what());
        return 1;
    }
}
