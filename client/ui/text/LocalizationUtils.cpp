/*
 * Writes lists, dates, spans and numbers as the player's language wants them. Localization gives
 * the words by key and also the name of the culture from which the ICU formats are made, so a
 * change of language shows at the next call. Time is measured against Clock::ServerNow, while
 * calendar days are counted in the player's own time zone.
 */
#include "client/ui/text/LocalizationUtils.h"

#include "base/Clock.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/StringUtils.h"

#include <unicode/datefmt.h>
#include <unicode/numberformatter.h>
#include <unicode/timezone.h>

#include <cmath>

namespace {

constexpr int64_t TICKS_PER_DAY = TimeSpan::FromDays(1).Ticks();

/// The skeleton says what is to be seen; the player's culture says how.
std::string WriteDate(DateTime date, const char* skeleton)
{
    UErrorCode status = U_ZERO_ERROR;
    const icu::Locale locale = icu::Locale::forLanguageTag(Localization::GetCultureInfo(), status);
    const std::unique_ptr<icu::DateFormat> format(icu::DateFormat::createInstanceForSkeleton(skeleton, locale, status));
    // The format may be null after a failure, so the status is checked before it is used.
    if (U_FAILURE(status)) return date.ToString();
    icu::UnicodeString written;
    std::string text;
    return format->format(static_cast<double>(date.UnixSeconds()) * 1000, written).toUTF8String(text);
}

/// Some counters ask in every frame, so the writers are kept until the language changes.
std::string WriteNumber(double number, int decimals)
{
    using namespace icu::number;
    static std::string culture;
    static LocalizedNumberFormatter writers[2]; // by decimals
    UErrorCode status = U_ZERO_ERROR;
    // culture starts empty and GetCultureInfo does not return an empty name, so the first call
    // makes both writers. decimals is their index and has to be 0 or 1.
    if (const std::string current = Localization::GetCultureInfo(); culture != current) {
        culture = current;
        for (const int places : {0, 1})
            writers[places] = NumberFormatter::withLocale(icu::Locale::forLanguageTag(current, status))
                                  .grouping(UNUM_GROUPING_ON_ALIGNED)
                                  .precision(Precision::fixedFraction(places))
                                  .roundingMode(UNUM_ROUND_HALFUP);
    }
    std::string text;
    return writers[decimals].formatDouble(number, status).toString(status).toUTF8String(text);
}

/// Counted where the player is.
int64_t DayOf(DateTime date)
{
    UErrorCode status = U_ZERO_ERROR;
    int32_t offset = 0, summerTime = 0; // milliseconds
    const std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::createDefault());
    // The false says that the time is given in UTC. At two hours ahead, 23:30 becomes 01:30 and
    // counts as the next day.
    zone->getOffset(static_cast<double>(date.UnixSeconds()) * 1000, false, offset, summerTime, status);
    return (date + TimeSpan::FromSeconds((offset + summerTime) / 1000.0)).Ticks() / TICKS_PER_DAY;
}

std::string WriteDay(DateTime date)
{
    const DateTime now = Clock::ServerNow();
    // A date that has passed gets month and day, even if it was earlier today.
    if (date > now) {
        // Calendar days count here, not hours: from Monday 22:00, Wednesday 01:00 is two days off
        // and gets its weekday, though it is 27 hours away. The weekday is used for less than
        // seven times 24 hours, beyond which it could be mistaken for a nearer one.
        const int64_t days = DayOf(date) - DayOf(now);
        if (days < 2) return LocalizationUtils::CapitalizeString(Localization::Get(days ? "date.tomorrow" : "date.today"));
        if ((date - now).TotalDays() < 7) return WriteDate(date, "EEEE");
    }
    return WriteDate(date, "MMMMd");
}

} // namespace

std::string LocalizationUtils::GetPrettyList(const std::vector<std::string>& values)
{
    std::string list;
    for (size_t i = 0; i < values.size(); ++i) {
        // Three values read A, comma, B, "and", C: the last gap gets the word in place of the
        // comma. The spaces have to come with these texts, as none are added here.
        if (i > 0)
            list += i + 1 < values.size() ? LanguageUtils::CommaWithSpace() : Localization::Get("stringtools.typelist.and");
        list += values[i];
    }
    return list;
}

std::string LocalizationUtils::JoinSentences(const std::vector<std::string>& sentences)
{
    std::string text;
    for (const std::string& sentence : sentences) {
        // No space follows the Japanese full stop, and an empty sentence leaves no double space.
        if (!text.empty() && !sentence.empty() && !text.ends_with("。")) text += ' ';
        text += sentence;
    }
    return text;
}

std::string LocalizationUtils::JoinAmount(std::string_view amount, std::string_view unit)
{
    return Localization::Get("common.amount", amount, unit);
}

