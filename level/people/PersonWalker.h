#pragma once
#include "core/SceneSingleton.h"
#include "level/people/PathMovement.h"

namespace velmora {

class Animator;
class Character;
class HotelMap;
class PersonWalker;
class RoomBase;

/// Who asked for a walk.
class IMovementSource {
public:
    virtual ~IMovementSource() = default;
    virtual void OnDestinationChanged() = 0;   // somebody wants him elsewhere, or there is no way
    virtual void OnDestinationReached() = 0;
};

/// What is told when somebody arrives at its node.
class IMovementDestination {
public:
    virtual ~IMovementDestination() = default;
    virtual void OnDestinationReached(PersonWalker& walker) = 0;
};

/// Walks over the floors of the hotel, and rides its lifts. Where there is no HotelMap everybody walks straight ahead.
class PersonWalker : public Component {
public:
    void Describe(Fields& f) override;

    /// A PersonalSpace there says where to stand, a LoiterRoom lets chance choose.
    void SetDestination(Ref<Node> target, Ref<IMovementSource> source = {});
    void SetDestination(Vec2 spot, Ref<IMovementSource> source = {}, Ref<IMovementDestination> destination = {});
    /// Ends the walk that this one asked for, without telling anybody.
    void Stop(const Ref<IMovementSource>& source = {});
    void WarpTo(const Node& place);
    void WarpTo(Vec2 spot);
    Vec2 Spot() const;

    bool IsPaused() const { return isPaused; }
    void SetPaused(bool paused);
    bool IsWalking() const { return isWalking; }
    bool IsOnLift() const { return onLift; }

    float Speed() const { return speed; }   // units of the hotel in a second
    void SetSpeed(float newSpeed);
    float MaxVelocity() const;   // with what buffs make of it
    void ResetMovementState();

    void Face(const Node& target);
    void Face(bool left);
    bool IsFacingLeft() const { return node->scale.x > 0; }

    void OnRoomEnter(RoomBase& room);
    void OnRoomExit(RoomBase& room);
    bool IsInsideRoom(const RoomBase& room) const;

protected:
    void OnCreate() override;

private:
    void OnUpdate() override;
    void ReplaceDestination(Ref<IMovementSource> source, Ref<IMovementDestination> destination);
    void FindPath();
    void Walk();
    void Arrive();
    void MoveBy(Vec2 way);
    void SetOnLift(bool on);
    void ShowSpeed(float shown);

    Ref<IMovementSource> movementSource;
    Ref<IMovementDestination> movementDestination;
    float speed = 4;
    bool isPaused = false, onLift = false;
    bool ignoreLift = false;   // his legs move there too
    bool isServant = false;

    std::vector<Vec2> targets;   // the nearest one counts; none when he is not about to leave
    PathMovement pathMovement;
    bool isWalking = false;
    float shownSpeed = -1;

    std::vector<Ref<RoomBase>> roomList;   // in which he is, the last one entered last
    Ref<RoomBase> currentRoom;
    Ref<velmora::Character> character;
    Ref<velmora::Animator> animator;
    SceneSingleton<HotelMap> map;
};

}
