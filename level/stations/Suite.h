#pragma once
#include "engine/tree/TreeTask.h"
#include "engine/ui/OptionalParts.h"
#include "level/Enlisted.h"
#include "level/people/PersonWalker.h"
#include "level/stations/SuiteType.h"

namespace velmora {

class Bed;
class Guest;
class HintedConditionBase;
class Interactable;
class Selector;
class Servant;

/// A guest's room. Dirty is one whose cleaning station shows.
class Suite : public Component, public OptionalParts, public IMovementDestination {
public:
    void Describe(Fields& f) override;

    static const std::vector<Suite*>& EnabledSuites() { return Enlisted<Suite>::All(); }
    static std::vector<Suite*> GetAppropriateSuites(const std::vector<SuiteType>& ignored);
    static std::vector<Suite*> GetAppropriateAvailableSuites(const std::vector<SuiteType>& ignored);

    /// Its guest has changed, or whether it can be had.
    static inline CallbackList<Ref<Suite>> OnSuitesChanged;

    static inline const SuiteType Couch{"couch"};
    SuiteType type;
    /// It is no room, but a couch or a hammock where somebody waits for one.
    bool IsForWaiting() const { return type == Couch; }
    Ref<velmora::Selector> selector;
    Ref<Node> itemReceiver;   // of whoever lives there
    bool IsOwnerInside() const { return isOwnerInside; }
    void OnDestinationReached(PersonWalker& walker) override;

    Ref<Guest> Owner() const { return owner; }
    virtual void SetOwner(Ref<Guest> newOwner);
    void KickOwner() { SetOwner({}); }
    /// He gets up for a while, and keeps his room.
    void LetOwnerOut() { SetOwnerInside(false); }
    CallbackList<> onOwnerAssigned, onOwnerKicked;

    bool IsClean() const;
    void SetClean(bool clean);
    void Clean() { SetClean(true); }
    void MakeDirty() { SetClean(false); }
    void SetInteractableDirtyState(bool canBeTapped);
    bool IsEmpty() const { return IsClean() && !owner; }
    bool IsSatisfiedWithConditions() const;
    bool IsAvailable() const { return IsEmpty() && IsSatisfiedWithConditions(); }

    bool DoorOpen() const;
    virtual void SetDoorOpen(bool open);
    void SetSleeping(bool sleeping);
    const Ref<Interactable>& CleanStation() const { return cleanStation; }

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    virtual void Reset();   // at each Level_Reset

private:
    void OnCleaned(Ref<Servant>, TaskStatus status);
    void UpdateSleepFX();
    void SetOwnerInside(bool inside);

    Ref<Guest> owner;
    Ref<Node> door;   // shut while it shows
    Ref<Node> sleepFX;
    Ref<Bed> bed;
    Ref<Interactable> cleanStation;
    std::vector<Ref<HintedConditionBase>> availabilityConditions;
    bool isInteractableDirtyState = true, isSleeping = false, isOwnerInside = false;
};

}
