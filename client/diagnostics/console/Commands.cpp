// What developers can type at any time. Rooms that come and go bring their own.

#include "base/Text.h"
#include "client/core/GameManager.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/Options.h"
#include "client/core/settings/PlayerPrefsUtils.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/diagnostics/console/DeveloperTools.h"
#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/diagnostics/overlay/FPSOverlay.h"
#include "client/diagnostics/report/EngineLogger.h"
#include "client/diagnostics/report/FailureCommands.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/menus/about/WhatsNewController.h"
#include "client/session/ClientBase.h"
#include "client/ui/screens/GlobalScale.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameState.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"

#include <charconv>

namespace {

using Words = DebugConsole::Arguments;

// Throws unless exactly that many words follow the command's name: for "config a b" the count is
// 2. Handlers throw instead of writing errors themselves, because DebugConsole::ExecuteCommand
// catches the exception and writes its text as the answer.
void RequireWords(Words words, size_t count, const char* usage)
{
    if (words.size() != count) throw std::invalid_argument(Format("It is used like this: {0}", usage));
}

// Throws unless there is both a game state and a client, so after this call the caller may use
// either without a test of its own.
ClientBase& Session()
{
    if (!GameManager::GetGameState() || !GameManager::Client()) throw std::invalid_argument("There is no match");
    return *GameManager::Client();
}

/// One in which some turn can be pushed anew.
void RequireOnlineMatch()
{
    // The state is looked up only when there is an online client, so a local match counts as none
    // here.
    const GameState* const match = GameManager::OnlineClient() ? GameManager::GetGameState() : nullptr;
    if (!match) throw std::invalid_argument("There is no online match");
    // One command on the stack is still too few; the second is the first to count as a move.
    if (match->CommandStack.size() < 2) throw std::invalid_argument("Nobody has made a move yet");
}

// ---- Variables and switches

void SetVariable(Words words)
{
    RequireWords(words, 2, "config NAME VALUE");
    // Comes before the store, so if the check throws, the defaults and everything that follows
    // from them stay as they were.
    CheckVariable(words[0], words[1]);
    Config::defaults[words[0]] = words[1];
    // Read back through Config after the store. A negative number counts as 0, so -5 gives a
    // highest rate of 0.
    if (words[0] == Config::frameRate.name) Stage::highestRate = std::max(0, Config::frameRate.IntValue());
    if (words[0] == Config::vSync.name) Window::SetVerticalSync(Config::vSync.IntValue());
    if (words[0] == Config::engineLogLevel.name)
        for (Logger* const logger : Log::Loggers()) // whoever else listens, as a script's watch for errors, keeps its own level
            if (dynamic_cast<EngineLogger*>(logger) || dynamic_cast<DebugConsole::Logger*>(logger))
                logger->LogLevel = static_cast<Logger::LoggingLevel>(Config::engineLogLevel.IntValue());
    if (MapRenderer* const map = MapRenderer::Current()) map->Refresh(false); // some are about tiles
    DebugConsole::Write("{0} = {1}", words[0], words[1]);
}

// Finds the switch by name and flips the flag through its address, so a new switch needs only a
// new pair in the table. Upper and lower case make no difference.
void FlipSwitch(Words words)
{
    static const std::pair<const char*, bool*> SWITCHES[] = {
        {"debugShouldSkipReactions", &GameManager::debugShouldSkipReactions},
        {"debugAutoPlayLocalPlayer", &GameManager::debugAutoPlayLocalPlayer},
        {"debugSkipNextSend", &GameManager::debugSkipNextSend},
        {"debugShowGameUI", &GameManager::debugShowGameUI},
    };
    for (const auto& [name, value] : SWITCHES) {
        // The word count is tested inside the loop, so with no word or with several, each entry is
        // skipped and control falls through to the list of names below.
        if (words.size() != 1 || !EqualIgnoringAsciiCase(words[0], name)) continue;
        *value = !*value;
        if (MapRenderer* const map = MapRenderer::Current()) map->Refresh(false);
        // Tells the switch by its address, not its name. It runs after the flip, so the call meets
        // the new value, and it is left out when there is no game state to act on.
        if (value == &GameManager::debugAutoPlayLocalPlayer && GameManager::GetGameState())
            GameManager::Instance()->TryCreateAndExecuteAICommands();
        return DebugConsole::Write("{0} = {1}", name, *value);
    }
    // Reached when no switch was meant or the name is unknown. "switch" alone thus gets its list
    // by way of the exception's text.
    std::string names;
    for (const auto& [name, value] : SWITCHES) names += Format(" {0}", name);
    throw std::invalid_argument("It is used like this: switch NAME. There are" + names);
}

void ToggleUI(Words)
{
    const Canvas* const canvas = UIManager::GetCanvas();
    if (!canvas) throw std::invalid_argument("Failed to toggle ui because the canvas was null");
    // The state is read from the object itself and not from a flag kept here, so the command stays
    // right when something else has hidden or shown the canvas.
    canvas->object.SetActive(!canvas->object.IsActive());
}

void ScaleUI(Words words)
{
    float scale = 0;
    // Anything but exactly one word becomes an empty text, which from_chars refuses, so the single
    // test below covers the word count as well.
    const std::string text = words.size() == 1 ? words[0] : "";
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), scale);
    // The comparison with the end refuses leftovers: "1.5x" parses as 1.5 but stops before the x.
    // The range is written as a negated "and" because from_chars also accepts "nan", for which
    // both comparisons are false; testing for too small or too large would let it through.
    if (error != std::errc() || end != text.data() + text.size() || !(scale >= 0.1f && scale <= 10))
        throw std::invalid_argument("It is used like this: ui_scale FACTOR, from 0.1 to 10");
    SetGlobalUIScale(scale);
}

