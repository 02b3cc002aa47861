#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class CardCollectionsModel;
class IStateProvider;
class WalletController;

/// Copies of pictures, and what is in the album's biscuit tin. "A picture of any page" becomes one as it comes.
class CardCollectionsWallet : public IExternalWalletController {
public:
    CardCollectionsWallet();

private:
    /// What of a record is kept here.
    CashData Own(const CashData& record) const;
    int Count(const std::string& item) const;
    void Change(const CashData& by, int sign, const WalletFlowMessage& message);
    /// Each page is equally likely, and each picture on it, whatever he has.
    std::string ExchangeAbstractCard(const std::string& name) const;

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

    IStateProvider& state = Inject();
    WalletController& wallet = Inject();
    Lazy<CardCollectionsModel> album = Inject();
};

}
