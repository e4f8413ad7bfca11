#pragma once

#include "base/DateTime.h"

#include <vector>

/// Lists, times and numbers as the player reads them.
namespace LocalizationUtils {

/// "a, b and c"
std::string GetPrettyList(const std::vector<std::string>& values);

/// Whole sentences, one behind the other. Between them is a blank, which Japanese has behind ！ and ？, but not behind 。
std::string JoinSentences(const std::vector<std::string>& sentences);

/// "2 stars": a number and the word for what it counts, on one line.
std::string JoinAmount(std::string_view amount, std::string_view unit);

/// In the largest unit that it exceeds, so exactly one day is "24 hours".
std::string GetTimeString(TimeSpan span);
/// Only the amount; the unit comes apart.
std::string GetTimeString(TimeSpan span, std::string& unit);
/// How long ago it was.
std::string GetTimeString(DateTime time);
std::string GetTimeStringHours(TimeSpan span);
/// "04:09", "01:04:09", "02:01:04:09"
std::string GetShortTimeString(TimeSpan span);
/// "Tomorrow - 6:30 PM", by the player's clock.
std::string GetDateString(DateTime date);
/// "March 07", by the same.
std::string GetDayString(DateTime date);
std::string GetCountdownString(DateTime date);

std::string CapitalizeString(std::string_view text);
std::string CapitalizeAndEndSentence(std::string_view text);

/// "1,234,567", "1.234.567": as the player's language writes it. Halves are rounded away from zero.
std::string FormatNumber(int32_t number);
std::string FormatNumber(uint32_t number);
std::string FormatNumber(float number);
/// 25 is "2.5" or "2,5".
std::string FormatTenths(int32_t tenths);
/// "50%", with a blank where the language wants one.
std::string FormatPercent(int64_t number);
/// "1st", "112th"
std::string AddOrdinal(int32_t number);

} // namespace LocalizationUtils

namespace LanguageUtils {
std::string CommaWithSpace();
} // namespace LanguageUtils
