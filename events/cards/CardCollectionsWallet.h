#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/ItemsWallet.h"

namespace velmora {

class CardCollectionsModel;
class IStateProvider;

/// Copies of pictures, and what is in the album's biscuit tin. "A picture of any page" becomes one as it comes.
class CardCollectionsWallet : public ItemsWallet {
    bool Keeps(std::string_view id) const override;
    int CountOf(std::string_view id) const override;
    void SaveCount(const std::string& id, int count, const WalletFlowMessage&) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    /// Each page is equally likely, and each picture on it, whatever he has.
    std::string ExchangeAbstractCard(const std::string& name) const;

    IStateProvider& state = Inject();
    Lazy<CardCollectionsModel> album = Inject();
};

}