void ToggleWalletLog(Words)
{
    ResourceManager::loggingEnable = !ResourceManager::loggingEnable;
    DebugConsole::Write("Wallets are {0}logged", ResourceManager::loggingEnable ? "" : "not ");
}

void ToggleGizmos(Words)
{
    DebugDraw::showsGizmos = !DebugDraw::showsGizmos;
    DebugConsole::Write("Gizmos are {0}shown", DebugDraw::showsGizmos ? "" : "not ");
}

// ---- What is kept

void ClearPreferences(Words)
{
    DebugConsole::Write("Clearing all player prefs");
    PlayerPrefsUtils::Clear();
}

// ---- When the game fails

void FailNow(Words words)
{
    // Without a word it is the plain failure, with "hard" the other one. Only the first word is
    // looked at.
    if (!words.empty() && words[0] != "hard") throw std::invalid_argument("It is used like this: fail, or fail hard");
    words.empty() ? FailureCommands::Fail() : FailureCommands::FailHard();
}

// ---- The match

void SeekTo(Words words)
{
    // Refuses a single word with anything but digits, so "-3" is turned down as well. Other word
    // counts go on to CmdGoToCommand as they are. This comes before Session, so a wrong number is
    // reported even when there is no match.
    if (words.size() == 1 && words[0].find_first_not_of("0123456789") != std::string::npos)
        throw std::invalid_argument("It is used like this: cl_replayfrom COMMAND, which is a number");
    Session().CmdGoToCommand(words);
}

void CheckUnits(Words)
{
    // Called for its exception alone. It ensures that the game state dereferenced next is there.
    Session();
    const int faults = DebugUtils::DebugCheckUnits(*GameManager::GetGameState());
    DebugConsole::Write("{0} faults", faults);
}

// A coroutine, so that the closing line is written after the awaited pushes are through, which may
// be after the command itself has returned.
Task<> SendBadPushes()
{
    co_await DebugUtils::DebugReceiveInvalidPushes();
    DebugConsole::Write("All wrong pushes have come");
}

// The handler is a plain function pointer, so only free functions and lambdas without captures
// fit. A command that needs an object is added separately in AddCommands.
struct KnownCommand {
    const char* name;
    void (*run)(Words);
    const char* description;
};

// Names have to be in small letters: DebugConsole::Run turns what was typed into small letters
// before it compares, so an entry with a capital would not be found.
const KnownCommand COMMANDS[] = {
    {"config", &SetVariable, "NAME VALUE: as --config does, from now on"},
    {"switch", &FlipSwitch, "NAME: flips a switch; alone, it names them"},
    {"toggle_ui", &ToggleUI, "hides the interface, or shows it again"},
    {"ui_scale", &ScaleUI, "FACTOR: makes the interface larger or smaller"},
    {"next_language", [](Words) { Localization::DebugNextLanguage(); }, "shows the texts of the next language"},
    {"wallet_log", &ToggleWalletLog, "logs what happens to stars and points, or not"},
    {"gizmos", &ToggleGizmos, "shows what things on the stage have to say of themselves, or not"},
    {"prefs_clear", &ClearPreferences, "forgets all settings, from the next start on"},
    {"whatsnew_clear", [](Words) { Preferences::SetInt(WhatsNewController::PLAYERPREFS_WHATSNEW_SEEN_VERSION, 0); },
     "tells what is new once more, at the next start"},
    {"ladder_join", [](Words) { GameManager::JoinLadderAsync(); }, "joins the running season"},
    {"cl_savestate", [](Words words) { Session().CmdSaveState(words); }, "saves the match"},
    {"cl_history", [](Words words) { Session().CmdCommandHistory(words); }, "lists the commands of the match"},
    {"cl_replayfrom", &SeekTo, "COMMAND: plays the match again from there"},
    {"cl_forceupdate", [](Words words) { Session().CmdForceStateUpdate(words); }, "takes the match as if a server had sent it"},
    {"report", [](Words) { FailureCommands::Report(); }, "writes the log of this run to its file"},
    {"fail", &FailNow, "[hard]: ends the game by an exception, or a signal"},
    {"state", [](Words) { DebugUtils::PrintState(GameManager::GetGameState(), GameManager::Client()); },
     "tells of the match and its players"},
    {"check_units", &CheckUnits, "looks for units that are there twice or elsewhere"},
    {"bad_pushes",
     [](Words) {
         // Checked in the lambda before the coroutine starts, so the exception goes straight up to
         // ExecuteCommand, which writes it.
         RequireOnlineMatch();
         SendBadPushes();
     },
     "sends an online match what no server should"},
    {"new_push",
     [](Words) {
         RequireOnlineMatch();
         DebugUtils::DebugReceiveMultipleOfNewCommand();
     },
     "sends an online match one new command, thrice"},
};

} // namespace

// Has to run after DebugConsole::Init, because AddCommand drops whatever it is given while no
// console is listening. Running it again replaces the callbacks and writes a note for each.
void DeveloperTools::AddCommands()
{
    for (const auto& [name, run, description] : COMMANDS) DebugConsole::AddCommand(name, run, description);
    // Captures this, so the DeveloperTools object has to outlive the command. The fps member is
    // read when the command is typed, not when it is added.
    DebugConsole::AddCommand(
        "show_fps", [this](Words words) { fps->CmdShowFPS(words); }, "[1|0]: counts frames in the corner");
}
