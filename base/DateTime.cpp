/*
 * Turns tick counts into calendar fields, Unix seconds and text, and back. Both Parse functions
 * feed a Scanner that eats the text from the front and remembers a failure in one flag, so they
 * read straight through and judge the result once at the end. Dates go through std::chrono, whose
 * day count starts in 1970 and is shifted here to the year 1; the time of day is plain arithmetic
 * on ticks.
 */
#include "base/DateTime.h"

#include <charconv>
#include <chrono>
#include <cstdio>
#include <stdexcept>

namespace {

constexpr int64_t PER_SECOND = TimeSpan::PER_SECOND;
constexpr int64_t PER_MINUTE = 60 * PER_SECOND;
constexpr int64_t PER_HOUR = 60 * PER_MINUTE;
constexpr int64_t PER_DAY = 24 * PER_HOUR;
constexpr int64_t LAST_TICK = 3652059 * PER_DAY - 1; // the end of the year 9999
constexpr int64_t UNIX_START = 719162 * PER_DAY;     // 1 January 1970

/// Days between 1 January of the year 1 and a date.
int64_t DaysTo(int year, int month, int day)
{
    // The count is negative before 1970; the 719162 days added below make 1 January of the year 1
    // day 0.
    const std::chrono::sys_days date = std::chrono::year(year) / month / day;
    return date.time_since_epoch().count() + UNIX_START / PER_DAY;
}

/// Takes a text apart from the front; once something does not fit, nothing fits any more.
class Scanner {
public:
    explicit Scanner(std::string_view text) : text(text) {}

    bool Take(char letter)
    {
        if (text.empty() || text[0] != letter) return false;
        text.remove_prefix(1);
        return true;
    }
    // Take stands first so that the letter is consumed even after an earlier failure; ok never
    // turns true again.
    void Expect(char letter) { ok = Take(letter) && ok; }
    /// A number of at least and at most so many digits, not above the limit.
    int64_t Number(size_t least, size_t most, int64_t limit)
    {
        int64_t value = 0;
        size_t count = 0;
        // A digit beyond the most allowed stays in the text for the next step to meet.
        for (; count < most && !text.empty() && text[0] >= '0' && text[0] <= '9'; ++count) {
            value = value * 10 + (text[0] - '0');
            text.remove_prefix(1);
        }
        ok = ok && count >= least && value <= limit;
        return value;
    }
    /// The digits behind a point as ticks; those beyond the seventh are too small to matter.
    int64_t Fraction()
    {
        if (!Take('.')) return 0;
        int64_t value = 0, unit = PER_SECOND;
        ok = ok && !text.empty() && text[0] >= '0' && text[0] <= '9';
        // The unit shrinks tenfold before each digit: .25 gives 2 * 1,000,000 + 5 * 100,000 =
        // 2,500,000 ticks. From the eighth digit on it is 0, so further digits are consumed but
        // add nothing.
        for (; !text.empty() && text[0] >= '0' && text[0] <= '9'; text.remove_prefix(1)) value += (text[0] - '0') * (unit /= 10);
        return value;
    }
    bool IsAtEnd() const { return text.empty(); }
    bool IsOk() const { return ok; }
    bool Holds(char letter) const { return text.find(letter) != std::string_view::npos; }

private:
    std::string_view text;
    bool ok = true;
};

std::string Fraction(int64_t ticks)
{
    char digits[16];
    std::snprintf(digits, sizeof digits, ".%07d", static_cast<int>(ticks % PER_SECOND));
    return digits;
}

} // namespace

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text)
{
    Scanner scanner(text);
    const bool negative = scanner.Take('-');
    uint64_t days = 0;
    // A point before the first colon ends the days, as in 1.02:03:04; in 02:03:04.5 it comes later
    // and starts the fraction.
    const size_t point = text.find('.');
    if (point != std::string_view::npos && point < text.find(':')) {
        days = scanner.Number(1, 8, 10'675'199); // as many as fit
        scanner.Expect('.');
    }
    uint64_t ticks = scanner.Number(1, 2, 23) * PER_HOUR;
    scanner.Expect(':');
    ticks += scanner.Number(1, 2, 59) * PER_MINUTE;
    scanner.Expect(':');
    ticks += scanner.Number(1, 2, 59) * PER_SECOND;
    ticks += scanner.Fraction() + days * PER_DAY;
    // The sum is unsigned and may pass INT64_MAX without overflow, so it can be checked
    // afterwards. A negative span may be one tick longer, because INT64_MIN has no positive
    // counterpart.
    const uint64_t most = static_cast<uint64_t>(INT64_MAX) + negative;
    if (!scanner.IsOk() || !scanner.IsAtEnd() || ticks > most) return {};
    return TimeSpan(static_cast<int64_t>(negative ? 0 - ticks : ticks));
}

