#pragma once
#include "core/relays/TriggerVolume.h"
#include "level/people/PersonWalker.h"

namespace velmora {

ENUM(FaceDirection, Left, Right, Flip, Target);

/// Turns whoever arrives.
class FaceWalker : public Component, public IMovementDestination {
public:
    void Describe(Fields& f) override;
    void OnDestinationReached(PersonWalker& walker) override;

private:
    FaceDirection direction = FaceDirection::Left;
    Ref<Node> target;
};

/// Where to stand at a thing, in one of several spots.
class PersonalSpace : public Component {
public:
    void Describe(Fields& f) override;
    const std::vector<Ref<Node>>& ServantPoints() const { return servantPoints; }

private:
    std::vector<Ref<Node>> servantPoints;
};

/// Where the staff who have worked at a thing wait for the next.
class IdlePositionHandler : public Component {
public:
    void Describe(Fields& f) override;
    const Ref<Node>& Point() const { return point; }

private:
    Ref<Node> point;
};

/// Tells people that they are in it.
class RoomBase : public TriggerVolume {
private:
    void Enter(Node& body) override;
    void Exit(Node& body) override;
};

/// A room in which everybody stands where he likes.
class LoiterRoom : public RoomBase {};

}
