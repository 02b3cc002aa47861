/*
 * Supplies the tree steps that move characters, play their emotes, pass events and values between
 * trees, and start or stop other trees. Movement goes through the PersonWalker of a node, which
 * knows about places and rooms. Steps that last set up their listeners or tweens in OnStart,
 * report from OnUpdate, and in OnEnd break off what is still going on; the rest finish in one
 * update. TargetedBehavior runs a whole tree as one step, and Routine builds on it by preparing
 * that tree first.
 */
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Tween.h"
#include "level/people/BaseCharacter.h"
#include "level/people/GoTo.h"
#include "level/people/Pet.h"
#include "level/people/Places.h"

namespace velmora {

void GoTo::OnStart() {
    // Set before the walker is asked, so that a result arriving during SetDestination is not
    // overwritten.
    status = TaskStatus::Running;
    walker = Get<PersonWalker>(character);
    if (!walker) throw std::runtime_error(Own().Path() + " can't walk");
    // A place that can't be found is a Failure the tree can handle, unlike a missing walker, which
    // throws.
    if (const Ref<Node> target = position.Find()) walker->SetDestination(target, this);
    else status = TaskStatus::Failure;
}

void GoTo::OnEnd() {
    // Still Running means that the step was broken off on the way. The walker is given this task,
    // as in SetDestination, so that it can tell whose walk to stop.
    if (walker && status == TaskStatus::Running) walker->Stop(this);
}

namespace tasks {

/// Stands there from one moment to the next: {"TeleportTo": "$suite"}.
class TeleportTo : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(position, character)); }
    TaskStatus OnUpdate() override {
        const Ref<PersonWalker> walker = Get<PersonWalker>(character);
        const Ref<Node> place = position.Find();
        if (!walker || !place) return TaskStatus::Failure;
        walker->WarpTo(*place);
        return TaskStatus::Success;
    }
    SceneObject position;
    Var<Ref<Node>> character;
};

/// {"Face": "Left"}, or {"Face": {"target": "$desk"}}.
class Face : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(direction, target)); }
    TaskStatus OnUpdate() override {
        const Ref<PersonWalker> walker = Get<PersonWalker>();
        if (!walker) return TaskStatus::Failure;
        // A target wins over direction. Flip turns to the other side: somebody facing left gets
        // Face(false), and so looks right.
        if (*target) walker->Face(**target);
        else walker->Face(direction == FaceDirection::Flip ? !walker->IsFacingLeft() : direction == FaceDirection::Left);
        return TaskStatus::Success;
    }
    FaceDirection direction = FaceDirection::Left;
    Var<Ref<Node>> target;
};

/// Moves its node through the air.
class DoMove : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(scenePosition, duration, easing)); }
    void OnStart() override {
        const Ref<PersonWalker> walker = Get<PersonWalker>();
        const Ref<Node> place = scenePosition.Find();
        if (!walker || !place) throw std::runtime_error("there is nobody to move, or no such place");
        const Vec2 from = Own().position;
        // Warping is used to learn where the place lies in the node's own coordinates. From (0,
        // 0), a warp to (50, 20) is read into to, and the exchange puts (0, 0) back in the same
        // step, so the tween has the whole way before it.
        walker->WarpTo(*place);
        const Vec2 to = std::exchange(Own().position, from);
        movement.Replace(Tween::Move(&Own(), to, *duration).Ease(easing).Scaled());
    }
    TaskStatus OnUpdate() override { return movement.IsActive() ? TaskStatus::Running : TaskStatus::Success; }
    // Without this, a step broken off midway would leave the tween pulling at the node.
    void OnEnd() override { movement.Kill(); }
    SceneObject scenePosition;
    Var<float> duration{1};
    Ease easing = Ease::Linear;
    Tween movement;
};

// Polls until the walker is inside the room. The room variable is read at each update and may be
// filled later; without a room or a walker the task goes on waiting.
class WaitUntilInRoom : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(room)); }
    void OnStart() override { walker = Get<PersonWalker>(); }
    TaskStatus OnUpdate() override {
        const Ref<RoomBase> wanted = *room ? (*room)->Get<RoomBase>() : Ref<RoomBase>();
        return walker && wanted && walker->IsInsideRoom(*wanted) ? TaskStatus::Success : TaskStatus::Running;
    }
    Var<Ref<Node>> room;
    Ref<PersonWalker> walker;
};

/// {"FindWaypoint": "luggage-spot", "result": "$spot"}
class FindWaypoint : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(waypointKey, result, returnSuccess)); }
    TaskStatus OnUpdate() override {
        *result = Waypoint::Get(*waypointKey);
        // By default a missing waypoint still succeeds with an empty result, so the tree has to
        // look at result itself or set returnSuccess to false.
        return *result || returnSuccess ? TaskStatus::Success : TaskStatus::Failure;
    }
    Var<std::string> waypointKey;
    Var<Ref<Node>> result;
    bool returnSuccess = true;   // also when there is none
};

