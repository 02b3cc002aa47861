#pragma once
#include "engine/object/Inject.h"
#include "shop/purchases/IPurchaseAdapter.h"

namespace velmora {

class InAppProducts;
class Texts;
class WindowManager;
struct InAppsDataSet;
template <class T> class ApplicationConfig;

/// The store of this machine. It asks the player as a real one does, takes no money, and keeps a book of its own beside the saves.
class LocalStore : public Object, public IPurchaseAdapter {
public:
    PurchaseBankType BankType() const override { return PurchaseBankType::Default; }
    Task<bool> InitializeAdapter() override;
    const OrderedMap<std::string, StoreProduct>& Products() const override { return products; }

    Task<PurchaseAnswer> InitiatePurchase(std::string productId, std::string payload) override;
    std::vector<Payment> RestorePurchases() override { return book; }
    bool Consume(const std::string& transactionId) override;

    /// A present of the platform: no purchase of the game stands behind it.
    void Grant(const std::string& offerId) { Pay({.productId = offerId}); }

    /// That of the player's country.
    std::string Currency() const;

private:
    virtual std::string BookName() const { return "LocalStore.json"; }
    bool Pay(Payment payment);
    Task<> PayLater(std::string transactionId);
    bool Save();

    OrderedMap<std::string, StoreProduct> products;
    std::vector<Payment> book;   // of what is not confirmed yet

    ApplicationConfig<InAppsDataSet>& config = Inject();
    InAppProducts& inApps = Inject();
    Texts& texts = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
