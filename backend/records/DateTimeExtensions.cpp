/*
 * Finds a week's first midnight by arithmetic on ticks.
 */
#include "backend/records/DateTimeExtensions.h"

DateTime DateTimeExtensions::StartOfWeek(DateTime now, int startOfWeek)
{
    // Adding 7 avoids a negative remainder: Sunday (0) with start 1 gives 6.
    const int days = (now.DayOfWeek() - startOfWeek + 7) % 7;
    const TimeSpan sinceMidnight(now.Ticks() % TimeSpan::FromDays(1).Ticks());
    return now - sinceMidnight - TimeSpan::FromDays(days);
}
