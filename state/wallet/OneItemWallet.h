#pragma once
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

/// Keeps one kind of item, of which its owner saves a number: lives of an event, the contents of a money box.
class OneItemWallet : public IExternalWalletController {
public:
    explicit OneItemWallet(std::string itemId);
    const std::string itemId;

    virtual int Count() const = 0;
    /// Never below nothing. Says so with OnInventoryItemChanged.
    void Add(int difference, const WalletFlowMessage& message);

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override {
        Payroll(price, message, target);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override;
    bool CanAfford(const CashData& price, const WalletTarget&) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override;
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override;

protected:
    virtual void Save(int count) = 0;
};

}
