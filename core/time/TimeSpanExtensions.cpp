/*
 * Turns a length of time into the texts that players read: clock forms with two-digit parts, short
 * forms that allow for a begun minute, and forms with captions from Texts. The captioned ones
 * share ToText, which finds the largest part that is not zero, and Join, which adds the next
 * smaller one.
 */
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"

namespace velmora {

std::string ToPrettyString(TimeSpan span) {
    return Format("{0:D2}:{1:D2}:{2:D2}", span.Days() * 24 + span.Hours(), span.Minutes(), span.Seconds());
}

std::string ToPrettyStringWithDays(TimeSpan span) {
    return Format("{0}:{1:D2}:{2:D2}:{3:D2}", span.Days(), span.Hours(), span.Minutes(), span.Seconds());
}

std::string ToPrettyShort(TimeSpan span) {
    // The seconds are cut after a minute is added, so 5:09 reads "0h 06m" and even zero reads "0h
    // 01m".
    span += TimeSpan::FromMinutes(1);
    return Format("{0}h {1:D2}m", span.Days() * 24 + span.Hours(), span.Minutes());
}

std::string ToPrettyShortWithDays(TimeSpan span) {
    // The form is chosen with the minute added, so 23:59:30 already reads "1d 0h". ToPrettyShort
    // gets the bare span because it adds a minute itself.
    const TimeSpan atMost = span + TimeSpan::FromMinutes(1);
    return atMost.Days() < 1 ? ToPrettyShort(span) : Format("{0}d {1}h", atMost.Days(), atMost.Hours());
}

struct TimePart {
    int amount;
    const char* caption;
};

static std::string Join(TimePart large, TimePart small, const Texts& texts) {
    std::string text = Format("{0}{1}", large.amount, texts.Get(large.caption));
    // A second part of zero is left out: 7230 seconds give "2h", not "2h 0m".
    if (small.amount >= 1) text += Format(" {0}{1}", small.amount, texts.Get(small.caption));
    return text;
}

static std::string ToText(TimeSpan span, bool withSeconds, const Texts& texts) {
    TimePart days{span.Days(), "Timer/D"}, hours{span.Hours(), "Timer/H"}, minutes{span.Minutes(), "Timer/M"};
    TimePart seconds{withSeconds ? span.Seconds() : 0, "Timer/S"};
    if (days.amount >= 1) return Join(days, hours, texts);
    if (hours.amount >= 1) return Join(hours, minutes, texts);
    // Without seconds the minutes are the last resort, even at zero, so 45 seconds read "0m".
    if (minutes.amount >= 1 || !withSeconds) return Join(minutes, seconds, texts);
    return Join(seconds, {}, texts);
}

std::string ToPrettyLocalized(TimeSpan span, const Texts& texts) { return ToText(span, false, texts); }
std::string ToPrettyLocalizedSeconds(TimeSpan span, const Texts& texts) { return ToText(span, true, texts); }

}