/// Plays an emote to its end: {"PlayEmote": "Happy"}. An instant one, and somebody else's, goes on by itself.
template <class Kind> class EmoteTask : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(emote, instantAction, character)); }
    void OnStart() override {
        animator = (*character ? **character : Own()).template Find<Animator>();
        // An emote that nobody here waits for counts as complete from the start. OnUpdate then
        // succeeds at once, and OnEnd sends no EmoteEnd to cut it off.
        isComplete = instantAction || *character || !animator;
        wasAsked = false;
        if (animator) animator->SetTrigger(ToText(emote));
        if (!isComplete) Hear<&EmoteTask::OnEmoteEnd>("emote-end");
    }
    // Other emotes may end in the meantime; only the one asked for completes the step.
    void OnEmoteEnd(Kind ended) { isComplete |= ended == emote; }
    TaskStatus OnUpdate() override {
        // The exchange gives false at the first update, which leaves the animator one round to
        // take up the trigger. If it is still set at a later update while SuppressEmote holds, the
        // emote was refused.
        const bool isRefused =
            std::exchange(wasAsked, true) && animator && animator->GetBool("SuppressEmote") && animator->GetBool(ToText(emote));
        if (isRefused) {   // it would never begin, nor end
            animator->ResetTrigger(ToText(emote));
            isComplete = true;
        }
        return isComplete ? TaskStatus::Success : TaskStatus::Running;
    }
    void OnEnd() override {
        // Reached with isComplete false only when the step is broken off, so the animator is told
        // to leave the emote.
        if (!isComplete && animator) animator->SetTrigger("EmoteEnd");
    }
    Kind emote = Kind::Happy;
    bool instantAction = false, isComplete = false, wasAsked = false;
    Var<Ref<Node>> character;   // who; else its own
    Ref<Animator> animator;
};
class PlayEmote : public EmoteTask<Emote> {};
class PlayPetEmote : public EmoteTask<PetEmote> {};

/// {"PlayPetHideShow": "Hide"}: whoever is hidden can't be tapped.
class PlayPetHideShow : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(visibleState)); }
    void OnStart() override {
        const Ref<Animator> animator = Own().Find<Animator>();
        // Without an animator there is nothing to wait for, and the node stays as tappable as it
        // was.
        isComplete = !animator;
        if (!animator) return;
        Hear<&PlayPetHideShow::OnIdle>("hide-show-idle");
        animator->SetTrigger(ToText(visibleState));
        // Changes at once, not when the animation arrives: a pet can't be tapped while it is still
        // hiding, and can be while it is still appearing.
        Own().isInteractable = visibleState == PetVisibleState::Show;
    }
    void OnIdle(PetVisibleState reached) { isComplete |= reached == visibleState; }
    TaskStatus OnUpdate() override { return isComplete ? TaskStatus::Success : TaskStatus::Running; }
    PetVisibleState visibleState = PetVisibleState::Hide;
    bool isComplete = false;
};

/// Waits for an event of its own tree, or of everybody's: {"WaitForEvent": "suite-ready", "storedValues": ["$suite", "$desk"]}.
class WaitForEvent : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(eventName, storedValues)); }
    void OnStart() override {
        isReceived = false;
        // Two sources can wake it: an event of its own tree, which brings values, and a
        // CustomEvent from SendGlobalEvent, which carries just a name and leaves storedValues
        // untouched.
        Hear<&WaitForEvent::OnEvent>(*eventName);
        Listen<&WaitForEvent::OnCustomEvent>();
    }
    void OnEvent(EventValues with) {
        // The shorter list decides: of two values sent to one stored variable, the second is
        // dropped. Variables without a value sent for them keep what they had.
        for (std::size_t i = 0; i < std::min(with.size(), storedValues.size()); ++i)
            if (storedValues[i]) storedValues[i]->Assign(*with[i]);
        isReceived = true;
    }
    void OnCustomEvent(const CustomEvent& e) { isReceived |= e.id == *eventName; }
    TaskStatus OnUpdate() override {
        // An empty name could never be waited for in earnest, so it fails instead of holding up
        // the tree.
        if (eventName->empty()) return TaskStatus::Failure;
        return isReceived ? TaskStatus::Success : TaskStatus::Running;
    }
    Var<std::string> eventName;
    std::vector<AnyVar> storedValues;
    bool isReceived = false;
};

/// To everybody who waits for it.
class SendGlobalEvent : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(message)); }
    TaskStatus OnUpdate() override {
        EventManager::Fire(CustomEvent{*message});
        return TaskStatus::Success;
    }
    Var<std::string> message;
};

