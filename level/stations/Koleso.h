#pragma once
#include "engine/tween/Curve.h"
#include "engine/ui/OptionalParts.h"
#include "level/people/Guest.h"

namespace velmora {

class GuestQueue;

/// A Ferris wheel. It turns from stop to stop; where a cabin has a rider, or somebody waits for one, it stands until they are out and
/// in. It tells their trees when to board ("koleso-in"), when the ride begins ("koleso-start") and when to leave ("koleso-out").
class Koleso : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    /// The first in the queue wants to ride.
    void Enqueue();
    void OnRiderEnter(const Ref<Node>& rider);
    void OnRiderExit(const Ref<Node>& rider);

    bool IsMoving() const { return isMoving; }
    int Current() const { return current; }   // the cabin at the bottom

protected:
    void OnStart() override;

private:
    void OnUpdate() override;
    void Turn(float share);
    void Stop();
    void Board();
    void GoOn();
    void LetOut(Guest& rider);
    void ForgetTheGone();
    void Reset();
    void SetDoorOpen(bool open) const;
    Node& Cabin() const { return *cabins[std::size_t(current)]; }
    Ref<Guest>& Rider() { return riders[std::size_t(current)]; }
    static void Tell(const Ref<Guest>& rider, const char* event);

    Ref<GuestQueue> queue;
    std::vector<Ref<Node>> cabins;   // clockwise, the first one at the bottom; a "door" in one shows while it is shut
    Curve rotationCurve;
    float segmentTime = 2;   // seconds from stop to stop
    float segmentAngle = 30;
    float riderScale = 1;   // in a cabin

    bool letIn = false, letOut = false;   // whom it waits for
    float t = 0;                          // seconds since the last stop
    bool isMoving = false;
    std::vector<Ref<Guest>> riders;   // by cabin
    Ref<Guest> queuedRider;
    Ref<Node> outside;   // where riders belong when they don't ride
    Vec2 gate;           // where they stood there
    int current = 0;
    float startRotation = 0, endRotation = 0;
};

}
