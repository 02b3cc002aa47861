#pragma once
#include "messages/OfferWithProgressionState.h"
#include "meta/rewards/RewardTrack.h"
#include "shop/progression/OfferWithProgressionDataSet.h"
#include "shop/sets/CompositeOffersController.h"

namespace velmora {

class ConditionProvider;

/// A set with a bonus for each lot that is bought. The lobby hands out what the window could not.
class OfferWithProgressionController : public CompositeOffersController, public RewardTrack {
public:
    explicit OfferWithProgressionController(ApplicationConfig<OfferWithProgressionDataSet>& config = Inject());

    int Score() const override { return int(Current().purchasedOffers.size()); }
    bool IsReceived(int mark) const override { return State().giveOutRewardsId.Contains(bonusIds.at(mark)); }

    /// The next bonus that was earned and is not paid yet.
    bool IsRewardWaiting() const override { return NextBonus() >= 0; }
    CashData GetGroupReward() override { return IsRewardWaiting() ? RewardOf(NextBonus()) : CashData(); }
    RewardDisplayingModel WaitingReward() override;
    void RewardReceived() override;

    /// Up to which the player has seen the bar grow; -1: not yet.
    int LastDisplayBonusNumber() const { return State().lastDisplayBonusNumber; }
    void SetLastDisplayBonusNumber(int number);

private:
    state::offers::OfferWithProgressionState& State() const;
    CompositeOfferState& Saved() const override { return State().offerState.OrNew(); }
    Message* Record() const override { return &State(); }
    std::string RandomRewardHolderId() const override { return "OfferWithProgressionController"; }
    void FirePurchasedEvent(const CompositeOffer& offer) override;
    std::vector<const CompositeOffer*> FilterOffersAtStart(std::vector<const CompositeOffer*> offers) override;
    bool Begin(const LiveopsConfigData& next) override;
    void End() override;

    void SetReceived(int mark) override { State().giveOutRewardsId.Add(bonusIds.at(mark)); }
    WalletFlowMessage RewardSource(int) const override { return {"offer_with_progression", "bonus_reward"}; }
    int NextBonus() const;
    void UpdateBonusRewardState();
    void RefreshScheduleLaunchConditionsCache();

    const std::vector<PurchaseBonuseGroup>& groups;
    std::vector<std::string> bonusIds;    // of the marks
    std::vector<std::string> notForHim;   // occurrences that he could not begin when he came into the lobby
    ConditionProvider& conditions = Inject();
};

}
