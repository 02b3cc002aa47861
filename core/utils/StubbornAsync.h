#pragma once
#include "engine/task/Task.h"

namespace velmora {

/// The growing pauses of game time between attempts that go on until one succeeds: 3, 9, 27 … seconds, five minutes at most.
/// `for (StubbornAsync attempts; !(asset = co_await assets.Load(key));) co_await attempts.Pause();`
class StubbornAsync {
public:
    Seconds Pause() { return Seconds(CalculateDelayPow3(++iterationCount)); }
    static double CalculateDelayPow3(int iterationCount);

private:
    int iterationCount = 0;
};

}
