#include "state/wallet/BoostersWalletOperationsController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

BoostersWalletOperationsController::BoostersWalletOperationsController() { wallet.SubscribeExternalController(*this); }

void BoostersWalletOperationsController::Change(BoosterName booster, int difference, const WalletFlowMessage& message) {
    boosters.ChangeCount(booster, difference);
    OnBoosterChanged(booster, difference, message);   // analytics hear of it before the screens
    boosters.AnnounceCount(booster);
}

bool BoostersWalletOperationsController::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : price.Boosters()) Change(booster, -count, message);
    return true;
}

void BoostersWalletOperationsController::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    Payroll(price, message, target);
}

void BoostersWalletOperationsController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : reward.Boosters()) Change(booster, count, message);
}

bool BoostersWalletOperationsController::CanAfford(const CashData& price, const WalletTarget&) {
    return std::ranges::all_of(price.Boosters(), [this](const auto& each) { return boosters.GetBoosterCount(each.key) >= each.value; });
}

void BoostersWalletOperationsController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [booster, count] : reward.Boosters()) predicted.Add(ItemIds::BoosterItemIds().Get(booster), count);
}

std::optional<int> BoostersWalletOperationsController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    const std::optional<BoosterName> booster = ItemIds::TryGetBoosterName(itemId);
    return booster ? std::optional(boosters.GetBoosterCount(*booster)) : std::nullopt;
}

}
