/*
 * Fills a RemainingWork from the live level: its plan, the director, the order assets, the queues
 * and the guests. Read sets the level's own figures first, lets the director replace or raise
 * them, and then looks for assets that are still lacking. Guests come last, because reading one
 * depends on whether the level has any transport at all. The static helpers judge from a guest's
 * order, suite and queues which rewards he has had.
 */
#include "level/early/RemainingWorkReader.h"
#include "level/early/EarlyLevelCompletionFoodOrderStats.h"
#include "level/early/EarlyLevelCompletionRewardEstimator.h"
#include "level/orders/EmptyOrder.h"
#include "level/orders/IssueOrders.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/OrderDeck.h"
#include "level/orders/OrderQueue.h"
#include "level/orders/OrdersAssetsList.h"
#include "level/orders/PerformOrder.h"
#include "level/people/Guest.h"
#include "level/session/LevelDirector.h"
#include "level/stations/Suite.h"
#include "level/upgrades/IsUpgradeReceived.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"

namespace velmora {

static constexpr std::string_view transportQueues[] = {"taxi", "Parking"};

// Null unless the guest's current order is for moving in or out, which the callers use to tell
// stays from food.
static const MoveInOrder* LifecycleOrder(const Guest& guest) {
    const Ref<IOrder> order = guest.Order();
    return order ? dynamic_cast<const MoveInOrder*>(&*order) : nullptr;
}

static bool IsActiveMoveInOrder(const Guest& guest) {
    const MoveInOrder* order = LifecycleOrder(guest);
    return order && !order->IsMoveOut() && order->State() != Order_State::COMPLETE;
}

static bool IsActiveMoveOutOrder(const Guest& guest) {
    const MoveInOrder* order = LifecycleOrder(guest);
    return order && order->IsMoveOut() && order->State() != Order_State::COMPLETE;
}

/// He leaves by taxi, or waits for one.
static bool IsGuestInTransportPhase(const Guest& guest) {
    if (guest.Order() && IsTransportOrderAsset(guest.Order()->Asset())) return true;
    return std::ranges::any_of(transportQueues, [&](std::string_view name) {
        const Ref<OrderQueue> queue = OrderQueue::Find(name);
        return queue && queue->Contains(*guest.node);
    });
}

// True also for guests from whom no such reward is to be expected: the evicted, and those who want
// no suite.
static bool HasReceivedMoveOutReward(const Guest& guest) {
    const MoveInOrder* order = LifecycleOrder(guest);
    if (guest.IsEvicted() || !guest.WantsSuite() || (order && order->IsMoveOut() && order->State() == Order_State::COMPLETE)) return true;
    // A guest who has a suite, has not had one yet or is just moving out counts as paid only once
    // he is in the transport phase.
    if (guest.Suite() || !guest.SuiteTypeBeforeReset || IsActiveMoveOutOrder(guest)) return IsGuestInTransportPhase(guest);
    // He had a suite, has none now and is not moving out, so that stage is behind him.
    return true;
}

static bool HasReceivedMoveInReward(const Guest& guest) {
    const MoveInOrder* order = LifecycleOrder(guest);
    if (order && (order->IsMoveOut() || order->State() == Order_State::COMPLETE)) return true;
    // Whoever is past moving out is past moving in too. Otherwise a remembered suite type is
    // enough, unless the order for moving in is still running.
    return HasReceivedMoveOutReward(guest) || (guest.SuiteTypeBeforeReset && !IsActiveMoveInOrder(guest));
}

// Peek shows the deck without dealing from it, so the reading does not change what guests get.
static Ref<OrderAsset> DeckOf(BehaviorTree& tree) {
    return tree.Has("OrderDeck") ? tree.Value<OrderAssetRef>("OrderDeck").Peek() : Ref<OrderAsset>();
}

static bool IsTransportGateOpen(BehaviorTree& logic) {
    const std::vector<Ref<IsUpgradeReceived>> gates = logic.Tasks<IsUpgradeReceived>();
    // Without upgrade tasks the tree's own "taxi" value decides, and a tree that lacks it counts
    // as open.
    if (gates.empty()) return !logic.Has("taxi") || logic.Value<bool>("taxi");
    return std::ranges::all_of(gates, [](const Ref<IsUpgradeReceived>& gate) { return gate->IsMet(); });
}

// Finds the first transport order that the guest's own tree will place. Tasks that are also
// IQueuedGuest are passed over, since such orders are counted through the transport queues. Empty
// if the gate is closed.
static Ref<OrderAsset> ResolvePendingOwnTransportAsset(Guest& guest) {
    if (!guest.LogicBehavior || !IsTransportGateOpen(*guest.LogicBehavior)) return {};
    for (const Ref<PerformOrder>& task : guest.LogicBehavior->Tasks<PerformOrder>())
        if (!dynamic_cast<const IQueuedGuest*>(&*task) && IsTransportOrderAsset(task->NamedOrder())) return task->NamedOrder();
    return {};
}

RemainingWork::Guest RemainingWorkReader::ReadGuest(Guest& guest, bool hasTransport) {
    using Estimator = EarlyLevelCompletionRewardEstimator;
    // The two flags are set by position and have to follow the order of the fields in
    // RemainingWork::Guest.
    RemainingWork::Guest read{HasReceivedMoveInReward(guest), HasReceivedMoveOutReward(guest)};
    read.booster = Estimator::ResolveBoosterFromGuest(guest);
    // Once he has left the suite, the remembered type stands in for it.
    read.suite = guest.Suite() ? guest.Suite()->type : guest.SuiteTypeBeforeReset.value_or(SuiteType());

    const Ref<IOrder> order = guest.Order();
    const bool isNothing = !order || !order->Asset() || dynamic_cast<const EmptyOrderAsset*>(&*order->Asset());
    // Stays are counted by the two flags, and a completed order has nothing left to pay, so
    // neither may appear as the active order.
    if (!isNothing && !LifecycleOrder(guest) && order->State() != Order_State::COMPLETE) {
        read.activeOrder = order->Asset();
        read.activeReward = Estimator::EstimateExistingOrderReward(*order, read.booster);
    }
    // The tree holds the total, from which the resolved orders are taken: 3 with 1 resolved leaves
    // 2. It does not go below zero, and a guest past his move out wants nothing more.
    if (guest.LogicBehavior && guest.LogicBehavior->Has("orders") && !read.hasMoveOutReward)
        read.foodOrders = std::max(0, guest.LogicBehavior->Value<int>("orders") - foodOrderStats.GetResolvedFoodOrderCount(&guest));
    if (guest.LogicBehavior) read.foodDeck = DeckOf(*guest.LogicBehavior);
    const Ref<OrderQueue> line = OrderQueue::Find(OrderQueue::DefaultQueue);
    read.isInLine = line && line->Contains(*guest.node);

    // A guest whose current order is the transport already counts through activeOrder and must not
    // count again as waiting.
    read.waitsForTransport = hasTransport && !(order && IsTransportOrderAsset(order->Asset()));
    if (read.waitsForTransport) read.ownTransport = ResolvePendingOwnTransportAsset(guest);
    return read;
}

// Has to run before ReadAssets, which looks for a food deck only if none was found here.
void RemainingWorkReader::ReadDirector(LevelDirector& director, RemainingWork& work) {
    work.unspawnedGuestOrders = director.GetRemainingOrderCounts();
    work.plannedGuests = director.PlannedGuests();
    work.initialGuests = director.InitialGuests();
    // The level's sum can only be raised here, while the guest count above is replaced.
    work.plannedOrders = std::max(work.plannedOrders, director.GetTotalPlannedFoodOrderSlots());
    // Queues are picked by exact name, so the orders planned for others do not count as transport.
    for (const Ref<FillOrderQueue>& task : director.Behavior()->Tasks<FillOrderQueue>())
        if (std::ranges::count(transportQueues, task->QueueName()) > 0) work.plannedTransport += task->PlannedOrders();
    work.foodDeck = DeckOf(*director.Behavior());
}

/// An order for several things must be open.
void RemainingWorkReader::ReadAssets(RemainingWork& work) {
    OrdersAssetsList& orders = Inject();
    if (const LocationInfoRef hotel = progress->CurrentProgress().CurrentLocation())
        for (const MoveInData& data : hotel->Balance().MoveInAssetsData) {
            Ref<MoveInAsset>& place = data.moveOut ? work.moveOut : work.moveIn;
            // The first asset for each direction is kept; a place already taken gives an empty
            // asset, and the row is skipped.
            const Ref<OrderAsset> asset = place ? Ref<OrderAsset>() : orders.GetOrder(data.Name);
            if (!asset) continue;
            asset->FillValues();
            place = dynamic_cast<MoveInAsset*>(&*asset);
        }
    // The available decks serve two ends: the first becomes the food deck if the director named
    // none, and the first order for several things found in them becomes doubleOrder.
    for (const Ref<AvailableOrderDeck>& deck : orders.FindAll<AvailableOrderDeck>()) {
        if (!work.foodDeck) work.foodDeck = &*deck;
        for (const Ref<OrderAsset>& option : deck->Outlook().all)
            if (!work.doubleOrder && dynamic_cast<const MultiOrderitemAsset*>(&*option)) work.doubleOrder = option;
    }
}

RemainingWork RemainingWorkReader::Read(const LevelInfo& level) {
    RemainingWork work;
    work.done = rewards.OrderStats();
    work.expiredFoodOrders = foodOrderStats.ExpiredFoodSlots();
    work.plannedGuests = level.directedGuestCount;
    work.plannedOrders = level.orders + level.doubleOrders;
    work.plannedDoubleOrders = level.doubleOrders;
    work.isDoubleIncomeActive = boosters.IsBoosterActive(BoosterName::DoubleIncome);
    if (const Ref<LevelDirector> director = LevelDirector::Instance()) ReadDirector(*director, work);
    ReadAssets(work);
    if (const Ref<OrderQueue> line = OrderQueue::Find(OrderQueue::DefaultQueue)) work.queuedOrders = line->Orders();
    // Planned transport is enough, even while the queues are empty. The flag has to be complete
    // before the guests are read.
    bool hasTransport = work.plannedTransport > 0;
    for (std::string_view name : transportQueues) {
        const Ref<OrderQueue> queue = OrderQueue::Find(name);
        if (queue) work.transportQueues.push_back({std::string(name), queue->Orders()});
        hasTransport |= queue && std::ranges::any_of(queue->Orders(), IsTransportOrderAsset);
    }
    // Evicted guests are dropped altogether and do not appear even as finished ones.
    for (Guest* guest : Guest::EnabledGuests())
        if (!guest->IsEvicted()) work.guests.push_back(ReadGuest(*guest, hasTransport));
    return work;
}

}
