#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// Opens the window with the road, and ends when that has closed.
Task<> ShowBattlePassRoad(std::string source);

}
