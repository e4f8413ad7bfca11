/*
 * A file lock decides which run is the first for a folder, and a local socket beside it passes on
 * what later starts want. Begin either takes the lock and opens the socket, or hands its request
 * over and waits for an answer. Listen collects callers, raises OnAsked for each message and then
 * answers. Close shuts the socket, but the lock is held until the run is destroyed.
 */
#include "stage/system/OneRun.h"

#include "base/Format.h"
#include "base/Journal.h"

#include <sys/file.h>
#include <sys/socket.h>
#include <sys/un.h>

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <thread>
#include <unistd.h>

namespace {

constexpr const char *LOCK = "run.lock", *DOOR = "run.socket";
constexpr size_t LONGEST = 1 << 16; // of a request; what is longer is cut
constexpr int LONGEST_SILENCE = 60; // seconds

void CloseFile(int& file)
{
    if (file >= 0) close(std::exchange(file, -1));
}

/// A socket's path holds 107 bytes, so it goes by way of the open folder.
sockaddr_un PlaceIn(int folder)
{
    sockaddr_un place{.sun_family = AF_UNIX, .sun_path = {}};
    const std::string path = Format("/proc/self/fd/{0}/{1}", folder, DOOR);
    path.copy(place.sun_path, sizeof place.sun_path - 1);
    return place;
}

int MakeSocket(int flags) { return socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC | flags, 0); }

const sockaddr* AsAddress(const sockaddr_un& place) { return reinterpret_cast<const sockaddr*>(&place); }

} // namespace

OneRun::OneRun(const std::filesystem::path& folder)
    : folder(open(folder.c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC)),
      lock(openat(this->folder, LOCK, O_RDWR | O_CREAT | O_CLOEXEC, 0600))
{}

OneRun::~OneRun()
{
    LetGo();
    Close();
    // After the door is gone: were the lock free first, a new run could open its own door, and
    // Close would remove that one.
    CloseFile(lock);
    CloseFile(folder);
}

bool OneRun::Begin(const std::string& request)
{
    constexpr int PAUSE = 10, MOST_TRIES = LONGEST_SILENCE * 1000 / PAUSE; // milliseconds
    for (int tries = 0;; ++tries) {
        if (flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) break; // some file systems know no locks
        const Answer answer = HandOver(request);
        if (answer == Answer::Taken) return false;
        // On some file systems it has no door.
        if (answer == Answer::Silent || tries == MOST_TRIES)
            throw std::runtime_error("It is running already, and does not answer");
        std::this_thread::sleep_for(std::chrono::milliseconds(PAUSE)); // it has just begun, or is about to end
    }
    ownRequest = request;
    Open();
    return true;
}

/// The first byte is there so that a message is never empty.
OneRun::Answer OneRun::HandOver(const std::string& request) const
{
    int line = MakeSocket(0);
    const Token hangsUp([&line] { CloseFile(line); });
    const timeval patience{.tv_sec = LONGEST_SILENCE, .tv_usec = 0};
    setsockopt(line, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    const sockaddr_un place = PlaceIn(folder);
    // At most 65536 bytes with the first one, which is as much as Listen takes in one piece.
    const std::string message = '>' + request.substr(0, LONGEST - 1);
    if (connect(line, AsAddress(place), sizeof place) != 0 || send(line, message.data(), message.size(), MSG_NOSIGNAL) < 0)
        return errno == EAGAIN ? Answer::Silent : Answer::NobodyThere;
    char taken = 0;
    const ssize_t size = recv(line, &taken, 1, 0);
    // 0 bytes mean that the other side hung up without an answer, as it does in Close; Begin then
    // tries for the lock again.
    return size > 0 ? Answer::Taken : size < 0 && errno == EAGAIN ? Answer::Silent : Answer::NobodyThere;
}

void OneRun::Open()
{
    // bind fails where the name exists already.
    unlinkat(folder, DOOR, 0); // of a run that was killed
    door = MakeSocket(SOCK_NONBLOCK);
    const sockaddr_un place = PlaceIn(folder);
    if (bind(door, AsAddress(place), sizeof place) == 0 && listen(door, SOMAXCONN) == 0) return;
    Journal::Warning("No later start can reach this one: {0}", std::strerror(errno));
    CloseFile(door);
}

void OneRun::Listen()
{
    // Until there is a handler, callers wait in the socket's queue and ownRequest is kept.
    if (!OnAsked.HasHandlers()) return;
    const auto tell = [](const std::string& request) { Journal::Guard([&] { OnAsked.Raise(request); }); };
    if (!ownRequest.empty()) tell(std::exchange(ownRequest, {}));
    for (int caller = 0; (caller = accept4(door, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK)) >= 0;)
        callers.push_back(caller);
    // The list is emptied first, so that callers who have sent nothing yet can be put back during
    // the loop.
    for (int caller : std::exchange(callers, {})) {
        std::string message(LONGEST, '\0');
        const ssize_t size = recv(caller, message.data(), message.size(), 0);
        if (size < 0 && errno == EAGAIN) {
            callers.push_back(caller);
            continue;
        }
        if (size > 0) {
            // Before the answer, since the later start ends once it has that. A size of 1 is an
            // empty request.
            tell(message.substr(1, size - 1));
            send(caller, "!", 1, MSG_NOSIGNAL);
        }
        CloseFile(caller);
    }
}

void OneRun::Close()
{
    if (door >= 0) unlinkat(folder, DOOR, 0);
    CloseFile(door);
    for (int& caller : callers) CloseFile(caller);
    callers.clear();
}
