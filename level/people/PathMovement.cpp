/*
 * Turns a list of corners into a motion with three phases: speeding up, holding the top speed, and
 * braking. CalculatePathTiming plans the phases from the current speed and distance; Update reads
 * the distance walked off that plan and GetPathPosition lays it onto the corners. A change midway
 * needs v0 set first and then a new plan, which counts from the distance walked so far.
 */
#include "level/people/PathMovement.h"
#include <cmath>
#include <stdexcept>

namespace velmora {

float PathMovement::CalculatePathDistance(const Path& path) {
    float sum = 0;
    for (std::size_t i = 1; i < path.size(); ++i) sum += Distance(path[i - 1], path[i]);
    return sum;
}

void PathMovement::Start(Path newPath, float newMaxVelocity, float newAcceleration, float initialVelocity, State initialState) {
    path = std::move(newPath);
    walkedDistance = 0;
    pathDistance = CalculatePathDistance(path);
    maxVelocity = newMaxVelocity;
    acceleration = newAcceleration;
    v0 = velocity = initialVelocity;
    state = initialState;
    CalculatePathTiming();
}

void PathMovement::CalculatePathTiming() {
    // An empty path needs no plan: its length is 0, so the next Update finds the end reached.
    if (path.empty()) return;
    if (acceleration <= 0 || maxVelocity <= 0) throw std::runtime_error("nobody arrives without an acceleration and a top speed");
    s0 = walkedDistance;
    const float remaining = std::abs(pathDistance - walkedDistance);
    // Where speeding up from now on meets braking to a stand at the end.
    const float meeting = v0 * v0 / 2 + acceleration * remaining;
    // meeting is the square of the highest speed that still leaves room to brake. From a stand
    // with acceleration 10 and 40 to go it is 400, so the peak is 20. A top speed of 10 cuts that:
    // s1 and s3 are 5 each, s2 is 30 and tVel 3.
    s2 = tVel = 0;
    if (v0 * v0 > meeting) v0 = v1 = velocity = std::sqrt(meeting);
    else if (meeting > maxVelocity * maxVelocity) {
        v1 = maxVelocity;
        s2 = std::max(0.f, remaining - (2 * v1 * v1 - v0 * v0) / (2 * acceleration));
        tVel = s2 / v1;
    } else v1 = std::sqrt(meeting);
    t = 0;
    tBrake = v1 / acceleration;
    tAcc = std::max(0.f, (v1 - v0) / acceleration);
    s3 = v1 * tBrake - acceleration * tBrake * tBrake / 2;
    s1 = v0 * tAcc + acceleration * tAcc * tAcc / 2;
}

Vec2 PathMovement::Update(float seconds) {
    if (state == State::Paused) {
        // Coasting leaves the plan aside, but still adds to walkedDistance, from which the plan
        // made on resuming starts.
        walkedDistance += velocity * seconds;
        velocity = std::max(0.f, velocity - acceleration * seconds);
    } else if (state != State::Stopped) walkedDistance = CalculateDistanceWalked(seconds);
    return GetPathPosition(walkedDistance);
}

/// What one phase does not need of the time goes on to the next.
float PathMovement::CalculateDistanceWalked(float time) {
    if (state == State::Acceleration) {
        t += time;
        if (t < tAcc) {
            velocity = v0 + acceleration * t;
            return s0 + v0 * t + acceleration * t * t / 2;
        }
        // With tAcc 1, s1 5 and v1 10, a first step of 1.5 seconds leaves 0.5 for the next phase,
        // so the distance is 5 + 0.5 * 10 = 10.
        time = t - tAcc;
        velocity = v1;
        t = 0;
        state = tVel > 0 ? State::ConstantVelocity : State::Braking;
    }
    if (state == State::ConstantVelocity) {
        t += time;
        velocity = v1;
        if (t < tVel) return s0 + s1 + t * v1;
        time = t - tVel;
        t = 0;
        state = State::Braking;
    }
    t += time;
    if (t < tBrake) {
        velocity = v1 - acceleration * t;
        return s0 + s1 + s2 + v1 * t - acceleration * t * t / 2;
    }
    velocity = t = 0;
    state = State::Stopped;
    return s0 + s1 + s2 + s3;
}

Vec2 PathMovement::GetPathPosition(float distance) {
    // Reaching the full length stops the point whatever phase it is in, coasting included.
    if (distance >= pathDistance) {
        state = State::Stopped;
        return End();
    }
    for (std::size_t i = 1; i < path.size(); ++i) {
        const float length = Distance(path[i - 1], path[i]);
        // Doubled corners have length 0 and are passed over, which avoids dividing by zero.
        if (distance <= length && length > 0) return path[i - 1] + (path[i] - path[i - 1]) * std::max(0.f, distance / length);
        distance -= length;
    }
    return End();
}

void PathMovement::SetMaxVelocity(float newMaxVelocity) {
    maxVelocity = newMaxVelocity;
    // While paused only the new limit is stored; Pause(false) makes the plan with it.
    if (state == State::Stopped || state == State::Paused) return;
    // A speed above the new limit is cut at once, not braked down.
    v0 = std::min(velocity, maxVelocity);
    state = State::Acceleration;
    CalculatePathTiming();
}

void PathMovement::Pause(bool pause) {
    // Repeated calls change nothing, and a stopped point cannot be set going again this way.
    if (pause == (state == State::Paused) || state == State::Stopped) return;
    state = pause ? State::Paused : State::Acceleration;
    if (pause) return;
    v0 = velocity;
    CalculatePathTiming();
}

}
