/*
 * Gives behaviour trees the steps of a haunting: fetching a ghost, choosing and taking a room,
 * moving, banishing and leaving. Tasks hand each other nodes through tree variables, look up the
 * component they need on every update and leave the changes of state to the components or to
 * RoomGhostMechanicUtility. Taking a room needs a ghost and a room node, so the spawning and
 * choosing steps have to fill those variables first. Tasks built on GhostWithSuite fail until the
 * ghost has its room. Guest tasks look at the same state from the side of the guest who lives
 * there.
 */
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "engine/Log.h"
#include "engine/tree/TreeTask.h"
#include "level/ghosts/RoomGhost.h"
#include "level/people/Guest.h"
#include "level/stations/Suite.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

namespace {

// Like NameOf, accepts an empty reference, so a task whose variable holds nothing can fail and log
// instead of reading through null.
template <class T> Ref<T> PartOf(const Ref<Node>& thing) { return thing ? thing->Get<T>() : Ref<T>(); }
std::string NameOf(const Ref<Node>& thing) { return thing ? thing->name : ""; }

/// {"SpawnRoomGhost": "$ghost"}
class SpawnRoomGhost : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(result)); }
    TaskStatus OnUpdate() override {
        const Ref<RoomGhostPool> pool = RoomGhostMechanicUtility::GetRoomGhostPool();
        if (!pool) {
            Log::Error("RoomGhostPool is null in scene.");
            return TaskStatus::Failure;
        }
        *result = &pool->GetMain();
        (*result)->SetActive(true);
        // Fired after the node has been activated, so that listeners get a ghost that is already
        // in the scene. A pooled node without a RoomGhost still counts as a success, but nobody is
        // told of it.
        if (Ref<RoomGhost> ghost = PartOf<RoomGhost>(*result)) EventManager::Fire(Game_RoomGhostSpawned{ghost});
        return TaskStatus::Success;
    }
    Var<Ref<Node>> result;
};

/// {"GetSuiteAvailableForOccupationByGhost": "$room", "returnSuccess": false} fails when there is none.
class GetSuiteAvailableForOccupationByGhost : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(result, returnSuccess)); }
    TaskStatus OnUpdate() override {
        const Ref<RoomGhostSuite> room = RoomGhostMechanicUtility::GetAvailableForOccupationRoomGhostSuite();
        *result = room ? room->node : Ref<Node>();
        // Reads as (room || returnSuccess). With the default of true the task succeeds even when
        // no room is free, and the tree has to look at the emptied result; with false the missing
        // room itself is the failure.
        return room || returnSuccess ? TaskStatus::Success : TaskStatus::Failure;
    }
    Var<Ref<Node>> result;
    bool returnSuccess = true;
};

/// {"OccupySuiteByRoomGhost": "$ghost", "ghostSuite": "$room"}
class OccupySuiteByRoomGhost : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(roomGhost, ghostSuite)); }
    TaskStatus OnUpdate() override {
        const Ref<RoomGhost> ghost = PartOf<RoomGhost>(*roomGhost);
        const Ref<RoomGhostSuite> suite = PartOf<RoomGhostSuite>(*ghostSuite);
        // Both checks come before the return, so one run reports both when the ghost and the room
        // are missing.
        if (!ghost) Log::Error("Room ghost is null. {0}.", NameOf(*roomGhost));
        if (!suite) Log::Error("Room ghost suite is null. {0}.", NameOf(*ghostSuite));
        if (!ghost || !suite) return TaskStatus::Failure;
        RoomGhostMechanicUtility::OccupySuiteByGhost(*ghost, *suite);
        return TaskStatus::Success;
    }
    Var<Ref<Node>> roomGhost, ghostSuite;
};

