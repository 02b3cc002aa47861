#pragma once
#include "level/orders/GuestRoutineOrder.h"
#include "level/stations/ServingStations.h"

namespace velmora {

/// Asks for a thing that staff bring, or for staff who take one away.
class OrderItemAsset : public GuestRoutineOrder, public IOrderHints {
public:
    std::vector<ItemType> itemTypes;         // any of these will do
    bool givesItem = false;                  // the guest has it, and it is fetched from him
    OrderedMap<std::string, int> variants;   // others that will do too, with the coins that they earn besides
    std::vector<ItemType> ignoredItemHints;

    void Describe(Fields& f) override;
    void FillValues() override;
    /// Its own, when any of several things will do.
    std::string CustomHintIcon() const override { return itemTypes.size() > 1 ? values.icon : ""; }
    bool IsIgnoredInHints(const ItemType& type) const override;

protected:
    const GuestRoutineOrderData* GetData() const override;
    Owned<RoutineOrder> MakeOrder() const override;

private:
    bool isShownAsItsItem = false;   // it has no picture of its own
};

/// Its guest is served where he is, as long as it is SERVABLE. The door of his room stands open for it.
class ServedOrder : public RoutineOrder {
public:
    void InitBehavior(BehaviorTree& behavior) override;
    Ref<velmora::Interactable> Interactable() const override;
    void OnEnd() override;
    /// One of the things has come; the thing itself may be missing.
    virtual void OnItemReceived(const ItemType& type, const Ref<Node>& item) = 0;

protected:
    void OnStateChange() override;
    /// Until the order ends.
    void TakeInHand(const Ref<Node>& item);
    /// All has come. It can't expire any more before its guest's tree has heard of that.
    void EndWaiting(std::string_view event);

    std::vector<ItemType> wanted;
    bool givesItem = false, takesAllAtOnce = false;

    Ref<IItemReceiver> Receiver() const;

private:
    void SetDoorOpen(bool open);
    std::vector<Ref<Node>> items;
};

/// One thing.
class OrderItem : public ServedOrder {
public:
    explicit OrderItem(const OrderItemAsset& asset);
    OrderReward GetReward() override;

private:
    void OnItemReceived(const ItemType& type, const Ref<Node>& item) override;
    OrderedMap<std::string, int> variants;
    ItemType itemReceived;
};

}
