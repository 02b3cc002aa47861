/*
 * Rolls rewards from configured groups and keeps them in the player state, filed by holder and
 * key. CreateReward only rolls; LoadOrAddSavedReward rolls once, saves the result and hands out
 * the saved copy later, and UniversalReward adds that copy to a fixed reward. Rolls read the
 * wallet and the saved rewards of all holders, so one saved reward narrows what others can draw
 * until it is reset. Each change of the state is announced through OnChangeRandomReward first and
 * StateChangedEvent second.
 */
#include "meta/rewards/RandomRewardProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/RandomRewardsProviderData.h"
#include "state/wallet/SavedRewards.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static const Installer randomRewardsInstaller("RandomRewardsInstaller", [](Container& c) { c.Single<RandomRewardProvider>(); });

/// Who has it, or is about to get it, draws no second one.
bool RandomRewardProvider::IsReserved(const std::string& itemId) const {
    // Any count but zero means that he owns it.
    if (wallet.GetItemCount(itemId) != 0) return true;
    // A saved reward is a promise not yet in the wallet, so every holder is searched, not just the
    // one that draws. Resetting before paying would leave a gap in which another holder could draw
    // the same single item.
    for (auto [holder, rewards] : stateProvider.State().randomRewardsData.OrNew().holders)
        for (auto [key, reward] : rewards.rewardsMap)
            if (reward.items.Contains(itemId) || reward.wardrobeReward == itemId) return true;
    return false;
}

// `drawn` is the reward built so far. It isn't saved yet, so IsReserved can't see it, and without
// this check two places could yield the same single item. Returns null when nothing is left.
const RandomRewardGroupConfigItem* RandomRewardProvider::Draw(const RandomRewardGroupConfig& group, const CashData& drawn) {
    std::vector<const RandomRewardGroupConfigItem*> pool;
    for (const RandomRewardGroupConfigItem& item : group.items)
        if (item.canBeAdded || (drawn.GetItemAmount(item.itemName) == 0 && !IsReserved(item.itemName))) pool.push_back(&item);
    return pool.empty() ? nullptr : Random::Shared().ElementOf(pool);
}

CashData RandomRewardProvider::CreateReward(const RandomRewardConfig& config) {
    CashData reward;
    reward.CashId = config.id;
    for (const RandomRewardConfigItem& place : config.items)
        for (int i = 0; i < place.itemsCount; ++i) {
            // The group is drawn from anew for each of the itemsCount rounds. With three rounds
            // and one single item left, that item can come once and the other two rounds fall back
            // to the alternative, or add nothing if it has no name.
            if (const RandomRewardGroupConfigItem* item = Draw(place.rewardGroup, reward)) reward.Add(item->itemName, item->itemCount);
            else if (!place.altItemName.empty()) reward.Add(place.altItemName, place.altItemCount);
        }
    return reward;
}

CashData RandomRewardProvider::LoadOrAddSavedReward(const std::string& holderId, const std::string& rewardKey,
                                                    const RandomRewardConfig& config) {
    // Once a reward is saved, `config` no longer matters: a changed config takes effect only after
    // a reset.
    if (const std::optional<CashData> saved = LoadReward(holderId, rewardKey)) return *saved;
    CashData reward = CreateReward(config);
    SaveReward(holderId, rewardKey, reward);
    return reward;
}

CashData RandomRewardProvider::UniversalReward(CashData defaultReward, const std::string& holderId, const std::string& rewardKey,
                                               const RandomRewardConfig& config) {
    // Without a holder, a key or places to fill, nothing is drawn or saved.
    if (holderId.empty() || rewardKey.empty() || config.IsEmpty()) return defaultReward;
    const CashData drawn = LoadOrAddSavedReward(holderId, rewardKey, config);
    defaultReward.Add(drawn);
    if (defaultReward.CashId.empty()) defaultReward.CashId = drawn.CashId;
    return defaultReward;
}

std::optional<CashData> RandomRewardProvider::LoadReward(const std::string& holderId, const std::string& rewardKey) const {
    const auto* holder = stateProvider.State().randomRewardsData.OrNew().holders.Find(holderId);
    const RewardDataState* reward = holder ? holder->rewardsMap.Find(rewardKey) : nullptr;
    return reward ? std::optional(ConvertToRewardData(*reward)) : std::nullopt;
}

void RandomRewardProvider::SaveReward(const std::string& holderId, const std::string& rewardKey, const CashData& reward) {
    stateProvider.State().randomRewardsData.OrNew().holders.OrNew(holderId).rewardsMap.Set(rewardKey, ConvertToRewardDataState(reward));
    // The state is written before anybody is told, so a listener that calls LoadReward gets the
    // new reward.
    OnChangeRandomReward(holderId, rewardKey);
    StateChangedEvent::Fire();
}

std::vector<std::string> RandomRewardProvider::SavedKeys(const std::string& holderId) const {
    std::vector<std::string> keys;
    if (const auto* holder = stateProvider.State().randomRewardsData.OrNew().holders.Find(holderId))
        for (auto [key, reward] : holder->rewardsMap) keys.push_back(key);
    return keys;
}

void RandomRewardProvider::ResetSavedReward(const std::string& holderId, const std::string& rewardKey) {
    auto* holder = stateProvider.State().randomRewardsData.OrNew().holders.Find(holderId);
    // Nothing removed, nothing announced: a second reset is silent.
    if (!holder || !holder->rewardsMap.Remove(rewardKey)) return;
    OnChangeRandomReward(holderId, rewardKey);
    StateChangedEvent::Fire();
}

void RandomRewardProvider::ResetAllSavedRewards(const std::string& holderId) {
    if (!stateProvider.State().randomRewardsData.OrNew().holders.Remove(holderId)) return;
    OnChangeRandomReward(holderId, "");
    StateChangedEvent::Fire();
}

}
