/*
 * Connects tokens to the wallet. Own, Count and Change tell the counted-items base which tokens of
 * a record matter, how many are held and how to alter them. Payroll is written anew here, because
 * a credit may at once turn tokens into boosters. Creating the controller subscribes it to the
 * wallet.
 */
#include "state/wallet/TokensWalletOperationsController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "messages/BoosterState.h"
#include "state/wallet/Amount.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/TokensController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static const Installer controller("TokensController", [](Container& c) { c.Single<TokensController>(); });
static const Installer operations("TokensWalletOperationsController", [](Container& c) { c.Single<TokensWalletOperationsController>(); });

TokensWalletOperationsController::TokensWalletOperationsController()
    : CountedItemsWalletController(ItemIds::TokenItemIds(), &ItemIds::TryGetTokenName) {
    wallet.SubscribeExternalController(*this);
}

// An empty result means there is nothing to do here: with the feature off, or for a disabled
// token, Payroll credits nothing and reports no change.
OrderedMap<BoosterName, int> TokensWalletOperationsController::Own(const CashData& record) const {
    OrderedMap<BoosterName, int> counted;
    if (!tokens.IsEnabled()) return counted;
    for (const auto& [booster, count] : record.Tokens())
        if (!tokens.IsTokenDisabled(booster)) counted[booster] = count;
    return counted;
}

int TokensWalletOperationsController::Count(BoosterName booster) const { return tokens.GetTokensCount(booster); }

void TokensWalletOperationsController::Change(BoosterName booster, int difference, const WalletFlowMessage& message) {
    BoosterState& owned = boosters.FindBoosterState(booster);
    owned.tokens = AddAmounts(owned.tokens, difference);
    OnTokensChanged(booster, difference, message);
}

void TokensWalletOperationsController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [booster, count] : Own(reward)) {
        // Credited before the division, so tokens held earlier count as well. With 8 held, 25
        // given and 10 needed, 33 / 10 makes 3 boosters and leaves 3 tokens; listeners hear +25
        // tokens, -30 tokens, then +3 boosters.
        Change(booster, count, message);
        BoosterState& owned = boosters.FindBoosterState(booster);
        owned.isFirstTokenReceived = true;
        const int needed = tokens.GetTokensToBooster(booster);
        // A required quantity of 0 must not reach the division; such tokens just pile up.
        const int whole = needed > 0 ? owned.tokens / needed : 0;
        if (whole < 1) continue;
        Change(booster, -needed * whole, message);
        boosters.ChangeCount(booster, whole);
        OnBoosterChanged(booster, whole, message);
    }
}

}
