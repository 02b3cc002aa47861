#pragma once
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/OptionalParts.h"
#include "level/Enlisted.h"
#include "level/people/Guest.h"

namespace velmora {

/// People who wait in a line. The one at its head is served; each has a seat by his place.
class CharacterQueueBase : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    bool IsEmpty() const { return queue.empty(); }
    bool Contains(const Ref<Node>& person) const;
    /// True when he has to wait.
    virtual bool Enqueue(const Ref<Node>& person);
    virtual void Release(const Ref<Node>& person);

    Ref<Node> Current() const { return current ? current->node : Ref<Node>(); }
    Ref<Node> RoomGo() const { return room; }
    Ref<Node> GetSeat(const Ref<Node>& person) const;
    Ref<Node> GetSeatAt(int position) const;
    int GetPosition(const Ref<Node>& person) const;   // -1: not there
    int SeatsNumber() const { return int(seats.size()); }

    void SendToCurrent(const std::string& event) { SendEvent(current, event); }
    static void SendEvent(const Ref<Character>& person, const std::string& event);

protected:
    void Clear();
    int PlaceOf(const Ref<Node>& person) const;

    std::vector<Ref<Character>> queue;   // whoever came first stands first
    Ref<Character> current;

private:
    std::vector<Ref<Node>> seats;   // the first at the head
    Ref<Node> room;
};

/// A line of staff or others.
class CharacterQueue : public CharacterQueueBase {
public:
    static const std::vector<CharacterQueue*>& AllActive() { return Enlisted<CharacterQueue>::All(); }

protected:
    void OnEnable() override;
    void OnDisable() override { Enlisted<CharacterQueue>::Leave(*this); }
};

/// A line of guests, and those who are on their way to it. All but the first have locked orders.
class GuestQueue : public CharacterQueueBase {
public:
    void Describe(Fields& f) override;
    static const std::vector<GuestQueue*>& AllActive() { return Enlisted<GuestQueue>::All(); }
    CallbackList<Ref<Guest>> GuestEnqueued, GuestReleased;

    /// True when he has a seat.
    bool Enqueue(const Ref<Node>& person) override;
    void Release(const Ref<Node>& person) override;
    /// He is on his way, and hears "hardQueue-ready" as soon as there is a seat. True when that is now.
    virtual bool EnqueueHard(const Ref<Node>& person);
    bool Awaits(const Ref<Node>& person) const;

    std::vector<Ref<Guest>> Queue() const;
    /// The first in the line who passes.
    template <class F> Ref<Guest> FindFirst(F passes) const {
        for (const Ref<Guest>& guest : Queue())
            if (passes(*guest)) return guest;
        return {};
    }
    virtual bool HasFreeSeats() const { return GetFreeSeatsCount() > 0; }
    int GetFreeSeatsCount() const { return std::max(0, SeatsNumber() - int(queue.size()) - int(hardQueue.size())); }
    void UpdateOrderLocks(Ref<IOrder> changed = {});

    void Reset();
    virtual void ForceReset();

protected:
    void OnCreate() override;
    void OnEnable() override { Enlisted<GuestQueue>::Join(*this); }
    void OnDisable() override { Enlisted<GuestQueue>::Leave(*this); }

    std::vector<Ref<Guest>> hardQueue;

private:
    bool isUpdatingOrderLocks = false;
    bool ShowLockedOrders = false;     // nobody's order is locked
    bool ReadyOnFirstServed = false;   // the next one comes as soon as the first is served, not when he leaves
    bool IgnoreReset = false;
};

/// Lets only so many guests come near as the level says.
class CountedGuestQueue : public GuestQueue {
public:
    void Describe(Fields& f) override;
    int SeatsCount() const { return seatsCount > 0 ? seatsCount : SeatsNumber(); }
    void SetSeatsCount(int count) { seatsCount = count; }

    bool HasFreeSeats() const override { return readyForSoftQueueGuestsCount < SeatsCount(); }
    /// Counts one more who comes, if there is room for him.
    bool TryAddReadyGuest();
    void AddReadyGuest() { ++readyForSoftQueueGuestsCount; }
    void Release(const Ref<Node>& person) override;
    void ForceReset() override;

private:
    int readyForSoftQueueGuestsCount = 0;
    int seatsCount = 0;
};

/// Seats that are given by chance.
class SeatPool : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    bool HasFreeSeats() const { return !freeSeats.empty(); }
    /// None while he has to wait; then he hears "seat-ready". With a room he waits there.
    Ref<Node> TakeSeat(const Ref<Node>& occupant);
    Ref<Node> TakeRandomSeat();
    void ReleaseSeat(const Ref<Node>& occupant);

protected:
    void OnStart() override;

private:
    void Reset();

    struct Taken {
        Ref<Node> occupant, seat;
    };
    std::vector<Ref<Node>> seats, freeSeats, waiting;
    std::vector<Taken> takenSeats;
    Ref<Node> room;
    bool ignoreReset = false;
};

/// Keeps those who wait at the lift apart from those who ride to the reception.
class ElevatorPreparedQueue : public Component {
public:
    void Describe(Fields& f) override;
    static const std::vector<ElevatorPreparedQueue*>& AllActive() { return Enlisted<ElevatorPreparedQueue>::All(); }

    bool EnqueueWaitingGuest(const Ref<Node>& person);
    bool EnqueueRunningGuest(const Ref<Node>& person);
    void ReleaseGuest(const Ref<Node>& person);
    int ReceptionSeatCount() const { return receptionGuestQueue->SeatsNumber(); }
    bool HasFreeReceptionSeat() const { return int(runningGuestQueue.size()) < ReceptionSeatCount(); }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Enlisted<ElevatorPreparedQueue>::Leave(*this); }

private:
    void ReleaseRunningGuest(Ref<Guest> guest);
    void Reset();

    Ref<GuestQueue> receptionGuestQueue;
    std::vector<Ref<Guest>> waitingGuestQueue, runningGuestQueue;
};

}
