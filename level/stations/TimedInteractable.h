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

/// Work that goes on at the next visit where it was left. Once done it is gone, until it comes up again.
class PersistentProgressTask : public TimedInteractable {
public:
    void Describe(Fields& f) override;
    /// There is all of it to do.
    void ComeUp() { SetDone(false); }
    bool IsDone() const { return !IsEnabled(); }
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnStart() override { Reset(); }
    void Reset() override { SetDone(comesLater); }

private:
    void SetDone(bool isDone);

    InplaceableFloat maxTime = 10;
    float totalProgress = 0;
    bool comesLater = false;   // a level begins without it
    Ref<Node> sight;           // shows as long as there is something to do
};

/// A timed station for whatever a scene thinks of. It can be out of order.
class CustomInteractable : public TimedInteractable {
public:
    void Describe(Fields& f) override;

    virtual bool IsUnavailable() const { return isUnavailable; }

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
