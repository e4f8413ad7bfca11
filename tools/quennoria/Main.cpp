#include "client/assets/audio/AudioRecord.h"
#include "client/core/app/Classes.h"
#include "client/core/settings/Options.h"
#include "client/ui/scripts/ScriptedRun.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "tools/match/play/Arguments.h"
#include "tools/quennoria/EventWords.h"
#include "tools/quennoria/HandWords.h"
#include "tools/quennoria/HubWords.h"
#include "tools/quennoria/MatchWords.h"
#include "tools/quennoria/MenuWords.h"
#include "tools/quennoria/OnlineWords.h"
#include "tools/quennoria/PeopleWords.h"
#include "tools/quennoria/PhoneWords.h"
#include "tools/quennoria/ReplayWords.h"

#include <iostream>

namespace {

constexpr std::string_view USAGE = R"(quennoria [options]

--size 1280x720      of the window, in pixels
--language CODE      another language for this run
--server NAME        another server, by its name or its address; None for a run without
--data FOLDER        another place for matches and settings
--platform phone     the phone's edition, for its layout
--config NAME=VALUE  another value for a variable of the developers
--script FILE        plays instead of a person; with --offscreen, without a window (docs/architecture.md)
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

    options.Apply();
    KnowClient();
    AddMatchWords();
    AddMenuWords();
    AddHandWords();
    AddPeopleWords();
    AddOnlineWords();
    if (!options.script.empty()) AddEventWords();
    AddReplayWords();
    AddPhoneWords();
    AddHubWords();
    ScriptedRun::Open(options);
    AudioRecord::Open(options);
    Screen::Open(options, "Quennoria");
    Stage::Open("Boot");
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
        std::cerr << error.what() << '\n';
        return 1;
    }
}
