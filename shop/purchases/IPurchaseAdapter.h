#pragma once
#include "engine/object/Callbacks.h"
#include "engine/record/Enum.h"
#include "engine/record/OrderedMap.h"
#include "engine/task/Task.h"
#include <cstdint>
#include <string>

namespace velmora {

ENUM(PurchaseBankType, Default = 0, WebView = 1);   // saved with each purchase
ENUM(PurchaseAnswer, Paid, Later, Cancelled, Failed);

/// As the store sells it.
struct StoreProduct {
    std::string id;   // the CashId of an offer's price
    std::string title;
    std::int64_t priceMicros = 0;   // of the currency
    std::string currency;           // "USD"
    int dollarPrice = 0;
};

/// Paid by the player, perhaps long ago. It comes again at each start until it is forgotten.
struct Payment {
    std::string transactionId;
    std::string productId;
    std::string payload;   // what was given to Buy
    std::int64_t priceMicros = 0;
    std::string currency;
};

/// A store that takes money. This machine has a local one, LocalStore.
class IPurchaseAdapter {
public:
    virtual ~IPurchaseAdapter() = default;
    virtual PurchaseBankType BankType() const = 0;
    /// Fetches the products. False: ask again later.
    virtual Task<bool> InitializeAdapter() = 0;
    virtual const OrderedMap<std::string, StoreProduct>& Products() const = 0;   // by id; empty until then

    /// Shows the store's question. Paid: OnPaid has been raised for it.
    virtual Task<PurchaseAnswer> InitiatePurchase(std::string productId, std::string payload) = 0;
    /// Raises OnPaid again for what was paid and not forgotten.
    virtual void RestorePurchases() = 0;
    /// The goods are in the save.
    virtual void Consume(const std::string& transactionId) = 0;

    CallbackList<Payment> OnPaid;
};

}
