/*
 * Follows a link by starting this program again with it, and waits for that second start to end.
 * FollowNamedLink first puts an id from the clipboard in the place of {id}, if the link has one.
 */
#include "tools/quennoria/LinkWords.h"

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Guid.h"
#include "stage/system/Files.h"
#include "stage/system/System.h"
#include "tools/quennoria/Words.h"

#include <spawn.h>
#include <sys/wait.h>

#include <thread>

extern char** environ;

namespace {

/// The first one in the text, as in an invitation.
std::string FindId(const std::string& text)
{
    // Every id is written with the same length, so that of an empty one serves as the width of the
    // window that moves over the text.
    const size_t length = Guid().ToString().size();
    // Added on the left, because size() - length would wrap around for a text shorter than an id.
    for (size_t at = 0; at + length <= text.size(); ++at)
        if (Guid::Parse(text.substr(at, length))) return text.substr(at, length);
    throw std::runtime_error(Format("the clipboard holds '{0}', which names nothing", text));
}

Task<> FollowNamedLink(Words words)
{
    RequireCount(words, 1);
    constexpr std::string_view PLACE = "{id}";
    std::string link = words[0];
    // The clipboard is read only if the link has the place, so other links work with any
    // clipboard.
    if (const size_t place = link.find(PLACE); place != link.npos)
        link.replace(place, PLACE.size(), FindId(System::Current().GetClipboard()));
    return FollowLink(std::move(link));
}

} // namespace

Task<> FollowLink(std::string link)
{
    // These need names of their own, since the arguments are pointers to writable characters and
    // have to stay valid until the spawn.
    std::string program = "/proc/self/exe", option = "--data", data = DataFolder().parent_path();
    char* const arguments[] = {program.data(), option.data(), data.data(), link.data(), nullptr};
    pid_t child = 0;
    if (posix_spawn(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0)
        throw std::runtime_error("the program does not start again");
    int status = 0;
    // WNOHANG gives 0 while the child still runs. Waiting without it would stop this program's
    // turns, and the child needs them to hand over its link.
    for (Watch watch; waitpid(child, &status, WNOHANG) == 0; watch.IsOver("a second start")) {
        if (Clock::IsFrozen()) std::this_thread::sleep_for(std::chrono::milliseconds(16)); // it needs real time
        co_await Script::NextTurn();
    }
    // The raw status is 0 only after an exit with 0; a signal makes it something else as well.
    if (status != 0) throw std::runtime_error("the second start has ended badly");
}

void AddLinkWords() { Script::AddWord("link", &FollowNamedLink); }
