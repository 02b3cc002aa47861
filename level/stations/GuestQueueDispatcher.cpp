#include "level/stations/GuestQueueDispatcher.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/orders/MoveInOrder.h"
#include "level/session/LevelController.h"
#include "level/stations/GuestQueue.h"
#include "level/stations/Suite.h"

namespace velmora {

static const bool areKnown = (ComponentTypes::Add<GuestQueueDispatcher, DirtySuitesInteractionDisabler>(),
                              Operations::Add<&GuestQueueDispatcher::SetPause, &GuestQueueDispatcher::ForceCheckGuestForCheckIn>(), true);

void GuestQueueDispatcher::Describe(Fields& f) { f(FIELDS(guestQueue, delayBeforeMoveIn)); }

void GuestQueueDispatcher::OnCreate() {
    if (!guestQueue) guestQueue = node->Get<GuestQueue>();
}

void GuestQueueDispatcher::OnEnable() {
    Listen<&GuestQueueDispatcher::OnGuestReachedSeat>();
    Listen<&GuestQueueDispatcher::OnOrderExpired>();
    Listen<SuiteClean, &GuestQueueDispatcher::TrySeatQueue>();
    Listen<Level_Started, &GuestQueueDispatcher::StopReservations>();
    Listen<Level_End, &GuestQueueDispatcher::StopReservations>();
    Listen<Level_Reset, &GuestQueueDispatcher::StopReservations>();
}

void GuestQueueDispatcher::SetPause(bool pause) {
    isPaused = pause;
    if (!pause) TrySeatQueue();
}

void GuestQueueDispatcher::ForceCheckGuestForCheckIn(const Ref<Node>& guest) {
    const Ref<Guest> found = guest ? guest->Get<Guest>() : Ref<Guest>();
    if (found && IsSessionActive()) TryReserve(*found);
}

bool GuestQueueDispatcher::IsSessionActive() const { return IsActive() && LevelController::IsPlayingToGame(); }

void GuestQueueDispatcher::OnGuestReachedSeat(const Game_GuestReachedReceptionSeat& e) {
    if (e.Guest) TrySeatQueue();
}

void GuestQueueDispatcher::TrySeatQueue() {
    if (isPaused || !IsSessionActive() || !guestQueue) return;
    for (const Ref<Guest>& guest : guestQueue->Queue())
        if (guest) TryReserve(*guest);
}

static MoveInOrder* FindMoveIn(const Guest& guest) {
    auto* order = guest.Order() ? dynamic_cast<MoveInOrder*>(&*guest.Order()) : nullptr;
    return order && !order->IsMoveOut() ? order : nullptr;
}

bool GuestQueueDispatcher::IsWaitingForRoom(const Guest& guest) const {
    return !guest.Suite() && FindMoveIn(guest) && guestQueue && guestQueue->Contains(guest.node);
}

void GuestQueueDispatcher::TryReserve(Guest& guest) {
    if (!IsWaitingForRoom(guest) || std::ranges::count(reservations, Ref<Guest>(&guest), &Reservation::guest)) return;
    const Ref<IOrder> order = guest.Order();
    if (order->State() != Order_State::NON_SERVABLE && order->State() != Order_State::SERVABLE) return;
    const Ref<Suite> suite = FindSuite(guest);
    if (!suite) return;
    order->Freeze(MoveInFreezeBlockerId, true);
    reservations.push_back({&guest, suite, order, MoveInSoon(&guest, suite, order)});
}

Ref<Suite> GuestQueueDispatcher::FindSuite(Guest& guest) const {
    const std::optional<SuiteType> wanted = guest.GetDesiredSuiteType();
    if (!wanted) {
        Log::Error("[ReceptionAutoSeating] Desired suite type is missing. Guest {0}", guest.Name());
        return {};
    }
    const bool takesAny = guest.Order()->UsedBooster() == BoosterName::GuestJokerSuite;
    for (Suite* suite : Suite::EnabledSuites())
        if (suite->IsAvailable() && (takesAny || suite->type == *wanted) && guest.CanMoveIn(*suite) &&
            !std::ranges::count(reservations, Ref<Suite>(suite), &Reservation::suite))
            return suite;
    return {};
}

Task<> GuestQueueDispatcher::MoveInSoon(Ref<Guest> guest, Ref<Suite> suite, Ref<IOrder> order) {
    if (delayBeforeMoveIn > 0) co_await Seconds(delayBeforeMoveIn);
    else co_await NextFrame();
    const bool hasRoom = guest && suite && TryMoveIn(*guest, *suite);
    std::erase_if(reservations, [&](const Reservation& each) { return each.guest == guest; });
    if (hasRoom) co_await NextFrame();   // until his tree has heard of it, his order must not run out
    if (order) order->Freeze(MoveInFreezeBlockerId, false);
    if (!hasRoom) TrySeatQueue();
}

/// Meanwhile the player may have given him a room, or this one to somebody else.
bool GuestQueueDispatcher::TryMoveIn(Guest& guest, Suite& suite) {
    if (!IsWaitingForRoom(guest) || guest.Order()->State() != Order_State::SERVABLE || !suite.IsAvailable() || !guest.CanMoveIn(suite))
        return false;
    if (!guest.RoutineBehavior) {
        Log::Error("[ReceptionAutoSeating] Routine behavior is missing. Guest {0}", guest.Name());
        return false;
    }
    if (!guest.TryMoveIn(suite)) {
        Log::Error("[ReceptionAutoSeating] Move-in failed. Guest {0} Suite {1}", guest.Name(), suite.node->name);
        return false;
    }
    guest.RoutineBehavior->Send("suite-ready", suite.node, Ref<Node>());
    return true;
}

void GuestQueueDispatcher::OnOrderExpired(const Objective_OrderExpired& e) {
    const auto reserved = std::ranges::find(reservations, e.Order, &Reservation::order);
    if (!e.Order || reserved == reservations.end()) return;
    reserved->moveIn.Stop();
    reservations.erase(reserved);
    e.Order->Freeze(MoveInFreezeBlockerId, false);
    TrySeatQueue();
}

void GuestQueueDispatcher::StopReservations() {
    isPaused = false;
    for (Reservation& each : std::exchange(reservations, {})) {
        each.moveIn.Stop();
        if (each.order) each.order->Freeze(MoveInFreezeBlockerId, false);
    }
}

void DirtySuitesInteractionDisabler::Describe(Fields& f) { f(FIELDS(behaviorTree)); }

void DirtySuitesInteractionDisabler::OnStart() {
    Listen<&DirtySuitesInteractionDisabler::OnTreeStarted>(behaviorTree->OnTreeStarted);
    Listen<&DirtySuitesInteractionDisabler::OnTreeEnded>(behaviorTree->OnTreeEnded);
}

void DirtySuitesInteractionDisabler::SetCanBeTapped(bool canBeTapped) {
    for (Suite* suite : Suite::EnabledSuites()) suite->SetInteractableDirtyState(canBeTapped);
}

}
