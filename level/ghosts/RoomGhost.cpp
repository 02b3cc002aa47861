/*
 * Moves ghosts along waypoints into suites, and blocks a suite's dirt and luggage while it is
 * haunted. The utility functions at the end join the parts: they choose a free suite, link it with
 * the ghost in both directions, put the ghost at the start of a path and later undo the link. A
 * suite goes from occupied to entered, banishing and free, and then rests for a cooldown. The
 * ghost's behavior tree is steered through the values "IsInitialized" and "Disappear".
 */
#include "level/ghosts/RoomGhost.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "level/people/Guest.h"
#include "level/people/HotelMap.h"
#include "level/stations/Interactable.h"
#include "level/stations/Suite.h"
#include "level/stations/TaskQueue.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/scenes/Waypoint.h"
#include "ui/widgets/SceneViews.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<DroneSpeedSetter, RoomGhost, RoomGhostPool, RoomGhostSuite, WaypointMover>;

// Its way

void WaypointMover::Describe(Fields& f) { f(FIELDS(visual, faceLeftScale, moveSpeed, stopDistance)); }

Vec2 WaypointMover::SpotOf(const Node& thing) const { return map ? map->SpotOf(thing) : thing.position; }

// The path must not be empty, or the index would point past its end. Of points equally near, the
// first wins.
int WaypointMover::NearestTo(const Node& thing) const {
    const Vec2 spot = SpotOf(thing);
    const auto nearest = std::ranges::min_element(waypoints, {}, [&](const Ref<Node>& point) { return Distance(SpotOf(*point), spot); });
    return int(nearest - waypoints.begin());
}

// An empty path is logged and leaves the former trip as it was. Start and finish are the points
// nearest to the two nodes, so the trip may cover just a part of the path, and in either
// direction.
void WaypointMover::SetDestination(std::vector<Ref<Node>> path, const Node& from, const Node& to) {
    if (path.empty()) return Log::Error("Waypoints are empty");
    waypoints = std::move(path);
    startingWaypointIndex = currentWaypointIndex = NearestTo(from);
    finishWaypointIndex = NearestTo(to);
}

// Makes one frame's step and returns true just when the last point is reached; the trip is then
// cleared.
bool WaypointMover::Move() {
    if (!IsValid()) return false;
    currentMoveSpeed = moveSpeed;
    const Vec2 from = SpotOf(*node), to = SpotOf(*waypoints[currentWaypointIndex]);
    // The step is cut to the distance left, so a long frame cannot carry the ghost past the point.
    const float left = Distance(from, to), step = std::min(left, moveSpeed * hotelUnit * Clock::Delta());
    // On the very spot the distance is zero, and the division below must not happen.
    if (step > 0) {
        const Vec2 way = (to - from) * (step / left);
        node->position += way;
        // A step that is almost vertical keeps the present side, which avoids flickering.
        if (std::abs(way.x) > 0.01f) Face(way.x > 0);
    }
    if (left - step > stopDistance * hotelUnit) return false;
    if (currentWaypointIndex == finishWaypointIndex) {
        Reset();
        return true;
    }
    // From index 4 to 1 it counts down, from 1 to 4 up. Start and finish being equal never gets
    // here.
    currentWaypointIndex += finishWaypointIndex < startingWaypointIndex ? -1 : 1;
    return false;
}

// The stored scale shows the ghost facing left, so right is the same scale with x negated.
void WaypointMover::Face(bool right) {
    if (visual) visual->scale = {right ? -faceLeftScale.x : faceLeftScale.x, faceLeftScale.y};
}

bool WaypointMover::TeleportToCurrentIndex() {
    // Adds the difference between the two spots to the position, since a spot on the map need not
    // equal the node's position.
    if (IsValid()) node->position += SpotOf(*waypoints[currentWaypointIndex]) - SpotOf(*node);
    return IsValid();
}

void WaypointMover::Reset() {
    waypoints.clear();
    startingWaypointIndex = currentWaypointIndex = finishWaypointIndex = 0;
    currentMoveSpeed = 0;
}

// The ghost

void RoomGhost::Describe(Fields& f) { f(FIELDS(skins, looks)); }

