#pragma once
#include "engine/Format.h"
#include "engine/object/Callbacks.h"
#include "engine/record/Fields.h"
#include "engine/task/Task.h"
#include <cstdint>
#include <string>
#include <vector>

namespace velmora {

ENUM(PurchaseBankType, Default = 0, WebView = 1, TopUp = 2);   // saved with each purchase
ENUM(PurchaseAnswer, Paid, Later, Cancelled, Failed);

/// As the store sells it.
struct StoreProduct {
    std::string id;   // the CashId of an offer's price
    std::string title;
    std::int64_t priceMicros = 0;   // of the currency
    std::string currency;           // "USD"
    int dollarPrice = 0;

    double Price() const { return double(priceMicros / 10'000) / 100; }
    std::string PriceText() const;
    /// "4,99" for who writes it so.
    static std::string InPlayersLanguage(std::string digits);
};

/// Paid by the player, perhaps long ago. The store names it until it may forget it.
struct Payment {
    std::string transactionId;
    std::string productId;
    std::string payload;   // what the game gave to InitiatePurchase; empty for a present of the store
    std::int64_t priceMicros = 0;
    std::string currency;
    bool isPaid = true;   // false: the player wants to pay it later
    PurchaseBankType bankType = PurchaseBankType::Default;

    void Describe(Fields& f) { f(FIELDS(transactionId, productId, payload, priceMicros, currency, isPaid, bankType)); }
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
    /// All that was not forgotten yet.
    virtual std::vector<Payment> RestorePurchases() = 0;
    /// The goods are in the save. True when the payment is forgotten for good.
    virtual bool Consume(const std::string& transactionId) = 0;

    CallbackList<Payment> OnPaid;   // also for what was to be paid later
};

}