// Takes the largest unit of which there is more than one, and cuts off the rest: 90 seconds are 1
// minute, but exactly 60 stay 60 seconds, and exactly one day is 24 hours. A negative span counts
// as 0 seconds.
std::string LocalizationUtils::GetTimeString(TimeSpan span, std::string& unit)
{
    const auto count = [&unit](double total, const char* one, const char* several) {
        const auto amount = static_cast<int64_t>(total);
        unit = Localization::Get(amount == 1 ? one : several);
        return std::to_string(amount);
    };
    if (span.TotalDays() > 1) return count(span.TotalDays(), "date.day", "date.days");
    if (span.TotalHours() > 1) return count(span.TotalHours(), "date.hour", "date.hours");
    if (span.TotalMinutes() > 1) return count(span.TotalMinutes(), "date.minute", "date.minutes");
    return count(std::max(span.TotalSeconds(), 0.0), "date.second", "date.seconds");
}

std::string LocalizationUtils::GetTimeString(TimeSpan span)
{
    std::string unit;
    const std::string amount = GetTimeString(span, unit);
    return JoinAmount(amount, unit);
}

// The time that has passed since then; a moment still to come gives 0 seconds.
std::string LocalizationUtils::GetTimeString(DateTime time) { return GetTimeString(Clock::ServerNow() - time); }

std::string LocalizationUtils::GetTimeStringHours(TimeSpan span)
{
    const auto minutes = static_cast<int64_t>(span.TotalMinutes());
    // Rounds to whole hours, with the half going down: 90 minutes are 1 hour, 91 are 2.
    const int64_t hours = minutes / 60 + (minutes % 60 > 30);
    return JoinAmount(std::to_string(hours), Localization::Get(hours == 1 ? "date.hour" : "date.hours"));
}

std::string LocalizationUtils::GetShortTimeString(TimeSpan span)
{
    // The sign is dropped, so a span reads the same before and after its moment. 59 seconds give
    // "00:59", 3661 give "01:01:01", and 90061 give "01:01:01:01" with the day in front.
    const int64_t seconds = std::abs(span.Ticks() / TimeSpan::PER_SECOND), hours = seconds / 3600;
    const char* const form = hours >= 24 ? "{0:00}:{1:00}:{2:00}:{3:00}" : hours > 0 ? "{1:00}:{2:00}:{3:00}" : "{2:00}:{3:00}";
    return Format(form, hours / 24, hours % 24, seconds / 60 % 60, seconds % 60);
}

// In the skeleton "jm", j leaves it to the culture whether the clock has 12 or 24 hours.
std::string LocalizationUtils::GetDateString(DateTime date) { return Format("{0} - {1}", WriteDay(date), WriteDate(date, "jm")); }

std::string LocalizationUtils::GetDayString(DateTime date) { return WriteDate(date, "MMMMd"); }

std::string LocalizationUtils::GetCountdownString(DateTime date)
{
    // The reverse of GetTimeString(DateTime): what is left until the date, and 0 seconds once it
    // is past.
    return Localization::Get("onlineview.tournament.info.time.left", GetTimeString(date - Clock::ServerNow()));
}

std::string LocalizationUtils::CapitalizeString(std::string_view text) { return StringUtils::ToUpperFirstChar(text); }
std::string LocalizationUtils::CapitalizeAndEndSentence(std::string_view text)
{
    return Localization::Get("stringtools.sentence", CapitalizeString(text));
}

std::string LocalizationUtils::FormatNumber(int32_t number) { return WriteNumber(number, 0); }
std::string LocalizationUtils::FormatNumber(uint32_t number) { return WriteNumber(number, 0); }
// Rounded to a whole number first, with halves away from zero: 2.5 is written as 3 and -2.5 as -3.
std::string LocalizationUtils::FormatNumber(float number) { return WriteNumber(static_cast<double>(std::llround(number)), 0); }
// The one decimal is shown even if it is zero: 25 gives 2.5 and 20 gives 2.0, with the culture's
// own decimal mark.
std::string LocalizationUtils::FormatTenths(int32_t tenths) { return WriteNumber(tenths / 10.0, 1); }
std::string LocalizationUtils::FormatPercent(int64_t number) { return Localization::Get("common.percent", number); }

std::string LocalizationUtils::AddOrdinal(int32_t number)
{
    constexpr const char* KEYS[] = {"onlineview.placement.th", "onlineview.placement.st", "onlineview.placement.nd",
                                    "onlineview.placement.rd"};
    if (number < 1) return std::to_string(number);
    // 11 to 13 take "th" in spite of their last digit, and so do 111 to 113: 112 % 100 / 10 is 1.
    // 21 is not among them and takes "st" by its last digit, while 30 and 24 fall to index 0.
    const bool isTeen = number % 100 / 10 == 1;
    return Localization::Get(KEYS[isTeen || number % 10 > 3 ? 0 : number % 10], number);
}

std::string LanguageUtils::CommaWithSpace() { return Localization::Get("common.commawithspace"); }
