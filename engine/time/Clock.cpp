/*
 * Keeps time as seconds that move only in Advance, so they read the same throughout a frame. Dates
 * are Origin plus realNow: the device's clock is read once, and SetUtcNow shifts the origin
 * without touching the seconds.
 */
#include "engine/time/Clock.h"
#include <algorithm>
#include <ctime>

namespace velmora {

namespace {

DateTime DeviceNow() {
    timespec now{};
    timespec_get(&now, TIME_UTC);
    return DateTime::FromUnixSeconds(now.tv_sec) + TimeSpan(now.tv_nsec / 100);
}

double gameNow = 0, realNow = 0, delta = 0, unscaledDelta = 0;
float scale = 1;
std::int64_t frame = 0;

/// The date at real second 0.
DateTime& Origin() {
    static DateTime origin = DeviceNow() - TimeSpan::FromSeconds(realNow);
    return origin;
}

}

float Clock::Delta() { return float(delta); }
float Clock::UnscaledDelta() { return float(unscaledDelta); }
double Clock::Now() { return gameNow; }
double Clock::RealNow() { return realNow; }
std::int64_t Clock::Frame() { return frame; }

float Clock::Scale() { return scale; }
void Clock::SetScale(float newScale) { scale = newScale; }

DateTime Clock::UtcNow() { return Origin() + TimeSpan::FromSeconds(realNow); }
DateTime Clock::LocalNow() { return UtcNow().ToLocal(); }
void Clock::SetUtcNow(DateTime now) { Origin() = now - TimeSpan::FromSeconds(realNow); }

void Clock::Advance(double realSeconds, double most) {
    Origin();
    // With realSeconds 5, most 0.1 and scale 2, game time gains 0.2 s while real time and dates
    // gain 5.
    unscaledDelta = std::min(realSeconds, most);
    delta = unscaledDelta * scale;
    realNow += realSeconds;
    gameNow += delta;
    ++frame;
}

}
