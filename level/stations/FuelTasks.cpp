/*
 * Lets behaviour trees connect a station to a tank and burn fuel directly. The first task only
 * sets the station's fuelSource; the second calls Consume itself.
 */
#include "engine/Log.h"
#include "level/people/SceneObject.h"
#include "level/stations/FuelTank.h"
#include "level/stations/TimedInteractable.h"

namespace velmora {

namespace {

/// A station burns this from now on: {"SetFuelSource": "stove", "fuelTank": "gas", "cost": 1}; without a tank nothing.
class SetFuelSource : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target, fuelTank, cost)); }
    TaskStatus OnUpdate() override {
        // The tank is optional, so it is looked up only when it is named.
        const Ref<Node> place = target.Find(), tank = fuelTank.IsNamed() ? fuelTank.Find() : Ref<Node>();
        const Ref<TimedInteractable> station = place ? place->Get<TimedInteractable>() : Ref<TimedInteractable>();
        if (!station) {
            Log::Warning("SetFuelSource task failed because of invalid args: {0}", Own().name);
            return TaskStatus::Failure;
        }
        // Replaces tank and cost together. The cost is read now, so a later change of the variable
        // does not reach the station.
        station->fuelSource = {tank ? tank->Get<FuelTank>() : Ref<FuelTank>(), *cost};
        return TaskStatus::Success;
    }
    SceneObject target, fuelTank;
    Var<float> cost;
};

/// Burns something of a tank, and fails when it is empty: {"ConsumeFuelTank": "$grill", "amount": 1}.
class ConsumeFuelTank : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(go, amount)); }
    TaskStatus OnUpdate() override {
        const Ref<Node> place = go.Find();
        const Ref<FuelTank> tank = place ? place->Get<FuelTank>() : Ref<FuelTank>();
        // A missing tank throws, while an empty one merely fails the task, so the tree can react
        // to it.
        if (!tank) throw std::runtime_error("there is no such tank");
        // With 0.5 left and an amount of 1 it succeeds and leaves -0.5; the next one fails.
        return tank->Consume(float(*amount)) ? TaskStatus::Success : TaskStatus::Failure;
    }
    SceneObject go;
    Var<int> amount{1};
};

const bool fuelTasksAreKnown = (TreeTasks::Add<SetFuelSource, ConsumeFuelTank>(), true);
}

}
