#pragma once
#include "core/SceneSingleton.h"
#include "core/relays/SceneCallbacks.h"
#include "engine/object/Owned.h"
#include "engine/tween/Tween.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class FlowerSkin;
class IUpgradeTiers;
class Servant;

ENUM(FlowerState, Emptied, Planted, Growing, Matured);

/// One bed of a garden. What grows in it is a FlowerSkin, drawn by chance; better gardens have more kinds.
class Flower : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    FlowerState State() const { return state; }
    float NormalizedProgress() const { return progress; }   // 1: in full bloom
    const Ref<Node>& TimerPosition() const { return timerPosition; }

    void Plant();
    /// Grows by so much while it is watered; the last watering brings it into bloom.
    void BeginPouring(float duration, float additionalProgress);
    void Mature();
    void Empty();
    SceneEvent onEmptied, onPlanted, onStartGrowing, onMatured;

private:
    void EndPouring(float grown);
    int CurrentSkinCount() const;

    Ref<Node> timerPosition;   // where a clock would show
    Ref<Node> skins;           // holds one of each kind
    std::string skinCountKey;
    std::vector<int> skinCounts{1, 2, 3};   // by the tier of that upgrade

    FlowerState state = FlowerState::Emptied;
    float progress = 0;
    Ref<FlowerSkin> currentFlowerSkin;
    Tween pouring;
    Lazy<IUpgradeTiers> upgrades = Inject();
};

/// A row of beds. Staff need not know which one wants what: each step takes the bed that comes next.
class FlowerGarden : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    Ref<Flower> FirstEmptyFlower() const { return First(FlowerState::Emptied); }
    Ref<Flower> FirstMaturedFlower() const { return First(FlowerState::Matured); }
    Ref<Flower> MostGrownFlower() const;   // of those that still grow
    const std::vector<Ref<Flower>>& Flowers() const { return flowers; }

    bool CanPlantFlower() const { return bool(FirstEmptyFlower()); }
    bool CanGrowFlower() const { return bool(MostGrownFlower()); }
    bool CanEmptyFlower() const { return bool(FirstMaturedFlower()); }
    bool AllFlowersMatured() const;

    Ref<Node> FirstEmptyFLowerObject() const { return NodeOf(FirstEmptyFlower()); }
    Ref<Node> MostGrownFlowerObject() const { return NodeOf(MostGrownFlower()); }
    Ref<Node> MostGrownFlowerTimer() const;
    float MostGrownFlowerProgress() const;

    bool PlantFlower();
    bool EmptyFlower();
    void StartPouringFlower(float duration, float progress);
    void PouringStarted() { onPouringStarted.Raise(*node); }
    void PouringStopped() { onPouringStopped.Raise(*node); }
    SceneEvent onPouringStarted, onPouringStopped;

protected:
    void OnEnable() override;

private:
    Ref<Flower> First(FlowerState state) const;
    static Ref<Node> NodeOf(const Ref<Flower>& flower) { return flower ? flower->node : Ref<Node>(); }
    void Reset();

    std::vector<Ref<Flower>> flowers;
};

/// Shows the bellboy with his can while a bed is watered, and the water above that bed.
class FlowerWater : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    void PlayBellboyAnimation(const std::string& state);
    /// The child of that name, and none of its siblings.
    void EnableOneObject(const std::string& child);
    void HideAllChilds();

protected:
    void OnStart() override;

private:
    /// Passes on what happens to one bed.
    struct Relay : Object {
        Relay(FlowerWater& water, Flower& flower, std::size_t index);
        void Raise();
        FlowerWater& water;
        std::size_t index;
    };
    void StartPouring();
    void StopPouring();
    void ShowPouring(bool isPouring);

    std::vector<SceneCallbacks> pouringEvents;   // of each bed
    SceneCallbacks onStopPouring, onStartPouring;
    std::vector<Owned<Relay>> listeners;
    SceneSingleton<FlowerGarden> flowerGarden;
};

}