bool RoomGhost::IsDisappearing() const {
    const Ref<BehaviorTree> tree = Behavior();
    if (tree && tree->Has("Disappear")) return tree->Value<bool>("Disappear");
    Log::Error("Ghost. Disappaer vairable is not exists.");
    // A tree without the value makes the ghost count as disappearing.
    return true;
}

void RoomGhost::OnEnable() {
    Enlisted<RoomGhost>::Join(*this);
    Listen<Level_Reset, &RoomGhost::Reset>();
    // Ghosts come back from a pool, so the values of the last haunting have to be cleared each
    // time.
    for (const char* each : {"Disappear", "IsInitialized"}) Behavior()->Set(each, false);
    if (!skins.empty()) looks->SetSprite(Random::Shared().ElementOf(skins));
}

void RoomGhost::OnDisable() {
    Enlisted<RoomGhost>::Leave(*this);
    // The ghost's own link is emptied first. The suite is freed only if it still names this ghost,
    // or a successor would be thrown out.
    if (Ref<RoomGhostSuite> left = std::exchange(roomGhostSuite, {}); left && left->Ghost() == Ref<RoomGhost>(this)) left->DeOccupy();
}

void RoomGhost::Reset() { ReturnToPool(*node); }

// Its room

void RoomGhostSuite::Path::Describe(Fields& f) { f(FIELDS(points)); }
void RoomGhostSuite::Describe(Fields& f) { f(FIELDS(suite, waypointPaths, bubble, interactable, cooldownDuration)); }

void RoomGhostSuite::OnCreate() {
    if (!suite) suite = node->FindAbove<velmora::Suite>();
    Listen<Level_Reset, &RoomGhostSuite::DeOccupy>();
    // This also starts the cooldown, so a newly created suite has to wait like one just left.
    DeOccupy();
}

bool RoomGhostSuite::IsOnCooldown() const { return Clock::Now() < cooldownEnd; }

// Blocks the suite as soon as the ghost is assigned; the bubble and the interactable wait for
// NotifyGhostEntered.
void RoomGhostSuite::Occupy(Ref<RoomGhost> newGhost) {
    ghost = newGhost;
    Refresh();
}

void RoomGhostSuite::NotifyGhostEntered() {
    interactable->SetActive(true);
    bubble->Appear();
    Refresh();
}

void RoomGhostSuite::NotifyGhostStartedBanishing() {
    interactable->SetActive(false);
    bubble->Disappear();
    Refresh();
}

// Refresh comes last because it reads whether the suite is still occupied.
void RoomGhostSuite::DeOccupy() {
    ResetToDefaults();
    GoOnCooldown();
    Refresh();
}

void RoomGhostSuite::ResetToDefaults() {
    ghost = {};
    if (interactable) interactable->SetActive(false);
    if (bubble) bubble->SetActive(false);
}

// Fractions are dropped: 2.9 becomes 2, and anything below 1 means no cooldown.
void RoomGhostSuite::GoOnCooldown() { cooldownEnd = Clock::Now() + std::trunc(cooldownDuration); }

/// Its dirt and its luggage can be reached again as soon as the ghost is gone.
void RoomGhostSuite::Refresh() {
    const bool isHaunted = IsOccupiedByGhost();
    // Dirt and luggage are touched only when the state flips, while Changed goes out on every
    // call.
    if (std::exchange(isBlocked, isHaunted) != isHaunted && suite) {
        suite->SetInteractableDirtyState(!isHaunted);
        if (Ref<Node> luggage = suite->node->FindNode("luggage")) luggage->isInteractable = !isHaunted;
    }
    Changed();
}

void RoomGhostPool::Describe(Fields& f) { f(FIELDS(mainPool)); }
Node& RoomGhostPool::GetMain() { return mainPool->Get(); }

void DroneSpeedSetter::OnStart() {
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    const Ref<PersonWalker> walker = node->Get<PersonWalker>();
    // The percentage is added to the present speed: 50 makes it 1.5 times as fast. A second run
    // would multiply again.
    if (hotel) walker->SetSpeed(walker->Speed() * (1 + float(hotel->Balance().Main.DroneAdditionalSpeedPercent) / 100));
}

// What happens between them

Ref<RoomGhostPool> RoomGhostMechanicUtility::GetRoomGhostPool() {
    const std::vector<Ref<Node>> places = Waypoint::GetAll("RoomGhostPool");
    return places.empty() ? Ref<RoomGhostPool>() : places.front()->Get<RoomGhostPool>();
}

