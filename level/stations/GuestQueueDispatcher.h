#pragma once
#include "core/SceneSingleton.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/OptionalParts.h"
#include "level/stations/GuestQueue.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

class Suite;
struct Objective_OrderExpired;

/// Gives whoever waits at a reception a free room of the kind he wants, without staff. The player may be faster.
class GuestQueueDispatcher : public Component, public OptionalParts {
public:
    static constexpr const char* MoveInFreezeBlockerId = "reception-auto-seating";
    void Describe(Fields& f) override;

    /// No more rooms are kept, until it goes on or the level is another one.
    void SetPause(bool paused);
    void ForceCheckGuestForCheckIn(const Ref<Node>& person);
    void StopReservations();

protected:
    void OnEnable() override;
    void OnDisable() override { StopReservations(); }

private:
    struct Reservation {
        Ref<Guest> guest;
        Ref<Suite> suite;
        Ref<IOrder> order;   // its clock stands
        double moveInTime;
        bool hasMovedIn = false;
    };
    void OnUpdate() override;
    void OnOrderExpired(const Objective_OrderExpired& e);
    bool IsSessionActive() const { return IsRunning() && level && level->IsPlaying(); }
    void TrySeatQueue();
    void TryReserve(Guest& guest);
    bool IsWaitingForRoom(const Guest& guest) const;
    Suite* FindSuite(Guest& guest) const;
    bool TryMoveIn(const Reservation& kept) const;

    Ref<GuestQueue> guestQueue;   // none: that of its node
    float delayBeforeMoveIn = 0.5f;
    std::vector<Reservation> reservations;
    bool isPaused = false;
    SceneSingleton<ILevelSession> level;
};

/// While a tree runs, dirty rooms can't be tapped.
class DirtySuitesInteractionDisabler : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override { Let(true); }

private:
    void OnTreeChanged() { Let(!behaviorTree->IsStarted()); }
    static void Let(bool canBeTapped);
    Ref<BehaviorTree> behaviorTree;
};

}
