/*
 * Runs stations where a servant follows a behaviour or works for a set time, some of them with a
 * guest picked from a line. CanStart asks whether there is a guest to serve, StartBy takes him,
 * UpdateBy passes on how the work goes, and EndBy sends him the outcome. The guest taken blocks
 * the next start until the release mode, a failure, Release or a reset lets go of him. Two helpers
 * stand apart from this: one shows a marker by fuel and work, the other gives things straight to
 * the head of a line.
 */
#include "level/stations/RoutineStation.h"
#include "core/events/LevelEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/help/Hint.h"
#include "level/orders/OrderAsset.h"
#include "level/orders/OrderItem.h"
#include "level/people/Servant.h"
#include "level/session/SceneVisuals.h"
#include "level/stations/FuelTank.h"
#include "level/stations/Item.h"

namespace velmora {

// The initialiser is run for its side effects, and the comma yields true. Release needs the casts
// because both stations overload it with the one from PointerTarget.
static const bool routineStationAreKnown =
    (ComponentTypes::Add<RoutineInteractible, RoutineStation, ServantRoutineStation, ScratchStation, PostStationMarkerToggler,
                         GiveAwayStation>(),
     Operations::Add<static_cast<void (RoutineStation::*)(const Ref<Node>&)>(&RoutineStation::Release),
                     static_cast<void (ScratchStation::*)(const Ref<Node>&)>(&ScratchStation::Release), &GiveAwayStation::GiveAway,
                     &GiveAwayStation::GiveAwayFrom>(),
     true);

void RoutineInteractible::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(routine));
}

void RoutineInteractible::StartBy(Servant& servant) {
    Interactable::StartBy(servant);
    if (!routine.empty()) servant.SetRoutineBehavior(routine);
}

// A servant who has no behaviour fails the work instead of keeping it running.
TaskStatus RoutineInteractible::UpdateBy(Servant& servant) {
    return servant.RoutineBehavior ? servant.RoutineBehavior->Status() : TaskStatus::Failure;
}

static bool IsServable(const Guest& guest) { return guest.Order() && guest.Order()->State() == Order_State::SERVABLE; }

// The head of the line counts even when his order cannot be served yet, so this may be someone
// other than ServableGuest. With nobody at the head it falls back to currentGuest.
Ref<Guest> ServedLine::Customer() const {
    Ref<Node> head = queue ? queue->Current() : Ref<Node>();
    return head ? head->Get<Guest>() : currentGuest;
}

// Looks past the head: if the first guest has no servable order and the second has, the second is
// served.
Ref<Guest> ServedLine::ServableGuest() const {
    if (queue) return queue->FindFirst(IsServable);
    return currentGuest && IsServable(*currentGuest) ? currentGuest : Ref<Guest>();
}

Ref<Guest> ServedLine::Next() {
    Ref<Guest> next = ServableGuest();
    // He stays in the queue until Release takes him out. Without a queue, currentGuest is where
    // the choice came from, so it is kept even if he cannot be served now.
    if (queue) currentGuest = next;
    return next;
}

void RoutineStation::Describe(Fields& f) {
    RoutineInteractible::Describe(f);
    f("queue", line.queue), f(FIELDS(autoRelease));
}

CanStartResult RoutineStation::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = RoutineInteractible::CanStart(servant, hints);
    // A default result means not ready. A refusal of the base keeps its own reason, while a
    // missing guest or a held station refuses without one.
    return !result.IsReadyToStart || (line.ServableGuest() && !occupant) ? result : CanStartResult();
}

void RoutineStation::StartBy(Servant& servant) {
    RoutineInteractible::StartBy(servant);
    occupant = line.Next();
    // Sent before the next line may forget him. With AtStart, EndBy then finds no occupant and
    // sends no completion.
    if (occupant) CharacterQueueBase::SendEvent(&*occupant, "routine-started");
    if (autoRelease == AutoReleaseMode::AtStart) occupant = {};
}

void RoutineStation::EndBy(Servant& servant, TaskStatus status) {
    RoutineInteractible::EndBy(servant, status);
    // Success in mode None leaves him in place until Release or Reset. Another outcome frees the
    // station whatever the mode, and he gets no event.
    if (status == TaskStatus::Success && occupant) CharacterQueueBase::SendEvent(&*occupant, "routine-completed");
    if (status != TaskStatus::Success || autoRelease == AutoReleaseMode::AtFinish) occupant = {};
}

// Works for a guest who is only waiting, too: he leaves the line, and the occupant stays.
void RoutineStation::Release(const Ref<Node>& guest) {
    if (occupant && occupant->node == guest) occupant = {};
    if (line.queue) line.queue->Release(guest);
}

void ServantRoutineStation::Describe(Fields& f) {
    RoutineInteractible::Describe(f);
    f(FIELDS(isInteractable, hintProvider));
}

// Either the base or the switch can refuse, and both go through Refuse. The key of hintProvider
// comes before the hint that the base has found.
CanStartResult ServantRoutineStation::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = RoutineInteractible::CanStart(servant, hints);
    if (result.IsReadyToStart && isInteractable) return result;
    return Refuse(hintProvider ? hintProvider->Key() : result.Hint, servant, hints);
}

void ServantRoutineStation::StartBy(Servant& servant) {
    // Listeners hear of the start before the servant gets his behaviour, and of the end after the
    // base has finished. onEnd comes after a failure as well.
    onStart();
    RoutineInteractible::StartBy(servant);
}