// The suite needs at least one path, and that path at least one point, which
// IsSuiteAvailableForOccupationByGhost checks only for the paths.
void RoomGhostMechanicUtility::OccupySuiteByGhost(RoomGhost& ghost, RoomGhostSuite& suite) {
    ghost.OccupySuite(&suite);
    suite.Occupy(&ghost);
    const std::vector<Ref<Node>>& path = Random::Shared().ElementOf(suite.WaypointPaths()).points;
    const Ref<WaypointMover> mover = ghost.Mover();
    mover->SetDestination(path, *path.front(), *suite.node);
    // Works on the index that SetDestination has just set, so it has to follow it. "IsInitialized"
    // is set only when the ghost stands in its place.
    mover->TeleportToCurrentIndex();
    ghost.Behavior()->Set("IsInitialized", true);
    EventManager::Fire(Game_RoomGhostOccupySuite{&ghost, &suite});
}

// The two stay linked while the ghost fades, so the suite remains taken until
// DeOccupyGhostAndSuite.
void RoomGhostMechanicUtility::StartGhostBanishing(RoomGhost& ghost) {
    if (Ref<RoomGhostSuite> suite = ghost.GhostSuite()) suite->NotifyGhostStartedBanishing();
    ghost.Behavior()->Set("Disappear", true);
}

void RoomGhostMechanicUtility::DeOccupyGhostAndSuite(RoomGhost& ghost) {
    // The suite is reached through the ghost's link, so it has to be freed before that link is
    // cut.
    if (Ref<RoomGhostSuite> suite = ghost.GhostSuite()) suite->DeOccupy();
    ghost.DeOccupySuite();
}

/// The bellboy is on his way to something in the room, or will be.
static bool IsMarkedForCleaningByZuv(const Node& room) {
    const Ref<TaskQueue> tasks = TaskQueue::GetInstance(ServantRole::Bellboy);
    if (!tasks) return false;
    std::vector<Ref<Interactable>> waiting = tasks->Queue();
    // The active task may be empty, which the test below allows for.
    waiting.push_back(tasks->ActiveTask());
    return std::ranges::any_of(waiting, [&](const Ref<Interactable>& task) {
        // Climbs from the task's parent to the root, so a thing nested at any depth in the room
        // counts.
        for (const Node* at = task ? task->node->Parent() : nullptr; at; at = at->Parent())
            if (at == &room) return true;
        return false;
    });
}

static bool HasAssignedGuestWith(const Suite& room, const char* what) {
    const Ref<BehaviorTree> logic = room.Owner() ? room.Owner()->LogicBehavior : Ref<BehaviorTree>();
    if (!logic || !logic->Has(what)) return false;
    // "orders" holds a number and the other value a flag, so they have to be read by different
    // types.
    return std::string_view(what) == "orders" ? logic->Value<int>(what) > 0 : logic->Value<bool>(what);
}

// Refuses a suite whose guest still has orders or luggage, or where cleaning is running or queued,
// since a ghost would block that work.
bool RoomGhostMechanicUtility::IsSuiteAvailableForOccupationByGhost(RoomGhostSuite& suite) {
    if (suite.IsOccupiedByGhost() || suite.IsOnCooldown() || suite.WaypointPaths().empty() || !suite.Suite()) return false;
    const Suite& room = *suite.Suite();
    const bool isBeingCleaned = room.CleanStation() && room.CleanStation()->IsOperating;
    return !IsMarkedForCleaningByZuv(*room.node) && !isBeingCleaned && !HasAssignedGuestWith(room, "orders") &&
           !HasAssignedGuestWith(room, "hasLuggage");
}

Ref<RoomGhostSuite> RoomGhostMechanicUtility::GetAvailableForOccupationRoomGhostSuite() {
    std::vector<RoomGhostSuite*> free = RoomGhostSuite::EnabledInstances();
    std::erase_if(free, [](RoomGhostSuite* suite) { return !IsSuiteAvailableForOccupationByGhost(*suite); });
    // Empty when nothing is free, so callers have to test the result; otherwise a random choice.
    return free.empty() ? Ref<RoomGhostSuite>() : Ref<RoomGhostSuite>(Random::Shared().ElementOf(free));
}

}
