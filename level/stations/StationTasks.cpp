#include "core/utils/ObjectPool.h"
#include "engine/time/Clock.h"
#include "level/people/SceneObject.h"
#include "level/stations/AutoProducer.h"
#include "level/stations/ItemType.h"
#include "level/stations/TimedInteractable.h"

namespace velmora {

namespace {

template <class T> Ref<T> At(const SceneObject& place) {
    const Ref<Node> found = place.Find();
    return found ? found->Get<T>() : Ref<T>();
}

/// A station or a producer takes so many seconds, as long as the task runs: {"OverrideOperationTime": "stove", "time": 0.5}.
class OverrideOperationTime : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target, time)); }
    void OnStart() override {
        if ((station = At<TimedInteractable>(target))) {
            before = station->BaseOperationTime();
            station->SetOperationTime(*time);
        } else if ((producer = At<AutoProducer>(target))) {
            before = producer->BaseProductionTime();
            producer->SetProductionTime(*time);
        }
    }
    TaskStatus OnUpdate() override { return station || producer ? TaskStatus::Running : TaskStatus::Failure; }
    void OnEnd() override {
        if (station) station->SetOperationTime(before);
        if (producer) producer->SetProductionTime(before);
    }
    SceneObject target;
    Var<float> time;
    InplaceableFloat before;
    Ref<TimedInteractable> station;
    Ref<AutoProducer> producer;
};

/// As long as it takes to make one thing: {"WaitForAutoProducer": "stove"}.
class WaitForAutoProducer : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(interactable)); }
    void OnStart() override {
        const Ref<AutoProducer> producer = At<AutoProducer>(interactable);
        if (!producer) throw std::runtime_error("there is no such producer");
        end = Clock::Now() + producer->ProductionTime();
    }
    TaskStatus OnUpdate() override { return Clock::Now() < end ? TaskStatus::Running : TaskStatus::Success; }
    void OnPause(bool isPaused) override {
        if (isPaused) pausedAt = Clock::Now();
        else end += Clock::Now() - pausedAt;
    }
    SceneObject interactable;
    double end = 0, pausedAt = 0;
};

/// Makes a thing after a while: {"SpawnItem": "juice", "at": "$table", "operationTime": 2, "result": "$glass"}.
class SpawnItem : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(item, at, operationTime, result)); }
    void OnStart() override { end = Clock::Now() + double(*operationTime); }
    TaskStatus OnUpdate() override {
        if (Clock::Now() < end) return TaskStatus::Running;
        const Ref<Node> place = at.Find();
        Node* made = ItemType(*item).Instantiate(place ? *place : Own());
        if (!made) return TaskStatus::Failure;
        made->Add<PooledObject>();   // of no pool: it is gone once it was used
        *result = made;
        return TaskStatus::Success;
    }
    Var<std::string> item;
    SceneObject at;
    Var<float> operationTime;
    Var<Ref<Node>> result;
    double end = 0;
};

const bool areKnown = (TreeTasks::Add<OverrideOperationTime, WaitForAutoProducer, SpawnItem>(), true);

}

}
