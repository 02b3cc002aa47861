#pragma once
#include "core/time/TimeController.h"
#include "engine/object/Inject.h"
#include <cstdlib>

namespace velmora {

/// Leads a game through a week of contests. The clocks of others don't stay ahead.
struct TestWeek {
    TestWeek() { setenv("VELMORA_DEVELOPER", "1", 1); }
    ~TestWeek() { unsetenv("VELMORA_DEVELOPER"); }
    static void GoTo(int weekday, double hour) {   // 0: the Monday to come
        TimeController& time = Inject();
        const std::int64_t day = 86400, now = time.UnixTimeNowSeconds(), monday = ((now - 4 * day) / (7 * day) + 1) * 7 * day + 4 * day;
        time.DebugMove(TimeSpan::FromSeconds(double(monday + weekday * day - now) + hour * 3600));
    }
};

}
