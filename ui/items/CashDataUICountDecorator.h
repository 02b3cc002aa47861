#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/CashData.h"
#include <optional>

namespace velmora {

class WalletController;

/// Says how many of its items a screen counts. A feature whose items count otherwise than their record says binds one.
class ICashDataCountDecorator {
public:
    virtual ~ICashDataCountDecorator() = default;
    /// Nothing for an item of others; it may be 0.
    virtual std::optional<int> TryGetItemCount(const CashData& reward, std::string_view itemId) const = 0;
    /// Its items in the reward, in the order in which they show.
    virtual OrderedMap<std::string, int> GetItems(const CashData& reward) const = 0;
};

/// A reward as the player would get it now, and as a screen counts it.
class CashDataUICountDecorator {
public:
    CashDataUICountDecorator(const All<ICashDataCountDecorator>& countDecorators, const CashData& reward, WalletController& wallet);

    int GetItemAmount(std::string_view itemId) const;
    /// Families that have a decorator come first. None counts 0.
    OrderedMap<std::string, int> Items() const;

private:
    const All<ICashDataCountDecorator>& countDecorators;
    CashData targetCashData;
};

}
