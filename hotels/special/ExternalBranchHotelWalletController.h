#pragma once
#include "state/wallet/OneItemWallet.h"

namespace velmora {

class ExternalBranchHotelFacadeBase;

/// Keeps the keys of a branch of special hotels, and the hotels themselves, which are items of their names.
class ExternalBranchHotelWalletController : public OneItemWallet {
public:
    explicit ExternalBranchHotelWalletController(ExternalBranchHotelFacadeBase& branch);

    int Count() const override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget& target) override;

private:
    void Save(int count) override;
    ExternalBranchHotelFacadeBase& branch;
};

}
