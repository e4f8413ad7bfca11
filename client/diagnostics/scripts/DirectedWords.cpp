/*
 * Lets a script talk with its director over a socket whose number stands in SCRIPT_DIRECTOR. Add
 * turns the director's orders into script words; each runs through AskDirector, which checks it
 * and handles clipboard and planted texts, and Ask, which sends it and lets turns pass until the
 * answer is there. Without the variable Add does nothing and Ask throws.
 */
#include "client/diagnostics/scripts/DirectedWords.h"

#include "base/Log.h"
#include "client/diagnostics/report/CrashReporter.h"
#include "stage/input/Script.h"
#include "stage/system/CrashKeys.h"
#include "stage/system/System.h"

#include <sys/socket.h>

#include <cstdlib>
#include <stdexcept>

static const char* DirectorsChannel() { return std::getenv("SCRIPT_DIRECTOR"); }

bool DirectedWords::IsDirected() { return DirectorsChannel(); }

/// A request is the order, a line end and a text; its answer a line end and a text.
Task<std::string> DirectedWords::Ask(std::string order, std::string text)
{
    if (!IsDirected()) throw std::runtime_error("this is for a folder of scripts");
    const int channel = std::atoi(DirectorsChannel());
    const std::string request = order + '\n' + text;
    // Without MSG_NOSIGNAL, a director that is gone would end the game by SIGPIPE instead of an
    // error.
    if (send(channel, request.data(), request.size(), MSG_NOSIGNAL) < 0) throw std::runtime_error("the director has gone");

    // An answer is taken from a single recv, so it has to fit into these 65536 bytes.
    std::string answer(1 << 16, '\0');
    ssize_t size = 0;
    while ((size = recv(channel, answer.data(), answer.size(), MSG_DONTWAIT)) < 0) co_await Script::NextTurn();
    // Zero bytes mean that the other end is closed; a real answer has at least its line end, which
    // substr skips.
    if (size == 0) throw std::runtime_error("the director has gone");
    co_return answer.substr(1, size - 1);
}

static Task<> AskDirector(std::string word, Script::Words words)
{
    // "calm" must stand alone, and the other words must not.
    if (words.empty() != (word == "calm"))
        throw std::invalid_argument(words.empty() ? "a word must follow" : "no word may follow");
    std::string order = word;
    for (const std::string& next : words) order.append(" ").append(next);
    const std::string text = word == "give" ? System::Current().GetClipboard() : "";
    const std::string answer = co_await DirectedWords::Ask(order, text);
    if (word == "take") System::Current().SetClipboard(answer);
    if (order == "plant log") Log::Info("{0}", answer);
    if (order == "plant crash") CrashKeys::Set("planted", answer);
}

void DirectedWords::Add()
{
    if (!IsDirected()) return;
    for (const char* const word : {"meet", "give", "take", "line", "server", "storm", "calm", "plant"})
        Script::AddWord(word, [=](const Script::Words& words) { return AskDirector(word, words); });
    // Writes a crash file even when nothing failed. After a real failure this changes nothing, as
    // the first one of a run stays.
    Script::OnEnded.Add(+[] { CrashReporter::Write({Journal::Kind::Log, "The script has ended", Journal::Stack()}); });
}

std::string DirectedWords::SpareLine()
{
    const char* const address = std::getenv("SCRIPT_SPARE_LINE");
    if (!address) throw std::runtime_error("this is for a folder of scripts");
    return address;
}

bool DirectedWords::IsErrorOfLine(std::string_view error)
{
    return IsDirected() &&
           (error.starts_with("[BackendAdapter], ") || error.starts_with("[HubConnection], The line has dropped"));
}
