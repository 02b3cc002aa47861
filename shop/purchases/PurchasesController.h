#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "shop/Offer.h"
#include "shop/purchases/IPurchaseAdapter.h"

namespace velmora {

/// Where a purchase was pressed, and what it needs besides.
struct PurchaseRequest {
    std::string source, subSource;
    bool dontShowAwardDisplay = false;   // the caller shows the reward himself
    PurchaseBankType bankType = PurchaseBankType::Default;
};

/// Sells offers, for money or for what is in the wallet. Each payment is credited exactly once, however late it comes.
class PurchasesController : public StateControllerBase {
public:
    /// True when the goods are the player's. "Later", a refusal and an error are false; the offer may still be paid after the next start.
    Task<bool> InitiatePurchase(OfferPtr offer, PurchaseRequest request);

    bool StoreIsReady() const;
    bool IsPayerPlayer() const;
    /// Whether a payment for it may still come: such an offer is neither ended nor replaced.
    bool IsPurchaseOpen(std::string_view offerId) const;

    /// As the player reads it: "4.99 USD" of the store, "120 <icon>" of the wallet, "---" while the store is silent.
    std::string PriceText(const Offer& offer, PurchaseBankType bankType = PurchaseBankType::Default);
    double GetLocalizedPrice(const Offer& offer, PurchaseBankType bankType = PurchaseBankType::Default);
    double GetLocalizedFullPrice(const Offer& offer, PurchaseBankType bankType = PurchaseBankType::Default);   // without its discount

    CallbackList<> DataUpdated;                          // the store's products have come or gone
    CallbackList<OfferPtr, PurchaseRequest, Payment> OnPurchaseSuccess;   // for money, before it is noted in the save
    CallbackList<OfferPtr, std::string> OnCrystalExchangeBuy;              // offer, source
};

}
