#include "state/wallet/BoostersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "messages/BoosterState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/wallet/Amount.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

BoostersController::BoostersController() { wallet.SubscribeExternalController(*this); }

BoosterState& BoostersController::FindBoosterState(BoosterName booster) const {
    BoosterState& found = stateProvider.State().wallet.OrNew().boosters.OrNew(int(booster));
    found.name = booster;
    return found;
}

int BoostersController::GetBoosterCount(BoosterName booster) const { return FindBoosterState(booster).count; }

/// A free one goes first.
bool BoostersController::TrySpendBooster(BoosterName booster) {
    BoosterState& owned = FindBoosterState(booster);
    if (!owned.freeBooster && owned.count < 1) return false;
    if (!std::exchange(owned.freeBooster, false)) --owned.count;
    EventManager::Fire(Booster_CountChange{booster, owned.count});
    EventManager::Fire(Booster_Spent{booster});
    analytics.SendEvent("use_prop", {{"name", booster}});
    StateChangedEvent::Fire();
    return true;
}

void BoostersController::Change(BoosterName booster, int difference, const WalletFlowMessage& message) {
    BoosterState& owned = FindBoosterState(booster);
    owned.count = AddAmounts(owned.count, difference);
    OnBoosterChanged(booster, difference, message);
    EventManager::Fire(Booster_CountChange{booster, owned.count});
}

bool BoostersController::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : price.Boosters()) Change(booster, -count, message);
    return true;
}

void BoostersController::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    Payroll(price, message, target);
}

void BoostersController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : reward.Boosters()) Change(booster, count, message);
}

bool BoostersController::CanAfford(const CashData& price, const WalletTarget&) {
    return std::ranges::all_of(price.Boosters(), [this](const auto& each) { return GetBoosterCount(each.key) >= each.value; });
}

void BoostersController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [booster, count] : reward.Boosters()) predicted.Add(ItemIds::BoosterItemIds().Get(booster), count);
}

std::optional<int> BoostersController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    const std::optional<BoosterName> booster = ItemIds::TryGetBoosterName(itemId);
    return booster ? std::optional(GetBoosterCount(*booster)) : std::nullopt;
}

}
