/*
 * Carries a reception task from the press to the guest's room or payment. CanStart looks for a
 * servable guest and an available room, StartBy picks the guest and puts the suites up for choice,
 * UpdateBy waits until one is chosen, and EndBy informs the guest and takes the marks away. The
 * guest, the chosen suite and two flags hold the state between these calls, so StartBy must come
 * first. With a dual desk, presses go there instead, and it runs the same methods on several desks
 * for one servant.
 */
#include "level/stations/ReceptionDesk.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "level/orders/IGuestBubble.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"
#include "level/stations/Selector.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

template struct Components<ReceptionDesk, DualReceptionDesk, ReceptionDeskReference>;

void ReceptionDesk::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(guestPoint, servantPoint, leavePoint, queue, selectionFilter, dualReceptionDesk, isIgnoreClicks));
}

void ReceptionDesk::OnCreate() {
    Interactable::OnCreate();
    // What the description sets has priority; only gaps are filled, from the desk's own node and
    // from anything below its parent.
    if (!queue) queue = node->Get<GuestQueue>();
    if (!dualReceptionDesk && node->Parent()) dualReceptionDesk = node->Parent()->Find<DualReceptionDesk>();
    Listen<&ReceptionDesk::OnLevelStarted>();
}

void ReceptionDesk::OnLevelStarted(const Level_Started& e) {
    // Other kinds of queue have no seat count to set, and the cast gives null for them.
    if (auto* counted = dynamic_cast<CountedGuestQueue*>(&*queue); counted && e.LevelInfo)
        counted->SetSeatsCount(e.LevelInfo->ReceptionInQueueLength);
}

/// A desk waits at most once.
void ReceptionDesk::Press(Vec2) {
    if (isIgnoreClicks) return;
    if (dualReceptionDesk) dualReceptionDesk->EnqueueSubTask(*this);
    else if (!IsOperating && !isQueued) Invoke();
}

void ReceptionDesk::Release(Node& guest) { queue->Release(&guest); }

Ref<Guest> ReceptionDesk::AvailableGuest() const {
    return queue->FindFirst([](const Guest& guest) { return guest.Order() && guest.Order()->State() == Order_State::SERVABLE; });
}

static Ref<MoveInOrder> MoveInOrderOf(const Ref<Guest>& guest) {
    return guest && guest->Order() ? dynamic_cast<MoveInOrder*>(&*guest->Order()) : nullptr;
}

Ref<MoveInOrder> ReceptionDesk::CurrentOrder() const { return MoveInOrderOf(currentGuest); }

// True as well when nobody can be served or the order is of another kind. StartBy therefore checks
// the guest separately.
bool ReceptionDesk::CurrentGuestMoveOut() const {
    Ref<MoveInOrder> order = MoveInOrderOf(AvailableGuest());
    return !order || order->IsMoveOut();
}

// Rooms that can't be taken right now are in the list too; callers ask IsAvailable themselves.
// Without a move-in order it is empty.
std::vector<Suite*> ReceptionDesk::OfferedSuites(const Guest& guest) const {
    std::vector<Suite*> offered;
    auto* order = guest.Order() ? dynamic_cast<MoveInOrder*>(&*guest.Order()) : nullptr;
    if (!order) return offered;
    for (Suite* suite : Suite::GetAppropriateSuites(order->MoveInAsset().ignoredSuiteTypes))
        if (!selectionFilter || selectionFilter->IsObjectAppropriate(suite->node)) offered.push_back(suite);
    return offered;
}

CanStartResult ReceptionDesk::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = Interactable::CanStart(servant, hints);
    if (!result.IsReadyToStart) return result;
    Ref<Guest> guest = AvailableGuest();
    Ref<MoveInOrder> order = MoveInOrderOf(guest);
    // With nobody to serve it declines without a hint, unlike the case of missing rooms below.
    if (!order) return {};
    const std::vector<Suite*> offered = OfferedSuites(*guest);
    if (order->IsMoveOut() || std::any_of(offered.begin(), offered.end(), [](Suite* suite) { return suite->IsAvailable(); })) return result;
    const MoveInAsset& asset = order->MoveInAsset();
    // This list skips the desk's own filter, so an empty room that this desk may not offer still
    // leads to the order's special hint. If no fitting room is empty, or the order has no such
    // hint, it is "no-rooms".
    const std::vector<Suite*> fitting = Suite::GetAppropriateSuites(asset.ignoredSuiteTypes);
    const bool isAnyEmpty = std::any_of(fitting.begin(), fitting.end(), [](Suite* suite) { return suite->IsEmpty(); });
    return Refuse(isAnyEmpty && !asset.notAvailableHint.empty() ? asset.notAvailableHint : "no-rooms", servant, hints);
}

