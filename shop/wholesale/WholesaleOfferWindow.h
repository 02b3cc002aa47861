#pragma once
#include "shop/sets/SetWindow.h"
#include "shop/wholesale/WholesaleOfferController.h"

namespace velmora {

/// The single lots, and the big one with all that is in them, which leaves as soon as one of them is bought.
class WholesaleOfferView : public SetView {
public:
    void Describe(Fields& f) override;
    void Show(CompositeOffersController& shownSets, const std::string& source) override;
    Task<> CompleteLots() override;
    Task<> ReceiveRewards() override { return {}; }

private:
    int PurchasedLots() const override;
    CompositeOfferWindowLot& SampleFor(const CompositeOffer& lot) const override;
    bool HasWholesaleLot() const;
    void UpdateSubTitle();

    Ref<CompositeOfferWindowLot> wholesaleOfferLotView;   // a sample
    Ref<Text> subTitleText;
    WholesaleOfferController& wholesale = Inject();
};

class WholesaleOfferWindow : public SetWindow {
public:
    explicit WholesaleOfferWindow(WholesaleOfferController& offer = Inject()) : SetWindow(offer, "Market", "qzr_wholesale_co") {}
};

}
