#pragma once
#include "engine/time/Clock.h"

namespace velmora {

/// What a button does may change under the finger: the second of two quick taps spends no crystals.
class QuickTaps {
public:
    /// At each press, whether it spends some or not.
    bool MaySpend() {
        constexpr double secondsToRead = 0.4;
        const double now = Clock::RealNow();
        return now - std::exchange(last, now) >= secondsToRead;
    }

private:
    double last = -1;
};

}
