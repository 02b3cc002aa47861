#pragma once
#include "engine/time/DateTime.h"

namespace velmora {

/// The one source of time. The frame loop advances it; all waits, tweens and dates stand on it.
class Clock {
public:
    static float Delta();           // game seconds of this frame, 0 while paused
    static float UnscaledDelta();   // the same without pause and scale
    static double Now();            // game seconds since the start
    static double RealNow();        // real seconds since the start
    static std::int64_t Frame();

    static float Scale();
    static void SetScale(float scale);

    static DateTime UtcNow();   // the device's time at the start, and what has passed since
    static DateTime LocalNow();

    /// The frame loop, once a frame. Of a frame that took longer than `most`, only so much is played: after the machine has slept
    /// the dates have moved on, and what moves goes on from where it was.
    static void Advance(double realSeconds, double most = 1e9);
    static void SetUtcNow(DateTime now);   // a run without a display owns the clock
};

}
