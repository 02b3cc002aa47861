/*
 * Moves rewards between CashData, which the wallet works with, and RewardDataState, the form kept
 * in the save. The way back is not a mirror: a wardrobe reward becomes an ordinary item when read,
 * and is written again among the items.
 */
#include "state/wallet/SavedRewards.h"

namespace velmora {

CashData ConvertToRewardData(const RewardDataState& state) {
    CashData reward;
    for (const auto& [id, amount] : state.items) reward.SetItemAmount(id, amount);
    reward.CashId = state.rewardId;
    // Set after the items, so the wardrobe id ends with an amount of 1 even if the items name it
    // too.
    if (!state.wardrobeReward.empty()) reward.SetItemAmount(state.wardrobeReward, 1);
    return reward;
}

Shared<RewardDataState> ConvertToRewardDataState(const CashData& reward) {
    auto state = New<RewardDataState>();
    CopyStateFromData(*state, reward);
    return state;
}

void CopyStateFromData(RewardDataState& state, const CashData& reward) {
    for (const auto& [id, amount] : reward.Items()) state.items.Set(id, amount);
    state.rewardId = reward.CashId;
}

void AddSavedReward(CashData& sum, const RewardDataState& state) {
    for (const auto& [id, amount] : state.items) sum.Add(id, amount);
}

}
