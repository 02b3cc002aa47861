/*
 * Lets the wallet handle clothes as items of which one has 0 or 1, while the wardrobe keeps the
 * record of them.
 */
#pragma once
#include "state/wallet/ExchangePrice.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class WalletEventsHelper;
class Wardrobe;

/// Clothes in a reward: `CashData{{"zuv_knight", 1}}`. The player has each of them once.
class WardrobeWallet : public IExternalWalletController {
public:
    WardrobeWallet();

    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    ExchangePrice price;
    Wardrobe& wardrobe = Inject();
    // Set before the body of the constructor runs, which hands this object over to it.
    WalletController& wallet = Inject();
    Lazy<WalletEventsHelper> events = Inject();
};

}
