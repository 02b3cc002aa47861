#include "state/wallet/BuffsWalletOperationsController.h"
#include "state/wallet/Amount.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

BuffsWalletOperationsController::BuffsWalletOperationsController() { wallet.SubscribeExternalController(*this); }

int BuffsWalletOperationsController::SecondsLeft(BuffName buff) const {
    return buffs.IsBuffActive(buff) ? int(std::min<double>(buffs.BuffTimer(buff).TotalSeconds(), BuffController::InfiniteBuffValue)) : 0;
}

void BuffsWalletOperationsController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [buff, seconds] : reward.Buffs()) {
        buffs.AddBuff(buff, seconds);
        OnBuffCountChanged(buff, ItemCountDiff{ItemIds::BuffItemIds().Get(buff), SecondsLeft(buff), seconds, message});
    }
}

void BuffsWalletOperationsController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [buff, seconds] : reward.Buffs()) predicted.Add(ItemIds::BuffItemIds().Get(buff), seconds);
}

std::optional<int> BuffsWalletOperationsController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    const std::optional<BuffName> buff = ItemIds::TryGetBuffName(itemId);
    return buff ? std::optional(SecondsLeft(*buff)) : std::nullopt;
}

}
