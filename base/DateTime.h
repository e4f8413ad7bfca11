#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A length of time in steps of 100 ns. Its text is [-][d.]hh:mm:ss[.fffffff], with no fraction or all seven digits.
class TimeSpan {
public:
    static constexpr int64_t PER_SECOND = 10'000'000;

    constexpr TimeSpan() = default;
    explicit constexpr TimeSpan(int64_t ticks) : ticks(ticks) {}
    static constexpr TimeSpan FromSeconds(double seconds) { return TimeSpan(static_cast<int64_t>(seconds * PER_SECOND)); }
    static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr int64_t Ticks() const { return ticks; }
    constexpr double TotalSeconds() const { return static_cast<double>(ticks) / PER_SECOND; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }

    static std::optional<TimeSpan> Parse(std::string_view text);
    std::string ToString() const;

    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks + b.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks - b.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a) { return TimeSpan(-a.ticks); }

private:
    int64_t ticks = 0;
};

/// A moment in steps of 100 ns since the start of the year 1, and whether it is known to be in UTC. The default is the zero
/// date, which means "never" and travels like any other. Comparing looks at the ticks alone.
///
/// The text is that of ISO 8601, with as many digits of the second's fraction as it needs and a Z when the moment is in UTC.
class DateTime {
public:
    enum class Zone : uint8_t { Unknown, Utc };
    struct Calendar {
        int year, month, day, hour, minute, second;
    };

    constexpr DateTime() = default;
    explicit constexpr DateTime(int64_t ticks, Zone zone = Zone::Utc) : ticks(ticks), zone(zone) {}
    explicit DateTime(const Calendar& calendar, Zone zone = Zone::Utc);

    /// What time it is. Code that has to be tested asks the Clock instead.
    static DateTime UtcNow();
    static DateTime FromUnixSeconds(int64_t seconds);

    constexpr int64_t Ticks() const { return ticks; }
    constexpr bool IsUtc() const { return zone == Zone::Utc; }
    int64_t UnixSeconds() const;
    Calendar ToCalendar() const;
    /// 0 is Sunday.
    int DayOfWeek() const { return static_cast<int>((ticks / (TimeSpan::PER_SECOND * 86400) + 1) % 7); }

    /// A text with Z or an offset is read as that moment in UTC; one without stays without.
    static std::optional<DateTime> Parse(std::string_view text);
    std::string ToString() const;

    friend constexpr bool operator==(DateTime a, DateTime b) { return a.ticks == b.ticks; }
    friend constexpr auto operator<=>(DateTime a, DateTime b) { return a.ticks <=> b.ticks; }
    friend constexpr DateTime operator+(DateTime a, TimeSpan b) { return DateTime(a.ticks + b.Ticks(), a.zone); }
    friend constexpr DateTime operator-(DateTime a, TimeSpan b) { return DateTime(a.ticks - b.Ticks(), a.zone); }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.ticks - b.ticks); }

private:
    int64_t ticks = 0;
    Zone zone = Zone::Unknown;
};
