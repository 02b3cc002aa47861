/*
 * Estimates what an order earns at Order_Speed::FAST, with a guest's booster worked in.
 * EstimateOrderAssetReward is the hub: it chooses the way by the asset's type, and a deck calls it
 * again for each of its options, so a deck may hold multi orders or other decks. The Resolve
 * methods find the booster or suite that the Estimate methods work with, and nothing is kept
 * between calls.
 */
#include "level/early/EarlyLevelCompletionRewardEstimator.h"
#include "engine/Format.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/ObjectivesRewardModifier.h"
#include "level/orders/OrderDeck.h"
#include "level/people/Guest.h"

namespace velmora {

using Estimator = EarlyLevelCompletionRewardEstimator;

static OrderReward With(BoosterName booster, OrderReward reward) {
    if (booster == BoosterName::GuestDoubleIncome) reward.Set(ObjectiveType::Gold, 2 * reward[ObjectiveType::Gold]);
    return reward;
}

OrderReward Estimator::EstimateExistingOrderReward(IOrder& order, BoosterName booster) {
    // An expired order is asked itself, because its asset would still tell the full FAST reward.
    // One without an asset leaves no other way.
    if (order.State() != Order_State::EXPIRED && order.Asset()) return EstimateOrderAssetReward(*order.Asset(), booster);
    return With(booster, order.GetReward());
}

OrderReward Estimator::EstimateOrderAssetReward(OrderAsset& asset, BoosterName booster) {
    // With None the asset's own name may still tell a booster; one that is passed in wins over the
    // name.
    if (booster == BoosterName::None) booster = ResolveBoosterFromAsset(asset);
    if (auto* one = dynamic_cast<GuestRoutineOrder*>(&asset)) return With(booster, one->ReadValues().GetReward(Order_Speed::FAST));
    if (auto* several = dynamic_cast<MultiOrderitemAsset*>(&asset)) return EstimateMultiOrderReward(*several, booster);
    if (auto* deck = dynamic_cast<OrderDeck*>(&asset)) return EstimateDeckAverageReward(deck->Outlook().all, booster);
    if (auto* deck = dynamic_cast<AvailableOrderDeck*>(&asset)) return EstimateDeckAverageReward(deck->Outlook().all, booster);
    return {};
}

/// A guest with doubled income doubles each thing, and then all of them together.
OrderReward Estimator::EstimateMultiOrderReward(MultiOrderitemAsset& asset, BoosterName booster) {
    if (asset.options.empty()) asset.FillValues();
    OrderReward all = asset.Values().GetReward(Order_Speed::FAST);
    for (ObjectiveType type : {ObjectiveType::Gold, ObjectiveType::ScorePoints}) {
        // Gold and score points are summed anew from the single things; other types keep the
        // asset's own amount. Things of 5 and 7 gold give 12, or with GuestDoubleIncome 10 + 14 =
        // 24 here and 48 after the return.
        all.Set(type, 0);
        for (const Ref<OrderItemAsset>& item : asset.options)
            all.Set(type, all[type] + With(booster, item->ReadValues().GetReward(Order_Speed::FAST))[type]);
    }
    return With(booster, all);
}

OrderReward Estimator::EstimateDeckAverageReward(const std::vector<Ref<OrderAsset>>& options, BoosterName booster) {
    OrderReward sum;
    // None is passed on as it is, so each option can still find a booster by its own name before
    // the average is taken.
    for (const Ref<OrderAsset>& option : options)
        if (option) sum = sum + EstimateOrderAssetReward(*option, booster);
    for (auto& [type, amount] : sum.Rewards) amount /= int(options.size());
    return sum;
}

OrderReward Estimator::EstimateMoveInReward(const MoveInAsset& asset, const SuiteType& suite, BoosterName booster) {
    const MoveInAsset::Stay stay{.type = suite, .hasJoker = booster == BoosterName::GuestJokerSuite};
    return With(booster, asset.GetReward(asset.ReadValues(), stay, Order_Speed::FAST));
}

OrderReward Estimator::EstimateMoveOutReward(const MoveInAsset& asset, const SuiteType& suite, BoosterName booster) {
    const MoveInAsset::Stay stay{.type = ResolveMoveOutSuiteType(asset, suite), .moveOut = true};
    return With(booster, asset.GetReward(asset.ReadValues(), stay, Order_Speed::FAST));
}

BoosterName Estimator::ResolveBoosterFromGuest(Guest& guest) {
    // A booster used on the order comes first, then one named by its asset, and only then the name
    // of the guest's behavior.
    if (const Ref<IOrder> order = guest.Order()) {
        if (order->UsedBooster() != BoosterName::None) return order->UsedBooster();
        const BoosterName ofAsset = order->Asset() ? ResolveBoosterFromAsset(*order->Asset()) : BoosterName::None;
        if (ofAsset != BoosterName::None) return ofAsset;
    }
    return guest.LogicBehavior ? ResolveBoosterFromName(guest.LogicBehavior->ExternalBehavior().Name()) : BoosterName::None;
}

BoosterName Estimator::ResolveBoosterFromAsset(const OrderAsset& asset) {
    // The prefix is required, so an ordinary asset that merely has such a word in its name gets no
    // booster: "GB_DoubleIncome" gives GuestDoubleIncome, "DoubleIncome" gives None.
    return asset.Name.starts_with("GB_") ? ResolveBoosterFromName(asset.Name) : BoosterName::None;
}

BoosterName Estimator::ResolveBoosterFromName(std::string_view name) {
    const std::string lower = ToLower(name);
    for (const auto& [part, booster] :
         {std::pair{"doubleincome", BoosterName::GuestDoubleIncome}, std::pair{"jokersuite", BoosterName::GuestJokerSuite},
          std::pair{"goldenorder", BoosterName::GuestGoldenOrder}})
        if (lower.find(part) != std::string::npos) return booster;
    return BoosterName::None;
}

SuiteType Estimator::ResolveMoveOutSuiteType(const MoveInAsset& asset, const SuiteType& preferred) {
    // An empty table leaves the preferred suite as it is, and also keeps the next line from
    // reading the first key of nothing.
    if (asset.suitesRewards.IsEmpty() || asset.suitesRewards.Has(preferred.key)) return preferred;
    return {asset.suitesRewards.begin()->key};
}

}
