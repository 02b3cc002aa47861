#pragma once
#include "engine/task/Task.h"

namespace velmora {

/// Tells what time it is for the game's server.
class IServerTimeProvider {
public:
    virtual ~IServerTimeProvider() = default;
    virtual Task<std::int64_t> GetServerTimeAsync() = 0;   // Unix seconds, 0 when unknown
};

}
