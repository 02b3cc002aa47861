#pragma once
#include "engine/object/Inject.h"
#include "messages/BoosterName.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class AnalyticsController;
class IStateProvider;
class WalletController;
namespace state::boosters {
struct BoosterState;
}

/// Keeps the player's boosters, and uses them up.
class BoostersController : public IExternalWalletController {
public:
    BoostersController();

    int GetBoosterCount(BoosterName booster) const;
    /// False when the player has none. Who gives the booster its effect hears Booster_Spent.
    bool TrySpendBooster(BoosterName booster);

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    state::boosters::BoosterState& FindBoosterState(BoosterName booster) const;
    void Change(BoosterName booster, int difference, const WalletFlowMessage& message);

    IStateProvider& stateProvider = Inject();
    AnalyticsController& analytics = Inject();
    WalletController& wallet = Inject();
};

}