void ServantRoutineStation::EndBy(Servant& servant, TaskStatus status) {
    RoutineInteractible::EndBy(servant, status);
    onEnd();
}

void ScratchStation::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f("queue", line.queue), f(FIELDS(autoRelease, orderFilter));
}

void ScratchStation::OnStart() {
    // A queue named in the data wins over the one on the same node.
    if (!line.queue) line.queue = node->Get<GuestQueue>();
}

CanStartResult ScratchStation::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = TimedInteractable::CanStart(servant, hints);
    if (!result.IsReadyToStart) return result;
    Ref<Guest> guest = line.ServableGuest();
    if (!guest || passenger) return {};
    // Order() is there, since ServableGuest returns nobody without one. Just this guest is
    // compared: with a filter of juice, a first servable guest who wants soap blocks the station,
    // even if the one behind him wants juice. An order without an asset passes only an empty
    // filter.
    Ref<OrderAsset> wanted = guest->Order()->Asset();
    const bool isOffered = orderFilter.empty() || (wanted && std::count(orderFilter.begin(), orderFilter.end(), wanted->Name));
    return isOffered ? result : CanStartResult();
}

void ScratchStation::StartBy(Servant& servant) {
    TimedInteractable::StartBy(servant);
    // Taken before the listeners run, so one that calls ClearPassenger clears this guest.
    passenger = line.Next();
    onSuccessfulStart();
}

void ScratchStation::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    if (status == TaskStatus::Success && passenger) {
        CharacterQueueBase::SendEvent(&*passenger, "scratched");
        onScratched();
    }
    if (status != TaskStatus::Success || autoRelease) passenger = {};
}

void ScratchStation::Release(const Ref<Node>& guest) {
    if (passenger && passenger->node == guest) passenger = {};
    if (line.queue) line.queue->Release(guest);
}

// The queue is left alone, so the same guest can be picked again if he still stands there.
void ScratchStation::ClearPassenger() { passenger = line.currentGuest = {}; }

void PostStationMarkerToggler::Describe(Fields& f) { f(FIELDS(servantRoutineStation, fuelTank, marker)); }

void PostStationMarkerToggler::OnEnable() {
    Listen<&PostStationMarkerToggler::Refresh>(fuelTank->ValueAssigned);
    Listen<&PostStationMarkerToggler::BeginPerforming>(servantRoutineStation->onStart);
    Listen<&PostStationMarkerToggler::EndPerforming>(servantRoutineStation->onEnd);
    // A level may end in the middle of the work, and the flag has to be cleared then too.
    Listen<Level_End, &PostStationMarkerToggler::EndPerforming>();
    // The listeners hear changes only, so the marker is set once for the state as it is now.
    Refresh();
}

void PostStationMarkerToggler::BeginPerforming() {
    isRoutineStationPerforming = true;
    Refresh();
}

void PostStationMarkerToggler::EndPerforming() {
    isRoutineStationPerforming = false;
    Refresh();
}

// A tank at 0.5 shows the marker, one at 0 or below hides it, and work hides it whatever the tank
// holds.
void PostStationMarkerToggler::Refresh() { marker->SetActive(fuelTank->Value() > 0 && !isRoutineStationPerforming); }

void GiveAwayStation::Describe(Fields& f) { f(FIELDS(queue)); }

// Nobody at the head, a head without an order and an order that is no OrderItem all give null.
// Unlike ServableGuest, it does not ask for the state of the order.
Ref<ServedOrder> GiveAwayStation::Wanted() const {
    Ref<Node> head = queue->Current();
    Ref<Guest> guest = head ? head->Get<Guest>() : Ref<Guest>();
    return guest && guest->Order() ? dynamic_cast<OrderItem*>(&*guest->Order()) : nullptr;
}

void GiveAwayStation::GiveAway(const std::string& itemType) {
    if (Ref<ServedOrder> order = Wanted()) order->OnItemReceived(itemType, {});
}

/// What floats stays with the guest until he goes. Anything else he puts away with his order.
void GiveAwayStation::GiveAwayFrom(const Ref<Node>& pool) {
    // Asked first, so that nothing leaves the pool when nobody wants it.
    Ref<ServedOrder> order = Wanted();
    if (!order) return;
    Node& thing = pool->Get<ObjectPool>()->Get();
    if (Ref<velmora::Hint> hint = thing.Get<velmora::Hint>()) hint->Remove();
    const ItemType type = Item::KeyOf(thing);
    // Only a balloon looks for a hand. If the guest has no node of that name, it goes the same way
    // as other things.
    const Ref<Node> hand = thing.Get<Balloon>() ? order->Guest()->node->FindNode("secondSlot") : Ref<Node>();
    if (!hand) return order->OnItemReceived(type, &thing);
    thing.SetParent(*hand);
    thing.SetActive(true);
    // The item knows how it sits in a hand. Its component is then switched off, while the node
    // stays active.
    if (Ref<Item> item = thing.Get<Item>()) {
        thing.position = {item->grabPosition.x, item->grabPosition.y};
        thing.scale = {item->grabScale, item->grabScale};
        item->SetEnabled(false);
    }
    // No node is passed, since the guest holds it. The order hears just the type.
    order->OnItemReceived(type, {});
}

}
