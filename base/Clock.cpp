#include "base/Clock.h"

#include <atomic>
#include <chrono>

namespace {

std::atomic<bool> isFrozen = false;
std::atomic<int64_t> frozenDate = 0;
std::atomic<int64_t> turned = 0; // by hand, in ticks

const auto START = std::chrono::steady_clock::now();

} // namespace

DateTime Clock::UtcNow() { return isFrozen ? DateTime(frozenDate) : DateTime::UtcNow(); }

double Clock::Seconds()
{
    if (isFrozen) return TimeSpan(turned).TotalSeconds();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - START).count();
}

void Clock::Freeze(DateTime now)
{
    frozenDate = now.Ticks();
    isFrozen = true;
}

void Clock::Advance(TimeSpan time)
{
    frozenDate += time.Ticks();
    turned += time.Ticks();
}

void Clock::Thaw() { isFrozen = false; }

bool Clock::IsFrozen() { return isFrozen; }
