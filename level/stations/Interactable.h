#pragma once
#include "engine/tree/TreeTask.h"
#include "engine/ui/OptionalParts.h"
#include "engine/ui/PointerTarget.h"
#include "level/Enlisted.h"
#include "level/stations/ItemType.h"
#include "meta/lessons/Teachable.h"
#include "state/objectives/CharacterConfigSettings.h"
#include <set>

namespace velmora {

class Animator;
class Character;
class Hint;
class HintedConditionBase;
class Servant;

/// What to show when something can't be done: a cloud above the character, and rings around the things that would help.
struct HintParams {
    std::string Hint;
    Ref<velmora::Character> Character;
    std::string CustomIcon;
    std::vector<std::string> Sprites;   // exactly two make a double cloud
    std::vector<Ref<velmora::Hint>> Targets;
};
using HintsBuffer = std::vector<HintParams>;

struct CanStartResult {
    bool IsReadyToStart = false;
    std::string Hint;
    Ref<Character> HintCharacter;
};

/// A station: a thing in the hotel that the staff of one role operate. A tap puts it into that role's queue; whoever takes it out
/// walks there and asks CanStart, then calls StartBy, UpdateBy in each frame until it no longer gives Running, and EndBy. After a
/// refusal EndBy comes at once, with Failure.
class Interactable : public Component, public PointerTarget, public Teachable, public OptionalParts {
public:
    void Describe(Fields& f) override;

    static const std::vector<Interactable*>& EnabledInteractables() { return Enlisted<Interactable>::All(); }
    /// The enabled one of a node.
    static Ref<Interactable> At(const Ref<Node>& place) {
        for (Interactable* station : EnabledInteractables())
            if (station->node == place) return station;
        return {};
    }

    CallbackList<> OnInvoked;
    CallbackList<Ref<Servant>> OnStarted;
    CallbackList<Ref<Servant>, TaskStatus> OnEnded;

    ServantRole servantRole = ServantRole::Bellboy;
    Ref<Node> markerTransform;   // where its number in the queue shows; else over itself
    std::vector<Ref<HintedConditionBase>> useConditions;
    Ref<Animator> animator;
    bool isQueued = false;
    bool IsOperating = false;

    /// What the tap does: it waits in its role's queue from now on, once for each tap.
    void Invoke();
    void Press(Vec2) override { Invoke(); }
    void MakeRoom() override;

    virtual CanStartResult CanStart(Servant* servant, HintsBuffer* hints);
    virtual void StartBy(Servant& servant);
    virtual TaskStatus UpdateBy(Servant& servant);
    virtual void EndBy(Servant& servant, TaskStatus status);
    virtual bool IsInstant() const { return true; }
    /// It gives way as soon as something else waits for its staff.
    virtual bool EndIfThereAreOtherTasks() const { return false; }

    /// What the last check refused, for all staff.
    static HintsBuffer HintBuffer;
    static void PingHintBuffer();
    static void SetHintToBuffer(const CanStartResult& result, HintsBuffer* buffer, HintParams params = {});
    static void AddHintToBuffer(HintsBuffer* buffer, HintParams params);
    void FireEvent(const std::string& id);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    virtual void Reset() {}   // at each Level_Reset
    /// The answer of CanStart that shows a hint above the servant.
    static CanStartResult Refuse(std::string hint, Servant* servant, HintsBuffer* hints);
};

/// Stands in for a station that vanished while somebody was on his way to it. He fails there, and it goes.
class FailedInteractable : public Interactable {
public:
    CanStartResult CanStart(Servant*, HintsBuffer* hints) override {
        if (hints) hints->clear();
        return {};
    }
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void Reset() override { node->Destroy(); }   // nobody came any more
};

}
