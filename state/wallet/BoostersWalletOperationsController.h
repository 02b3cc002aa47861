#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class BoostersController;
class WalletController;

/// The wallet's way to the player's boosters.
class BoostersWalletOperationsController : public IExternalWalletController {
public:
    BoostersWalletOperationsController();

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    void Change(BoosterName booster, int difference, const WalletFlowMessage& message);

    BoostersController& boosters = Inject();
    WalletController& wallet = Inject();
};

}
