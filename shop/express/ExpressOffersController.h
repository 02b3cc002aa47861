#pragma once
#include "core/settings/RemoteSwitch.h"
#include "core/time/TimeDataExtensions.h"
#include "messages/ExpressOfferState.h"
#include "shop/OfferKind.h"
#include "shop/express/ExpressOffersDataSet.h"

namespace velmora {

class ExpressOfferRequirableActivity;
class IStateProvider;
class OffersFiltersController;
class ProgressControllerFacade;
class PurchasesController;
class TimeController;
template <class T> class ApplicationConfig;

/// Sells a plane to each hotel: what the player buys for it comes faster from then on, and what is on its way as well.
class ExpressOffersController : public Object, public OfferKind {
public:
    explicit ExpressOffersController(ApplicationConfig<ExpressOffersDataSet>& config = Inject());

    /// Of the hotel where the player is. None before he has been offered one there.
    struct Choice {
        const ExpressOfferSettings* settings = nullptr;
        const ExpressOfferSettings::ExpressOffer* offer = nullptr;
        explicit operator bool() const { return offer; }
    };
    Choice GetOffer() const;
    bool IsOfferEnabled() const;
    bool IsOfferPurchased() const;
    /// It is there, not bought yet, and no payment for it is on its way.
    bool IsForSale() const;

    /// By how much deliveries are faster here; `forceCheckPlane`: would be.
    float CalculateCoefTimer(bool forceCheckPlane = false) const;

    // When the player may like to hear of it
    void UpgradePayoffed();          // he paid for a delivery
    void UpgradeSpeedUppedByAds();   // he watched an ad for one
    void HandleBankClose();          // he left the bank, above the journal

    std::string_view KindName() const override { return "ExpressOffer"; }
    void List(std::vector<Offer>& offers) override;
    OfferPtr Find(std::string_view offerId) override;
    std::vector<RunningOffer> Running() override;
    void OfferPurchased(const Offer& offer) override;

private:
    using Records = RecordMap<std::string, ExpressOffer>;
    Records& RecordsOf(std::string_view branch) const;
    const ExpressOffer* Record() const;
    Choice ChoiceOf(const ExpressOffer* record) const;
    const ExpressOfferSettings* ChooseRow() const;
    void Choose();
    bool Rests(const Shared<TimeData>& last, int minutes) const;
    void SpeedUpDeliveries(const ExpressOfferSettings& row) const;

    RemoteSwitch remote{"ExpressOffers", SwitchState::On};
    const ExpressOffersDataSet& data;
    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    Lazy<OffersFiltersController> filters = Inject();
    TimeController& time = Inject();
    Lazy<PurchasesController> purchases = Inject();
    Lazy<ExpressOfferRequirableActivity> activity = Inject();
};

/// An offer as the store knows it.
Offer ConvertToOffer(const ExpressOfferSettings::ExpressOffer& offer);

}
