#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// True when the host answers an echo request in time.
Task<bool> Ping(std::string host, double timeoutSeconds);

}
