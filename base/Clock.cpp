#include "base/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <limits>

namespace {

std::atomic<bool> isFrozen = false;
std::atomic<int64_t> frozenDate = 0;
std::atomic<int64_t> turned = 0; // by hand, in ticks

constexpr int64_t UNKNOWN = std::numeric_limits<int64_t>::min();
std::atomic<int64_t> serverStart = UNKNOWN; // the server's date when Uptime was 0

const auto START = std::chrono::steady_clock::now();

} // namespace

DateTime Clock::UtcNow() { return isFrozen ? DateTime(frozenDate) : DateTime::UtcNow(); }

double Clock::Seconds()
{
    if (isFrozen) return TimeSpan(turned).TotalSeconds();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - START).count();
}

TimeSpan Clock::Uptime()
{
    if (isFrozen) return TimeSpan(turned);
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return TimeSpan(time.tv_sec * TimeSpan::PER_SECOND + time.tv_nsec / 100);
}

DateTime Clock::ServerNow()
{
    const int64_t start = serverStart;
    return start == UNKNOWN ? UtcNow() : DateTime(start) + Uptime();
}

/// A date that fits between question and answer stays, so neither a slow answer nor the way of a quick one makes a right clock wrong.
void Clock::LearnServerTime(DateTime told, TimeSpan asked)
{
    const DateTime earliest = told - Uptime(), latest = told - asked, known = ServerNow() - Uptime();
    serverStart = (known < earliest || known > latest ? earliest : known).Ticks();
}

void Clock::Freeze(DateTime now)
{
    serverStart = UNKNOWN;
    frozenDate = now.Ticks();
    isFrozen = true;
}

void Clock::Advance(TimeSpan time)
{
    frozenDate += time.Ticks();
    turned += time.Ticks();
}

void Clock::Thaw()
{
    serverStart = UNKNOWN;
    isFrozen = false;
}

bool Clock::IsFrozen() { return isFrozen; }
