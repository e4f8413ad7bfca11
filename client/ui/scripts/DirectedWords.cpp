/*
 * Registers five script words when SCRIPT_DIRECTOR holds a socket's descriptor. Each sends one
 * request over it and then polls once per script turn until the answer is there.
 */
#include "client/ui/scripts/DirectedWords.h"

#include "stage/input/Script.h"
#include "stage/system/System.h"

#include <sys/socket.h>

#include <cstdlib>
#include <stdexcept>

/// A request is the script's words, a line end and a text; its answer a line end and a text.
static Task<> AskDirector(int channel, std::string word, Script::Words words)
{
    if (words.empty()) throw std::invalid_argument("a word must follow");
    std::string request = word;
    for (const std::string& next : words) request.append(" ").append(next);
    request += '\n';
    // With "abc" on the clipboard, "give key" is sent as "give key", a line end and "abc".
    if (word == "give") request += System::Current().GetClipboard();
    // MSG_NOSIGNAL turns a closed connection into an error here instead of a signal that would end
    // the game.
    if (send(channel, request.data(), request.size(), MSG_NOSIGNAL) < 0) throw std::runtime_error("the director has gone");

    std::string answer(1 << 16, '\0');
    // MSG_DONTWAIT makes recv return -1 while nothing has come, so frames go on; 0 means the other
    // end has closed.
    ssize_t size = 0;
    while ((size = recv(channel, answer.data(), answer.size(), MSG_DONTWAIT)) < 0) co_await Script::NextTurn();
    if (size == 0) throw std::runtime_error("the director has gone");
    // Skips the line end that opens the answer.
    if (word == "take") System::Current().SetClipboard(answer.substr(1, size - 1));
}

void DirectedWords::Add()
{
    const char* const number = std::getenv("SCRIPT_DIRECTOR");
    if (!number) return;
    const int channel = std::atoi(number);
    for (const char* const word : {"meet", "give", "take", "line", "server"})
        Script::AddWord(word, [=](const Script::Words& words) { return AskDirector(channel, word, words); });
}