std::string TimeSpan::ToString() const
{
    // Negated as unsigned, since -INT64_MIN does not fit into int64_t.
    const uint64_t size = ticks < 0 ? 0 - static_cast<uint64_t>(ticks) : static_cast<uint64_t>(ticks);
    const uint64_t days = size / PER_DAY;
    char clock[48];
    std::snprintf(clock, sizeof clock, "%02d:%02d:%02d", static_cast<int>(size / PER_HOUR % 24),
                  static_cast<int>(size / PER_MINUTE % 60), static_cast<int>(size / PER_SECOND % 60));
    // 90,061 seconds become 1.01:01:01; without whole days the part up to the point is left out.
    return (ticks < 0 ? "-" : "") + (days ? std::to_string(days) + "." : "") + clock +
           (size % PER_SECOND ? Fraction(static_cast<int64_t>(size % PER_SECOND)) : "");
}

DateTime::DateTime(const Calendar& c, Zone zone)
    : ticks(DaysTo(c.year, c.month, c.day) * PER_DAY + c.hour * PER_HOUR + c.minute * PER_MINUTE + c.second * PER_SECOND),
      zone(zone)
{}

DateTime DateTime::UtcNow()
{
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(UNIX_START + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100);
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) { return DateTime(UNIX_START + seconds * PER_SECOND); }

int64_t DateTime::UnixSeconds() const
{
    const int64_t since = ticks - UNIX_START;
    // Rounds down, where plain division would round towards zero: one tick before 1970 is second
    // -1, not 0.
    return since >= 0 ? since / PER_SECOND : -((-since + PER_SECOND - 1) / PER_SECOND);
}

DateTime::Calendar DateTime::ToCalendar() const
{
    // Rounds down to whole days too, so that the last tick before 1970 falls on 31 December 1969.
    // The time of day below needs no such care, as ticks count from the year 1.
    const std::chrono::sys_days day(std::chrono::days((ticks - UNIX_START - (ticks < UNIX_START ? PER_DAY - 1 : 0)) / PER_DAY));
    const std::chrono::year_month_day date(day);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(ticks / PER_HOUR % 24),
            static_cast<int>(ticks / PER_MINUTE % 60),
            static_cast<int>(ticks / PER_SECOND % 60)};
}

std::optional<DateTime> DateTime::Parse(std::string_view text)
{
    Scanner scanner(text);
    const int year = static_cast<int>(scanner.Number(4, 4, 9999));
    scanner.Expect('-');
    const int month = static_cast<int>(scanner.Number(2, 2, 12));
    scanner.Expect('-');
    const int day = static_cast<int>(scanner.Number(2, 2, 31));
    int64_t time = 0;
    if (scanner.Take('T') || scanner.Take(' ')) {
        time = scanner.Number(2, 2, 23) * PER_HOUR;
        scanner.Expect(':');
        time += scanner.Number(2, 2, 59) * PER_MINUTE;
        // The seconds may be missing, but a fraction is read only behind them.
        if (scanner.Take(':')) time += scanner.Number(2, 2, 59) * PER_SECOND + scanner.Fraction();
    }
    Zone zone = Zone::Unknown;
    if (scanner.Take('Z'))
        zone = Zone::Utc;
    else if (!scanner.IsAtEnd()) {
        const int sign = scanner.Take('-') ? -1 : 1;
        if (sign > 0) scanner.Expect('+');
        int64_t offset = scanner.Number(2, 2, 14) * PER_HOUR;
        scanner.Take(':');
        offset += scanner.Number(2, 2, 59) * PER_MINUTE;
        // Local time minus its offset is UTC: 12:00+02:00 becomes 10:00. The time may leave its
        // day here; adding it to the day's ticks below carries it over.
        time -= sign * offset;
        zone = Zone::Utc;
    }
    // Each number fits its own range by now, but only ok() knows that 30 February does not exist.
    // The calendar of std::chrono has a year 0, so that is refused separately.
    if (!scanner.IsOk() || !scanner.IsAtEnd() || !(std::chrono::year(year) / month / day).ok() || year == 0) return {};
    const int64_t ticks = DaysTo(year, month, day) * PER_DAY + time;
    // Checked after the offset, which can push a valid date out of range: 0001-01-01T00:00+01:00
    // lies an hour before the first tick.
    if (ticks < 0 || ticks > LAST_TICK) return {};
    return DateTime(ticks, zone);
}

std::string DateTime::ToString() const
{
    const Calendar c = ToCalendar();
    char text[80];
    std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02d", c.year, c.month, c.day, c.hour, c.minute, c.second);
    std::string result = text;
    if (ticks % PER_SECOND) {
        result += Fraction(ticks % PER_SECOND);
        // The fraction is not zero here, so the cut stops at one of its digits: .2500000 becomes
        // .25.
        result.erase(result.find_last_not_of('0') + 1);
    }
    return result + (IsUtc() ? "Z" : "");
}
