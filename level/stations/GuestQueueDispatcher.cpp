/*
 * Reserves free suites for guests in a reception line and moves them in after a short delay. Level
 * events, a lifted pause or a forced check look for a suite; a match freezes the guest's order and
 * is kept as a reservation. The update carries out reservations that are due, checking everything
 * again because the player may have acted meanwhile. One that succeeds is kept for another update
 * before the order is thawed, and one that fails sends the line through the search again. A second
 * component switches the tapping of dirty suites off while a tree runs.
 */
#include "level/stations/GuestQueueDispatcher.h"
#include "core/events/LevelEvents.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/orders/MoveInOrder.h"
#include "level/stations/Suite.h"

namespace velmora {

static const bool guestQueueDispatcherAreKnown =
    (ComponentTypes::Add<GuestQueueDispatcher, DirtySuitesInteractionDisabler>(),
     Operations::Add<&GuestQueueDispatcher::SetPause, &GuestQueueDispatcher::ForceCheckGuestForCheckIn,
                     &GuestQueueDispatcher::StopReservations>(),
     true);

void GuestQueueDispatcher::Describe(Fields& f) { f(FIELDS(guestQueue, delayBeforeMoveIn)); }

void GuestQueueDispatcher::OnEnable() {
    if (!guestQueue) guestQueue = node->Get<GuestQueue>();
    Listen<Game_GuestReachedReceptionSeat, &GuestQueueDispatcher::TrySeatQueue>();
    Listen<SuiteClean, &GuestQueueDispatcher::TrySeatQueue>();
    Listen<&GuestQueueDispatcher::OnOrderExpired>();
    Listen<Level_Started, &GuestQueueDispatcher::StopReservations>();
    Listen<Level_End, &GuestQueueDispatcher::StopReservations>();
    Listen<Level_Reset, &GuestQueueDispatcher::StopReservations>();
}

void GuestQueueDispatcher::SetPause(bool paused) {
    isPaused = paused;
    // When pausing, this returns at once; when resuming, it catches up on what was missed.
    // Reservations made before the pause still fall due.
    TrySeatQueue();
}

void GuestQueueDispatcher::ForceCheckGuestForCheckIn(const Ref<Node>& person) {
    // Passes by the pause, which is checked in TrySeatQueue, but not the need for a running
    // session.
    if (Ref<Guest> guest = person ? person->Get<Guest>() : nullptr; guest && IsSessionActive()) TryReserve(*guest);
}

static void Release(const Ref<IOrder>& order) {
    if (order) order->Freeze(GuestQueueDispatcher::MoveInFreezeBlockerId, false);
}

void GuestQueueDispatcher::StopReservations() {
    isPaused = false;
    // The list is emptied before the orders are thawed, so anything that reacts to the thaw finds
    // no old reservations.
    for (const Reservation& kept : std::exchange(reservations, {})) Release(kept.order);
}

void GuestQueueDispatcher::OnOrderExpired(const Objective_OrderExpired& e) {
    const auto kept = std::ranges::find(reservations, e.Order, &Reservation::order);
    if (kept == reservations.end()) return;
    reservations.erase(kept);
    Release(e.Order);
    // The suite kept for the expired order is free again, so somebody else in line may get it.
    TrySeatQueue();
}

void GuestQueueDispatcher::TrySeatQueue() {
    if (isPaused || !IsSessionActive()) return;
    // Guests are tried from the head on, and each reservation takes its suite away from those
    // behind.
    for (const Ref<Guest>& guest : guestQueue->Queue()) TryReserve(*guest);
}

// Asked before reserving and once more before moving in. An order that isn't servable yet is
// enough here; TryMoveIn is stricter.
bool GuestQueueDispatcher::IsWaitingForRoom(const Guest& guest) const {
    const Ref<IOrder> order = guest.Order();
    const auto* moveIn = order ? dynamic_cast<const MoveInOrder*>(&*order) : nullptr;
    return moveIn && !moveIn->IsMoveOut() && !guest.Suite() && guestQueue->Contains(guest.node) &&
           (order->State() == Order_State::NON_SERVABLE || order->State() == Order_State::SERVABLE);
}

Suite* GuestQueueDispatcher::FindSuite(Guest& guest) const {
    const bool takesAny = guest.Order()->UsedBooster() == BoosterName::GuestJokerSuite;
    for (Suite* suite : Suite::EnabledSuites())
        if (suite->IsAvailable() && std::ranges::find(reservations, Ref<Suite>(suite), &Reservation::suite) == reservations.end() &&
            (takesAny || suite->type == guest.GetDesiredSuiteType()) && guest.CanMoveIn(*suite))
            return suite;
    return nullptr;
}

void GuestQueueDispatcher::TryReserve(Guest& guest) {
    // One reservation for each guest: events that come again while he waits neither take a second
    // suite nor put off his time.
    if (!IsWaitingForRoom(guest) || std::ranges::find(reservations, Ref<Guest>(&guest), &Reservation::guest) != reservations.end()) return;
    Suite* suite = FindSuite(guest);
    if (!suite) return;
    guest.Order()->Freeze(MoveInFreezeBlockerId, true);
    // With the default delay of 0.5, a reservation made at 10.0 falls due at 10.5.
    reservations.push_back({&guest, suite, guest.Order(), Clock::Now() + delayBeforeMoveIn});
}

/// Whoever has moved in keeps his clock until his tree has heard of it.
void GuestQueueDispatcher::OnUpdate() {
    std::vector<Reservation> due;
    // Due reservations are taken out first, since moving in or thawing may lead back here and
    // change the list during the walk.
    std::erase_if(reservations, [&](const Reservation& kept) {
        if (kept.moveInTime > Clock::Now()) return false;
        due.push_back(kept);
        return true;
    });
    bool hasFailed = false;
    for (Reservation& kept : due)
        if (!kept.hasMovedIn && TryMoveIn(kept)) {
            kept.hasMovedIn = true;
            // His time has already passed, so the next update finds him due again, skips TryMoveIn
            // because of the flag and thaws the order.
            reservations.push_back(kept);
        } else {
            Release(kept.order);
            hasFailed |= !kept.hasMovedIn;
        }
    // Waits until the whole batch is done, so that suites of all failed reservations can be given
    // out anew.
    if (hasFailed) TrySeatQueue();
}

/// Meanwhile the player may have given him a room, or this one to somebody else.
bool GuestQueueDispatcher::TryMoveIn(const Reservation& kept) const {
    if (!kept.guest || !kept.suite || !kept.order || kept.guest->Order() != kept.order || !IsWaitingForRoom(*kept.guest)) return false;
    // The guest's TryMoveIn comes last because it acts; the checks before it must have passed by
    // then.
    if (kept.order->State() != Order_State::SERVABLE || !kept.suite->IsAvailable() || !kept.guest->TryMoveIn(*kept.suite)) return false;
    kept.guest->RoutineBehavior->Send("suite-ready", kept.suite->node, Ref<Node>());
    return true;
}

void DirtySuitesInteractionDisabler::Describe(Fields& f) { f(FIELDS(behaviorTree)); }

void DirtySuitesInteractionDisabler::OnEnable() {
    Listen<&DirtySuitesInteractionDisabler::OnTreeChanged>(behaviorTree->OnTreeStarted);
    Listen<&DirtySuitesInteractionDisabler::OnTreeChanged>(behaviorTree->OnTreeEnded);
    // The tree may already be running when this is enabled, and then no start event would come.
    OnTreeChanged();
}

void DirtySuitesInteractionDisabler::Let(bool canBeTapped) {
    for (Suite* suite : Suite::EnabledSuites()) suite->SetInteractableDirtyState(canBeTapped);
}

}
