#pragma once
#include "core/StateController.h"
#include "meta/rewards/RewardDisplayingModel.h"
#include "shop/Offer.h"
#include "shop/purchases/IPurchaseAdapter.h"

namespace velmora {

class IHotelChoice;
class GameState;
class GivingOutAwardsController;
class IStateProvider;
class InAppProducts;
class OffersController;
class PlayerStateSaveLoader;
class ProgressControllerFacade;
class TimeController;
class WalletController;
class WindowManager;
struct MainMenuController_ActiveChanged;
struct Network_ConnectionStatusChanged;
struct PurchasePayload;

/// Where a purchase was pressed, and what it needs besides.
struct PurchaseRequest {
    std::string source, subSource;
    bool dontShowAwardDisplay = false;   // the caller shows the reward himself
    PurchaseBankType bankType = PurchaseBankType::Default;
};

/// Sells offers, for money or for what is in the wallet. Each payment is credited exactly once, however late it comes:
/// the store keeps what the player saw at the press, and that is what he gets, also in another save.
class PurchasesController : public StateControllerBase {
public:
    PurchasesController();

    /// True when the goods are the player's. "Later", a refusal and an error are false; the offer may still be paid after the next start.
    Task<bool> InitiatePurchase(OfferPtr offer, PurchaseRequest request);

    bool StoreIsReady() const { return storeIsReady; }
    bool IsPayerPlayer() const;
    /// The store is being asked.
    bool PurchaseInProgress() const { return !initiated.IsEmpty(); }
    /// Whether a payment for it may still come: such an offer is neither ended nor replaced.
    bool IsPurchaseOpen(std::string_view offerId) const;
    /// Whether such a payment would bring this item.
    bool IsOnItsWay(std::string_view item) const;
    /// How many such payments were pressed in this sale.
    int OpenPurchasesIn(std::string_view sale) const;

    /// As the player reads it: "4.99 USD" of the store, "120 <icon>" of the wallet, "---" while the store is silent.
    std::string PriceText(const Offer& offer, PurchaseBankType bankType = PurchaseBankType::Default) const;
    double GetLocalizedPrice(const Offer& offer, PurchaseBankType bankType = PurchaseBankType::Default) const;
    double GetLocalizedFullPrice(const Offer& offer, PurchaseBankType bankType = PurchaseBankType::Default) const;   // without its discount
    /// "4.5"; above 100 without what is behind the point.
    static std::string FormatPriceDigits(double price);

    CallbackList<> DataUpdated;                                           // the store's products have come or gone
    CallbackList<OfferPtr, PurchaseRequest, Payment> OnPurchaseSuccess;   // for money, before it is noted in the save
    CallbackList<OfferPtr> OnOfferPurchased;                              // and after it
    CallbackList<OfferPtr, std::string> OnCrystalExchangeBuy;             // offer, source

private:
    struct Initiated {
        PurchaseRequest request;
        bool isCredited = false;
    };

    void OnStateLoaded();
    Task<> InitializeAdapters();
    void OnMainMenuChanged(const MainMenuController_ActiveChanged& event);
    void OnConnectionChanged(const Network_ConnectionStatusChanged& event);
    void RestorePurchases();
    IPurchaseAdapter* StoreOf(PurchaseBankType bankType) const;

    Task<bool> ExchangeInWallet(OfferPtr offer, PurchaseRequest request);
    Task<bool> BuyInStore(OfferPtr offer, PurchaseRequest request);

    Task<> OnPaid(Payment payment);
    std::vector<PurchasePayload> OpenPresses() const;
    OfferPtr FindOffer(const Payment& payment, const PurchasePayload& press) const;
    bool Credit(const Payment& payment);
    void Note(const Offer& offer, const Payment& payment);
    Task<> UIResponse(OfferPtr offer, bool isShownElsewhere, std::string branch, bool isLate);

    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    OffersController& offers = Inject();
    WalletController& wallet = Inject();
    RandomRewardProvider& saved = Inject();
    TimeController& time = Inject();
    InAppProducts& inApps = Inject();
    GivingOutAwardsController& awards = Inject();
    All<IPurchaseAdapter> stores = Inject();
    Lazy<GameState> game = Inject();
    Lazy<IHotelChoice> choice = Inject();
    PlayerStateSaveLoader& saveLoader = Inject();
    Lazy<WindowManager> windows = Inject();
    OrderedMap<std::string, Initiated> initiated;     // by payload
    std::vector<RewardDisplayingModel> lateRewards;   // credited, and not shown yet
    bool storeIsReady = false, isInLobby = false;
};

}
