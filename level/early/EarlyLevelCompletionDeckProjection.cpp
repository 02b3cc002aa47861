/*
 * Foretells the reward of coming orders without a draw from the decks. EstimateOrderReward looks
 * into the asset: a single order is estimated as it is, a shuffled deck by its option with the
 * most gold, and a deck in order by a cursor that moves on with each call. The cursors live in the
 * projection, so calls on one object build on each other.
 */
#include "level/early/EarlyLevelCompletionDeckProjection.h"
#include "level/early/EarlyLevelCompletionRewardEstimator.h"
#include "level/orders/GuestRoutineOrder.h"
#include "level/orders/OrderDeck.h"

namespace velmora {

using Estimator = EarlyLevelCompletionRewardEstimator;

/// Decks without upgrades deal only what is one thing. As long as some of a round are left, they come again and again.
static std::optional<DeckOutlook> LookInto(OrderAsset& asset) {
    if (auto* deck = dynamic_cast<AvailableOrderDeck*>(&asset)) return deck->Outlook();
    auto* deck = dynamic_cast<OrderDeck*>(&asset);
    if (!deck) return {};
    DeckOutlook outlook = deck->Outlook();
    for (std::vector<Ref<OrderAsset>>* options : {&outlook.left, &outlook.all})
        std::erase_if(*options, [](const Ref<OrderAsset>& each) { return !each || !dynamic_cast<const GuestRoutineOrder*>(&*each); });
    if (!outlook.left.empty()) outlook.all = outlook.left;
    return outlook;
}

Ref<OrderAsset> EarlyLevelCompletionDeckProjection::Cursor::GetNext() {
    if (allOptions.empty()) return {};
    // Begun anew from all options when the rest of the round is used up. With C left of A, B, C
    // the cursor gives C, then A, B, C, A and so on.
    if (pending.empty()) pending.assign(allOptions.begin(), allOptions.end());
    const Ref<OrderAsset> next = pending.front();
    pending.pop_front();
    return next;
}

// Compares gold alone but returns the whole reward. Of equals the first wins, and no options give
// an empty reward.
static OrderReward SelectMaxGoldReward(const std::vector<Ref<OrderAsset>>& options, BoosterName booster) {
    std::optional<OrderReward> best;
    for (const Ref<OrderAsset>& option : options) {
        const OrderReward reward = Estimator::EstimateOrderAssetReward(*option, booster);
        if (!best || reward[ObjectiveType::Gold] > (*best)[ObjectiveType::Gold]) best = reward;
    }
    return best.value_or(OrderReward());
}

OrderReward EarlyLevelCompletionDeckProjection::EstimateOrderReward(const Ref<OrderAsset>& asset, BoosterName booster) {
    if (!asset) return {};
    const std::optional<DeckOutlook> deck = LookInto(*asset);
    if (!deck) return Estimator::EstimateOrderAssetReward(*asset, booster);
    if (!deck->isInOrder) return SelectMaxGoldReward(deck->all, booster);
    auto [cursor, isNew] = cursors.try_emplace(&*asset);
    // What is left is taken over at the first call for this asset; afterwards the cursor keeps its
    // own place, whatever the deck says.
    if (isNew) cursor->second = {{deck->left.begin(), deck->left.end()}, deck->all};
    const Ref<OrderAsset> next = cursor->second.GetNext();
    return next ? Estimator::EstimateOrderAssetReward(*next, booster) : OrderReward();
}

}
