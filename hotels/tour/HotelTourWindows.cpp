/*
 * Fills the tour's windows: the rules, the sale of the ticket and the offer of a present for an
 * ad. Both Setup methods start from the player's current tour and fail if there is none; what they
 * store is used by the later calls, so Setup has to come first.
 */
#include "hotels/tour/HotelTourWindows.h"
#include "engine/asset/Texts.h"
#include "engine/ui/Text.h"
#include "hotels/tour/HotelTourFacade.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchasingAnalyticsController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<HotelTourRulesWindow> rules;
static const WindowClass<HotelTourPurchaseTicketWindow> ticket;
static const WindowClass<HotelTourAdsRewardPopup> byAds;

// The ticket

void HotelTourPurchaseTicketWindow::Describe(Fields& f) {
    TicketWindow::Describe(f);
    f(FIELDS(title, noAds));
}

void HotelTourPurchaseTicketWindow::Setup() {
    tour = tours.Current();
    // Road, OfferId and Goods use the pointer without asking again.
    if (!tour) throw std::runtime_error("Can't find offer by the HotelTour!");
    Texts& texts = Inject();
    title->SetTerm("HotelTour/Ticket/Window", {{"hotel_name", texts.Get("Hotels/" + tour->Hotel() + "/Name")}});
    noAds->SetActive(tours.AreAdsOffered(*tour) && !tour->IsOver());
}

void HotelTourPurchaseTicketWindow::Show(std::string source) {
    OffersController& offers = Inject();
    PurchasingAnalyticsController& analytics = Inject();
    // An unknown offer is just not reported; the window opens all the same.
    if (const OfferPtr offer = offers.GetOfferById(OfferId())) analytics.OfferWindowShow(*offer, source);
    TicketWindow::Show(std::move(source));
}

Pass& HotelTourPurchaseTicketWindow::Road() const { return *tour; }
std::string HotelTourPurchaseTicketWindow::OfferId() const { return tour->TicketOfferId(); }

CashData HotelTourPurchaseTicketWindow::Goods() const {
    CashData sum;
    // Past the end of the list the last chapter repeats, so more marks can be reached than are
    // listed. With 30 listed and 33 reached, all 33 are looked at.
    for (int mark = 0; mark < std::max(tour->MarksCount(), tour->ReachedMarks()); ++mark)
        if (!tour->IsTaken(mark, PassLine::Paid)) sum.Add(tour->Mark(mark).paid.reward);
    return sum;
}

// A film for a present

void HotelTourAdsRewardPopup::Setup(int mark) {
    HotelTour* tour = tours.Current();
    if (!tour) throw std::runtime_error("[HotelTourAdsRewardPopup] Free reward not found in RewardPointModel");
    // The name is kept, not the tour, so that the ad pays for this hotel even if the player's
    // place changes.
    hotel = tour->Hotel();
    Offer(*tour, mark, PassLine::Free, AdTypes::HotelTourFreeReward);
}

void HotelTourAdsRewardPopup::Watch(int mark, PassLine) { tours.StartWatchingAdForReward(hotel, mark); }

}
