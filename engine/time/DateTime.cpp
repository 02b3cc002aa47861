/*
 * Converts between ticks, calendar fields, Unix time and text. A tick is 100 ns and a date counts
 * them from 1 January of year 1, so std::chrono gives the calendar fields once the days are
 * shifted by UnixEpoch. ToText and Parse both cut their pattern with TakeToken and so know the
 * same letters. Sums of spans and conversions from Unix time are clamped to the 64-bit range
 * instead of overflowing.
 */
#include "engine/time/DateTime.h"
#include "engine/record/Fields.h"
#include <charconv>
#include <chrono>
#include <cmath>
#include <ctime>

namespace velmora {

namespace {

constexpr std::int64_t UnixEpoch = 621'355'968'000'000'000;   // 1970 in ticks

// Divides before it subtracts, so that days before 1970 round down: 23:00 on 31 December 1969
// gives day -1, where dividing the difference would give 0.
std::chrono::year_month_day Calendar(DateTime date) {
    return std::chrono::sys_days(std::chrono::days(date.Ticks() / TimeSpan::PerDay - UnixEpoch / TimeSpan::PerDay));
}

std::int64_t Clamped(__int128 ticks) { return ticks > INT64_MAX ? INT64_MAX : ticks < INT64_MIN ? INT64_MIN : std::int64_t(ticks); }

void AppendPadded(std::string& text, std::int64_t number, int width) {
    std::string digits = std::to_string(number);
    text.append(std::max(0, width - int(digits.size())), '0').append(digits);
}

/// Cuts a run of one letter ("yyyy"), a quoted text or a single sign off the pattern.
std::string_view TakeToken(std::string_view& pattern) {
    std::size_t length = 1;
    if (pattern[0] == '\'') length = std::min(pattern.size(), pattern.find('\'', 1) + 1);
    else if (std::string_view("yMdHhmsf").find(pattern[0]) != std::string_view::npos)
        length = std::min(pattern.size(), pattern.find_first_not_of(pattern[0]));
    // For an unclosed quote find gives npos, and npos + 1 wraps to 0: the token is then the whole
    // rest of the pattern.
    if (length == 0) length = pattern.size();
    std::string_view token = pattern.substr(0, length);
    pattern.remove_prefix(length);
    return token;
}

constexpr std::string_view RoundTrip = "yyyy-MM-ddTHH:mm:ss.fffffffZ";

}

TimeSpan TimeSpan::Of(double amount, double ticksEach) {
    double ticks = amount * ticksEach;
    // These cases go first because llround has no specified result beyond 64 bits; not-a-number
    // becomes an empty span.
    if (std::isnan(ticks)) return TimeSpan();
    if (ticks >= 0x1p63) return Max;
    if (ticks <= -0x1p63) return Min;
    return TimeSpan(std::llround(ticks));
}

TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(Clamped(__int128(a.ticks) + b.ticks)); }
TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(Clamped(__int128(a.ticks) - b.ticks)); }

std::string TimeSpan::ToText() const {
    std::string text = ticks < 0 ? "-" : "";
    // Negating as unsigned also works for the smallest value, whose positive doesn't fit in 64
    // signed bits. As an example, 90061.5 seconds give 1.01:01:01.5000000.
    std::uint64_t rest = ticks < 0 ? -std::uint64_t(ticks) : ticks;
    if (rest >= PerDay) text += std::to_string(rest / PerDay) + ".";
    AppendPadded(text, rest / PerHour % 24, 2);
    AppendPadded(text += ':', rest / PerMinute % 60, 2);
    AppendPadded(text += ':', rest / PerSecond % 60, 2);
    if (rest % PerSecond) AppendPadded(text += '.', rest % PerSecond, 7);
    return text;
}

void TimeSpan::Describe(Fields& f) { f(FIELDS(ticks)); }

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond) {
    using namespace std::chrono;
    sys_days date = std::chrono::year(year) / month / day;
    // The time of day is not checked: hour 24 simply runs on into the next day. Parse checks its
    // parts before it comes here.
    std::int64_t seconds = hour * 3600LL + minute * 60LL + second;
    *this = DateTime(UnixEpoch + date.time_since_epoch().count() * TimeSpan::PerDay + seconds * TimeSpan::PerSecond +
                     millisecond * TimeSpan::PerMillisecond);
}

DateTime DateTime::FromUnixSeconds(std::int64_t seconds) { return DateTime(Clamped(__int128(seconds) * TimeSpan::PerSecond + UnixEpoch)); }
DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
    return DateTime(Clamped(__int128(milliseconds) * TimeSpan::PerMillisecond + UnixEpoch));
}
// Each side is divided alone, so half a second before 1970 gives -1, not 0.
std::int64_t DateTime::UnixSeconds() const { return ticks / TimeSpan::PerSecond - UnixEpoch / TimeSpan::PerSecond; }
std::int64_t DateTime::UnixMilliseconds() const { return ticks / TimeSpan::PerMillisecond - UnixEpoch / TimeSpan::PerMillisecond; }

