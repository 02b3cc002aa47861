#pragma once
#include "state/wallet/IExternalWalletController.h"
#include <string>

namespace velmora {

/// Keeps a family of items, of each of which its owner saves a number: pictures of an album, what an island has.
class ItemsWallet : public IExternalWalletController {
public:
    ItemsWallet();
    virtual bool Keeps(std::string_view id) const = 0;

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override {
        Payroll(price, message, target);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override;
    bool CanAfford(const CashData& price, const WalletTarget&) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override;
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override;

protected:
    /// Never below nothing, and no further than the largest amount. Says so with OnInventoryItemChanged.
    void Change(const std::string& id, int difference, const WalletFlowMessage& message);
    virtual int CountOf(std::string_view id) const = 0;
    virtual void SaveCount(const std::string& id, int count, const WalletFlowMessage& message) = 0;
};

}
