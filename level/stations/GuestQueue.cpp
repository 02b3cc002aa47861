/*
 * Keeps people in ordered lines, gives them seats, and tells each person's behavior by named
 * events when his turn or place changes. In the base line index zero is the head, and seats follow
 * from the index. The guest line adds a second list of guests on their way, locks orders behind
 * the first open one, and tells listeners of arrivals and departures. The counted line replaces
 * the seat arithmetic with a counter, the pool hands out seats at random, and the lift queue lets
 * departures from the reception line make way for those still waiting.
 */
#include "level/stations/GuestQueue.h"
#include "core/events/LevelEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"

namespace velmora {

// Both registrations run as side effects of initializing this constant; the comma operator drops
// their results and leaves true.
static const bool guestQueueAreKnown =
    (ComponentTypes::Add<CharacterQueue, GuestQueue, CountedGuestQueue, SeatPool, ElevatorPreparedQueue>(),
     Operations::Add<&CharacterQueueBase::Enqueue, &CharacterQueueBase::Release, &CharacterQueueBase::GetSeat,
                     &CharacterQueueBase::GetPosition, &CharacterQueueBase::RoomGo, &GuestQueue::EnqueueHard, &GuestQueue::HasFreeSeats,
                     &CountedGuestQueue::TryAddReadyGuest, &CountedGuestQueue::AddReadyGuest, &SeatPool::TakeSeat, &SeatPool::ReleaseSeat,
                     &ElevatorPreparedQueue::EnqueueWaitingGuest, &ElevatorPreparedQueue::EnqueueRunningGuest,
                     &ElevatorPreparedQueue::ReleaseGuest, &ElevatorPreparedQueue::HasFreeReceptionSeat>(),
     true);

void CharacterQueueBase::Describe(Fields& f) { f(FIELDS(seats, room)); }

void CharacterQueueBase::SendEvent(const Ref<Character>& person, const std::string& event) {
    // A null person, one who isn't running or one without a behavior is passed over silently, so
    // callers may hand in an empty current.
    if (person && person->IsRunning() && person->RoutineBehavior) person->RoutineBehavior->Send(event);
}

int CharacterQueueBase::PlaceOf(const Ref<Node>& person) const {
    for (std::size_t i = 0; i < queue.size(); ++i)
        if (queue[i] && queue[i]->node == person) return int(i);
    return -1;
}

bool CharacterQueueBase::Contains(const Ref<Node>& person) const { return PlaceOf(person) >= 0; }

bool CharacterQueueBase::Enqueue(const Ref<Node>& person) {
    // Enqueuing somebody twice leaves the line as it is and repeats the answer his place deserves:
    // place 0 gives false, place 2 gives true.
    if (int place = PlaceOf(person); place >= 0) {
        Log::Warning("{0} tried to enqueue at + {1} twice!", person->name, node->name);
        return place > 0;
    }
    Ref<Character> one = person ? person->Get<Character>() : Ref<Character>();
    if (!one) return false;
    queue.push_back(one);
    // The first to arrive becomes current and is told at once. The second makes the size 2, gets
    // true and hears nothing until somebody leaves.
    if (queue.size() > 1) return true;
    current = one;
    SendToCurrent("queue-ready");
    return false;
}

void CharacterQueueBase::Release(const Ref<Node>& person) {
    const int place = PlaceOf(person);
    if (place < 0) return;
    queue.erase(queue.begin() + place);
    // The events go out over a copy, because a behavior may change the line in answer. From A, B,
    // C, releasing A sends "queue-ready" to B and "queue-updated" to C; releasing B leaves current
    // alone and sends "queue-updated" to both A and C.
    std::vector<Ref<Character>> behind = queue;
    if (place == 0) {
        current = queue.empty() ? Ref<Character>() : queue.front();
        SendToCurrent("queue-ready");
        if (!behind.empty()) behind.erase(behind.begin());
    }
    for (const Ref<Character>& each : behind) SendEvent(each, "queue-updated");
}

int CharacterQueueBase::GetPosition(const Ref<Node>& person) const {
    const int place = PlaceOf(person);
    if (place < 0)
        Log::Error("Occupant not found in queue. Occupant = {0}. Queue.Count = {1}", person ? person->name : "Null", queue.size());
    return place;
}

Ref<Node> CharacterQueueBase::GetSeat(const Ref<Node>& person) const { return GetSeatAt(GetPosition(person)); }

Ref<Node> CharacterQueueBase::GetSeatAt(int position) const {
    if (seats.empty()) return room;
    // With three seats, position 1 gives the second seat, while position 5 gives the last one,
    // which is shared by the overflow. The -1 of somebody who isn't in line ends there too.
    return position >= 0 && position < SeatsNumber() ? seats[position] : seats.back();
}

void CharacterQueueBase::Clear() {
    queue.clear();
    current = {};
}

void CharacterQueue::OnEnable() {
    Enlisted<CharacterQueue>::Join(*this);
    Listen<Level_Prepare, &CharacterQueue::Clear>();
    Listen<Level_Reset, &CharacterQueue::Clear>();
}

void GuestQueue::Describe(Fields& f) {
    CharacterQueueBase::Describe(f);
    f(FIELDS(ShowLockedOrders, ReadyOnFirstServed, IgnoreReset));
}

void GuestQueue::OnCreate() {
    Listen<Level_Prepare, &GuestQueue::ForceReset>();
    Listen<Level_Reset, &GuestQueue::ForceReset>();
}

std::vector<Ref<Guest>> GuestQueue::Queue() const {
    std::vector<Ref<Guest>> guests;
    for (const Ref<Character>& each : queue)
        if (each) guests.push_back(&dynamic_cast<Guest&>(*each));
    return guests;
}

bool GuestQueue::Enqueue(const Ref<Node>& person) {
    Ref<Guest> guest = person ? person->Get<Guest>() : Ref<Guest>();
    if (!guest) return false;
    // He stops being on his way before he joins the line, or GetFreeSeatsCount would count him in
    // both lists.
    std::erase(hardQueue, guest);
    CharacterQueueBase::Enqueue(person);
    Listen<&GuestQueue::UpdateOrderLocks>(guest->OnOrderUpdate);
    UpdateOrderLocks();
    GuestEnqueued(guest);
    // Unlike the base, true means that there is a seat: with three seats the third guest gets true
    // and the fourth false.
    return SeatsNumber() >= int(queue.size());
}

bool GuestQueue::EnqueueHard(const Ref<Node>& person) {
    Ref<Guest> guest = person ? person->Get<Guest>() : Ref<Guest>();
    if (!guest) return false;
    if (guest->RoutineBehavior) guest->RoutineBehavior->Set("queueRoom", RoomGo());
    // Asked before he is added, since his own entry would use up the seat. With three seats, one
    // guest in line and one on his way, one is left and he is told at once; asked afterwards, the
    // count would be 0.
    const bool isFree = HasFreeSeats();
    hardQueue.push_back(guest);
    if (isFree) SendEvent(&*guest, "hardQueue-ready");
    return isFree;
}

bool GuestQueue::Awaits(const Ref<Node>& person) const {
    return std::ranges::any_of(hardQueue, [&](const Ref<Guest>& each) { return each && each->node == person; });
}

void GuestQueue::Release(const Ref<Node>& person) {
    Ref<Guest> guest = person ? person->Get<Guest>() : Ref<Guest>();
    if (!guest) return;
    std::erase(hardQueue, guest);
    // Does nothing for a guest who was still on his way, so one Release serves both lists.
    CharacterQueueBase::Release(person);
    Ignore<&GuestQueue::UpdateOrderLocks>(guest->OnOrderUpdate);
    // Those on their way aren't counted here: two in line for three seats is enough to call the
    // first of them. He stays in hardQueue until he enqueues, is released or the line is reset.
    if (int(queue.size()) < SeatsNumber() && !hardQueue.empty() && hardQueue.front()) SendEvent(&*hardQueue.front(), "hardQueue-ready");
    UpdateOrderLocks();
    GuestReleased(guest);
}

void GuestQueue::UpdateOrderLocks(Ref<IOrder> changed) {
    if (isUpdatingOrderLocks) return;
    isUpdatingOrderLocks = true;   // a lock is news of its order
    // Lowers the flag on the early return below as well; left standing, it would block later lock
    // updates.
    AtEnd done([this] { isUpdatingOrderLocks = false; });
    bool isFirst = true;
    for (const Ref<Guest>& guest : Queue()) {
        Ref<IOrder> order = guest->Order();
        // A guest without an open order doesn't use up the first place. If A's order is complete
        // and B and C have servable ones, B is unlocked and C is locked, unless ShowLockedOrders
        // keeps them all open.
        if (!order || (order->State() != Order_State::NON_SERVABLE && order->State() != Order_State::SERVABLE)) continue;
        order->SetLocked(!ShowLockedOrders && !isFirst);
        isFirst = false;
    }
    const bool isServed = changed && (changed->State() == Order_State::COMPLETE || changed->State() == Order_State::EXPIRED);
    // From here on the served guest is the current one. With A and B in line, B becomes current
    // although A still stands at index 0 until he is released.
    if (!ReadyOnFirstServed || !isServed || !current || Ref<Character>(changed->Guest() ? &*changed->Guest() : nullptr) != current) return;
    if (auto at = std::find(queue.begin(), queue.end(), current); at != queue.end() && at + 1 != queue.end()) current = at[1];
    SendToCurrent("queue-ready");
}

void GuestQueue::Reset() {
    // The flag guards direct calls to Reset; the level events are bound to ForceReset, which is
    // virtual, so a counted line clears its counter as well.
    if (!IgnoreReset) ForceReset();
}

void GuestQueue::ForceReset() {
    // Has to come before Clear, which drops the guests whose orders are being listened to.
    for (const Ref<Guest>& guest : Queue()) Ignore<&GuestQueue::UpdateOrderLocks>(guest->OnOrderUpdate);
    hardQueue.clear();
    Clear();
}

void CountedGuestQueue::Describe(Fields& f) {
    GuestQueue::Describe(f);
    f(FIELDS(seatsCount));
}

bool CountedGuestQueue::TryAddReadyGuest() {
    // The counter covers guests who are promised a place before they are in either list. With a
    // limit of 2 and a count of 1 this gives true and counts 2; the next call gives false.
    if (!HasFreeSeats()) return false;
    AddReadyGuest();
    return true;
}

void CountedGuestQueue::Release(const Ref<Node>& person) {
    // Has to be checked before the base call, which takes him out of both lists. Somebody unknown
    // to the line doesn't lower the counter.
    if (Contains(person) || Awaits(person)) --readyForSoftQueueGuestsCount;
    GuestQueue::Release(person);
    // A copy again, as a guest who hears this may enqueue and so leave hardQueue.
    for (const Ref<Guest>& each : std::vector(hardQueue))
        if (each) SendEvent(&*each, "hardQueue-updated");
}

void CountedGuestQueue::ForceReset() {
    readyForSoftQueueGuestsCount = 0;
    GuestQueue::ForceReset();
}

void SeatPool::Describe(Fields& f) { f(FIELDS(seats, room, ignoreReset)); }

void SeatPool::OnStart() {
    freeSeats = seats;
    Listen<Level_Reset, &SeatPool::Reset>();
}

void SeatPool::Reset() {
    if (ignoreReset) return;
    freeSeats = seats;
    takenSeats.clear();
    waiting.clear();
}

Ref<Node> SeatPool::TakeSeat(const Ref<Node>& occupant) {
    // Asking again returns the seat he already has and doesn't use up another.
    for (const Taken& taken : takenSeats)
        if (taken.occupant == occupant) return taken.seat;
    if (HasFreeSeats()) return takenSeats.emplace_back(Taken{occupant, TakeRandomSeat()}).seat;
    // He is noted as waiting when there is no room to send him to; those who get the room aren't
    // called by "seat-ready" later.
    if (!room) waiting.push_back(occupant);
    return room;
}

Ref<Node> SeatPool::TakeRandomSeat() {
    const int index = Random::Shared().Int(0, int(freeSeats.size()));
    // Throws when no seat is free, so HasFreeSeats has to be asked first, as TakeSeat does.
    Ref<Node> seat = freeSeats.at(index);
    freeSeats.erase(freeSeats.begin() + index);
    return seat;
}

void SeatPool::ReleaseSeat(const Ref<Node>& occupant) {
    auto taken = std::find_if(takenSeats.begin(), takenSeats.end(), [&](const Taken& each) { return each.occupant == occupant; });
    if (taken == takenSeats.end()) return;
    // The seat goes back before the next one is served, so the TakeSeat below finds at least one
    // free.
    freeSeats.push_back(taken->seat);
    takenSeats.erase(taken);
    std::erase_if(waiting, [](const Ref<Node>& each) { return !each || !each->IsActive(); });
    if (waiting.empty()) return;
    Ref<Node> next = waiting.front();
    waiting.erase(waiting.begin());
    // The seat is recorded under his name before he hears of it. The event doesn't carry it, but
    // another TakeSeat by him returns the same one.
    TakeSeat(next);
    CharacterQueueBase::SendEvent(next->Get<Character>(), "seat-ready");
}

void ElevatorPreparedQueue::Describe(Fields& f) { f(FIELDS(receptionGuestQueue)); }

void ElevatorPreparedQueue::OnCreate() {
    Listen<Level_Prepare, &ElevatorPreparedQueue::Reset>();
    Listen<Level_Reset, &ElevatorPreparedQueue::Reset>();
}

void ElevatorPreparedQueue::OnEnable() {
    Enlisted<ElevatorPreparedQueue>::Join(*this);
    // Whoever leaves the reception line gives up his running place too. receptionGuestQueue has to
    // be set by now, as it is used unchecked.
    Listen<&ElevatorPreparedQueue::ReleaseRunningGuest>(receptionGuestQueue->GuestReleased);
}

bool ElevatorPreparedQueue::EnqueueWaitingGuest(const Ref<Node>& person) {
    Ref<Guest> guest = person ? person->Get<Guest>() : Ref<Guest>();
    if (guest) waitingGuestQueue.push_back(guest);
    return bool(guest);
}

bool ElevatorPreparedQueue::EnqueueRunningGuest(const Ref<Node>& person) {
    Ref<Guest> guest = person ? person->Get<Guest>() : Ref<Guest>();
    if (!guest) return false;
    std::erase(waitingGuestQueue, guest);
    runningGuestQueue.push_back(guest);
    return true;
}

void ElevatorPreparedQueue::ReleaseGuest(const Ref<Node>& person) {
    Ref<Guest> guest = person ? person->Get<Guest>() : Ref<Guest>();
    std::erase(waitingGuestQueue, guest);
    ReleaseRunningGuest(guest);
}

void ElevatorPreparedQueue::ReleaseRunningGuest(Ref<Guest> guest) {
    // Runs both for ReleaseGuest and for departures from the reception. The erased count is zero
    // for a guest who wasn't running, so his leaving wakes nobody. The first one waiting is told
    // but stays in his list until EnqueueRunningGuest moves him.
    if (std::erase(runningGuestQueue, guest) && !waitingGuestQueue.empty() && waitingGuestQueue.front())
        CharacterQueueBase::SendEvent(&*waitingGuestQueue.front(), "reception-queue-changed");
}

void ElevatorPreparedQueue::Reset() {
    waitingGuestQueue.clear();
    runningGuestQueue.clear();
}

}
