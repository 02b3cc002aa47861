#pragma once
#include "engine/time/DateTime.h"

namespace velmora {

class Texts;

/// How players read a length of time.
std::string ToPrettyString(TimeSpan span);           // "27:05:09"
std::string ToPrettyStringWithDays(TimeSpan span);   // "1:03:05:09"

/// How long it takes at most, in whole minutes: "27h 06m", and with days "1d 3h".
std::string ToPrettyShort(TimeSpan span);
std::string ToPrettyShortWithDays(TimeSpan span);

/// The two largest parts with the captions of the player's language: "1d 3h", "3h 5m", "5m".
std::string ToPrettyLocalized(TimeSpan span, const Texts& texts);
/// The same down to seconds: "5m 9s", "9s".
std::string ToPrettyLocalizedSeconds(TimeSpan span, const Texts& texts);

}
