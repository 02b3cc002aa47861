#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class Animator;
class BehaviorTree;
class PersonWalker;

ENUM(Emote, Happy, Angry, Newspaper, Operating, Receive, Bow, SitDown, StandUp, FaceFrown, FaceSmile, Face, Attract, Baggage);

/// Whoever lives in a hotel: its trees, its looks, and the point above it where bubbles appear.
class BaseCharacter : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    Ref<BehaviorTree> LogicBehavior;     // what it does with its day
    Ref<BehaviorTree> RoutineBehavior;   // what it does right now
    Ref<Node> bubblePin;
    bool withoutAnimator = false;

    virtual std::string Name() const;
    Ref<velmora::Animator> Animator();
    Ref<PersonWalker> Walker();
    void PlayEmote(std::string_view emotion);
    void PlayEmote(Emote emote);
    /// To both of its trees.
    void SendBehaviorEvent(const std::string& id);

protected:
    void OnCreate() override;
    virtual void Reset() {}   // at each Level_Reset

private:
    Ref<velmora::Animator> animator;
    Ref<PersonWalker> walker;
};

/// A guest or one of the staff.
class Character : public BaseCharacter {};

}
