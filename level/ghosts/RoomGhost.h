#pragma once
#include "core/SceneSingleton.h"
#include "engine/draw/Size.h"
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"
#include "level/Enlisted.h"

namespace velmora {

class BehaviorTree;
class HotelLocationInfosFacade;
class HotelMap;
class Image;
class Interactable;
class ObjectPool;
class PersonWalker;
class ProgressControllerFacade;
class RoomGhostBubble;
class RoomGhostSuite;
class Suite;

/// Floats along a path, from the point that is nearest to its start to the one nearest to its end.
class WaypointMover : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    void SetDestination(std::vector<Ref<Node>> path, const Node& from, const Node& to);
    /// One frame's way. True once it has arrived.
    bool Move();
    void Face(bool right);
    bool TeleportToCurrentIndex();
    bool IsValid() const { return currentWaypointIndex < int(waypoints.size()); }
    bool IsMoving() const { return currentMoveSpeed > 0; }
    void Reset();

protected:
    void OnDisable() override { Reset(); }

private:
    Vec2 SpotOf(const Node& thing) const;
    int NearestTo(const Node& thing) const;

    Ref<Node> visual;
    Size faceLeftScale{1, 1};
    float moveSpeed = 5, stopDistance = 0.1f;   // in units of the hotel
    std::vector<Ref<Node>> waypoints;
    int startingWaypointIndex = 0, currentWaypointIndex = 0, finishWaypointIndex = 0;
    float currentMoveSpeed = 0;
    SceneSingleton<HotelMap> map;
};

/// Comes out of a pool, haunts a guest's room, and leaves when it is banished. Wherever it goes, its room is free then.
class RoomGhost : public Component {
public:
    void Describe(Fields& f) override;
    static const std::vector<RoomGhost*>& EnabledInstances() { return Enlisted<RoomGhost>::All(); }

    Ref<RoomGhostSuite> GhostSuite() const { return roomGhostSuite; }
    Ref<WaypointMover> Mover() const { return node->Get<WaypointMover>(); }
    Ref<BehaviorTree> Behavior() const { return node->Get<BehaviorTree>(); }
    /// Nobody needs to banish it any more.
    bool IsDisappearing() const;
    void OccupySuite(Ref<RoomGhostSuite> suite) { roomGhostSuite = suite; }
    void DeOccupySuite() { roomGhostSuite = {}; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Reset();   // at each Level_Reset

    Ref<RoomGhostSuite> roomGhostSuite;
    std::vector<std::string> skins;   // one of them for each visit
    Ref<Image> looks;
};

/// What a ghost makes of a guest's room. As long as it is there, nobody can clean the room or bring luggage.
class RoomGhostSuite : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    static const std::vector<RoomGhostSuite*>& EnabledInstances() { return Enlisted<RoomGhostSuite>::All(); }

    CallbackList<> Changed;
    /// A way in, which begins where the ghost appears.
    struct Path {
        std::vector<Ref<Node>> points;
        void Describe(Fields& f);
    };
    const std::vector<Path>& WaypointPaths() const { return waypointPaths; }
    Ref<RoomGhost> Ghost() const { return ghost; }
    Ref<velmora::Suite> Suite() const { return suite; }
    const Ref<Node>& Interactable() const { return interactable; }
    bool IsOccupiedByGhost() const { return bool(ghost); }
    bool IsOnCooldown() const;

    void Occupy(Ref<RoomGhost> newGhost);
    void NotifyGhostEntered();
    void NotifyGhostStartedBanishing();
    void DeOccupy();

protected:
    void OnCreate() override;
    void OnEnable() override { Enlisted<RoomGhostSuite>::Join(*this); }
    void OnDisable() override { Enlisted<RoomGhostSuite>::Leave(*this); }

private:
    void ResetToDefaults();
    void GoOnCooldown();
    void Refresh();

    Ref<velmora::Suite> suite;
    std::vector<Path> waypointPaths;
    Ref<RoomGhostBubble> bubble;
    Ref<Node> interactable;   // the mark that calls the staff who banish it
    float cooldownDuration = 4;
    Ref<RoomGhost> ghost;
    bool isBlocked = false;
    double cooldownEnd = 0;
};

/// The scene's ghosts: a waypoint called "RoomGhostPool".
class RoomGhostPool : public Component {
public:
    void Describe(Fields& f) override;
    Node& GetMain();

private:
    Ref<ObjectPool> mainPool;
};

/// As fast as the hotel wants whoever banishes its ghosts.
class DroneSpeedSetter : public Component {
protected:
    void OnStart() override;

private:
    ProgressControllerFacade& progress = Inject();
};

namespace RoomGhostMechanicUtility {

Ref<RoomGhostPool> GetRoomGhostPool();
void OccupySuiteByGhost(RoomGhost& ghost, RoomGhostSuite& suite);
void StartGhostBanishing(RoomGhost& ghost);
void DeOccupyGhostAndSuite(RoomGhost& ghost);
/// By chance; none when there is none.
Ref<RoomGhostSuite> GetAvailableForOccupationRoomGhostSuite();
bool IsSuiteAvailableForOccupationByGhost(RoomGhostSuite& suite);

}

}
