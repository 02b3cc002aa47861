#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "shop/OfferKind.h"

namespace velmora {

class BankCrystalSaleFacade;
class IOfferwallController;
class IRemoteSettingsProvider;
class IStateProvider;
class LocksController;
class OffersController;
class TimeController;
struct Network_ConnectionStatusChanged;

/// What a remote setting says of the sale that has its name.
struct SalesConfigResponse {
    bool Enabled = false;
    std::string Id;                    // another one begins the sale anew
    int X = 2;                         // so many times the crystals
    std::string Duration;              // hours from when the player first sees it, or "1.12:00:00"
    std::string DueDate, DateFormat;   // or else its end
    void Describe(Fields& f) { f(FIELDS(Enabled, Id, X, Duration, DueDate, DateFormat)); }
};

/// For some days, packs that have a sale's key bring their crystals twice or more, each once. A sale of crystals suspends it.
class OffersSaleController : public StateControllerBase, public OfferKind {
public:
    /// The sale of the offerwall, of which only those hear who have one.
    static constexpr std::string_view OfferwallSaleKey = "SaleOfferwall";

    void PostLoad() override;

    /// By the key of a sale, in the order in which they came.
    std::vector<std::string> GetAvailableSales() const;   // those that the player has heard of
    std::string GetNotShownSaleOfferId() const;           // the one he has not; none: empty
    void ShowWindow(const std::string& saleKey);          // he has now
    int GetSaleFactor(const std::string& saleKey) const;
    TimeSpan TimeLeft(const std::string& saleKey) const;

    /// Whether an offer brings more now, and what its label says: 2. 0: it does not.
    int FactorFor(const Offer& offer) const;
    bool IsSaleTime(const Offer& offer) const { return FactorFor(offer) > 0; }
    std::string GetSaleIdByOffer(const Offer& offer) const override;

    /// For testers: now, and the player has not heard of it.
    void DebugBegin(const std::string& saleKey, TimeSpan length);

    std::string_view KindName() const override { return "SaleOffer"; }
    void ModifyReward(const Offer& offer, CashData& reward) override;
    void OfferPurchased(const Offer& offer) override;

private:
    struct Sale {
        SalesConfigResponse config;
        DateTime end;
    };
    OrderedMap<std::string, std::vector<OfferPtr>> OffersByKey();
    bool IsSuspended() const;
    bool CanShow(const std::string& saleKey) const;
    Task<> CheckAllSales();
    std::optional<DateTime> EndOf(const std::string& saleKey, const SalesConfigResponse& config) const;
    void Begin(const std::string& saleKey, Sale sale, const std::vector<OfferPtr>& offers);
    void Tick();
    void OffSale(const std::string& saleKey);
    void OnConnectionChanged(const Network_ConnectionStatusChanged& event);
    const std::string* SaleOf(const Offer& offer) const;
    bool WasWindowShown(const std::string& saleKey) const;

    OrderedMap<std::string, Sale> running;
    bool wasSuspended = false;
    IStateProvider& state = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    LocksController& locks = Inject();
    TimeController& time = Inject();
    BankCrystalSaleFacade& crystalSale = Inject();
    Lazy<IOfferwallController> offerwall = Inject();
    Lazy<OffersController> offers = Inject();
};

}
