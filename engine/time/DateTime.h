#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace velmora {

class Fields;

/// A length of time in ticks of 100 ns. Sums stop at the ends; Max means "endless".
class TimeSpan {
public:
    static const TimeSpan Min, Max;
    static constexpr std::int64_t PerMillisecond = 10'000, PerSecond = 10'000'000, PerMinute = 60 * PerSecond, PerHour = 60 * PerMinute,
                                  PerDay = 24 * PerHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : ticks(ticks) {}
    static TimeSpan FromDays(double days) { return Of(days, PerDay); }
    static TimeSpan FromHours(double hours) { return Of(hours, PerHour); }
    static TimeSpan FromMinutes(double minutes) { return Of(minutes, PerMinute); }
    static TimeSpan FromSeconds(double seconds) { return Of(seconds, PerSecond); }
    static TimeSpan FromMilliseconds(double milliseconds) { return Of(milliseconds, PerMillisecond); }

    constexpr std::int64_t Ticks() const { return ticks; }
    constexpr double TotalDays() const { return double(ticks) / PerDay; }
    constexpr double TotalHours() const { return double(ticks) / PerHour; }
    constexpr double TotalMinutes() const { return double(ticks) / PerMinute; }
    constexpr double TotalSeconds() const { return double(ticks) / PerSecond; }

    /// What a clock face shows: whole days, then the hours, minutes, … beside them.
    constexpr int Days() const { return int(ticks / PerDay); }
    constexpr int Hours() const { return int(ticks / PerHour % 24); }
    constexpr int Minutes() const { return int(ticks / PerMinute % 60); }
    constexpr int Seconds() const { return int(ticks / PerSecond % 60); }
    constexpr int Milliseconds() const { return int(ticks / PerMillisecond % 1000); }

    /// "[-][d.]hh:mm:ss[.fffffff]"
    std::string ToText() const;
    /// In records {"ticks": 600000000}.
    void Describe(Fields& f);

    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
    friend TimeSpan operator+(TimeSpan a, TimeSpan b);
    friend TimeSpan operator-(TimeSpan a, TimeSpan b);
    friend TimeSpan operator*(TimeSpan a, double factor) { return Of(double(a.ticks), factor); }
    TimeSpan operator-() const { return TimeSpan() - *this; }
    TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }

private:
    static TimeSpan Of(double amount, double ticksEach);   // no number gives nothing, an infinite one the end
    std::int64_t ticks = 0;
};

inline constexpr TimeSpan TimeSpan::Min{INT64_MIN}, TimeSpan::Max{INT64_MAX};

/// A date and time of day in ticks of 100 ns since the year 1, UTC unless it came from ToLocal.
/// Sums stop at the ends. Min means "none", Max "unknown" or "never".
class DateTime {
public:
    static const DateTime Min, Max;

    constexpr DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks) : ticks(ticks < 0 ? 0 : ticks > LastTick ? LastTick : ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);
    static DateTime FromUnixSeconds(std::int64_t seconds);
    static DateTime FromUnixMilliseconds(std::int64_t milliseconds);
    static DateTime FromPacked(std::int64_t packed);

    constexpr std::int64_t Ticks() const { return ticks; }
    std::int64_t UnixSeconds() const;
    std::int64_t UnixMilliseconds() const;
    std::int64_t Packed() const;   // the ticks, marked as UTC in bit 62

    int Year() const;
    int Month() const;   // 1 to 12
    int Day() const;
    int DayOfYear() const;
    int DayOfWeek() const;   // Sunday is 0
    constexpr int Hour() const { return TimeOfDay().Hours(); }
    constexpr int Minute() const { return TimeOfDay().Minutes(); }
    constexpr int Second() const { return TimeOfDay().Seconds(); }
    constexpr DateTime Date() const { return DateTime(ticks - ticks % TimeSpan::PerDay); }
    constexpr TimeSpan TimeOfDay() const { return TimeSpan(ticks % TimeSpan::PerDay); }

    /// Between UTC and the zone of the device.
    DateTime ToLocal() const;
    DateTime ToUtc() const;

    /// By a pattern such as "dd/MM/yyyy" or "yyyy-MM-ddTHH:mm:ssZ"; "O" is the form that reads back to the same tick.
    std::string ToText(std::string_view pattern = "O") const;
    static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern = "O");

    /// In records {"timestamp": Unix seconds}.
    void Describe(Fields& f);

    friend constexpr auto operator<=>(DateTime, DateTime) = default;
    friend DateTime operator+(DateTime date, TimeSpan span) { return DateTime((TimeSpan(date.ticks) + span).Ticks()); }
    friend DateTime operator-(DateTime date, TimeSpan span) { return DateTime((TimeSpan(date.ticks) - span).Ticks()); }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.ticks - b.ticks); }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
    DateTime& operator-=(TimeSpan span) { return *this = *this - span; }

private:
    static constexpr std::int64_t LastTick = 3'155'378'975'999'999'999;   // the end of the year 9999
    std::int64_t ticks = 0;
};

inline constexpr DateTime DateTime::Min{std::int64_t(0)}, DateTime::Max{INT64_MAX};

}
