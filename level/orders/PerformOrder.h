#pragma once
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/Var.h"
#include "level/orders/BubbleIconsConfig.h"
#include "level/orders/OrderAssetRef.h"
#include "level/orders/OrderModifiers.h"

namespace velmora {

/// The guest wants something, until he has it or gives up: {"PerformOrder": "OrderJuice"}.
///
/// It makes the order and moves its clock. An order with a tree of its own is over when the guest's routine has followed that.
class PerformOrder : public TreeTask {
public:
    void Describe(Fields& f) override;
    /// What the tree names; none when that only comes to light later.
    Ref<OrderAsset> NamedOrder() const { return orderAsset->Peek(); }

protected:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

    /// The guest wants this from now on.
    void SetOrder(Owned<IOrder> newOrder);
    virtual void Announce(IOrder& assigned) const;
    virtual void ApplyOrderModifiers(IOrder& made);
    virtual bool FailsWhenComplete() const;
    void FindGuest();
    void WarnOfRunningRoutine() const;

    Var<OrderAssetRef> orderAsset;
    std::vector<OneOf<OrderModifierAsset>> modifiers;
    bool returnSuccess = true;   // when it expired, or there is nothing to want
    Ref<IOrder> order;
    Ref<Guest> guest;

private:
    void OnOrderUpdate(const Ref<IOrder>& updated);
    TaskStatus FollowRoutine();
    Ref<PerformOrder> FindRunning();
    void TakeOver(PerformOrder& from);
    BubbleIcons ChooseBubbleIcons() const;
    TaskStatus WithoutSuccess() const { return returnSuccess ? TaskStatus::Success : TaskStatus::Failure; }

    std::vector<BubblesIconsInfo> BubbleIcons, DoubleBubbleIcons;
    Ref<BehaviorTree> behavior;    // his routine
    Ref<PerformOrder> performer;   // who has taken over its order
    bool isRoutine = false, hasRoutineStarted = false, hasExpired = false;
};

/// One of the hotel's orders that its upgrades have opened, without a choice in the tree.
class PerformOrderAdditional : public PerformOrder {
public:
    PerformOrderAdditional(std::string name = "MainDeck") { orderAsset = OrderAssetRef(std::move(name)); }

private:
    void Announce(IOrder& assigned) const override;
    bool FailsWhenComplete() const override { return false; }
};
class PerformOrderAdditionalMoveIn : public PerformOrderAdditional {
public:
    PerformOrderAdditionalMoveIn() : PerformOrderAdditional("MoveInOrder") {}
};
class PerformOrderAdditionalMoveOut : public PerformOrderAdditional {
public:
    PerformOrderAdditionalMoveOut() : PerformOrderAdditional("MoveOutStandard") {}
};

}
