#pragma once
#include "engine/task/Task.h"
#include "meta/lessons/Talker.h"

namespace velmora {

/// Who takes part in a talk. What he says are the terms lines + "0", lines + "1" and so on, as far as there are any.
struct Speaker {
    std::string lines;
    TalkerPortrait who = TalkerPortrait::Riruzo;
    TalkerAnchor stands = TalkerAnchor::BottomLeft;
    Size shift;   // from there
};

/// They speak in turn, a line each, until nobody has anything left to say. The player taps from line to line.
Task<> Talk(std::vector<Speaker> speakers);

/// The bellboy and the hostess: `co_await Talk("WinStreak/StartDialogue/Sports/");` begins with ".../Sports/Bellboy/0".
/// They stand in the middle of the screen, so far `below` it: by itself above a window's button.
Task<> Talk(std::string lines, float below = -130);

}