/// Runs another tree of a node as one step.
class TargetedBehavior : public TreeTask {
protected:
    void Describe(Fields& f) override { f(FIELDS(target, name)); }
    virtual Ref<BehaviorTree> FindTree() { return BehaviorTree::Find(*target ? **target : Own(), name); }
    void OnStart() override {
        isComplete = isStarted = false;
        behavior = FindTree();
        // Listening comes before the start, so a tree that ends within Start is noticed. It also
        // comes after FindTree, so a run that Routine stops there isn't taken for the end of this
        // one.
        if (behavior) Listen<&TargetedBehavior::OnTreeEnded>(behavior->OnTreeEnded);
    }
    void OnTreeEnded() { isComplete = true; }
    TaskStatus OnUpdate() override {
        if (!behavior) return TaskStatus::Failure;
        // Started at the first update and only once; from then on the step takes over the status
        // with which that tree ended.
        if (!std::exchange(isStarted, true)) behavior->Start();
        return isComplete ? behavior->Status() : TaskStatus::Running;
    }
    void OnEnd() override {
        // Stops only a tree that this step has started and that hasn't ended by itself.
        if (behavior && isStarted && !isComplete) behavior->Stop();
    }

private:
    Var<Ref<Node>> target;
    std::string name = "Routine";
    Ref<BehaviorTree> behavior;
    bool isStarted = false, isComplete = false;
};

/// The tree "Routine" of a person, or of a level's director, follows this file with all that the tree "Logic" knows: {"Routine":
/// "WalkOut"}.
class Routine : public TargetedBehavior {
    // Replaces the fields of the base, so target and name can't be set here; FindTree looks on its
    // own node.
    void Describe(Fields& f) override { f(FIELDS(behaviorAsset)); }
    Ref<BehaviorTree> FindTree() override {
        const Ref<BehaviorTree> routine = BehaviorTree::Find(Own(), "Routine"), logic = BehaviorTree::Find(Own(), "Logic");
        if (!routine) return {};
        if (routine->IsStarted()) {
            Log::Warning("{0} : Routine action called on already running routine behavior tree. Don't do this!", Own().name);
            routine->Stop();
        }
        // The order counts: the old run is stopped before its file is exchanged, and the variables
        // of "Logic" are installed in the new behaviour before the base starts it. Without a
        // "Logic" tree it runs on its own variables.
        routine->SetExternalBehavior(behaviorAsset);
        if (logic) routine->InstallAllOf(*logic);
        return routine;
    }
    BehaviorFile behaviorAsset;
};

// Starts or stops every BehaviorTree on the nodes named, whatever the trees are called. Objects
// that can't be found are passed over. It goes through a copy of the components, since a tree that
// starts or stops may add or remove some.
class SetEnabledBehaviourTree : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(sceneObjects, enabled)); }
    TaskStatus OnUpdate() override {
        for (const SceneObject& object : sceneObjects)
            if (const Ref<Node> found = object.Find())
                for (Component* component : std::vector(found->Components()))
                    if (auto* tree = dynamic_cast<BehaviorTree*>(component)) enabled ? tree->Start() : tree->Stop();
        return TaskStatus::Success;
    }
    std::vector<SceneObject> sceneObjects;
    bool enabled = true;
};

// An empty target is no failure: there is nothing to destroy, and the tree goes on.
class DestroyObject : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target)); }
    TaskStatus OnUpdate() override {
        if (*target) (*target)->Destroy();
        return TaskStatus::Success;
    }
    Var<Ref<Node>> target;
};

/// Gives itself, or another node, back to the pool from which it came.
class ReturnToPool : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target, includeChildren, includeInactiveChildren)); }
    TaskStatus OnUpdate() override {
        // The namespace is needed, because inside this class the bare name means the class itself
        // and not the function.
        velmora::ReturnToPool(*target ? **target : Own(), includeChildren, includeInactiveChildren);
        return TaskStatus::Success;
    }
    Var<Ref<Node>> target;
    bool includeChildren = false, includeInactiveChildren = false;
};

/// Writes a value into another tree.
class TransferSharedVariable : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(targetValue, targetValueName, targetGameObject, targetTree)); }
    TaskStatus OnUpdate() override {
        const Ref<BehaviorTree> tree = BehaviorTree::Find(*targetGameObject ? **targetGameObject : Own(), *targetTree);
        if (!tree) return TaskStatus::Failure;
        // Without a name of its own the value goes to the variable called like the source, so
        // equal names in both trees need no targetValueName.
        const std::string name = targetValueName->empty() ? targetValue.Name() : *targetValueName;
        // If Share gives no variable, nothing is written and the step still succeeds; only a
        // missing tree is a Failure.
        if (std::shared_ptr<Variable> there = tree->Share(name)) there->Assign(*targetValue);
        return TaskStatus::Success;
    }
    AnyVar targetValue;
    Var<std::string> targetValueName, targetTree{"Logic"};
    Var<Ref<Node>> targetGameObject;
};

// Runs the registration while the constant is initialised. EmoteTask is absent because it is a
// template; its two concrete classes stand for it.
static const bool walkTasksAreKnown =
    (TreeTasks::Add<GoTo, TeleportTo, Face, DoMove, WaitUntilInRoom, FindWaypoint, PlayEmote, PlayPetEmote, PlayPetHideShow, WaitForEvent,
                    SendGlobalEvent, TargetedBehavior, Routine, SetEnabledBehaviourTree, DestroyObject, ReturnToPool,
                    TransferSharedVariable>(),
     true);
}

}