void ReceptionDesk::StartBy(Servant& servant) {
    Interactable::StartBy(servant);
    // What the last task left must go first: with an old suite still in moveInTo, UpdateBy would
    // move the new guest in at once.
    guestExpired = false;
    moveInTo = {};
    currentGuest = AvailableGuest();
    moveOut = CurrentGuestMoveOut();
    // moveOut is true here, so EndBy skips the marks, and the next UpdateBy fails for want of a
    // guest.
    if (!currentGuest) return;
    Listen<&ReceptionDesk::OnOrderUpdate>(currentGuest->OnOrderUpdate);
    if (Ref<PersonWalker> receptionist = servant.Walker()) receptionist->Face(*currentGuest->node);
    // Who leaves needs no talk and no choice of room; the next UpdateBy plays the payment and
    // succeeds.
    if (moveOut) return;
    if (Ref<Animator> receptionist = servant.Animator()) {
        receptionist->Play("Idle");
        receptionist->ResetTrigger("Operating");
        receptionist->ResetTrigger("OperatingOff");
    }
    SetTalking(servant, true);
    Listen<&ReceptionDesk::OnSuitesChanged>(Suite::OnSuitesChanged);
    EnableSelection();
}

// A seated guest isn't made to talk, but the end of talking is passed on even to him, in case he
// sat down after it began. There must be a current guest.
void ReceptionDesk::SetTalking(Servant& servant, bool isTalking) {
    if (Ref<Animator> guest = currentGuest->Animator(); guest && !(isTalking && currentGuest->IsSittingOrWillSit()))
        guest->SetBool("Talk", isTalking);
    if (Ref<Animator> receptionist = servant.Animator()) receptionist->SetBool("Talk", isTalking);
}

/// Red and green marks show over the rooms as soon as there is one to choose.
bool ReceptionDesk::EnableSelection() {
    bool isAny = false;
    const std::vector<Suite*> offered = OfferedSuites(*currentGuest);
    for (Suite* suite : offered) {
        if (!suite->selector) continue;
        suite->selector->SetSelectable(suite->IsAvailable());
        // The choice is only noted here and acted on in the next UpdateBy. Of two presses before
        // that, the later one wins.
        suite->selector->onSelected = [desk = Ref<ReceptionDesk>(this), chosen = Ref<Suite>(suite)] {
            if (desk) desk->moveInTo = chosen;
        };
        isAny |= suite->IsAvailable();
    }
    // A second pass is needed because isAny is known only after the first. With one free room of
    // four, all four marks show and one can be selected; with none, all stay hidden.
    for (Suite* suite : offered)
        if (suite->selector) suite->selector->SetActive(isAny);
    return isAny;
}

void ReceptionDesk::OnSuitesChanged(Ref<Suite> suite) {
    if (suite && suite->selector) suite->selector->SetSelectable(suite->IsAvailable());
}

void ReceptionDesk::OnOrderUpdate(Ref<IOrder> order) {
    // Only a flag is set, so that the task ends through UpdateBy and EndBy like any other failure.
    // Updates of an order he no longer has are ignored.
    if (currentGuest && order == currentGuest->Order() && order->State() == Order_State::EXPIRED) guestExpired = true;
}

TaskStatus ReceptionDesk::UpdateBy(Servant&) {
    // This comes before the chosen room is looked at, so an order that expired in the meantime
    // wins over a late choice.
    if (guestExpired || !currentGuest) return TaskStatus::Failure;
    if (moveOut) {
        Sound::Play(AudioEvent::ReceptionPayment);
        return TaskStatus::Success;
    }
    if (const Ref<Suite> has = currentGuest->Suite(); has && !has->IsForWaiting()) return TaskStatus::Failure;   // he has got one otherwise
    if (!moveInTo) return TaskStatus::Running;
    Ref<MoveInOrder> order = CurrentOrder();
    // A refused move-in ends the task instead of waiting for another choice.
    return order && order->TryMoveIn(*moveInTo) ? TaskStatus::Success : TaskStatus::Failure;
}

