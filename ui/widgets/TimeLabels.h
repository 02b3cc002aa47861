#pragma once
#include "engine/time/DateTime.h"

namespace velmora {

class Texts;

/// The two largest units with the letters of the player's language, always both: "1d 2h", "4m 7s".
std::string GetTimeInLetters(TimeSpan span, const Texts& texts);
/// The same with two digits each: "01d 02h".
std::string GetPrettyTimeLabel(TimeSpan span, const Texts& texts);
/// The largest unit alone: "02h".
std::string GetPrettyHighestValueTimeLabel(TimeSpan span, const Texts& texts);

}
