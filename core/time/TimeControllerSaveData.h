#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct TimeControllerSaveData : PersistentDataBase {
    static constexpr std::string_view File = "TimeController";
    static constexpr int LocalVersion = 1;
    std::int64_t TimeDiffTicks = 0;   // what the device's clock is ahead of the server's
    std::int64_t LastTicks = 0;       // of the device, when it was last looked at
    void Describe(Fields& f) { f(FIELDS(TimeDiffTicks, LastTicks)); }
};

using TimeControllerDataProvider = PersistentDataProvider<TimeControllerSaveData>;

}
