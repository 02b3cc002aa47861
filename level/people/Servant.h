#pragma once
#include "level/Enlisted.h"
#include "level/people/BaseCharacter.h"
#include "level/stations/ItemType.h"
#include "state/objectives/CharacterConfigSettings.h"

namespace velmora {

struct Booster_Spent;
struct Level_End;
struct Level_Started;
class Interactable;
class Item;
class SpeedBooster;

/// One of the staff: takes the stations of his role out of their queue, one after the other, and carries things in his hands.
class Servant : public Character {
public:
    void Describe(Fields& f) override;
    std::string Name() const override;   // of his role

    static const std::vector<Servant*>& EnabledServants() { return Enlisted<Servant>::All(); }
    static Ref<Servant> GetServant(ServantRole role);    // among those
    static Ref<Servant> FindServant(ServantRole role);   // in the scene

    ServantRole role = ServantRole::Bellboy;
    Ref<Node> timer;   // where the clocks of his work appear

    Ref<Interactable> CurrentTask, LastTask;
    void ClearTask() { CurrentTask = {}; }
    bool RepeatTask() const { return CurrentTask == LastTask; }
    /// He works, or something waits for him.
    bool IsBusy() const;
    int QueuedTasksCount() const;

    /// False when his hands are full.
    bool PickUpItem(Node& item);
    Ref<Item> UseItem(const ItemType& type, bool dontDestroy = false);
    void DropItem(int index, bool ignoreIndestructible);
    void DropItem(const ItemType& type, bool ignoreIndestructible);
    bool HasFreeHands(int hands = 1) const;
    bool HasItem(const ItemType& type) const;
    int ItemsCarriedCount() const { return int(itemsCarried.size()); }
    std::vector<ItemType> CarriedItemTypes() const;
    void HideCarriedItemsVisual();
    static void HideAllCarriedItemsVisual();
    static void DestroyItems();   // the trash button

    void Initialize();
    /// He does this now; it shares the variables of his logic.
    void SetRoutineBehavior(const std::string& tree);
    void SetSpeedBoosterEnabled(bool enabled);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Reset() override;

private:
    void GameEnd(const Level_End& e);
    void HandleLevelStarted();
    void HandleBoosterSpentEvent(const Booster_Spent& e);
    void UpdateItems();

    std::vector<Ref<Node>> itemSlots;   // as many as he can carry
    std::vector<Ref<Node>> itemsCarried;
};

}
