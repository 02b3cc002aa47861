/*
 * Moves a cinema's doors according to who is walking through them and who sits inside. Visitors
 * report the start and end of each walk; these reports, the level events and the removal of
 * vanished visitors change the shared lists and then call TryRefreshDoors, which picks a move or
 * none. A move it picks starts Cooldown, which holds back further choices and asks again at its
 * end, so changes made meanwhile still take effect. Apart from the doors, the ShowTimer tree task
 * puts a timer over a node.
 */
#include "level/stations/CinemaStation.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/animator/Animator.h"
#include "engine/tree/TreeTask.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/value/Operations.h"
#include "level/help/HintController.h"
#include "level/people/BaseCharacter.h"
#include "ui/widgets/Timer.h"

namespace velmora {

static constexpr float doorTime = 0.6f;

static const bool cinemaStationIsKnown =
    (ComponentTypes::Add<CinemaStation>(),
     Operations::Add<&CinemaStation::AreDoorsPassable, &CinemaStation::NotifyMoveInStart, &CinemaStation::NotifyMoveInFinish,
                     &CinemaStation::NotifyMoveOutStart, &CinemaStation::NotifyMoveOutFinish, &CinemaStation::OpenDoors,
                     &CinemaStation::CloseDoor>(),
     true);

void CinemaStation::Describe(Fields& f) { f(FIELDS(animator)); }

void CinemaStation::OnEnable() {
    // Were this left set with no Cooldown running to clear it, TryRefreshDoors would return early
    // from then on.
    areDoorsMoving = false;
    Listen<Level_Started, &CinemaStation::BeginLevel>();
    Listen<Level_Out, &CinemaStation::LeaveLevel>();
    Listen<Level_Reset, &CinemaStation::Reset>();
}

void CinemaStation::Begin(bool isPlayed) {
    isOnLevel = isPlayed;
    Reset();
}

void CinemaStation::Reset() {
    moversIn.clear();
    moversOut.clear();
    customers.clear();
    // With nobody left inside, this opens the doors if they are shut, or leaves it to a Cooldown
    // that is still running.
    TryRefreshDoors();
}

/// Who was taken out of the hotel will never tell that he has left.
void CinemaStation::OnUpdate() {
    // Someone who vanishes in the door stands in two lists, as a mover and as a customer, so all
    // three are swept. Left in, he would keep the doors open for good.
    std::size_t gone = 0;
    for (People* people : {&moversIn, &moversOut, &customers})
        gone += std::erase_if(*people, [](const Ref<Node>& each) { return !each || !each->IsActive(); });
    if (gone > 0) TryRefreshDoors();
}

void CinemaStation::NotifyMoveInStart(const Ref<Node>& mover) {
    moversIn.push_back(mover);
    customers.push_back(mover);
    TryRefreshDoors();
}

void CinemaStation::NotifyMoveInFinish(const Ref<Node>& mover) {
    std::erase(moversIn, mover);
    TryRefreshDoors();
}

void CinemaStation::NotifyMoveOutStart(const Ref<Node>& mover) {
    moversOut.push_back(mover);
    TryRefreshDoors();
}

void CinemaStation::NotifyMoveOutFinish(const Ref<Node>& mover) {
    std::erase(moversOut, mover);
    std::erase(customers, mover);
    TryRefreshDoors();
}

void CinemaStation::TryRefreshDoors() {
    if (areDoorsMoving) return;   // their end asks again
    // For a single visitor on a level: his coming opens shut doors, his arrival inside shuts them,
    // his leaving opens them again. Once he is out customers is empty, so they stay open.
    const bool isDoorInUse = !moversIn.empty() || !moversOut.empty();
    if (!areDoorsClosed && !customers.empty() && !isDoorInUse && isOnLevel) CloseDoor();
    else if (areDoorsClosed && (customers.empty() || isDoorInUse)) OpenDoors();
    else return;
    // Reached only when a move has begun. The return above ends the chain in which Cooldown and
    // TryRefreshDoors call each other.
    Run(Cooldown());
}

void CinemaStation::MoveDoors(bool closed) {
    areDoorsClosed = closed;
    if (animator) animator->Play(closed ? "DoorsClosing" : "DoorsOpening");
}

Task<> CinemaStation::Cooldown() {
    areDoorsMoving = true;
    co_await Seconds(doorTime);
    areDoorsMoving = false;
    TryRefreshDoors();
}

namespace {

/// Shows how long something lasts, over a thing or over who runs the tree, and goes on at once:
/// {"ShowTimer": 8, "pinObject": "$screen", "result": "$clock"}.
class ShowTimer : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(duration, pinObject, startTime, result)); }
    void OnStart() override {
        SceneSingleton<HintController> above;
        // With nothing to hang the timer on, none is made and result stays as it was.
        if (!above) return;
        const Ref<BaseCharacter> person = Get<BaseCharacter>();
        // The place is chosen in this order: pinObject, the bubblePin of the person who runs the
        // tree, the tree's own node.
        const Ref<Node> own = person && person->bubblePin ? person->bubblePin : Ref<Node>(&Own());
        auto& timer = Templates::MakeView<Timer>(*above->node);
        timer.node->Add<PooledObject>();   // of no pool: it is gone once it was seen
        timer.ShowFrom(*pinObject ? *pinObject : own, *startTime, *duration);
        *result = timer.node;
    }
    Var<Ref<Node>> pinObject;
    Var<float> startTime, duration{1};
    Var<Ref<Node>> result;
};

const bool cinemaStationIsKnown = (TreeTasks::Add<ShowTimer>(), true);
}

}