// Also called for a desk that could not start. It has no current guest then, and the whole part
// about him is skipped.
void ReceptionDesk::EndBy(Servant& servant, TaskStatus status) {
    if (currentGuest) {
        Ref<IOrder> order = currentGuest->Order();
        // Anger is for guests who could still have been served. One whose order expired gets no
        // such event from here.
        if (status == TaskStatus::Failure && order && order->State() == Order_State::SERVABLE)
            CharacterQueueBase::SendEvent(&*currentGuest, "get-angry");
        if (status == TaskStatus::Success) {
            Ref<Interactable> desk;
            if (Ref<ReceptionDeskReference> reference = moveInTo ? moveInTo->node->Find<ReceptionDeskReference>() : nullptr)
                desk = reference->Desk();
            if (desk && order) {
                // A room with a desk of its own takes over the order, so the order and its bubble
                // must point there. Such an order isn't frozen, as it still has to be served.
                order->SetInteractable(desk);
                if (Ref<IGuestBubble> bubble = order->Bubble()) bubble->SetInteractable(desk);
            }
            if (!desk && order) order->Freeze("served", true);   // it can't expire any more before his tree has heard of it
            if (!desk && moveInTo && order && order->Speed() == Order_Speed::FAST && currentGuest->Animator())
                currentGuest->Animator()->SetBool("HappyMood", true);
            // For a guest who moves out both nodes are empty; the second is also empty when the
            // room has no desk.
            if (currentGuest->RoutineBehavior)
                currentGuest->RoutineBehavior->Send("suite-ready", moveInTo ? moveInTo->node : Ref<Node>(),
                                                    desk ? desk->node : Ref<Node>());
            // The guest just served may still stand in the line with a servable order, so he is
            // left out by identity.
            Ref<Guest> next = queue->FindFirst([&](const Guest& guest) {
                return &guest != &*currentGuest && guest.Order() && guest.Order()->State() == Order_State::SERVABLE;
            });
            if (next) next->Order()->SetLocked(false);
        }
        // Both calls need the current guest, so they come before he is cleared.
        SetTalking(servant, false);
        Ignore<&ReceptionDesk::OnOrderUpdate>(currentGuest->OnOrderUpdate);
    }
    // Every enabled suite is covered, not just those offered, since the offer may have changed
    // since StartBy. IsOperating is read before the base class ends the task.
    if (IsOperating && !moveOut) {
        for (Suite* suite : Suite::EnabledSuites())
            if (suite->selector) suite->selector->SetActive(false);
        Ignore<&ReceptionDesk::OnSuitesChanged>(Suite::OnSuitesChanged);
    }
    currentGuest = {};
    Interactable::EndBy(servant, status);
}

void DualReceptionDesk::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(singleTask));
}

void DualReceptionDesk::EnqueueSubTask(ReceptionDesk& desk) {
    if (!isQueued && !IsOperating) Invoke();
    Ref<ReceptionDesk> added(&desk);
    // A desk already on the list is not added or started twice.
    if (std::find(subTasks.begin(), subTasks.end(), added) != subTasks.end()) return;
    if (singleTask) subTasks.clear();
    subTasks.push_back(added);
    lastSubTask = added;
    if (IsOperating) {
        // The servant is already at work, so the desk starts at once and is dropped if it can't.
        // Otherwise it stays on the list until StartBy.
        if (!TryStart(desk)) std::erase(subTasks, added);
        WalkToNewest();
    } else if (desk.ServantPoint()) {
        // While the task waits, its node takes the place of the newest desk's servant point.
        node->box.anchor = desk.ServantPoint()->box.anchor;
        node->box.shift = desk.ServantPoint()->box.shift;
    }
}

bool DualReceptionDesk::TryStart(ReceptionDesk& desk) {
    if (desk.CanStart(&*servant, &HintBuffer).IsReadyToStart) {
        desk.StartBy(*servant);
        return true;
    }
    PingHintBuffer();
    desk.EndBy(*servant, TaskStatus::Failure);
    return false;
}

void DualReceptionDesk::StartBy(Servant& by) {
    Interactable::StartBy(by);
    servant = &by;
    // Desks that are gone or can't start drop out here. If none is left, the next UpdateBy reports
    // success.
    std::erase_if(subTasks, [&](const Ref<ReceptionDesk>& desk) { return !desk || !TryStart(*desk); });
    WalkToNewest();
}

/// It may have been added while he was on his way.
void DualReceptionDesk::WalkToNewest() {
    Ref<PersonWalker> walker = servant->Walker();
    if (walker && lastSubTask && lastSubTask->ServantPoint()) walker->SetDestination(lastSubTask->ServantPoint());
}

TaskStatus DualReceptionDesk::UpdateBy(Servant& by) {
    // Each desk ends with its own status as soon as it is done, while the others run on. The joint
    // task succeeds once the list is empty, even if single desks failed.
    std::erase_if(subTasks, [&](const Ref<ReceptionDesk>& desk) {
        const TaskStatus status = desk ? desk->UpdateBy(by) : TaskStatus::Failure;
        if (status != TaskStatus::Running && desk) desk->EndBy(by, status);
        return status != TaskStatus::Running;
    });
    return subTasks.empty() ? TaskStatus::Success : TaskStatus::Running;
}

void DualReceptionDesk::EndBy(Servant& by, TaskStatus status) {
    // The loop runs over a copy, so a change to the list during EndBy can't upset it.
    for (const Ref<ReceptionDesk>& desk : std::vector(subTasks))
        if (desk) desk->EndBy(by, status);
    Interactable::EndBy(by, status);
}

void ReceptionDeskReference::Describe(Fields& f) { f(FIELDS(desk)); }

}