/// What a ghost does with the room that it has.
class GhostWithSuite : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(roomGhost)); }
    // Only logs a bad setup. OnUpdate checks again, because the variable may hold something else
    // by the time the task runs.
    void OnLoad() override {
        if (!*roomGhost) Log::Error("Ghost object is null. Assign it. {0}.", Own().name);
        else if (!PartOf<RoomGhost>(*roomGhost)) Log::Error("RoomGhost is null. Add it on {0}.", Own().name);
    }
    TaskStatus OnUpdate() override {
        const Ref<RoomGhost> ghost = PartOf<RoomGhost>(*roomGhost);
        // A ghost without a room is a plain failure with no log. Thanks to this check Act may use
        // GhostSuite() without testing it.
        if (!ghost || !ghost->GhostSuite()) return TaskStatus::Failure;
        Act(*ghost);
        return TaskStatus::Success;
    }
    virtual void Act(RoomGhost& ghost) = 0;
    Var<Ref<Node>> roomGhost;
};
struct NotifyGhostEntersSuite : GhostWithSuite {
    void Act(RoomGhost& ghost) override { ghost.GhostSuite()->NotifyGhostEntered(); }
};
// Goes through the utility and not through the suite alone, because ghost and suite each hold a
// reference to the other and both have to be let go.
struct DeOccupyRoomGhostAndSuite : GhostWithSuite {
    void Act(RoomGhost& ghost) override { RoomGhostMechanicUtility::DeOccupyGhostAndSuite(ghost); }
};

/// The haunted room of a thing, and who haunts it: {"GetRoomGhostAndGhostSuiteFromTarget": "$nextTask", "roomGhost": "$ghost"}.
class GetRoomGhostAndGhostSuiteFromTarget : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target, roomGhostSuite, roomGhost)); }
    // Empties both results first, so that a failed run leaves no room or ghost from an earlier
    // target in the variables.
    TaskStatus OnUpdate() override {
        *roomGhostSuite = *roomGhost = {};
        // Searches up the hierarchy, so the target can be a thing that lies inside the room.
        const Ref<RoomGhostSuite> suite = *target ? (*target)->FindAbove<RoomGhostSuite>() : Ref<RoomGhostSuite>();
        // Names the first missing link. The order matters: the suite is asked for its ghost only
        // once it is known to exist, and a null here means that all three are there.
        const char* missing = !*target ? "Target" : !suite ? "Room ghost suite" : !suite->Ghost() ? "Room ghost" : nullptr;
        if (missing) {
            Log::Error("{0} is null. {1}.", missing, NameOf(*target));
            return TaskStatus::Failure;
        }
        *roomGhostSuite = suite->node;
        *roomGhost = suite->Ghost()->node;
        return TaskStatus::Success;
    }
    Var<Ref<Node>> target, roomGhostSuite, roomGhost;
};

// Searches upwards from the given node, so a part of the ghost will do as well as the ghost
// itself. Unlike the GhostWithSuite tasks it does not ask whether the ghost has a room.
class StartRoomGhostBanishing : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(roomGhost)); }
    TaskStatus OnUpdate() override {
        const Ref<RoomGhost> ghost = *roomGhost ? (*roomGhost)->FindAbove<RoomGhost>() : Ref<RoomGhost>();
        if (!ghost) {
            // The two texts tell a node that belongs to no ghost from a variable that holds no
            // node.
            Log::Error(*roomGhost ? "Room ghost is null on. {0}." : "Room ghost is null. {0}.", NameOf(*roomGhost));
            return TaskStatus::Failure;
        }
        RoomGhostMechanicUtility::StartGhostBanishing(*ghost);
        return TaskStatus::Success;
    }
    Var<Ref<Node>> roomGhost;
};

// Succeeds for a ghost that is gone as well as for one that is on its way out, so a tree can give
// up its target in both cases with one test.
class IsRoomGhostNotAppropriateForBanishing : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(roomGhost)); }
    TaskStatus OnUpdate() override {
        const Ref<RoomGhost> ghost = PartOf<RoomGhost>(*roomGhost);
        return !ghost || ghost->IsDisappearing() ? TaskStatus::Success : TaskStatus::Failure;
    }
    Var<Ref<Node>> roomGhost;
};

