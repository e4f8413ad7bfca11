/*
 * Sends the events of the weekly challenge to the analytics, each with a week number. Send works
 * the week out on its first call and keeps it for later ones; failures in naming or sending an
 * event are logged and go no further.
 */
#include "client/competitive/weekly/WeeklyChallengeAnalytics.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "logic/weekly/DateUtil.h"

#include <ctime>

static int32_t WeekOfThePlayer()
{
    const DateTime now = Clock::ServerNow();
    const std::time_t seconds = now.UnixSeconds();
    std::tm local{};
    localtime_r(&seconds, &local);
    // The offset shifts the time to the player's zone before the week is taken: Sunday 23:30 UTC
    // at +3600 seconds is Monday 00:30, and so already the next week.
    return DateUtil::GetIso8601WeekOfYear(now + TimeSpan::FromSeconds(static_cast<double>(local.tm_gmtoff)));
}

static const char* GetEventName(WeeklyChallengeAnalytics::WcEvent event)
{
    constexpr const char* NAMES[] = {"weekly_game_started", "weekly_game_completed", "weekly_game_resigned",
                                     "weekly_replay_started"};
    const auto place = static_cast<size_t>(event);
    // Send calls this inside its try block, so an unknown event ends up in the log.
    if (place >= std::size(NAMES)) throw std::out_of_range(Format("Could not get event name out of WcEvent: {0}", event));
    return NAMES[place];
}

/// A match that has just opened must not fail for this.
void WeeklyChallengeAnalytics::Send(WcEvent event)
{
    static const int32_t week = WeekOfThePlayer();
    try {
        GameManager::GetAnalyticsManager().SendEvent(GetEventName(event), {{"week", week}});
    } catch (const std::exception& error) {
        Log::Error("FAILED TO SEND ANALYTICS!!!\n{0}", error.what());
    }
}
