#pragma once
#include "engine/object/Component.h"
#include "level/Enlisted.h"
#include "level/stations/SuiteType.h"

namespace velmora {

class Guest;
class HintedConditionBase;
class Interactable;
class Selector;

/// A guest's room. Dirty is one whose cleaning station shows.
class Suite : public Component {
public:
    void Describe(Fields& f) override;

    static const std::vector<Suite*>& EnabledSuites() { return Enlisted<Suite>::All(); }
    static bool HasSuites();   // one that is free and clean
    static std::vector<Suite*> GetAppropriateSuites(const std::vector<SuiteType>& ignored);
    static std::vector<Suite*> GetAppropriateAvailableSuites(const std::vector<SuiteType>& ignored);

    SuiteType type;
    Ref<velmora::Selector> selector;
    Ref<Node> itemReceiver;   // of whoever lives there
    bool IsOwnerInside = false;

    Ref<Guest> Owner() const { return owner; }
    virtual void SetOwner(Ref<Guest> newOwner);
    void KickOwner() { SetOwner({}); }
    CallbackList<> onOwnerAssigned, onOwnerKicked;

    bool IsClean() const;
    void SetClean(bool clean);
    void Clean() { SetClean(true); }
    void MakeDirty() { SetClean(false); }
    void SetInteractableDirtyState(bool canBeTapped) { isInteractableDirtyState = canBeTapped; }
    bool IsEmpty() const { return IsClean() && !owner; }
    bool IsSatisfiedWithConditions() const;
    bool IsAvailable() const { return IsEmpty() && IsSatisfiedWithConditions(); }

    bool DoorOpen() const;
    virtual void SetDoorOpen(bool open);
    bool IsSleeping() const { return isSleeping; }
    void SetSleeping(bool sleeping);
    Ref<Interactable> CleanStation() const;

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    virtual void Reset();   // at each Level_Reset

private:
    Ref<Guest> owner;
    bool isInteractableDirtyState = true, isSleeping = false;
};

}
