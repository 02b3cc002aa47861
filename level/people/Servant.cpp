/*
 * Runs a member of staff: what he carries, his part in the level's start and end, and his speed
 * booster. Things enter his hands through PickUpItem and leave them through TakeOut, which UseItem
 * and DropItem share. Both ways call UpdateItems, which puts the carried nodes into the slots and
 * tells the animator their number, and then OnItemsChanged. The bellboy's things are mirrored in
 * the HandsView as well.
 */
#include "level/people/Servant.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/GlobalVariables.h"
#include "engine/value/Operations.h"
#include "level/boosters/SpeedBooster.h"
#include "level/hud/HandsView.h"
#include "level/people/PersonWalker.h"
#include "level/stations/Item.h"
#include "level/stations/TaskQueue.h"
#include "state/wallet/BoostersController.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

static const bool servantIsKnown =
    (ComponentTypes::Add<Servant>(), Operations::Add<&Servant::SetRoutineBehavior, &Servant::ClearTask>(), true);

void Servant::Describe(Fields& f) {
    Character::Describe(f);
    f(FIELDS(role, itemSlots, timer, home));
}

std::string Servant::Name() const { return std::string(ToText(role)); }

Ref<Servant> Servant::GetServant(ServantRole role) {
    for (Servant* servant : EnabledServants())
        if (servant->role == role) return servant;
    return {};
}

void Servant::OnCreate() {
    Character::OnCreate();
    SetSpeedBoosterEnabled(false);
    Listen<&Servant::GameEnd>();
    Listen<&Servant::HandleBoosterSpentEvent>();
    Listen<Level_Started, &Servant::HandleLevelStarted>();
}

void Servant::OnEnable() {
    Enlisted<Servant>::Join(*this);
    // Trees and other users of global variables find him under the name of his role while he is
    // enabled.
    GlobalVariables::Set(Name(), *node);
    if (LogicBehavior && !home.empty()) LogicBehavior->SetIfPresent("idlePosition", Waypoint::Get(home));
}

void Servant::OnDisable() { Enlisted<Servant>::Leave(*this); }

int Servant::QueuedTasksCount() const {
    const Ref<TaskQueue> queue = TaskQueue::GetInstance(role);
    // Without a queue for his role nothing waits, so IsBusy depends on his current task alone.
    return queue ? queue->QueuedTaskCount() : 0;
}

static void Restart(const Ref<BehaviorTree>& tree) {
    if (!tree) return;
    tree->Stop();
    if (tree->IsActive()) tree->Start();   // else when he comes
}

void Servant::SetSpeedBoosterEnabled(bool enabled) {
    Ref<SpeedBooster> booster = node->Get<SpeedBooster>();
    // The chef's booster is left as it is, whether on or off is asked for.
    if (booster && role != ServantRole::Chef) booster->SetEnabled(enabled);
}

void Servant::HandleBoosterSpentEvent(const Booster_Spent& e) {
    if (e.BoosterName == BoosterName::SuperStaff) SetSpeedBoosterEnabled(true);
}

void Servant::HandleLevelStarted() {
    // A booster without end is not spent for this level, so no Booster_Spent can be relied on to
    // switch it on.
    if (boosters->IsBoosterInfinitive(BoosterName::SuperStaff)) SetSpeedBoosterEnabled(true);
}

void Servant::GameEnd(const Level_End& e) {
    CurrentTask = LastTask = {};
    Restart(LogicBehavior);
    // After a loss the booster stays on until Reset.
    if (e.Win) SetSpeedBoosterEnabled(false);
    Ref<velmora::Animator> shown = Animator();
    if (!shown || !IsActive()) return;
    shown->SetBool("GameEnd", true);
    // The opposite trigger is cleared first, so that one left over from an earlier end cannot play
    // the wrong scene.
    shown->ResetTrigger(e.Win ? "Lose" : "Win");
    shown->SetTrigger(e.Win ? "Win" : "Lose");
}

// Brings him back to the state before the level. His hands are emptied from the front, and
// indestructible things must go too: if DropItem refused one, the list would not shrink and the
// loop would not end.
void Servant::Reset() {
    CurrentTask = {};
    Restart(LogicBehavior);
    if (Ref<PersonWalker> walker = Walker()) walker->ResetMovementState();
    if (Ref<velmora::Animator> shown = Animator()) shown->SetBool("GameEnd", false);
    while (!itemsCarried.empty()) DropItem(0, true);
    SetSpeedBoosterEnabled(false);
}

void Servant::SetRoutineBehavior(const std::string& tree) {
    if (!RoutineBehavior) return;
    RoutineBehavior->SetExternalBehavior(tree);
    // The variables are shared before the start, so that the routine's first tasks already see
    // them.
    if (LogicBehavior) RoutineBehavior->InstallAllOf(*LogicBehavior);
    RoutineBehavior->Start();
}

bool Servant::HasFreeHands(int hands) const {
    const bool canMakeRoom = HandsView::EnableJugglerTest && IndexOfDroppable() >= 0;
    // With 2 slots and 1 thing carried, one hand is free (2 >= 1 + 1) but not two (2 < 2 + 1). In
    // the juggler test a droppable thing is enough, since PickUpItem lets go of it when the hands
    // are full.
    return canMakeRoom || int(itemSlots.size()) >= hands + ItemsCarriedCount();
}

