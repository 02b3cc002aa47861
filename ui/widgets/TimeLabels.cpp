/*
 * Turns a time span into a short label with translated unit letters. The two-unit labels share one
 * function and differ only in their pattern, while the single-unit label goes through the units by
 * itself in the same order, from days down to seconds.
 */
#include "ui/widgets/TimeLabels.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"

namespace velmora {

static std::string InTwoUnits(TimeSpan span, const Texts& texts, std::string_view pattern) {
    auto join = [&](int large, const char* largeUnit, int small, const char* smallUnit) {
        return Format(pattern, large, texts.Get(largeUnit), small, texts.Get(smallUnit));
    };
    // The first unit that reaches one leads, and the next smaller one follows even at zero: an
    // hour sharp gives "1h 0m".
    if (span.Days() >= 1) return join(span.Days(), "Timer/D", span.Hours(), "Timer/H");
    if (span.Hours() >= 1) return join(span.Hours(), "Timer/H", span.Minutes(), "Timer/M");
    // Below one minute the minutes stay in front, so seven seconds give "0m 7s".
    return join(span.Minutes(), "Timer/M", span.Seconds(), "Timer/S");
}

std::string GetTimeInLetters(TimeSpan span, const Texts& texts) { return InTwoUnits(span, texts, "{0}{1} {2}{3}"); }
std::string GetPrettyTimeLabel(TimeSpan span, const Texts& texts) { return InTwoUnits(span, texts, "{0:D2}{1} {2:D2}{3}"); }

std::string GetPrettyHighestValueTimeLabel(TimeSpan span, const Texts& texts) {
    auto show = [&](int amount, const char* unit) { return Format("{0:D2}{1}", amount, texts.Get(unit)); };
    if (span.Days() >= 1) return show(span.Days(), "Timer/D");
    if (span.Hours() >= 1) return show(span.Hours(), "Timer/H");
    if (span.Minutes() >= 1) return show(span.Minutes(), "Timer/M");
    return show(span.Seconds(), "Timer/S");
}

}
