/*
 * Turns the configured holiday offers into shop offers and tells which of them run now. List
 * builds them from the shared offer data and adds the holiday, the place and a special price;
 * Running later picks those whose Event is the current holiday's id.
 */
#include "events/holidays/HolidayOffers.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/holidays/HolidaysManager.h"
#include "messages/HolidaysEventsState.h"
#include "messages/PlayerState.h"
#include "shop/OffersController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<HolidayOffersDataSet> settings("HolidayOffersSettings");
static const Installer holidayOffersInstaller("HolidayOffers", [](Container& c) { c.Single<HolidayOffers>().As<OfferKind>(); });

HolidayOffers::HolidayOffers(ApplicationConfig<HolidayOffersDataSet>& config) : data(config.DataSet()) {}

void HolidayOffers::List(std::vector<Offer>& offers) {
    for (const HolidayEventOfferData& each : data.offers) {
        std::optional<Offer> offer = data.MakeOffer(each.OfferId, OfferType::HolidayOffer);
        // An entry for which no offer can be made is left out, and the others still go in.
        if (!offer) continue;
        offer->Event = each.Event;
        offer->LotPlace = each.LotPlace;
        // Replaces the whole price: 30 with "TreeToys" costs 30 TreeToys, while 0 keeps the
        // offer's own.
        if (each.SpecialOrPrice > 0) offer->Price = {{each.SpecialOrCurrency, each.SpecialOrPrice}};
        offers.push_back(*offer);
    }
}

/// In the holiday's market, while it is open.
std::vector<RunningOffer> HolidayOffers::Running() {
    std::vector<RunningOffer> running;
    const auto& saved = state.State().holidaysEvents;
    // The open market is also what allows CurrentHoliday to be dereferenced below.
    if (!saved || saved->holidays.empty() || !holidays->IsMarketOpen()) return running;   // nobody has met one yet
    for (const OfferPtr& offer : all->FindOffers(OfferType::HolidayOffer))
        if (offer->Event == holidays->CurrentHoliday()->HolidayId)
            running.push_back({.offer = offer, .end = holidays->EndDateTimeUtc(), .id = holidays->EventId()});
    return running;
}

}
