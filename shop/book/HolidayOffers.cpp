/*
 * Turns the holiday rows of the data set into offers for the shop. The container installs
 * HolidayOffers as an OfferKind, and List builds an offer from each row, giving it the event, the
 * place in the book and, where the row sets one, a price in holiday currency. MultiOfferWindow
 * later sorts the offers into lots by that place. A debug page opens the book and pays out toys.
 */
#include "shop/book/HolidayOffers.h"
#include "core/Installer.h"
#include "core/debug/DebugPage.h"
#include "engine/object/Container.h"
#include "shop/OffersController.h"
#include "shop/book/MultiOfferWindow.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const SettingsEntry<HolidayOffersDataSet> settings("HolidayOffersSettings");
static const Installer installer("HolidayOffers", [](Container& c) { c.Single<HolidayOffers>().As<OfferKind>(); });

HolidayOffers::HolidayOffers(ApplicationConfig<HolidayOffersDataSet>& config) : data(config.DataSet()) {}

void HolidayOffers::List(std::vector<Offer>& offers) {
    for (const HolidayEventOfferData& each : data.offers) {
        std::optional<Offer> offer = data.MakeOffer(each.OfferId, OfferType::HolidayOffer);
        // A row whose offer cannot be made is left out, and the others still get in.
        if (!offer) continue;
        offer->Event = each.Event;
        offer->LotPlace = each.LotPlace;
        // A special price replaces the whole Price and is not added to it: "TreeToys" with 60
        // gives the single item TreeToysCurrency, 60. At 0 the price from MakeOffer stays.
        if (each.SpecialOrPrice > 0) offer->Price = {{each.SpecialOrCurrency + "Currency", each.SpecialOrPrice}};
        offers.push_back(*offer);
    }
}

/// Until there are holidays, only testers open the book.
class HolidayOffersPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Button("Open the book", [this] {
            windows.ShowWindow<MultiOfferWindow>("debug", offers.FindOffers(OfferType::HolidayOffer), std::string("debug"));
        });
        rows.Button("100 fir tree toys", [this] { wallet.Payroll({{"TreeToysCurrency", 100}}, {"debug"}); });
    }
    OffersController& offers = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};
static const DebugPageEntry page("Holiday offers", TypeOf<HolidayOffersPage>());

}
