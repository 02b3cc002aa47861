/*
 * Declares the keeper of named currencies and the hook through which features bend an addition.
 * Behaviors take part only where a reward is paid or predicted, through GetAddCurrencyCount; Debit
 * and Refund pass them by.
 */
#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class IStateProvider;
class WalletController;
namespace state::wallet {
struct CurrencyState;
}

/// How a feature changes what is added to a currency: it may set a limit.
class ICurrencyWalletControllerBehavior {
public:
    virtual ~ICurrencyWalletControllerBehavior() = default;
    // Should several behaviors claim one currency, the first in customBehaviors wins.
    virtual bool IsTargetCurrency(CurrencyName currency) const = 0;
    // With a limit of 100, a count of 95 and 10 to add, this gives 100, and the controller adds 5.
    // A result equal to currentCount means that nothing is added.
    virtual int CalcCurrencyAddResult(int currentCount, int addCount) const = 0;   // the new balance
};

/// Keeps crystals and the other named currencies.
class CurrenciesWalletController : public IExternalWalletController {
public:
    CurrenciesWalletController();

    /// What a reward would really add.
    int GetAddCurrencyCount(CurrencyName currency, const CashData& reward) const;

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    // Null when the wallet has no entry for the currency.
    state::wallet::CurrencyState* Find(CurrencyName currency) const;
    int Balance(CurrencyName currency) const;
    void Change(CurrencyName currency, int difference, const WalletFlowMessage& message);

    // The balances live in this state and are read afresh on each call; the controller holds no
    // copy.
    IStateProvider& stateProvider = Inject();
    All<ICurrencyWalletControllerBehavior> customBehaviors = Inject();
    WalletController& wallet = Inject();
};

}
