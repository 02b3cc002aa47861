#pragma once
#include "core/time/IServerTimeProvider.h"

namespace velmora {

/// Without a server its time is that of the device.
class StubServerTimeProvider : public Object, public IServerTimeProvider {
public:
    Task<std::int64_t> GetServerTimeAsync() override { co_return Clock::UtcNow().UnixSeconds(); }
};

}
