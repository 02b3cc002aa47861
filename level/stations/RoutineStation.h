#pragma once
#include "level/stations/GuestQueue.h"
#include "level/stations/ServingStations.h"
#include "level/stations/TimedInteractable.h"

namespace velmora {

class ServedOrder;

/// Its staff do there what a tree says, for as long as that takes.
class RoutineInteractible : public Interactable {
public:
    void Describe(Fields& f) override;
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;
    bool IsInstant() const override { return false; }

private:
    std::string routine;
};

ENUM(AutoReleaseMode, None, AtStart, AtFinish);

/// The line of a station that serves guests, and the one it serves now.
class ServedLine {
public:
    Ref<GuestQueue> queue;
    Ref<Guest> currentGuest;

    Ref<Guest> Customer() const;
    /// The first whose order can be served.
    Ref<Guest> ServableGuest() const;
    /// Takes him.
    Ref<Guest> Next();
};

/// Staff and guest do something together. The guest holds the station until it is released.
class RoutineStation : public RoutineInteractible, public IGuestOrderInteractable {
public:
    void Describe(Fields& f) override;
    Ref<Guest> Customer() const override { return line.Customer(); }
    using PointerTarget::Release;
    void Release(const Ref<Node>& guest);

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void Reset() override { occupant = line.currentGuest = {}; }

private:
    ServedLine line;
    AutoReleaseMode autoRelease = AutoReleaseMode::None;
    Ref<Guest> occupant;
};

/// Staff do something by themselves. It can be switched off.
class ServantRoutineStation : public RoutineInteractible {
public:
    void Describe(Fields& f) override;
    CallbackList<> onStart, onEnd;
    bool IsInteractable() const override { return isInteractable; }
    void SetInteractable(bool interactable) { isInteractable = interactable; }

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

private:
    bool isInteractable = true;
    Ref<velmora::Hint> hintProvider;
};

/// Serves guests for a time, if they want one of the named orders.
class ScratchStation : public TimedInteractable, public IGuestOrderInteractable {
public:
    void Describe(Fields& f) override;
    CallbackList<> onSuccessfulStart, onScratched;
    Ref<Guest> Customer() const override { return line.Customer(); }
    using PointerTarget::Release;
    void Release(const Ref<Node>& guest);
    void ClearPassenger();

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnStart() override;
    void Reset() override { ClearPassenger(); }

private:
    ServedLine line;
    bool autoRelease = false;
    std::vector<std::string> orderFilter;   // empty: any
    Ref<Guest> passenger;
};

/// Shows a mark while there is fuel and nobody works with it.
class PostStationMarkerToggler : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void BeginPerforming();
    void EndPerforming();
    void Refresh();

    Ref<ServantRoutineStation> servantRoutineStation;
    Ref<FuelTank> fuelTank;
    Ref<Node> marker;
    bool isRoutineStationPerforming = false;
};

/// Gives the guest at the head of a line what he has ordered, without staff.
class GiveAwayStation : public Component {
public:
    void Describe(Fields& f) override;
    void GiveAway(const std::string& itemType);
    /// One out of that pool, which the guest then holds.
    void GiveAwayFrom(const Ref<Node>& pool);

private:
    Ref<ServedOrder> Wanted() const;
    Ref<GuestQueue> queue;
};

}
