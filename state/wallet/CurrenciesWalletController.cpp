/*
 * Keeps the balances of named currencies in the wallet state. Reads go through Find and Balance,
 * which add no entry for a missing currency; every new balance is written by Change, which also
 * reports it. Payroll and the prediction both take their amounts from GetAddCurrencyCount, so a
 * limit set by a behavior applies to what is shown as well as to what is paid.
 */
#include "state/wallet/CurrenciesWalletController.h"
#include "core/IStateProvider.h"
#include "engine/Log.h"
#include "messages/CurrencyState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/wallet/Amount.h"
#include "state/wallet/WalletController.h"

namespace velmora {

CurrenciesWalletController::CurrenciesWalletController() { wallet.SubscribeExternalController(*this); }

state::wallet::CurrencyState* CurrenciesWalletController::Find(CurrencyName currency) const {
    return stateProvider.State().wallet.OrNew().currencies.Find(int(currency));
}

int CurrenciesWalletController::Balance(CurrencyName currency) const {
    auto* state = Find(currency);
    // Zero can also mean that there is no entry. Debit and CanAfford call Find as well, because
    // they treat the two differently.
    return state ? state->value : 0;
}

void CurrenciesWalletController::Change(CurrencyName currency, int difference, const WalletFlowMessage& message) {
    auto& state = stateProvider.State().wallet.OrNew().currencies.OrNew(int(currency));
    state.name = currency;
    state.value = AddAmounts(state.value, difference);
    // Reported after the balance is stored, so that a listener reading the state finds the new
    // value.
    OnCurrencyChanged(currency, difference, message);
}

int CurrenciesWalletController::GetAddCurrencyCount(CurrencyName currency, const CashData& reward) const {
    int amount = reward.GetCurrency(currency), balance = Balance(currency);
    // Behaviors aren't asked about an empty addition.
    if (amount == 0) return 0;
    int result = AddAmounts(balance, amount);
    for (ICurrencyWalletControllerBehavior& behavior : customBehaviors)
        if (behavior.IsTargetCurrency(currency)) {
            // The first behavior that claims the currency decides; later ones aren't asked.
            result = behavior.CalcCurrencyAddResult(balance, amount);
            break;
        }
    // The difference is taken in 64 bits, as two ints far apart can overflow an int. With a
    // balance of 40, an amount of 20 and a behavior answering 50, it is 10.
    return ToAmount(std::int64_t(result) - balance);
}

bool CurrenciesWalletController::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    // All currencies are looked up before the first is changed, so a refused price leaves every
    // balance as it was.
    for (const auto& [currency, amount] : price.Currencies())
        if (!Find(currency)) return false;
    for (const auto& [currency, amount] : price.Currencies()) {
        if (Balance(currency) < amount)
            Log::Error("Invalid value for debiting. key: {0} , debit value: {1}, state value: {2}. Source: {3}", currency, amount,
                       Balance(currency), message.source);
        // Negated in 64 bits because the lowest int has no positive counterpart.
        Change(currency, ToAmount(-std::int64_t(amount)), message);
    }
    return true;
}

// The full amount goes back: behaviors aren't asked, and the total earned stays as it is.
void CurrenciesWalletController::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [currency, amount] : price.Currencies()) Change(currency, amount, message);
}

void CurrenciesWalletController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [currency, amount] : reward.Currencies()) {
        int addition = GetAddCurrencyCount(currency, reward);
        // When a limit leaves nothing to add, no entry is created and no change is reported.
        if (addition == 0) continue;
        auto& state = stateProvider.State().wallet.OrNew().currencies.OrNew(int(currency));
        // Counts what was really added after any limit, not what the reward promised.
        state.totalEarnedValue = AddAmounts(state.totalEarnedValue, addition);
        Change(currency, addition, message);
    }
}

// A currency without an entry can't be afforded even at an amount of 0, which matches the refusal
// in Debit.
bool CurrenciesWalletController::CanAfford(const CashData& price, const WalletTarget&) {
    for (const auto& [currency, amount] : price.Currencies())
        if (!Find(currency) || Balance(currency) < amount) return false;
    return true;
}

void CurrenciesWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [currency, amount] : reward.Currencies())
        predicted.Add(ItemIds::CurrencyItemIds().Get(currency), GetAddCurrencyCount(currency, reward));
}

std::optional<int> CurrenciesWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    auto currency = ItemIds::TryGetCurrencyName(itemId);
    return currency ? std::optional(Balance(*currency)) : std::nullopt;
}

}
