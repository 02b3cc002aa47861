#pragma once
#include "people/unions/offer/UnionOfferController.h"
#include "shop/sets/CompositeOfferWindow.h"

namespace velmora {

/// An offer with what it brings for the others.
class UnionOfferWindowLot : public CompositeOfferWindowLot {
public:
    void Describe(Fields& f) override;
    void Set(CompositeOffersController& ownSets, const CompositeOffer& shownLot, const std::string& source) override;
    void SetAvailability() override;

private:
    Ref<SimpleRewardWidget> gift;
    Ref<Node> giftIcon, giftCompleteIcon;   // still to give, and given
    UnionOfferController& offers = Inject();
};

class UnionOfferWindow : public SetWindow {
public:
    explicit UnionOfferWindow(UnionOfferController& offers = Inject()) : SetWindow(offers, "Round", "qzr_union_co") {}
};

}
