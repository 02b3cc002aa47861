#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct TimeControllerSaveData : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::TimeController;
    static constexpr int LocalVersion = 1;
    std::int64_t TimeDiffTicks = 0;   // what the device's clock is ahead of the server's
    void Describe(Fields& f) { f(FIELDS(TimeDiffTicks)); }
};

using TimeControllerDataProvider = PersistentDataProvider<TimeControllerSaveData>;

}
