/*
 * Keeps one waiting coroutine, which lets go of itself before it calls OnRing.
 */
#include "engine/task/Alarm.h"

namespace velmora {

void Alarm::Set(double realSeconds) {
    waiting.Stop();
    waiting = RingAfter(realSeconds);
}

Task<> Alarm::RingAfter(double realSeconds) {
    co_await RealSeconds(realSeconds);
    waiting = {};
    OnRing();
}

}
