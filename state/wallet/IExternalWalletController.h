#pragma once
#include "engine/object/Object.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "messages/CurrencyName.h"
#include "state/wallet/WalletFlowMessage.h"
#include "state/wallet/WalletTarget.h"
#include <optional>

namespace velmora {

class CashData;

/// Keeps one family of items. The wallet offers it every operation; it takes its own items and ignores the rest.
/// It announces each change that it makes. In its constructor it joins: `wallet.SubscribeExternalController(*this)`.
class IExternalWalletController : public Object {
public:
    static constexpr int NoPriority = -1;   // after all others
    virtual int Priority() const { return NoPriority; }

    /// False refuses the whole price. It has then taken nothing.
    virtual bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) { return true; }
    /// Gives back what Debit took of this price, because another part of it was refused.
    virtual void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {}
    virtual void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) {}
    virtual bool CanAfford(const CashData& price, const WalletTarget& target) { return true; }
    /// Adds what Payroll would really give.
    virtual void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) {}
    /// Nothing for an item of others.
    virtual std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) { return {}; }

    CallbackList<int, int, WalletFlowMessage> OnCoinsChanged;   // region, difference
    CallbackList<CurrencyName, int, WalletFlowMessage> OnCurrencyChanged;
    CallbackList<BoosterName, int, WalletFlowMessage> OnBoosterChanged;
    CallbackList<BoosterName, int, WalletFlowMessage> OnTokensChanged;
    CallbackList<BuffName, ItemCountDiff> OnBuffCountChanged;
    CallbackList<ItemCountDiff> OnInventoryItemChanged;   // any other item
};

}
