/*
 * Declares the wallet's link to Pets, through which item ids that name a pet end up as owned pets
 * instead of counts.
 */
#pragma once
#include "state/wallet/ExchangePrice.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class Pets;
class WalletEventsHelper;

/// Pets in a reward: `CashData{{"Corgi", 1}}`. The player has each of them once.
class PetsWalletController : public IExternalWalletController {
public:
    PetsWalletController();

    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    // No value means that the id is no pet; for a pet it is 0 or 1.
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    ExchangePrice price;
    Pets& pets = Inject();
    WalletController& wallet = Inject();
    Lazy<WalletEventsHelper> events = Inject();
};

}
