#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class BoostersController;
class TokensController;
class WalletController;

/// The wallet's way to the player's tokens. Enough of them become a booster at once.
class TokensWalletOperationsController : public IExternalWalletController {
public:
    TokensWalletOperationsController();

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    /// Those in the record that count.
    OrderedMap<BoosterName, int> GetTokens(const CashData& record) const;
    void Change(BoosterName booster, int difference, const WalletFlowMessage& message);

    TokensController& tokens = Inject();
    BoostersController& boosters = Inject();
    WalletController& wallet = Inject();
};

}
