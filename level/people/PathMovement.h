#pragma once
#include "engine/draw/Geometry.h"
#include <vector>

namespace velmora {

/// Moves a point along a path: speeds up, holds the top speed, and brakes so that it comes to rest at the end.
class PathMovement {
public:
    using Path = std::vector<Vec2>;
    enum class State { Acceleration, ConstantVelocity, Braking, Stopped, Paused };

    static float CalculatePathDistance(const Path& path);
    /// Throws without an acceleration or a top speed: the point would never arrive.
    void Start(Path newPath, float newMaxVelocity, float newAcceleration, float initialVelocity, State initialState);
    Vec2 Update(float seconds);
    void SetMaxVelocity(float newMaxVelocity);
    /// Paused it coasts to a stand; then it speeds up again.
    void Pause(bool pause);

    State CurrentState() const { return state; }
    float Velocity() const { return velocity; }
    Vec2 End() const { return path.empty() ? Vec2{} : path.back(); }

private:
    void CalculatePathTiming();
    float CalculateDistanceWalked(float time);
    Vec2 GetPathPosition(float distance);

    Path path;
    State state = State::Stopped;
    float velocity = 0, maxVelocity = 0, acceleration = 0;
    float pathDistance = 0, walkedDistance = 0;
    float v0 = 0, v1 = 0;                   // at the start, and at most
    float s0 = 0, s1 = 0, s2 = 0, s3 = 0;   // walked before, and in each phase
    float t = 0, tAcc = 0, tVel = 0, tBrake = 0;
};

}
