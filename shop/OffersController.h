#pragma once
#include "core/StateController.h"
#include "shop/OfferKind.h"

namespace velmora {

class ChestItemsController;
class BankOffersDataSet;
class FeatureAvailability;
class IConcentratedDevelopment;
class IStateProvider;
class TimeController;
template <class T> class ApplicationConfig;

/// All that the game sells, found by id and type, and what an offer gives now.
class OffersController : public StateControllerBase {
public:
    const std::vector<OfferPtr>& Offers();   // of all kinds, in their order
    OfferPtr GetOfferById(std::string_view id);
    OfferPtr GetOfferById(std::string_view id, OfferType type);
    /// Also those that a feature makes on demand. Purchases look here.
    OfferPtr TryGetOffer(std::string_view offerId);
    std::vector<OfferPtr> FindOffers(OfferType type);

    /// Offers that run, of one type or of all. None while offers are switched off.
    std::vector<RunningOffer> Running(std::optional<OfferType> type = {});
    std::optional<RunningOffer> FindRunning(std::string_view offerId, OfferType type);

    /// What the offer gives if it is bought now: windows show it, the press saves it, the payment pays it.
    CashData Reward(const Offer& offer);
    CashData PayrollReward(const Offer& offer);   // the same with its chests unpacked

    CashData PaidAtOnce(const Offer& paid);   // of what was pressed; the rest comes when its kind can give it

    std::string GetSaleIdByOffer(const Offer& offer);

    /// Tells everyone that it was bought: its kind, conditions, buttons.
    void PurchaseOffer(const Offer& offer);

    int CurrentPlayerTier() const;
    void TrySetUpTierTo(int tier);
    void TryDropTier();   // who has not bought for long pays less again
    void LookAtOffer();   // the shop has shown them

    void Init() override { Kinds(); }

    CallbackList<> OnRunningChanged;

private:
    const std::vector<OfferKind*>& Kinds();
    bool IsAvailable(std::string_view feature) const;

    IStateProvider& state = Inject();
    TimeController& time = Inject();
    RandomRewardProvider& randomRewards = Inject();
    ChestItemsController& chests = Inject();
    ApplicationConfig<BankOffersDataSet>& bank = Inject();
    IConcentratedDevelopment& concentratedDevelopment = Inject();
    FeatureAvailability& featureAvailability = Inject();
    Container& container = *ContainerOfMaking();   // kinds need us, too
    std::vector<OfferKind*> kinds;
    std::vector<OfferPtr> offers;
};

}
