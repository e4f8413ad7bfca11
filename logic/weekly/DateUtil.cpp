/*
 * Finds the ISO week number of a date by way of the Thursday in its week.
 */
#include "logic/weekly/DateUtil.h"

#include "logic/weekly/WeeklyChallengeUtils.h"

int32_t DateUtil::GetIso8601WeekOfYear(DateTime date)
{
    const DateTime thursday = WeeklyChallengeUtils::GetMonday(date) + TimeSpan::FromDays(3);
    // The year is that of the Thursday, not of the date. For 1 January 2021 the Thursday is 31
    // December 2020, 365 days after that year began: 52 whole weeks, plus one, is week 53.
    const DateTime newYear({thursday.ToCalendar().year, 1, 1, 0, 0, 0});
    return static_cast<int32_t>((thursday - newYear).Ticks() / WeeklyChallengeUtils::WEEK.Ticks()) + 1;
}
