#pragma once
#include "shop/progression/OfferWithProgressionController.h"
#include "shop/sets/SetWindow.h"

namespace velmora {

class RewardedMilestonesProgressBarView;

/// The lots, and a bar that comes to a bonus with each.
class OfferWithProgressionView : public SetView {
public:
    void Describe(Fields& f) override;
    void Show(CompositeOffersController& shownSets, const std::string& source) override;
    Task<> ReceiveRewards() override;

private:
    int SeenLots() const override { return offer.LastDisplayBonusNumber() + 1; }

    Ref<RewardedMilestonesProgressBarView> progressBar;
    bool hasComeByItself = false;   // then it tells at once what the whole cake brings
    OfferWithProgressionController& offer = Inject();
};

class OfferWithProgressionWindow : public SetWindow {
public:
    explicit OfferWithProgressionWindow(OfferWithProgressionController& offer = Inject()) : SetWindow(offer, "Cake", "qzr_wholesale_co") {}
};

}
