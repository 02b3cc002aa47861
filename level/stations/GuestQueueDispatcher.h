#pragma once
#include "engine/task/Task.h"
#include "engine/ui/OptionalParts.h"
#include "level/people/Guest.h"

namespace velmora {

class GuestQueue;
struct Game_GuestReachedReceptionSeat;
struct Objective_OrderExpired;

/// A reception that gives its guests their rooms by itself, as soon as one of the kind that they want is free.
/// Whoever is to get one waits for it with a clock that stands.
class GuestQueueDispatcher : public Component, public OptionalParts {
public:
    static constexpr const char* MoveInFreezeBlockerId = "reception-auto-seating";
    void Describe(Fields& f) override;

    void SetPause(bool pause);
    void ForceCheckGuestForCheckIn(const Ref<Node>& guest);
    bool IsSessionActive() const;
    void TrySeatQueue();
    void StopReservations();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { StopReservations(); }

private:
    struct Reservation {
        Ref<Guest> guest;
        Ref<Suite> suite;
        Ref<IOrder> order;
        Task<> moveIn;
    };
    void OnGuestReachedSeat(const Game_GuestReachedReceptionSeat& e);
    void OnOrderExpired(const Objective_OrderExpired& e);

    void TryReserve(Guest& guest);
    Ref<Suite> FindSuite(Guest& guest) const;
    Task<> MoveInSoon(Ref<Guest> guest, Ref<Suite> suite, Ref<IOrder> order);
    bool TryMoveIn(Guest& guest, Suite& suite);
    bool IsWaitingForRoom(const Guest& guest) const;

    Ref<GuestQueue> guestQueue;
    float delayBeforeMoveIn = 0.5f;
    std::vector<Reservation> reservations;
    bool isPaused = false;
};

/// While its tree runs nobody can be sent to clean a room.
class DirtySuitesInteractionDisabler : public Component {
public:
    void Describe(Fields& f) override;
    Ref<BehaviorTree> behaviorTree;

protected:
    void OnStart() override;

private:
    void OnTreeStarted() { SetCanBeTapped(false); }
    void OnTreeEnded() { SetCanBeTapped(true); }
    void SetCanBeTapped(bool canBeTapped);
};

}