int Servant::IndexOfDroppable() const {
    for (std::size_t i = 0; i < itemsCarried.size(); ++i) {
        const Ref<Item> item = itemsCarried[i] ? itemsCarried[i]->Get<Item>() : Ref<Item>();
        // A node that has vanished or has no Item can be dropped as well; just an indestructible
        // Item is passed over.
        if (!item || !item->indestructible) return int(i);
    }
    return -1;
}

bool Servant::PickUpItem(Node& item) {
    const bool isFull = ItemsCarriedCount() >= int(itemSlots.size());
    if (isFull && HandsView::EnableJugglerTest && IndexOfDroppable() >= 0) DropItem(IndexOfDroppable(), false);
    // Counted again, because the drop above may have made room. On failure the new item has not
    // been touched.
    if (ItemsCarriedCount() >= int(itemSlots.size())) {
        Log::Info("{0} has no free hand for {1}", Name(), item.name);
        return false;
    }
    item.SetActive(true);
    itemsCarried.push_back(&item);
    if (Ref<Item> carried = item.Get<Item>()) carried->isQueued = true;
    // In his hands it takes no taps; TakeOut makes it interactable again.
    item.isInteractable = false;
    Sound::Play(AudioEvent::CommonButtonTap);
    UpdateItems();
    OnItemsChanged();
    const ItemType type(Item::KeyOf(item));
    if (role == ServantRole::Bellboy && inventory) inventory->AddItem(type);
    // The event points to a local value, so a listener that needs the type later has to copy it.
    EventManager::Fire(Servant_PickedItemUp{this, &type});
    return true;
}

// Vanished nodes go first, since a thing's index is also its slot. When the first of two is taken
// out, the second moves from slot 1 to slot 0. There must be no more things than slots, which
// PickUpItem sees to.
void Servant::UpdateItems() {
    std::erase_if(itemsCarried, [](const Ref<Node>& item) { return !item; });
    for (std::size_t i = 0; i < itemsCarried.size(); ++i) {
        Node& item = *itemsCarried[i];
        if (item.Parent() != &*itemSlots[i]) item.SetParent(*itemSlots[i]);
        const Ref<Item> grabbed = item.Get<Item>();
        const float scale = grabbed ? grabbed->grabScale : 1;
        item.scale = {scale, scale};
        // This lays the grab point on the slot: with a scale of 0.5 and a grab point of (10, 4)
        // the item sits at (-5, -2).
        item.position = grabbed ? grabbed->grabPosition * -scale : Vec2{};
        item.turn = 0;
    }
    if (Ref<velmora::Animator> shown = Animator()) shown->SetInt("Items", ItemsCarriedCount());
}

int Servant::IndexOf(const ItemType& type) const {
    for (std::size_t i = 0; i < itemsCarried.size(); ++i)
        if (itemsCarried[i] && Item::KeyOf(*itemsCarried[i]) == type.key) return int(i);
    return -1;
}

Ref<Item> Servant::FindItem(const ItemType& type) const {
    const int index = IndexOf(type);
    return index < 0 ? Ref<Item>() : itemsCarried[std::size_t(index)]->Get<Item>();
}

// The index must be valid. The thing is put beside him in the scene, not destroyed; its fate is up
// to the caller. The result is none when the node has vanished or has no Item, but its place in
// the list is freed even then.
Ref<Item> Servant::TakeOut(int index) {
    const Ref<Node> item = itemsCarried[std::size_t(index)];
    itemsCarried.erase(itemsCarried.begin() + index);
    if (item) {
        item->SetParent(*node->Parent());
        item->isInteractable = true;
    }
    UpdateItems();
    OnItemsChanged();
    Ref<Item> taken = item ? item->Get<Item>() : Ref<Item>();
    if (!taken) return taken;
    taken->isQueued = false;
    if (role == ServantRole::Bellboy && inventory) inventory->RemoveItem(taken->type);
    return taken;
}

Ref<Item> Servant::UseItem(const ItemType& type, bool dontDestroy) {
    const int index = IndexOf(type);
    if (index < 0) return {};
    Ref<Item> item = TakeOut(index);
    // With dontDestroy the caller gets the item whole and takes care of it from here.
    if (!dontDestroy) item->Consume();
    return item;
}

void Servant::DropItem(int index, bool ignoreIndestructible) {
    if (index >= ItemsCarriedCount()) return;
    const Ref<Node> carried = itemsCarried[std::size_t(index)];
    const Ref<Item> item = carried ? carried->Get<Item>() : Ref<Item>();
    if (item && item->indestructible && !ignoreIndestructible) return;
    if (Ref<Item> dropped = TakeOut(index)) dropped->Consume();
}

void Servant::DropItem(const ItemType& type, bool ignoreIndestructible) {
    const int index = IndexOf(type);
    if (index < 0) return;
    // Told before the drop, while he still holds the thing.
    EventManager::Fire(Game_ItemDropped{&type});
    DropItem(index, ignoreIndestructible);
}

std::vector<ItemType> Servant::CarriedItemTypes() const {
    std::vector<ItemType> types;
    for (const Ref<Node>& item : itemsCarried)
        if (item) types.emplace_back(Item::KeyOf(*item));
    return types;
}

// The things stay in his list and still fill his hands; they are just not seen. The animator gets
// 0 so that his arms go down, until the next UpdateItems gives it the true number.
void Servant::HideCarriedItemsVisual() {
    for (const Ref<Node>& item : itemsCarried)
        if (item) item->SetActive(false);
    if (Ref<velmora::Animator> shown = Animator()) shown->SetInt("Items", 0);
}

void Servant::HideAllCarriedItemsVisual() {
    for (Servant* servant : EnabledServants()) servant->HideCarriedItemsVisual();
}

}
