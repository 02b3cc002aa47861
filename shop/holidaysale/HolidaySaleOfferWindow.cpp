/*
 * Fills the window of the running holiday sale. Setup picks the look by the schedule's skin, has
 * the view make a button for each lot of the setting, and reports the showing. The lots' offers
 * come from the offers controller under the ids that the facade lists.
 */
#include "shop/holidaysale/HolidaySaleOfferWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "shop/OffersController.h"
#include "shop/holidaysale/HolidaySaleOfferFacade.h"
#include "ui/windows/WindowClass.h"
#include <ranges>

namespace velmora {

static const WindowClass<HolidaySaleOfferWindow> window;
template struct Components<HolidaySaleOfferWindowView, HolidaySaleOfferLotView>;

void HolidaySaleOfferLotView::Describe(Fields& f) {
    ShopButtonProvider::Describe(f);
    f(FIELDS(fakeRewardAmountText));
}

void HolidaySaleOfferLotView::Set(const HolidayOfferLotData& lot) {
    // The lot id is also the offer id, so this finds what the facade listed for the lot.
    Init(offers.GetOfferById(lot.lotId, OfferType::HolidaySaleOffer), "SaleBank", "");
    fakeRewardAmountText->SetActive(lot.strikethroughRewardAmount > 0);
    fakeRewardAmountText->SetText(std::to_string(lot.strikethroughRewardAmount));
}

void HolidaySaleOfferWindowView::Describe(Fields& f) {
    TimedOfferView::Describe(f);
    f(FIELDS(lotViewsHolder, lotViewTemplate));
}

void HolidaySaleOfferWindowView::CreateLotViews(const std::vector<HolidayOfferLotData>& lots) {
    // The template is only a pattern and stays hidden; its copies are therefore switched on one by
    // one below.
    lotViewTemplate->SetActive(false);
    // Lots A, B, C are created as C, B, A.
    for (const HolidayOfferLotData& lot : std::views::reverse(lots)) {
        HolidaySaleOfferLotView& view = Templates::Copy(*lotViewTemplate, *lotViewsHolder);
        view.Set(lot);
        view.SetActive(true);
    }
}

void HolidaySaleOfferWindow::Setup(std::string source) {
    HolidaySaleOfferFacade& sale = Inject();
    // The lines below dereference the schedule and its setting. A running sale has both, since the
    // facade begins none without a setting.
    if (!sale.IsActive()) throw std::runtime_error("no holiday sale runs");
    ShowLook<HolidaySaleOfferWindowView>(sale, sale.Schedule()->skinId, "WinterSale")->CreateLotViews(sale.Setting()->lotsData);
    TellShown({.OfferId = sale.Schedule()->id, .OfferType = OfferType::HolidaySaleOffer}, source, {});
}

}
