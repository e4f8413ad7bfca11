#include "client/assets/SeasonManager.h"

#include "base/Clock.h"

DateTime SeasonManager::Now()
{
    constexpr double REFRESH_INTERVAL = 60;
    static std::optional<double> lastCacheTime;
    static DateTime cachedNow;
    const double now = Clock::Seconds();
    if (!lastCacheTime || now < *lastCacheTime || now >= *lastCacheTime + REFRESH_INTERVAL) {
        lastCacheTime = now;
        cachedNow = Clock::UtcNow();
    }
    return cachedNow;
}

bool SeasonManager::IsChristmas()
{
    const DateTime::Calendar today = Now().ToCalendar();
    return (today.month == 12 && today.day > 21) || (today.month == 1 && today.day < 6);
}

bool SeasonManager::IsHalloween() { return Now().ToCalendar().month == 11; }
