/*
 * Turns a snapshot of the work left in a level into coins, missed bonuses and a breakdown with one
 * entry per order. The context starts with the slot numbers that RemainingWork gives, and what is
 * accounted uses them up, so a later stage gets only what the earlier ones have left. That is why
 * the stages run in a fixed order: known and expected orders, then moving in and out, then food
 * slots that belong to nobody. Food, move-in and move-out slots are separate budgets, and all
 * stages write into the same info.
 */
#include "level/early/EarlyLevelCompletionRewardCalculator.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "level/early/EarlyLevelCompletionDeckProjection.h"
#include "level/early/EarlyLevelCompletionRewardEstimator.h"
#include "level/early/RemainingWork.h"
#include "level/orders/EmptyOrder.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/MultiOrder.h"

namespace velmora {

using Estimator = EarlyLevelCompletionRewardEstimator;
using enum RewardOrderCategory;

namespace {

/// One calculation: it goes through the work and uses up what was planned.
struct EarlyLevelCompletionRewardCalculationContext {
    const RemainingWork& work;
    EarlyLevelCompletionInfo info;
    EarlyLevelCompletionDeckProjection deckProjection;
    // These count down while work stays as it is. They are initialised from work, so it must stay
    // declared above them.
    int doubleOrders = work.RemainingDoubleOrders(), foodSlots = work.RemainingFoodSlots();
    int moveInSlots = work.RemainingMoveInSlots(), moveOutSlots = work.RemainingMoveOutSlots();

