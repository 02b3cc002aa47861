#pragma once
#include "core/SceneSingleton.h"
#include "level/Enlisted.h"
#include "level/people/BaseCharacter.h"
#include "level/stations/ItemType.h"
#include "state/objectives/CharacterConfigSettings.h"

namespace velmora {

struct Booster_Spent;
struct Level_End;
class BoostersController;
class Interactable;
class HandsView;
class Item;

/// One of the staff: takes the stations of his role out of their queue, one after the other, and carries things in his hands.
class Servant : public Character {
public:
    void Describe(Fields& f) override;
    std::string Name() const override;   // of his role

    static const std::vector<Servant*>& EnabledServants() { return Enlisted<Servant>::All(); }
    /// Among those; none when nobody has that role.
    static Ref<Servant> GetServant(ServantRole role);

    ServantRole role = ServantRole::Bellboy;
    Ref<Node> timer;   // where the clocks of his work appear

    Ref<Interactable> CurrentTask, LastTask;
    void ClearTask() { CurrentTask = {}; }
    /// He works, or something waits for him.
    bool IsBusy() const { return CurrentTask || QueuedTasksCount() > 0; }
    int QueuedTasksCount() const;

    CallbackList<> OnItemsChanged;
    /// False when his hands are full.
    bool PickUpItem(Node& item);
    /// None when he has no such thing.
    Ref<Item> UseItem(const ItemType& type, bool dontDestroy = false);
    void DropItem(int index, bool ignoreIndestructible);
    void DropItem(const ItemType& type, bool ignoreIndestructible);
    bool HasFreeHands(int hands = 1) const;
    bool HasItem(const ItemType& type) const { return IndexOf(type) >= 0; }
    Ref<Item> FindItem(const ItemType& type) const;   // the first he carries of that kind
    int ItemsCarriedCount() const { return int(itemsCarried.size()); }
    std::vector<ItemType> CarriedItemTypes() const;
    void HideCarriedItemsVisual();
    static void HideAllCarriedItemsVisual();

    /// He does this now; it shares the variables of his logic.
    void SetRoutineBehavior(const std::string& tree);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Reset() override;

private:
    void GameEnd(const Level_End& e);
    void HandleBoosterSpentEvent(const Booster_Spent& e);
    void HandleLevelStarted();
    void SetSpeedBoosterEnabled(bool enabled);
    int IndexOf(const ItemType& type) const;
    int IndexOfDroppable() const;
    Ref<Item> TakeOut(int index);
    void UpdateItems();

    Lazy<BoostersController> boosters = Inject();
    std::vector<Ref<Node>> itemSlots;   // as many as he can carry
    std::vector<Ref<Node>> itemsCarried;
    std::string home;                      // the waypoint where he waits while nobody needs him
    SceneSingleton<HandsView> inventory;   // shows what the bellboy carries
};

}
