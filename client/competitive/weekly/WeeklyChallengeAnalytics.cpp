#include "client/competitive/weekly/WeeklyChallengeAnalytics.h"

#include "base/Clock.h"
#include "client/core/app/GameManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "logic/weekly/DateUtil.h"

#include <ctime>

static int32_t WeekOfThePlayer()
{
    const DateTime now = Clock::UtcNow();
    const std::time_t seconds = now.UnixSeconds();
    std::tm local{};
    localtime_r(&seconds, &local);
    return DateUtil::GetIso8601WeekOfYear(now + TimeSpan::FromSeconds(static_cast<double>(local.tm_gmtoff)));
}

void WeeklyChallengeAnalytics::Send(WcEvent event)
{
    constexpr const char* NAMES[] = {"weekly_game_started", "weekly_game_completed", "weekly_game_resigned",
                                     "weekly_replay_started"};
    static const int32_t week = WeekOfThePlayer();
    GameManager::GetAnalyticsManager().SendEvent(NAMES[static_cast<size_t>(event)], {{"week", week}});
}