// Counts the listed ghosts and not the haunted rooms, so having a room makes no difference here.
class GetActiveRoomGhostCount : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(result)); }
    TaskStatus OnUpdate() override {
        *result = int(RoomGhost::EnabledInstances().size());
        return TaskStatus::Success;
    }
    Var<int> result;
};

class IsCurrentLevelSuperHard : public TreeTask {
    TaskStatus OnUpdate() override { return superHardLevel->IsOnSuperHardLevel() ? TaskStatus::Success : TaskStatus::Failure; }
    Lazy<SuperHardLevelController> superHardLevel = Inject();
};

/// A guest and the ghost in his room.
class GuestTask : public TreeTask {
protected:
    // Looks up the room once, when the task starts; a guest who is given another room while the
    // task runs is still judged by the old one. Without a guest or a room both fields are empty,
    // which IsHaunted takes as not haunted.
    void OnStart() override {
        const Ref<Guest> guest = Get<Guest>();
        if (!guest) Log::Error("This is not a guest. {0}.", Own().name);
        room = guest && guest->Suite() ? guest->Suite()->node : Ref<Node>();
        ghostSuite = room ? room->Find<RoomGhostSuite>() : Ref<RoomGhostSuite>();
    }
    // Asks the suite anew at each call, so a waiting task notices when the ghost leaves.
    bool IsHaunted() const { return ghostSuite && ghostSuite->IsOccupiedByGhost(); }
    Ref<Node> room;
    Ref<RoomGhostSuite> ghostSuite;
};
// A guest without a room, or in a room that has no RoomGhostSuite, does not wait at all.
class GuestWaitUntilNoGhostInSuite : public GuestTask {
    TaskStatus OnUpdate() override { return IsHaunted() ? TaskStatus::Running : TaskStatus::Success; }
};
/// His luggage is out of sight while the ghost plays with it.
class UpdateVisibleLuggageByRoomGhost : public GuestTask {
    // Sets the luggage once per run and does not follow the ghost, so a tree has to run it again
    // after the ghost has gone to show the luggage. Having no luggage is a success too.
    TaskStatus OnUpdate() override {
        if (Ref<Node> luggage = room ? room->FindNode("luggage") : Ref<Node>()) luggage->alpha = IsHaunted() ? 0 : 1;
        return TaskStatus::Success;
    }
};

/// {"WaypointMove": "$self"}: until it is at the end of its way.
class WaypointMove : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(mover)); }
    // Each update moves by one frame's way, so the task is meant to be updated once a frame. The
    // destination is not set here; it has to be given to the mover beforehand.
    TaskStatus OnUpdate() override {
        const Ref<WaypointMover> moving = PartOf<WaypointMover>(*mover);
        if (!moving) return TaskStatus::Failure;
        return moving->Move() ? TaskStatus::Success : TaskStatus::Running;
    }
    Var<Ref<Node>> mover;
};
class FaceWaypointMover : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(mover, right)); }
    TaskStatus OnUpdate() override {
        const Ref<WaypointMover> moving = PartOf<WaypointMover>(*mover);
        if (moving) moving->Face(*right);
        return moving ? TaskStatus::Success : TaskStatus::Failure;
    }
    Var<Ref<Node>> mover;
    Var<bool> right;
};

// Initialising this constant registers the tasks before the game runs; the comma operator drops
// the result of Add and leaves true. A new task class has to join the list, or trees cannot name
// it.
const bool roomGhostTasksAreKnown =
    (TreeTasks::Add<SpawnRoomGhost, GetSuiteAvailableForOccupationByGhost, OccupySuiteByRoomGhost, NotifyGhostEntersSuite,
                    DeOccupyRoomGhostAndSuite, GetRoomGhostAndGhostSuiteFromTarget, StartRoomGhostBanishing,
                    IsRoomGhostNotAppropriateForBanishing, GetActiveRoomGhostCount, IsCurrentLevelSuperHard, GuestWaitUntilNoGhostInSuite,
                    UpdateVisibleLuggageByRoomGhost, WaypointMove, FaceWaypointMover>(),
     true);
}

}
