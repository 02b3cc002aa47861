#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class BuffController;
class WalletController;

/// Gives the buffs of a reward: their amounts are seconds. None is ever a price.
class BuffsWalletOperationsController : public IExternalWalletController {
public:
    BuffsWalletOperationsController();
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    BuffController& buffs = Inject();
    WalletController& wallet = Inject();
};

}
