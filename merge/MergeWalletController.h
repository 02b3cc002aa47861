#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class MergeBoard;
class WalletController;

/// What rewards and prices may name of the merge board: its two currencies by names of its own, and chips, which go into its storage.
class MergeWalletController : public IExternalWalletController {
public:
    MergeWalletController();
    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget& target) override;

private:
    bool IsChipItem(std::string_view id) const;
    bool HasChips(const CashData& price) const;

    WalletController& wallet = Inject();
    Lazy<MergeBoard> board = Inject();
};

}
