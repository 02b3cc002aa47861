#pragma once
#include "engine/object/Inject.h"
#include "messages/BankOffersState.h"
#include "shop/OfferKind.h"
#include "shop/Turn.h"
#include "shop/bank/BankOffersDataSet.h"
#include "shop/bank/BankSlots.h"

namespace velmora {

template <class T> class ApplicationConfig;
class IStateProvider;
class OffersController;
class OffersFiltersController;
class TimeController;

/// The halves of the bank.
ENUM(BankType, Small, Big);

/// The bank's lots: which are on sale, for how long, and how many are left of them.
///
/// A lot with a lifetime ends when that is over or all are bought, rests, and begins anew.
class BankOffersController : public Object, public OfferKind {
public:
    std::string_view KindName() const override { return "SmallBankOffer"; }
    void List(std::vector<Offer>& offers) override;
    void OfferPurchased(const Offer& offer) override;

    std::vector<OfferPtr> GetOffers();            // all that are on sale
    std::vector<OfferPtr> GetSmallBankOffers();   // as many as there is room for
    std::vector<OfferPtr> GetBigBankOffers();

    /// Notes where the lot is now in its running and resting, and tells when it has ended.
    void UpdateOfferStatus(const Offer& offer);
    /// The lot has ended, by time or because all are bought.
    CallbackList<Offer> OnOfferTimeExpiredEvent;

    static bool HasTimer(const Offer& offer) { return offer.Cooldown >= 1 && offer.Lifetime >= 1; }
    static bool HasQuantity(const Offer& offer) { return offer.Quantity >= 1 && offer.Cooldown >= 1; }
    int GetPurchaseCount(const Offer& offer) const { return TurnOf(offer).count; }
    TimeSpan RemainingTime(const Offer& offer) const;   // less than nothing while it rests
    bool IsOfferInFinalStage(const Offer& offer) const;

    TimeSpan RemainingCooldownTimeForOffer(const Offer& offer) const;
    void ResetQuantity(const Offer& offer);
    void DebugResetCooldown(const Offer& offer);   // its rest is over

private:
    std::vector<OfferPtr> OffersOf(BankType bank);
    bool IsIrrelevant(const Offer& offer);
    Shared<BankOfferState> GetBankOfferState(const Offer& offer) const;
    Shared<BankOfferState> TryGetBankOfferState(const Offer& offer);
    Turn TurnOf(const Offer& offer) const;
    void StartOffer(BankOfferState& saved, DateTime start) const;

    ApplicationConfig<BankOffersDataSet>& config = Inject();
    IStateProvider& state = Inject();
    Lazy<OffersController> offersController = Inject();
    OffersFiltersController& filters = Inject();
    TimeController& time = Inject();
};

}
