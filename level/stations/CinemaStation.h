#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class Animator;

/// The doors of a cinema: shut while the film runs, open for whoever comes and goes. The visitors' trees tell when they do.
class CinemaStation : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    bool AreDoorsPassable() const { return !areDoorsClosed && !areDoorsMoving; }
    void NotifyMoveInStart(const Ref<Node>& mover);
    void NotifyMoveInFinish(const Ref<Node>& mover);
    void NotifyMoveOutStart(const Ref<Node>& mover);
    void NotifyMoveOutFinish(const Ref<Node>& mover);

    void OpenDoors() { MoveDoors(false); }
    void CloseDoor() { MoveDoors(true); }

protected:
    void OnEnable() override;

private:
    using People = std::vector<Ref<Node>>;

    void OnUpdate() override;
    void BeginLevel() { Begin(true); }
    void LeaveLevel() { Begin(false); }
    void Begin(bool isPlayed);
    void Reset();
    void TryRefreshDoors();
    void MoveDoors(bool closed);
    Task<> Cooldown();

    Ref<Animator> animator;
    People customers;             // came in, and are not out yet
    People moversIn, moversOut;   // stand in the door
    bool areDoorsClosed = true, areDoorsMoving = false, isOnLevel = true;
};

}
