#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class BattlePassModel;
class WalletController;

/// What belongs to the season is an item: its points, the ticket, and a hotel's double points ("Branch[Core]_Hotel[Regrata]_…").
/// Rewards and offers may hold them at any time; none of them is a price.
class BattlePassModelWallet : public IExternalWalletController {
public:
    BattlePassModelWallet();

    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) override { return CanAfford(price, target); }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    void Tell(const ItemCountDiff& change) { OnInventoryItemChanged(change); }

    BattlePassModel& season = Inject();
    WalletController& wallet = Inject();
};

}
