/*
 * Adds the script word "said", which looks for a text in the console's answer once each turn of
 * the script, and throws with the latest answer when 20 seconds have passed without it.
 */
#include "tools/quennoria/ConsoleWords.h"

#include "client/diagnostics/console/DebugConsole.h"
#include "tools/quennoria/Words.h"

static Task<> Said(Words words)
{
    constexpr double PATIENCE = 20; // seconds; some answers come from a server
    RequireCount(words, 1);
    const DebugConsole* const console = DebugConsole::Instance();
    if (!console) throw std::runtime_error("there is no console");
    // An answer that already holds the text ends the wait at once.
    for (const double end = Frame::UnscaledTime() + PATIENCE; console->Answer().find(words[0]) == std::string::npos;) {
        if (Frame::UnscaledTime() > end) throw std::runtime_error("the console said: " + console->Answer());
        co_await Script::NextTurn();
    }
}

void AddConsoleWords() { Script::AddWord("said", &Said); }
