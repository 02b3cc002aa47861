/*
 * Reads a length of time that is either a bare number of ticks or a sum of amounts with the units
 * d, h, m and s. DescribeValue hands a quoted value to Parse and takes an unquoted one as ticks.
 * It writes ticks, which it can read back.
 */
#include "core/time/WrittenTimeSpan.h"
#include "engine/record/Fields.h"
#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace velmora {

static constexpr std::pair<char, std::int64_t> units[] = {
    {'d', TimeSpan::PerDay}, {'h', TimeSpan::PerHour}, {'m', TimeSpan::PerMinute}, {'s', TimeSpan::PerSecond}};

std::optional<TimeSpan> WrittenTimeSpan::Parse(std::string_view text) {
    const char *next = text.data(), *const end = next + text.size();
    auto read = [&](auto& number) {
        const auto [after, error] = std::from_chars(next, end, number);
        next = after;
        return error == std::errc();
    };
    // Ticks must fill the whole text. In "1.5m" this read stops after the 1, so the loop below
    // starts again from the beginning.
    if (std::int64_t ticks = 0; read(ticks) && next == end) return TimeSpan(ticks);
    TimeSpan sum;
    for (next = text.data();; ++next) {
        double amount = 0;
        // A number without a unit, such as "1.5", ends here, before *next would be read past the
        // end.
        if (!read(amount) || next == end) return {};
        const auto unit = std::ranges::find(units, *next, &std::pair<char, std::int64_t>::first);
        if (unit == std::end(units)) return {};
        sum += TimeSpan(unit->second) * amount;
        if (++next == end) return sum;
        // One blank must stand between two parts, so "8h12m" is refused. After "8h " the loop goes
        // round again and fails for want of a number.
        if (*next != ' ') return {};
    }
}

void WrittenTimeSpan::DescribeValue(Fields& f) {
    JsonText written;
    if (f.IsReading()) f.Value(written);
    std::int64_t ticks = Ticks();
    if (written.text.starts_with('"')) {
        const std::optional<TimeSpan> span = Parse(std::string_view(written.text).substr(1, written.text.size() - 2));
        if (!span) throw std::runtime_error(written.text + R"( is no length of time such as "8h")");
        ticks = span->Ticks();
    } else f.Value(ticks);
    *this = TimeSpan(ticks);
}

}
