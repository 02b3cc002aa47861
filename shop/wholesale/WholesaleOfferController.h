#pragma once
#include "shop/sets/CompositeOffersController.h"

namespace velmora {

class WholesaleOfferDataSet : public CompositeOffersDataSet {};
struct WholesaleOfferScheduleSet : ScheduleDataSet {};

/// Single lots, and all of them at one price: the lot whose id sorts last. Who has taken one by itself can't have that any more.
class WholesaleOfferController : public CompositeOffersController {
public:
    explicit WholesaleOfferController(ApplicationConfig<WholesaleOfferDataSet>& config = Inject());
    std::string WholesaleOfferId() const;
    bool CanShowWholesaleLot() const;
    bool IsRewardWaiting() const override { return false; }   // a market has no gift

private:
    CompositeOfferState& Saved() const override;
    std::string RandomRewardHolderId() const override { return "WholesaleOfferController"; }
    void FirePurchasedEvent(const CompositeOffer& offer) override;
    std::vector<const CompositeOffer*> FilterOffersAtStart(std::vector<const CompositeOffer*> offers) override;
    bool IsOver() const override;
};

}
