#pragma once
#include "engine/object/Inject.h"
#include "shop/purchases/IPurchaseAdapter.h"

namespace velmora {

class IGameServiceController;
class OffersController;
struct State_AppFocus;

/// Brings what was paid on the maker's website. To the game it is one more store, from which nothing can be bought here.
class PelkTopUpPaymentController : public Object, public IPurchaseAdapter {
public:
    PelkTopUpPaymentController();

    PurchaseBankType BankType() const override { return PurchaseBankType::TopUp; }
    Task<bool> InitializeAdapter() override { co_return true; }
    const OrderedMap<std::string, StoreProduct>& Products() const override { return none; }
    Task<PurchaseAnswer> InitiatePurchase(std::string, std::string) override { co_return PurchaseAnswer::Failed; }
    std::vector<Payment> RestorePurchases() override;
    bool Consume(const std::string& transactionId) override;

    /// The player is on his way to that page: ask again when he is back.
    void SetNeedsDataUpdate() { needsDataUpdate = true; }

private:
    void OnFocus(const State_AppFocus& event);
    Task<> LoadServerData();

    const OrderedMap<std::string, StoreProduct> none;
    Task<> loading;
    bool needsDataUpdate = false;
    IGameServiceController& platform = Inject();
    Lazy<OffersController> offers = Inject();
};

}
