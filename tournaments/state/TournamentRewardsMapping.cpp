/*
 * Adds up a list of server prizes into one CashData. Both ConvertRewards end in the first one,
 * which passes over taken prizes and lets AddItemsToReward look up each id among the configured
 * records. The settings give the items, the server gives the amounts.
 */
#include "tournaments/state/TournamentRewardsMapping.h"
#include "core/utils/EnumerableExtensions.h"
#include "hotels/special/TournamentsBonusHotelRewardsController.h"
#include "messages/tournament-grpc-model/commons.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<TournamentsDataSet> prizes("TournamentPrizesSettings");

void TournamentsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(rewardsList));
}

CashData TournamentRewardsMapping::ConvertRewards(const std::vector<Shared<tournaments::Reward>>& rewards) const {
    CashData converted;
    for (const auto& reward : rewards) {
        if (reward->activated) continue;
        AddItemsToReward(*reward, converted);
        // The last set id that isn't empty names the whole reward. This also runs for a key that
        // AddItemsToReward has just dropped.
        if (reward->rewardSetId && !reward->rewardSetId->value.empty()) converted.CashId = reward->rewardSetId->value;
    }
    return converted;
}

CashData TournamentRewardsMapping::ConvertRewards(const RewardList& rewards) const {
    std::vector<Shared<tournaments::Reward>> list;
    for (tournaments::Reward& reward : rewards.rewards) list.push_back(reward);
    return ConvertRewards(list);
}

void TournamentRewardsMapping::AddItemsToReward(const tournaments::Reward& reward, CashData& to) const {
    const std::string id = reward.id ? reward.id->value : "";
    if (id == "rwd_single_BonusHotelKey" && !hotelKeys.IsEnabled()) return;
    const auto& known = tournamentsConfig.DataSet().rewardsList;
    const auto* record = FindBy(known, id, &CashData::CashId);
    if (!record) return to.SetItemAmount(id, reward.rewardNum);
    // The record's own amount is left aside: a record with Coin 1 and Crystal 1 and a rewardNum of
    // 5 gives 5 of each.
    for (const auto& [item, amount] : record->Items()) to.Add(item, reward.rewardNum);
}

}
