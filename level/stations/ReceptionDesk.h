#pragma once
#include "core/relays/GameObjectFilter.h"
#include "level/stations/GuestQueue.h"
#include "level/stations/Interactable.h"
#include "level/stations/ServingStations.h"
#include "level/stations/Suite.h"

namespace velmora {

struct Level_Started;
class DualReceptionDesk;
class MoveInOrder;

/// Guests get their rooms here, and pay. For one who arrives the player chooses a room while the receptionist is at the desk.
class ReceptionDesk : public Interactable, public IReceptionDesk {
public:
    void Describe(Fields& f) override;

    Ref<Node> LeavePoint() const override { return leavePoint ? leavePoint : guestPoint; }
    using PointerTarget::Release;
    void Release(Node& guest) override;
    const Ref<Node>& ServantPoint() const { return servantPoint; }
    /// The first in the line whose order can be served.
    Ref<Guest> AvailableGuest() const;
    /// Nobody who waits for a room.
    bool CurrentGuestMoveOut() const;

    void Press(Vec2) override;
    bool EndIfThereAreOtherTasks() const override { return true; }
    bool IsInstant() const override { return false; }
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnCreate() override;

private:
    void OnLevelStarted(const Level_Started& e);
    void OnSuitesChanged(Ref<Suite> suite);
    void OnOrderUpdate(Ref<IOrder> order);
    std::vector<Suite*> OfferedSuites(const Guest& guest) const;
    bool EnableSelection();
    void SetTalking(Servant& servant, bool isTalking);
    Ref<MoveInOrder> CurrentOrder() const;

    Ref<Node> guestPoint, servantPoint, leavePoint;
    Ref<GuestQueue> queue;
    Ref<GameObjectFilterBase> selectionFilter;
    Ref<DualReceptionDesk> dualReceptionDesk;
    bool isIgnoreClicks = false;

    Ref<Guest> currentGuest;
    Ref<Suite> moveInTo;
    bool moveOut = false, guestExpired = false;
};

/// One receptionist serves several desks in one go.
class DualReceptionDesk : public Interactable {
public:
    void Describe(Fields& f) override;
    void EnqueueSubTask(ReceptionDesk& desk);

    bool EndIfThereAreOtherTasks() const override { return true; }
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

private:
    bool TryStart(ReceptionDesk& desk);
    void WalkToNewest();

    std::vector<Ref<ReceptionDesk>> subTasks;
    Ref<Servant> servant;
    Ref<ReceptionDesk> lastSubTask;
    bool singleTask = false;   // only the newest counts
};

/// In a room: the desk that serves whoever lives there.
class ReceptionDeskReference : public Component {
public:
    void Describe(Fields& f) override;
    Ref<Interactable> Desk() const { return desk; }

private:
    Ref<Interactable> desk;
};

}
