#pragma once
#include "messages/RewardData.h"
#include "state/wallet/CashData.h"

namespace velmora {

using state::common::RewardDataState;

/// A reward that waits in the player's save.
CashData ConvertToRewardData(const RewardDataState& state);
Shared<RewardDataState> ConvertToRewardDataState(const CashData& reward);

/// Lays the record's items over those that are saved; what it lacks stays.
void CopyStateFromData(RewardDataState& state, const CashData& reward);
void AddSavedReward(CashData& sum, const RewardDataState& state);

}
