#include "core/utils/ObjectPool.h"
#include "engine/time/Clock.h"
#include "level/people/SceneObject.h"
#include "level/people/Servant.h"
#include "level/stations/AutoProducer.h"
#include "level/stations/ExchangeStation.h"
#include "level/stations/OperationTime.h"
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

/// Whether its staff could work there now: {"CanInteractNow": "$stove"}.
class CanInteractNow : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(go)); }
    TaskStatus OnUpdate() override {
        const Ref<Interactable> station = At<Interactable>(go);
        const Ref<Servant> worker = station ? Servant::GetServant(station->servantRole) : Ref<Servant>();
        return worker && station->CanStart(&*worker, nullptr).IsReadyToStart ? TaskStatus::Success : TaskStatus::Failure;
    }
    SceneObject go;
};

/// Where staff fetch what somebody gives: {"GetItemGiver": "$guest", "result": "$place"}. It may not show yet.
class GetItemGiver : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target, result)); }
    TaskStatus OnUpdate() override {
        const Ref<Node> giver = target.Find();
        const Ref<ManualProducer> place = giver ? giver->Find<ManualProducer>() : Ref<ManualProducer>();
        *result = place ? place->node : Ref<Node>();
        return place ? TaskStatus::Success : TaskStatus::Failure;
    }
    SceneObject target;
    Var<Ref<Node>> result;
};

/// How long so many seconds of work take, with what boosters and buffs make of them:
/// {"InplaceableFloatToSharedFloat": {"value": 3}, "result": "$seconds"}.
class InplaceableFloatToSharedFloat : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(implacableFloat, result, ignoreBooster, operatingItemType)); }
    TaskStatus OnUpdate() override {
        const Ref<Servant> servant = Get<Servant>();
        *result = GetOperationTime(implacableFloat, servant ? servant->role : ServantRole::Chef, operatingItemType, ignoreBooster);
        return TaskStatus::Success;
    }
    InplaceableFloat implacableFloat = 1;
    Var<float> result;
    bool ignoreBooster = false;
    ItemType operatingItemType;
};

const bool stationTasksAreKnown =
    (TreeTasks::Add<OverrideOperationTime, WaitForAutoProducer, SpawnItem, CanInteractNow, GetItemGiver, InplaceableFloatToSharedFloat>(),
     true);
}

}
