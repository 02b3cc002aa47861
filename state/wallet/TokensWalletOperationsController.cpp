#include "state/wallet/TokensWalletOperationsController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "messages/BoosterState.h"
#include "state/wallet/Amount.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/TokensController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer controller("TokensController", [](Container& c) { c.Single<TokensController>(); });
static const Installer operations("TokensWalletOperationsController", [](Container& c) { c.Single<TokensWalletOperationsController>(); });

TokensWalletOperationsController::TokensWalletOperationsController() { wallet.SubscribeExternalController(*this); }

OrderedMap<BoosterName, int> TokensWalletOperationsController::GetTokens(const CashData& record) const {
    OrderedMap<BoosterName, int> counted;
    if (!tokens.IsEnabled()) return counted;
    for (const auto& [booster, count] : record.Tokens())
        if (!tokens.IsTokenDisabled(booster)) counted[booster] = count;
    return counted;
}

void TokensWalletOperationsController::Change(BoosterName booster, int difference, const WalletFlowMessage& message) {
    BoosterState& owned = boosters.FindBoosterState(booster);
    owned.tokens = AddAmounts(owned.tokens, difference);
    OnTokensChanged(booster, difference, message);
}

void TokensWalletOperationsController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : GetTokens(reward)) {
        Change(booster, count, message);
        BoosterState& owned = boosters.FindBoosterState(booster);
        owned.isFirstTokenReceived = true;
        const int needed = tokens.GetTokensToBooster(booster);
        const int whole = needed > 0 ? owned.tokens / needed : 0;
        if (whole < 1) continue;
        Change(booster, -needed * whole, message);
        boosters.ChangeCount(booster, whole);
        OnBoosterChanged(booster, whole, message);
    }
}

bool TokensWalletOperationsController::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : GetTokens(price)) Change(booster, -count, message);
    return true;
}

void TokensWalletOperationsController::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : GetTokens(price)) Change(booster, count, message);
}

bool TokensWalletOperationsController::CanAfford(const CashData& price, const WalletTarget&) {
    return std::ranges::all_of(GetTokens(price), [this](const auto& each) { return tokens.GetTokensCount(each.key) >= each.value; });
}

void TokensWalletOperationsController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [booster, count] : GetTokens(reward)) predicted.Add(ItemIds::TokenItemIds().Get(booster), count);
}

std::optional<int> TokensWalletOperationsController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    const std::optional<BoosterName> booster = ItemIds::TryGetTokenName(itemId);
    return booster ? std::optional(tokens.GetTokensCount(*booster)) : std::nullopt;
}

}