    void AccountRemainingOrders();
    void AccountGuestLifecycleRewards();
    void LogStage(std::string_view stage) const;
    void AddUnassignedOrderSlotRewards() { AddFoodSlotRewards(foodSlots, BoosterName::None, work.foodDeck, "unassigned"); }

private:
    void AddAccountedReward(const OrderReward& reward, RewardOrderCategory category, const Ref<OrderAsset>& asset, std::string_view source);
    void AddOrder(const OrderReward& reward, const Ref<OrderAsset>& asset, std::string_view source);
    void AddFoodSlotRewards(int count, BoosterName booster, const Ref<OrderAsset>& deck, std::string_view source);
    int AddQueuedOrders(const std::vector<Ref<OrderAsset>>& orders, int limit, int& doubledTransport, const std::string& source);
    void AddQueuedOrderRewards();
    void AddGuestBehaviorRemainingOrders();
    void AddMoveIn(const SuiteType& suite, BoosterName booster, std::string_view source);
    void AddMoveOut(const SuiteType& suite, BoosterName booster, std::string_view source);
};

using Context = EarlyLevelCompletionRewardCalculationContext;

void Context::AddAccountedReward(const OrderReward& reward, RewardOrderCategory category, const Ref<OrderAsset>& asset,
                                 std::string_view source) {
    info.OrderStats.Add(category, 1);
    for (const auto& [type, amount] : reward.Rewards) {
        if (type == ObjectiveType::Gold && amount >= 1) info.BonusGold += amount;
        info.MissedBonuses.Add(type, amount);
    }
    // A taxi gets a kind of its own in the breakdown, while OrderStats has counted it under its
    // category.
    const std::string kind = IsTransportOrderAsset(asset) ? "Taxi" : std::string(ToText(category));
    const std::string name = asset && !asset->Name.empty() ? asset->Name : "-";
    info.BonusBreakdown.push_back({Format("{0}/{1}/{2}", source, kind, name), reward});
}

// Takes a food slot without asking whether one is free: its callers check that first. doubleOrders
// may already be 0, because queued and active orders for several things come through here too, and
// must not fall below.
void Context::AddOrder(const OrderReward& reward, const Ref<OrderAsset>& asset, std::string_view source) {
    const bool isMulti = asset && dynamic_cast<const MultiOrderitemAsset*>(&*asset);
    AddAccountedReward(reward, isMulti ? MultiOrder : Food, asset, source);
    if (isMulti && doubleOrders > 0) --doubleOrders;
    --foodSlots;
}

/// The level's orders for several things come first.
void Context::AddFoodSlotRewards(int count, BoosterName booster, const Ref<OrderAsset>& deck, std::string_view source) {
    // AddOrder lowers foodSlots in each round, so count is cut to the free slots once, before the
    // loop. With count 4, foodSlots 3 and doubleOrders 1, a multi order in work.doubleOrder is
    // taken once and the deck twice; the fourth is dropped.
    for (count = std::min(count, foodSlots); count > 0; --count) {
        const Ref<OrderAsset>& asset = doubleOrders > 0 && work.doubleOrder ? work.doubleOrder : deck;
        if (!asset) return;
        AddOrder(deckProjection.EstimateOrderReward(asset, booster), asset, source);
    }
}

// Returns how many it has added, so that the caller can lower a limit shared by several queues.
// doubledTransport is shared in the same way: each doubled taxi uses up one.
int Context::AddQueuedOrders(const std::vector<Ref<OrderAsset>>& orders, int limit, int& doubledTransport, const std::string& source) {
    int added = 0;
    for (const Ref<OrderAsset>& asset : orders) {
        if (foodSlots < 1 || added >= limit) break;
        // Skipped entries use up neither a slot nor the limit. Moving in is accounted in the
        // lifecycle stage, so counting it here would pay it twice.
        if (!asset || dynamic_cast<const EmptyOrderAsset*>(&*asset) || dynamic_cast<const MoveInAsset*>(&*asset)) continue;
        const bool isDoubled = doubledTransport > 0 && IsTransportOrderAsset(asset);
        if (isDoubled) --doubledTransport;
        AddOrder(deckProjection.EstimateOrderReward(asset, isDoubled ? BoosterName::GuestDoubleIncome : BoosterName::None), asset, source);
        ++added;
    }
    return added;
}

void Context::AddQueuedOrderRewards() {
    int none = 0, doubledTransport = 0;
    // Counts guests with doubled income who have no taxi yet, neither as active order nor as their
    // own. That many taxis from the transport queues are then doubled.
    for (const RemainingWork::Guest& guest : work.guests)
        doubledTransport +=
            guest.booster == BoosterName::GuestDoubleIncome && !IsTransportOrderAsset(guest.activeOrder) && !guest.ownTransport;
    // With none at 0, no taxi in the default queue is doubled on a guest's behalf, and the doubled
    // ones are kept for the transport queues.
    AddQueuedOrders(work.queuedOrders, foodSlots, none, "queued:default");
    int limit = work.CountQueuedTransportSlots();
    for (const RemainingWork::TransportQueue& queue : work.transportQueues)
        limit -= AddQueuedOrders(queue.orders, limit, doubledTransport, "queued:" + queue.name);
}

// The order matters when food slots run short, since whoever comes later goes without: first the
// queues, then own transport, active orders, what the guests here will still ask for, and last the
// guests who have not come yet.
void Context::AccountRemainingOrders() {
    AddQueuedOrderRewards();
    for (const RemainingWork::Guest& guest : work.guests)
        if (guest.ownTransport && foodSlots > 0)
            AddOrder(deckProjection.EstimateOrderReward(guest.ownTransport, guest.booster), guest.ownTransport, "own-transport");
    for (const RemainingWork::Guest& guest : work.guests)
        if (guest.activeOrder && foodSlots > 0) AddOrder(guest.activeReward, guest.activeOrder, "active");
    AddGuestBehaviorRemainingOrders();
    for (int orders : work.unspawnedGuestOrders) AddFoodSlotRewards(orders, BoosterName::None, work.foodDeck, "unspawned");
}

/// Orders that guests will place, as far as they don't wait in the queue already. Who stands in line comes first.
void Context::AddGuestBehaviorRemainingOrders() {
    // Queued orders are taken off first, as they have been accounted already. With 2 queued and
    // two guests who each have 3 food orders and 1 active, the budget is -2 + 2 + 2 = 2: a guest
    // in line takes both, and the other gets none. A budget below 1 adds nothing.
    int budget = -int(work.queuedOrders.size());
    for (const RemainingWork::Guest& guest : work.guests) budget += std::max(0, guest.foodOrders - guest.ActiveOrders());
    for (bool isInLine : {true, false})
        for (const RemainingWork::Guest& guest : work.guests) {
            const int count = std::min(guest.foodOrders - guest.ActiveOrders(), budget);
            if (guest.isInLine != isInLine || count < 1) continue;
            AddFoodSlotRewards(count, guest.booster, guest.foodDeck ? guest.foodDeck : work.foodDeck, "behavior");
            budget -= count;
        }
}

void Context::AddMoveIn(const SuiteType& suite, BoosterName booster, std::string_view source) {
    if (!work.moveIn || moveInSlots < 1) return;
    AddAccountedReward(Estimator::EstimateMoveInReward(*work.moveIn, suite, booster), MoveIn, &*work.moveIn, source);
    --moveInSlots;
}

void Context::AddMoveOut(const SuiteType& suite, BoosterName booster, std::string_view source) {
    if (!work.moveOut || moveOutSlots < 1) return;
    AddAccountedReward(Estimator::EstimateMoveOutReward(*work.moveOut, suite, booster), MoveOut, &*work.moveOut, source);
    --moveOutSlots;
}

void Context::AccountGuestLifecycleRewards() {
    const SuiteType wanted = work.moveIn ? work.moveIn->correctSuiteType : SuiteType();
    const SuiteType left = work.moveOut ? work.moveOut->correctSuiteType : SuiteType();
    for (const RemainingWork::Guest& guest : work.guests) {
        if (!guest.hasMoveInReward) AddMoveIn(wanted, guest.booster, "lifecycle");
        // Who has a room leaves that kind of room; for anybody else the kind named by the move-out
        // asset is assumed.
        if (!guest.hasMoveOutReward) AddMoveOut(guest.suite.IsEmpty() ? left : guest.suite, guest.booster, "lifecycle");
    }
    // One stay for each entry, whatever number of orders it holds. The guests who are here went
    // first and so have first claim on the slots.
    for (std::size_t i = 0; i < work.unspawnedGuestOrders.size(); ++i) {
        AddMoveIn(wanted, BoosterName::None, "lifecycle-unspawned");
        AddMoveOut(left, BoosterName::None, "lifecycle-unspawned");
    }
}

void Context::LogStage(std::string_view stage) const {
    // Bound by position, not by name: if the fields of RewardOrderStats change places, the numbers
    // in the log are mixed up without an error.
    const auto& [moveIn, moveOut, food, multi] = info.OrderStats;
    const MissedLevelBonuses& bonuses = info.MissedBonuses;
    Log::Info(
        "[EarlyLevelCompletionRewardCalculationContext] stage={0} bonuses(likes/smiles/matchKey)={1}/{2}/{3} gold={4} "
        "remaining(food/double/moveIn/moveOut)={5}/{6}/{7}/{8} accounted(food/multi/moveIn/moveOut)={9}/{10}/{11}/{12}",
        stage, bonuses.GetBonusAmount(ObjectiveType::Likes), bonuses.GetBonusAmount(ObjectiveType::Smile),
        bonuses.GetBonusAmount(ObjectiveType::MatchKey), info.BonusGold, foodSlots, doubleOrders, moveInSlots, moveOutSlots, food, multi,
        moveIn, moveOut);
}

}

EarlyLevelCompletionInfo CalculateEarlyCompletionInfo(const RemainingWork& work) {
    if (!work.HasCompletableRemainingWork()) return {};
    Log::Info("[EarlyLevelCompletionRewardCalculator] input {0}", work.ToString());
    Context context{work};
    context.AccountRemainingOrders();
    context.LogStage("orders-accounted");
    context.AccountGuestLifecycleRewards();
    context.LogStage("lifecycle-accounted");
    context.AddUnassignedOrderSlotRewards();
    context.LogStage("unassigned-slots-accounted");
    EarlyLevelCompletionInfo& info = context.info;
    info.DoubleIncomeApplied = work.isDoubleIncomeActive;
    // This doubling comes on top of a guest's own. A move-in of 10 gold by a guest with
    // GuestDoubleIncome adds 20 to BonusGold, and 40 to BonusCoins while the level's double income
    // is active.
    info.BonusCoins = info.BonusGold * (work.isDoubleIncomeActive ? 2 : 1);
    // Missed likes or keys are enough, even with 0 coins.
    info.IsEarlyVictory = info.BonusCoins > 0 || !info.MissedBonuses.Enumerate().IsEmpty();
    // info is a reference, so without std::move the whole result would be copied.
    return std::move(info);
}

}
