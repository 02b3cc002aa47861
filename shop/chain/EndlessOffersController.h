#pragma once
#include "messages/EndlessOfferState.h"
#include "shop/TimedOffer.h"
#include "shop/chain/EndlessOffersDataSet.h"

namespace velmora {

class AnalyticsController;
class WalletController;
template <class T> class ApplicationConfig;

/// Presents and bargains in a row: each one that is taken leads to the next, and never to an end. Badges bring more on the way.
class EndlessOffersController : public TimedOffer {
public:
    using CurrentEndless = state::offers::CurrentEndless;
    explicit EndlessOffersController(ApplicationConfig<EndlessOffersDataSet>& config = Inject());

    const EndlessOfferSettings* Settings() const;
    int CurrentStep() const { return Current().step; }
    const EndlessOffer* LotAt(int step) const;   // null behind the last one, where none comes again

    /// Takes the present that is next. False for any other lot.
    bool OnFreeGained(const EndlessOffer& lot);

    /// What the badges lead to now; none when nothing is left to earn.
    const EndlessAdditionalReward* GetAdditionalReward() const;
    int EarnedBadges() const { return Current().earnedBadges; }
    CallbackList<CashData> OnBadgesRewardReceived;   // it is the player's already

    /// Whether its window shall open by itself now.
    bool IsWindowDue() const;
    void OnDisplayOffer();

    void List(std::vector<Offer>& offers) override;
    std::vector<RunningOffer> Running() override;
    void OfferPurchased(const Offer& offer) override;

private:
    CurrentEndless& Current() const;
    std::string& ScheduleId() const override { return Current().scheduleId; }
    Message* Record() const override { return &Current(); }
    Values<std::string>& Showed() const override;
    bool Begin(const LiveopsConfigData& next) override;
    void End() override;
    bool IsOver() const override { return !LotAt(CurrentStep()); }
    bool MustStay() const override;
    void GoOn(const EndlessOffer& taken);
    void GainBadgesReward(const EndlessAdditionalReward& reward);

    const EndlessOffersDataSet& data;
    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
};

}
