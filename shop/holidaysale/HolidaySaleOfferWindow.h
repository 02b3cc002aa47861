#pragma once
#include "shop/ShopButtonProvider.h"
#include "shop/TimedOfferWindow.h"

namespace velmora {

class HolidaySaleOfferFacade;
struct HolidayOfferLotData;

class HolidaySaleOfferLotView : public ShopButtonProvider {
public:
    void Describe(Fields& f) override;
    void Set(const HolidayOfferLotData& lot);

private:
    Ref<Text> fakeRewardAmountText;   // struck out: what it was before
    OffersController& offers = Inject();
};

class HolidaySaleOfferWindowView : public TimedOfferView {
public:
    void Describe(Fields& f) override;
    /// The last one stands first.
    void CreateLotViews(const std::vector<HolidayOfferLotData>& lots);

private:
    Ref<Node> lotViewsHolder;
    Ref<HolidaySaleOfferLotView> lotViewTemplate;
};

/// The lots of a holiday. Its look is that of the dates.
class HolidaySaleOfferWindow : public TimedOfferWindow {
public:
    /// `source` is for the statistics. Only while the sale runs.
    void Setup(std::string source);
};

}