// Packed sets bit 62 and this clears bits 62 and 63, so a date comes back unchanged while its
// ticks stay below 2^62.
DateTime DateTime::FromPacked(std::int64_t packed) { return DateTime(packed & ~(3LL << 62)); }
std::int64_t DateTime::Packed() const { return ticks | 1LL << 62; }

int DateTime::Year() const { return int(Calendar(*this).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(*this).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(*this).day())); }
int DateTime::DayOfYear() const { return (*this - DateTime(Year(), 1, 1)).Days() + 1; }
// Day 0 was a Monday, so 1 is added to make Sunday 0. 1 January 1970 is day 719162 and gives 4, a
// Thursday.
int DateTime::DayOfWeek() const { return int((ticks / TimeSpan::PerDay + 1) % 7); }

DateTime DateTime::ToLocal() const {
    std::time_t seconds = UnixSeconds();
    std::tm local{};
    if (*this == Min || *this == Max || !localtime_r(&seconds, &local)) return *this;
    return *this + TimeSpan::FromSeconds(local.tm_gmtoff);
}

DateTime DateTime::ToUtc() const {
    if (*this == Min || *this == Max) return *this;
    // mktime reads the fields as the device's local time, and -1 lets it find out whether summer
    // time applies. It knows whole seconds only, so the fraction is added back afterwards.
    std::tm local{};
    local.tm_year = Year() - 1900, local.tm_mon = Month() - 1, local.tm_mday = Day();
    local.tm_hour = Hour(), local.tm_min = Minute(), local.tm_sec = Second(), local.tm_isdst = -1;
    return FromUnixSeconds(std::mktime(&local)) + TimeSpan(ticks % TimeSpan::PerSecond);
}

void DateTime::Describe(Fields& f) {
    // Only whole seconds are stored, so a date read back has lost its fraction.
    std::int64_t timestamp = UnixSeconds();
    f(FIELDS(timestamp));
    if (f.IsReading()) *this = FromUnixSeconds(timestamp);
}

std::string DateTime::ToText(std::string_view pattern) const {
    if (pattern == "O") pattern = RoundTrip;
    std::string text;
    while (!pattern.empty()) {
        std::string_view token = TakeToken(pattern);
        int width = int(token.size());
        switch (token[0]) {
            case 'y': AppendPadded(text, width <= 2 ? Year() % 100 : Year(), width); break;
            case 'M': AppendPadded(text, Month(), width); break;
            case 'd': AppendPadded(text, Day(), width); break;
            case 'H': AppendPadded(text, Hour(), width); break;
            // Hours 0 and 12 both give 12, and 13 gives 1.
            case 'h': AppendPadded(text, (Hour() + 11) % 12 + 1, width); break;
            case 'm': AppendPadded(text, Minute(), width); break;
            case 's': AppendPadded(text, Second(), width); break;
            case 'f': {
                std::string fraction;
                AppendPadded(fraction, ticks % TimeSpan::PerSecond, 7);
                // Cuts and doesn't round: a fraction of .1299999 with ff gives 12.
                text += fraction.substr(0, width);
                break;
            }
            case '\'': text += token.substr(1, width - 2); break;
            default: text += token;
        }
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
    if (pattern == "O") pattern = RoundTrip;
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, fraction = 0;
    while (!pattern.empty()) {
        std::string_view token = TakeToken(pattern);
        int* part = nullptr;
        switch (token[0]) {
            case 'y': part = &year; break;
            case 'M': part = &month; break;
            case 'd': part = &day; break;
            case 'H':
            case 'h': part = &hour; break;
            case 'm': part = &minute; break;
            case 's': part = &second; break;
            case 'f': part = &fraction; break;
            case '\'': token = token.substr(1, token.size() - 2); break;
        }
        if (!part) {
            if (!text.starts_with(token)) return {};
            text.remove_prefix(token.size());
            continue;
        }
        // A single H takes one or two digits, HH exactly two; y and f take as many as there are
        // letters. The length test below refuses fewer, and the sign test is needed because
        // from_chars accepts a minus.
        std::size_t most = std::min(text.size(), std::max<std::size_t>(token.size(), token[0] == 'y' ? 1 : 2));
        if (token[0] == 'f' || token[0] == 'y') most = std::min(text.size(), token.size());
        const char* end = std::from_chars(text.data(), text.data() + most, *part).ptr;
        std::size_t length = end - text.data();
        if (length == 0 || length < token.size() || text[0] == '-') return {};
        // Scales the digits to ticks: 5 read for a single f becomes 5000000, half a second.
        if (token[0] == 'f')
            for (std::size_t i = length; i < 7; ++i) fraction *= 10;
        // 49 becomes 2049 and 50 becomes 1950.
        if (token == "yy") year += year < 50 ? 2000 : 1900;
        text.remove_prefix(length);
    }
    // Refuses days that the month doesn't have, such as 30 February, before the date is built.
    bool isDate = std::chrono::year_month_day(std::chrono::year(year) / month / day).ok() && year >= 1;
    if (!text.empty() || !isDate || hour > 23 || minute > 59 || second > 59) return {};
    return DateTime(year, month, day, hour, minute, second) + TimeSpan(fraction);
}

}
