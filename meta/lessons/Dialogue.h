#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// The bellboy and the hostess talk, a line each in turn, until there is no next one: with "Race/Start/" they say "Race/Start/Bellboy/0",
/// "Race/Start/Hostess/0", "Race/Start/Bellboy/1". Who has no line is silent. Each tap leads on.
Task<> Talk(std::string prefix);

}
