#pragma once
#include "messages/CompositeOfferState.h"
#include "meta/rewards/EventGifts.h"
#include "shop/TimedOffer.h"
#include "shop/sets/CompositeOffersDataSet.h"

namespace velmora {

class ChestItemsController;
class WalletController;
struct RewardDisplayingModel;
template <class T> class ApplicationConfig;

/// A set of offers for some days. Who buys all of them gets a gift, which waits in his save until he takes it.
///
/// Other sets derive from it, with data and a saved state of their own.
class CompositeOffersController : public TimedOffer, public IGivesAway {
public:
    using CompositeOfferState = state::offers::CompositeOfferState;
    using CurrentComposite = state::offers::CurrentComposite;
    explicit CompositeOffersController(ApplicationConfig<CompositeOffersDataSet>& config = Inject());

    std::vector<const CompositeOffer*> ActiveOffers() const;   // of the running set
    const CompositeOfferSettings* Settings() const;
    bool IsOfferPurchased(const std::string& offerId) const { return Current().purchasedOffers.Contains(offerId); }
    bool IsBlocked(const CompositeOffer& offer) const { return !offer.BlockedBy.empty() && !IsOfferPurchased(offer.BlockedBy); }
    bool CanCurrentScheduleBeShownInCurrentLobby() const;

    /// What comes on top of all that was bought: shown before, and waiting once it is earned.
    virtual CashData GetGroupReward();
    virtual bool IsRewardWaiting() const { return !Current().rewardId.empty(); }
    virtual void RewardReceived();   // pays it, once
    virtual RewardDisplayingModel WaitingReward();
    CallbackList<CashData> CompositeRewardReceived;

    /// The lobby opens its window by itself, once a day.
    bool WasDisplayedToday() const;
    void OnDisplayOffer();

    void List(std::vector<Offer>& offers) override;
    std::vector<RunningOffer> Running() override;
    void ModifyReward(const Offer& offer, CashData& reward) override;
    void OfferPurchased(const Offer& offer) override;
    std::vector<EventGift> Gifts() const override;

protected:
    CompositeOffersController(OfferType type, std::string remoteKey, EventSchedule schedule, const CompositeOffersDataSet& data,
                              SwitchState otherwise);

    virtual CompositeOfferState& Saved() const;
    virtual std::vector<const CompositeOffer*> FilterOffersAtStart(std::vector<const CompositeOffer*> offers) { return offers; }
    virtual std::string RandomRewardHolderId() const { return "CompositeOffersController"; }
    virtual std::string RewardWalletSource() const { return "double_offer"; }
    virtual void FirePurchasedEvent(const CompositeOffer& offer);

    CurrentComposite& Current() const { return Saved().currentComposite.OrNew(); }
    bool Begin(const LiveopsConfigData& next) override;
    void End() override;
    bool IsOver() const override;

    const CompositeOffersDataSet& data;
    RandomRewardProvider& randomRewards = Inject();
    ChestItemsController& chests = Inject();

private:
    std::string& ScheduleId() const override { return Current().compositeId; }
    Message* Record() const override { return &Current(); }
    Values<std::string>& Showed() const override { return Saved().showed; }
    bool MustStay() const override;
    std::string RewardId() const;

    WalletController& wallet = Inject();
};
}
