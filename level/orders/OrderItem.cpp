/*
 * Serves a guest who wants a thing brought to him, or has one to be fetched. The asset reads its
 * settings and makes the order, which switches on the guest's giver or receiver while it is
 * servable. When a wanted thing arrives through the receiver, the order puts it in the guest's
 * hand, stops its own waiting and tells the guest's behaviour tree. The end of the order closes
 * the door and gives back the things held.
 */
#include "level/orders/OrderItem.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/ObjectPool.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "level/stations/ServingStations.h"
#include "level/stations/Suite.h"
#include <algorithm>

namespace velmora {

static const bool orderItemIsKnown = (Kinds<OrderAsset>::Add<OrderItemAsset>(), true);

void OrderItemAsset::Describe(Fields& f) {
    GuestRoutineOrder::Describe(f);
    f(FIELDS(itemTypes, givesItem, variants, ignoredItemHints));
}

void OrderItemAsset::FillValues() {
    GuestRoutineOrder::FillValues();
    // The flag is kept because the icon set below is no longer empty on a later call, and must
    // still follow the first item.
    isShownAsItsItem |= values.icon.empty() && !itemTypes.empty();
    if (isShownAsItsItem) values.icon = itemTypes[0].Icon();
}

const GuestRoutineOrderData* OrderItemAsset::GetData() const {
    const LocationBalanceInfo& balance = Balance();
    // A record among the variable orders wins over the plain one of the same name.
    auto* variable = FindBy(balance.VariableOrderItemData, Name, &GuestRoutineOrderData::Name);
    return variable ? variable : FindData(balance.OrderItemAssetsData);
}

bool OrderItemAsset::IsIgnoredInHints(const ItemType& type) const {
    return std::ranges::find(ignoredItemHints, type) != ignoredItemHints.end();
}

Owned<RoutineOrder> OrderItemAsset::MakeOrder() const { return Make<OrderItem>(*this); }

// None when the guest gives the thing away, so such an order neither prepares a receiver nor
// listens to one.
Ref<IItemReceiver> ServedOrder::Receiver() const {
    const Ref<Node> place = givesItem ? Ref<Node>() : Guest()->itemReceiver;
    return place ? place->Get<IItemReceiver>() : Ref<IItemReceiver>();
}

// What is wanted, and whether it must come all at once, has to be set before this runs, as the
// receiver is prepared with it here.
void ServedOrder::InitBehavior(BehaviorTree& behavior) {
    RoutineOrder::InitBehavior(behavior);
    FillLocation(behavior);
    const Ref<IItemReceiver> receiver = Receiver();
    if (!receiver) return;
    receiver->Prepare(takesAllAtOnce, ServantRole(), wanted, Asset());
    Listen<&ServedOrder::OnItemReceived>(receiver->onDone);
}

Ref<velmora::Interactable> ServedOrder::Interactable() const {
    return velmora::Interactable::At(givesItem ? Guest()->itemGiver : Guest()->itemReceiver);
}

// In SERVABLE just one of giver and receiver is active, in other states neither. The door is only
// opened here; OnEnd closes it.
void ServedOrder::OnStateChange() {
    const bool isServable = State() == Order_State::SERVABLE;
    if (Guest()->itemGiver) Guest()->itemGiver->SetActive(isServable && givesItem);
    if (Guest()->itemReceiver) Guest()->itemReceiver->SetActive(isServable && !givesItem);
    if (isServable) SetDoorOpen(true);
}

void ServedOrder::SetDoorOpen(bool open) {
    if (Guest() && Guest()->Suite()) Guest()->Suite()->SetDoorOpen(open);
}

void ServedOrder::TakeInHand(const Ref<Node>& item) {
    // A thing that isn't taken doesn't join the list, so OnEnd won't dispose of it.
    if (!item || !Guest()->itemSlot) return;
    items.push_back(item);
    item->SetParent(*Guest()->itemSlot);
    item->position = {};
    item->turn = 0;
    item->SetActive(true);
    item->isInteractable = false;   // it is his now
}

void ServedOrder::EndWaiting(std::string_view event) {
    Freeze("served", true);
    Guest()->RoutineBehavior->Send(event);
}

void ServedOrder::OnEnd() {
    RoutineOrder::OnEnd();
    // The guest may have gone before his order ends, and Receiver can't be asked without him.
    if (Guest()) {
        if (const Ref<IItemReceiver> receiver = Receiver()) Ignore<&ServedOrder::OnItemReceived>(receiver->onDone);
        SetDoorOpen(false);
    }
    // The list is emptied first, so a second call finds nothing to give back twice.
    for (const Ref<Node>& item : std::exchange(items, {})) {
        if (!item) continue;
        if (const Ref<PooledObject> pooled = item->Get<PooledObject>()) pooled->ReturnToPool();
        else item->Destroy();
    }
}

OrderItem::OrderItem(const OrderItemAsset& asset) : variants(asset.variants) {
    wanted = asset.itemTypes;
    // Variants are accepted like the plain items: two item types and one variant make three wanted
    // things.
    for (const auto& [key, bonus] : variants) wanted.push_back(key);
    givesItem = asset.givesItem;
}

void OrderItem::OnItemReceived(const ItemType& type, const Ref<Node>& item) {
    // Noted before the tree hears of it, since GetReward looks up the bonus by this type.
    itemReceived = type;
    TakeInHand(item);
    EndWaiting("item-received");
}

OrderReward OrderItem::GetReward() {
    OrderReward earned = ServedOrder::GetReward();
    // Only a variant has a bonus; a plain item type isn't found here and earns the usual reward.
    if (const int* bonus = variants.Find(itemReceived.key)) earned.Rewards[ObjectiveType::Gold] += Modified(ObjectiveType::Gold, *bonus);
    return earned;
}

}
