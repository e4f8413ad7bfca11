/*
 * Leaves a report in a file when the program fails, either by Write with an entry of the Journal
 * or by OnFatalSignal when the system ends it. Open has to come first: it lays down the path and
 * the version in static memory, so that nothing has to be fetched during a crash, and sets up the
 * handlers. Both ways write the same head through CrashText and then the stack. hasCrashed links
 * them, so the first report isn't overwritten by what follows from it.
 */
#include "client/diagnostics/report/CrashReporter.h"

#include "base/CodePlace.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/system/CrashKeys.h"
#include "stage/system/Files.h"

#include <atomic>
#include <charconv>
#include <chrono>
#include <csignal>
#include <cstring>
#include <execinfo.h>
#include <fcntl.h>
#include <limits.h>
#include <unistd.h>

// Here a signal may have come in the middle of anything, also of malloc: nothing below Write allocates, waits or throws.

namespace {

char crashFile[PATH_MAX]; // empty until somebody wants to have one
// Only the pointers are kept, so the strings given to Open must live as long as a crash may come.
const char *builtVersion = "", *builtCommit = "";
std::atomic<bool> hasCrashed = false;

// Writes straight to the file without a buffer, so what was written before a second failure is
// kept. If the file can't be opened, each write fails and the text is dropped without a word.
class CrashText {
public:
    // The first report replaces that of an earlier run. A later one in the same run is added
    // behind it, such as the signal of an abort that follows Write.
    CrashText() : file(open(crashFile, O_WRONLY | O_CREAT | O_CLOEXEC | (hasCrashed.exchange(true) ? O_APPEND : O_TRUNC), 0600))
    {}
    ~CrashText() { close(file); }

    CrashText& operator<<(std::string_view text)
    {
        while (!text.empty()) {
            // May take less than it was given, so the rest is tried again.
            const ssize_t written = write(file, text.data(), text.size());
            if (written <= 0) break;
            text.remove_prefix(static_cast<size_t>(written));
        }
        return *this;
    }
    CrashText& operator<<(int64_t number) { return Put(number, 10); }
    CrashText& Hex(uint64_t number) { return Put(number, 16); }
    /// Of a clock or a calendar.
    CrashText& TwoDigits(int64_t number) { return *this << (number < 10 ? "0" : "") << number; }

private:
    template<class T> CrashText& Put(T number, int base)
    {
        // Enough for 64 bits: at most 20 characters in decimal with the sign, 16 in hexadecimal.
        char digits[24];
        return *this << std::string_view(digits, std::to_chars(digits, digits + sizeof digits, number, base).ptr - digits);
    }

    int file;
};

// Reckons the date from the seconds by plain arithmetic, as gmtime may not be called in a signal
// handler.
void AddTime(CrashText& text)
{
    const std::chrono::sys_seconds now{std::chrono::seconds(time(nullptr))};
    const auto day = std::chrono::floor<std::chrono::days>(now);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(now - day);
    text << int64_t(int(date.year())) << "-";
    text.TwoDigits(unsigned(date.month())) << "-";
    text.TwoDigits(unsigned(date.day())) << " ";
    text.TwoDigits(clock.hours().count()) << ":";
    text.TwoDigits(clock.minutes().count()) << ":";
    text.TwoDigits(clock.seconds().count());
}

void AddHead(CrashText& text, std::string_view cause)
{
    text << "## Quennoria Crash ##\n  Semantic Version " << builtVersion << "\n  Commit " << builtCommit;
    text << "\n  Game Version " << int64_t(VersionManager::GAME_VERSION) << "\n  Utc Time ";
    AddTime(text);
    text << "\n  Cause " << cause << "\n\n## Crash Keys ##\n";
    CrashKeys::ForEach([&](const char* key, const char* value) { text << "  " << key << " " << value << "\n"; });
    text << "\n## Stack ##\n";
}

#ifndef __SANITIZE_ADDRESS__
// Left out under the address sanitizer, which reports such signals itself.
constexpr int FATAL_SIGNALS[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};
constexpr unsigned MOST_SECONDS = 5;

char handlerStack[1 << 16]; // the usual one may be what has overflown

void OnFatalSignal(int number)
{
    // A handler of somebody else's for the alarm could keep the program alive, so the default,
    // which ends it, is put back first.
    signal(SIGALRM, SIG_DFL);
    alarm(MOST_SECONDS); // should this get stuck itself, the program ends all the same
    const char* const name = sigabbrev_np(number);
    char cause[32] = "SIG";
    // Leaves room for the three letters and the closing zero: 32 less 4 is 28. SIGSEGV is put
    // together from SIG and SEGV, and a number without a name becomes SIGNAL.
    strncat(cause, name ? name : "NAL", sizeof cause - 4);
    {
        // The block around it closes the file before the signal is raised again.
        CrashText text;
        AddHead(text, cause);
        void* calls[64];
        const int count = backtrace(calls, 64);
        for (int i = 1; i < count; ++i) { // the first is this function
            const CodePlace place = CodePlace::Of(calls[i]);
            (text << place.file << "+0x").Hex(place.offset) << " " << (place.name ? place.name : "") << "\n";
        }
    }
    alarm(0);
    raise(number); // by now it is fatal again, and comes when this returns
}
#endif

} // namespace

void CrashReporter::Open(const char* version, const char* commit)
{
    builtVersion = version;
    builtCommit = commit;
    const std::string file = File().string();
    // A path that doesn't fit with its closing zero isn't copied, rather than cut short into
    // another file's name.
    if (file.size() < sizeof crashFile) strcpy(crashFile, file.c_str());
    hasCrashed = false;
#ifndef __SANITIZE_ADDRESS__
    void* call = nullptr;
    backtrace(&call, 1); // the first time it loads a library
    const stack_t own{.ss_sp = handlerStack, .ss_flags = 0, .ss_size = sizeof handlerStack};
    // Holds for the calling thread only, as each thread has an alternate stack of its own.
    sigaltstack(&own, nullptr);
    struct sigaction action {};
    action.sa_handler = &OnFatalSignal;
    // The first flag makes the handler run on the stack above. The second puts the default back on
    // entry, so that raising the signal again ends the program.
    action.sa_flags = static_cast<int>(SA_ONSTACK | SA_RESETHAND);
    for (const int number : FATAL_SIGNALS) sigaction(number, &action, nullptr);
#endif
}

void CrashReporter::Write(const Journal::Entry& failure)
{
    // Only the first failure gets in here; the flag itself is set when CrashText opens the file.
    if (!*crashFile || hasCrashed) return;
    CrashText text;
    AddHead(text, failure.text);
    text << failure.stack;
}

std::filesystem::path CrashReporter::File() { return DataFolder() / "Crash.txt"; }
