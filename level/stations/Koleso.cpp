/*
 * Turns a wheel of cabins step by step and carries guests round. Stop opens the door and sends
 * guests in or out; OnRiderEnter and OnRiderExit clear letIn and letOut, and once both are false
 * OnUpdate calls Board, which seats the queued guest and starts the next turn through GoOn. When
 * nobody wants in or out, Stop goes straight on to the next turn.
 */
#include "level/stations/Koleso.h"
#include "core/events/LevelEvents.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/value/Operations.h"
#include "level/people/PersonWalker.h"
#include "level/stations/GuestQueue.h"
#include <cmath>

namespace velmora {

static const bool kolesoIsKnown =
    (ComponentTypes::Add<Koleso>(), Operations::Add<&Koleso::Enqueue, &Koleso::OnRiderEnter, &Koleso::OnRiderExit>(), true);

void Koleso::Describe(Fields& f) { f(FIELDS(queue, cabins, rotationCurve, segmentTime, segmentAngle, riderScale)); }

void Koleso::OnStart() {
    riders.resize(cabins.size());
    Listen<Level_Reset, &Koleso::Reset>();
    Stop();
}

void Koleso::Tell(const Ref<Guest>& rider, const char* event) {
    if (rider && rider->RoutineBehavior) rider->RoutineBehavior->Send(event);
}

// While the wheel moves the guest is only remembered in queuedRider; the next Stop lets them in.
void Koleso::Enqueue() {
    const Ref<Node> first = queue ? queue->Current() : Ref<Node>();
    const Ref<Guest> guest = first ? first->Get<Guest>() : Ref<Guest>();
    if (!guest || (guest->Order() && guest->Order()->State() == Order_State::EXPIRED)) return;
    queuedRider = guest;
    if (isMoving) return;
    letIn = true;
    Tell(guest, "koleso-in");
}

void Koleso::OnRiderEnter(const Ref<Node>& rider) {
    if (queuedRider && queuedRider->node == rider) letIn = false;
}

void Koleso::OnRiderExit(const Ref<Node>& rider) {
    if (letOut && Rider() && Rider()->node == rider) letOut = false;
}

void Koleso::OnUpdate() {
    if (cabins.empty()) return;
    ForgetTheGone();
    if (!isMoving) {
        if (!letIn && !letOut) Board();
        return;
    }
    t += Clock::Delta();
    // The share is capped at 1, so a late frame does not run past the end of the curve: 2.1 with a
    // segmentTime of 2 counts as 1.
    Turn(rotationCurve(std::min(1.f, t / segmentTime)));
    if (t >= segmentTime) Stop();
}

void Koleso::Turn(float share) {
    node->turn = startRotation + (endRotation - startRotation) * std::clamp(share, 0.f, 1.f);
    for (const Ref<Node>& cabin : cabins) cabin->turn = -node->turn;   // they hang
}

void Koleso::Stop() {
    if (cabins.empty()) return;
    t = 0;
    letIn = bool(queuedRider);
    letOut = bool(Rider());
    if (!letIn && !letOut) return GoOn();
    isMoving = false;
    SetDoorOpen(true);
    if (letIn) Tell(queuedRider, "koleso-in");
    if (letOut) LetOut(*Rider());
}

void Koleso::LetOut(Guest& rider) {
    // Undoes what Board did, and only for a guest still below the wheel, so nobody is scaled back
    // twice.
    if (outside && rider.node->FindAbove<Koleso>()) {
        rider.node->SetParent(*outside);
        rider.node->position = gate;
        rider.node->scale = rider.node->scale * (1 / riderScale);
    }
    if (const Ref<PersonWalker> walker = rider.Walker()) walker->SetPaused(false);
    Tell(&rider, "koleso-out");
}

void Koleso::Board() {
    // With nobody queued this stores an empty ref, which clears the place of the one who got out.
    const Ref<Guest> rider = Rider() = std::exchange(queuedRider, {});
    if (rider) {
        const Ref<Node> seat = Cabin().FindNode("seat");
        // Parent and position are read before the guest is moved, as LetOut needs both to put them
        // back.
        outside = rider->node->Parent();
        gate = std::exchange(rider->node->position, {});
        rider->node->SetParent(seat ? *seat : Cabin());
        rider->node->scale = rider->node->scale * riderScale;
        Tell(rider, "koleso-start");
    }
    SetDoorOpen(false);
    GoOn();
}

void Koleso::GoOn() {
    const int count = int(cabins.size());
    // Steps backwards and wraps round: with 4 cabins, 0 is followed by 3.
    current = (current + count - 1) % count;
    startRotation = std::fmod(node->turn, 360.f);
    endRotation = startRotation + segmentAngle;
    isMoving = true;
}

/// Who was taken out of the hotel tells no more that he is in or out.
void Koleso::ForgetTheGone() {
    auto isGone = [](const Ref<Guest>& guest) { return !guest || !guest->IsActive(); };
    for (Ref<Guest>& rider : riders)
        if (isGone(rider)) rider = {};
    // A flag left set would keep OnUpdate from calling Board, and the wheel would stand still.
    letOut &= bool(Rider());
    if (isGone(queuedRider)) queuedRider = {}, letIn = false;
}

void Koleso::Reset() {
    letIn = letOut = false;
    queuedRider = {};
    for (Ref<Guest>& rider : riders)
        if (const Ref<Guest> gone = std::exchange(rider, {})) LetOut(*gone);
}

void Koleso::SetDoorOpen(bool open) const {
    // The door node shows the closed door, so opening hides it.
    if (const Ref<Node> door = Cabin().FindNode("door")) door->SetActive(!open);
}

}
