#include "core/SceneSingleton.h"
#include "engine/tree/TreeTask.h"
#include "engine/tree/Var.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/OrderAssetRef.h"
#include "level/orders/OrderDeck.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

/// Moves a guest's order on: {"SetOrderState": "SERVABLE"}. Nobody can be served before the level has begun: so long it waits.
class SetOrderState : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(state, character)); }

private:
    TaskStatus OnUpdate() override {
        if (*state == Order_State::SERVABLE && !(level && level->IsPlaying())) return TaskStatus::Running;
        const Ref<Guest> guest = Get<Guest>(character);
        if (!guest || !guest->Order()) return TaskStatus::Failure;
        guest->Order()->SetState(*state);
        return TaskStatus::Success;
    }

    Var<Order_State> state;
    Var<Ref<Node>> character;   // whose; else its own guest's
    SceneSingleton<ILevelSession> level;
};

/// The order is served by this station.
class SetOrderInteractable : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(InteractableObject)); }

private:
    TaskStatus OnUpdate() override {
        const Ref<Guest> guest = Get<Guest>();
        if (!guest || !guest->Order() || !*InteractableObject) return TaskStatus::Failure;
        guest->Order()->SetInteractable(Interactable::At(*InteractableObject));
        return guest->Order()->Interactable() ? TaskStatus::Success : TaskStatus::Failure;
    }

    Var<Ref<Node>> InteractableObject;
};

/// All that the guest still waits for counts as brought. With TakeAllItemsFromOrder, all that he has ever waited for.
template <auto receive> class ReceiveItems : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(Guest)); }

private:
    TaskStatus OnUpdate() override {
        const Ref<velmora::Guest> guest = Get<velmora::Guest>(Guest);
        auto* order = guest && guest->Order() ? dynamic_cast<MultiOrder*>(&*guest->Order()) : nullptr;
        if (!order) return TaskStatus::Failure;
        (order->*receive)();
        return TaskStatus::Success;
    }
    Var<Ref<Node>> Guest;   // whose; else its own guest's
};
class FillAllUnreceivedItemInfos : public ReceiveItems<&MultiOrder::FillAllUnreceivedItemInfos> {};
class TakeAllItemsFromOrder : public ReceiveItems<&MultiOrder::RecieveAllItems> {};

/// Succeeds as long as the hotel's upgrades have opened none of the deck's orders: {"IsOrderPerformable": "MainDeck"}.
class IsOrderPerformable : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(orderAsset)); }

private:
    void OnStart() override {
        const Ref<OrderAsset> asset = orderAsset->Get();
        if (auto* deck = asset ? dynamic_cast<AvailableOrderDeck*>(&*asset) : nullptr) isOrderPerformable = deck->IsAvailable();
    }
    TaskStatus OnUpdate() override { return isOrderPerformable ? TaskStatus::Failure : TaskStatus::Success; }

    Var<OrderAssetRef> orderAsset;
    bool isOrderPerformable = false;
};

static const bool orderStateTasksAreKnown =
    (TreeTasks::Add<SetOrderState, SetOrderInteractable, FillAllUnreceivedItemInfos, TakeAllItemsFromOrder, IsOrderPerformable>(), true);
}
