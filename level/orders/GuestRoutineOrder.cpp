/*
 * Makes running orders from an asset, with values taken from the balance data and the tiers of the
 * player's upgrades. ReadValues does the reckoning and leaves the asset alone; FillValues stores
 * its result there. CreateOrder fills first, so an order gets the tiers of the moment in which it
 * is made, and later upgrades reach only the orders made after them.
 */
#include "level/orders/GuestRoutineOrder.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "level/orders/EmptyOrder.h"
#include "level/upgrades/IUpgradeTiers.h"

namespace velmora {

static const bool guestRoutineOrderAreKnown =
    (Kinds<OrderAsset>::Add<CustomRoutineOrder, EmptyOrderAsset, EmptyTaskFailureOrderAsset>(), true);

void GuestRoutineOrder::Describe(Fields& f) {
    values.Describe(f);
    f(FIELDS(behaviorAsset, randomReward, isTimeReduced));
}

Owned<IOrder> GuestRoutineOrder::CreateOrder(Guest& guest) {
    // Virtual, so an asset with more fields of its own has them filled as well before MakeOrder
    // and Initialize.
    FillValues();
    Owned<RoutineOrder> order = MakeOrder();
    order->Initialize(guest, *this, values);
    order->ExternalBehavior = behaviorAsset;
    return order;
}

void GuestRoutineOrder::FillValues() { values = ReadValues(&Random::Shared()); }

OrderValues GuestRoutineOrder::ReadValues(Random* chance) const {
    // What neither the data nor the tier gives keeps the value that it already had here.
    OrderValues read = values;
    const GuestRoutineOrderData* data = GetData();
    if (!data) return read;
    if (!FromText(data->Servant, read.servant)) Log::Error("{0}: there is no servant {1}", Name, data->Servant);
    if (data->UpgradeID.empty()) return read;
    const UpgradeTierData* tier = GetUpgradeTierData(data->UpgradeID);
    if (!tier) return read;
    if (tier->Patience) read.config = Times(*tier->Patience);
    if (tier->ScorePoints) read.scorePointsRewardConfig = Reward(*tier->ScorePoints);
    // Only one source of coins counts: the sum of several upgrades goes before the draw, and the
    // draw before the tier's own income.
    if (!data->MultiUpgradeIDs.empty()) read.rewardConfig = GetRewardFromMultiUpgradeIDs(data->MultiUpgradeIDs);
    else if (randomReward) read.rewardConfig = DrawReward(chance);
    else if (tier->CoinsIncome) read.rewardConfig = Reward(*tier->CoinsIncome);
    return read;
}

OrderRewardConfig GuestRoutineOrder::DrawReward(Random* chance) const {
    const OrderRewardConfig min = GetCoins(randomReward->min), max = GetCoins(randomReward->max);
    // Without chance it is the middle, with the fraction cut off: 3 and 6 give 4. Each stage is
    // drawn by itself.
    auto draw = [&](int from, int to) { return chance ? chance->Int(from, to) : (from + to) / 2; };
    return {draw(min.fast, max.fast), draw(min.medium, max.medium), draw(min.slow, max.slow)};
}

OrderRewardConfig GuestRoutineOrder::GetCoins(const std::string& upgradeId) const {
    const UpgradeTierData* tier = GetUpgradeTierData(upgradeId);
    return tier && tier->CoinsIncome ? Reward(*tier->CoinsIncome) : OrderRewardConfig();
}

const UpgradeTierData* GuestRoutineOrder::GetUpgradeTierData(const std::string& upgradeId) const {
    const UpgradeItemData* upgrade = Balance().FindUpgrade(upgradeId);
    if (!upgrade) {
        Log::Error("FillItemDeckValues. Can't find key {0} in UpgradesDictionary, asset name {1}. Key:{0}", upgradeId, Name);
        return nullptr;
    }
    const int tier = upgrades->GetTier(upgradeId);
    const UpgradeTierData* found = upgrade->GetTier(tier);
    if (!found)
        Log::Error("FillItemDeckValues. Tier:{0} is out of range:{1}. UpgradeId:{2} in UpgradesDictionary, asset name {3}. Key:{2}", tier,
                   upgrade->Tiers.size(), upgradeId, Name);
    return found;
}

OrderRewardConfig GuestRoutineOrder::GetRewardFromMultiUpgradeIDs(const std::vector<std::string>& upgradeIds) const {
    OrderRewardConfig sum;
    // An upgrade that is unknown or has no income adds a default config, and the others still
    // count.
    for (const std::string& id : upgradeIds) sum = sum + GetCoins(id);
    return sum;
}

}
