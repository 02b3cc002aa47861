#pragma once
#include "shop/sets/CompositeOffersController.h"

namespace velmora {

class UnionController;

class UnionOfferDataSet : public CompositeOffersDataSet {};
struct UnionOfferScheduleSet : ScheduleDataSet {};

/// A set for the members of a union. Each of its offers also brings a gift for all the others, who find it in their chat.
class UnionOfferController : public CompositeOffersController {
public:
    explicit UnionOfferController(ApplicationConfig<UnionOfferDataSet>& config = Inject());

    bool IsOfferAvailable() const;
    /// What an offer brings for each of the others; nothing when the data has lost it.
    CashData GetGiftReward(const std::string& offerId) const;

    std::vector<RunningOffer> Running() override;
    /// The gift is owed from now on, whatever becomes of the set, the network or the game.
    void OfferPurchased(const Offer& offer) override;

private:
    CompositeOfferState& Saved() const override;
    std::string RandomRewardHolderId() const override { return "UnionOfferController"; }
    std::string RewardWalletSource() const override { return "union_offer"; }
    void FirePurchasedEvent(const CompositeOffer& offer) override;
    void OnUnionStateUpdated();

    UnionController& unions = Inject();
    bool wasAvailable = false;
};

}
