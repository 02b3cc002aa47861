#pragma once
#include "engine/ui/OptionalParts.h"
#include "level/stations/ItemHeap.h"
#include "level/stations/TimedInteractable.h"

namespace velmora {

class BoostersController;
class BuffController;

/// Fills a heap by itself, one thing after the other, while the level is played.
class AutoProducer : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    CallbackList<> onProduced;

    float ProductionTime() const;   // with what boosters make of it
    const InplaceableFloat& BaseProductionTime() const { return productionTime; }
    void SetProductionTime(InplaceableFloat time) { productionTime = std::move(time); }
    bool IsRunning() const { return isRunning; }

    virtual void TryStart();
    /// Gives up what it is making.
    virtual void Reset();

protected:
    void OnEnable() override;
    void OnDisable() override { Reset(); }

    virtual bool CanStart() const { return MayRun() && targetHeap && targetHeap->Count() < targetHeap->MaxCount(); }
    virtual bool IsFullTargetHeap() const { return targetHeap && targetHeap->Count() == targetHeap->MaxCount(); }
    virtual void StartProducing();
    virtual void TargetHeapAfterProduceHandle() { targetHeap->ChangeCountBy(1); }
    virtual bool HearsItsHeap() const { return true; }
    bool MayRun() const;   // the level is played, and nothing is being made

private:
    Task<> Run();
    void ShowState();

    Lazy<BoostersController> boosters = Inject();
    Lazy<BuffController> buffs = Inject();
    Ref<ItemHeap> targetHeap;
    Ref<Animator> animator;
    Ref<Node> timerPos;   // where the bar shows; without it there is none
    Ref<Timer> timer;
    InplaceableFloat productionTime = 1;
    Task<> production;
    bool isRunning = false;
};

/// Burns something for each thing.
class FueledAutoProducer : public AutoProducer {
public:
    void Describe(Fields& f) override;

protected:
    bool CanStart() const override;
    void StartProducing() override;
    bool HearsItsHeap() const override { return subscribeToItemHeapCountChanged; }
    const std::vector<FuelSource>& FuelSources() const { return fuelSources; }

private:
    std::vector<FuelSource> fuelSources;
    bool subscribeToItemHeapCountChanged = true;
};

/// Makes so many, and no more.
class LimitedAutoProducer : public AutoProducer {
public:
    void Describe(Fields& f) override;
    void TryStart() override;

private:
    int produceCount = 0;
};

/// Burns what it has, and makes nothing of it.
class FuelAutoConsumerStation : public FueledAutoProducer {
protected:
    bool IsFullTargetHeap() const override { return false; }
    void TargetHeapAfterProduceHandle() override {}
    bool CanStart() const override;
};

/// Staff fill the tank here that the player chooses.
class Refueller : public TimedInteractable {
public:
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;
    bool IsInstant() const override { return false; }

private:
    bool EnableSelection();

    Ref<FuelTank> selected;
    bool selectionEnabled = false;
};

}
