#pragma once
#include "core/relays/SceneCallbacks.h"
#include "core/utils/Inplaceable.h"
#include "level/stations/Interactable.h"

namespace velmora {

class FuelTank;
class Timer;

/// What a station burns for each use.
struct FuelSource {
    Ref<FuelTank> source;
    float amount = 0;

    void Describe(Fields& f);
};

/// A station that keeps its staff busy for a while, with a bar above them.
class TimedInteractable : public Interactable {
public:
    void Describe(Fields& f) override;

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;
    bool IsInstant() const override { return OperationTime() <= 0; }

    float OperationTime() const;   // with what boosters and buffs make of it
    const InplaceableFloat& BaseOperationTime() const { return operationTime; }
    void SetOperationTime(InplaceableFloat time) { operationTime = std::move(time); }
    /// What is being done fails in the next frame.
    void Cancel() { isCancelled = true; }

    FuelSource fuelSource;

protected:
    virtual ItemType OperatingItem() const;   // blank when there is none

private:
    void ShowTimer(Servant& servant);

    InplaceableFloat operationTime = 1;   // seconds
    Ref<Node> timerPos;                   // where the bar shows; else over the staff
    Ref<Timer> timer;
    float secondsLeft = 0;
    bool fuelSpent = false, isCancelled = false;
};

/// Work that goes on at the next visit where it was left.
class PersistentProgressTask : public TimedInteractable {
public:
    void Describe(Fields& f) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

private:
    float maxTime = 10, totalProgress = 0;
};

/// A timed station for whatever a scene thinks of. It can be out of order.
class CustomInteractable : public TimedInteractable {
public:
    void Describe(Fields& f) override;

    virtual bool IsUnavailable() const { return isUnavailable; }
    virtual void SetUnavailable(bool unavailable) { isUnavailable = unavailable; }

    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void Reset() override { isUnavailable = false; }

private:
    SceneCallbacks onStart, onDone;
    bool isUnavailable = false;
    Ref<velmora::Hint> unavailableHint;
};

}
