/*
 * Sells hotels through three facades that share one base and differ in offer type, remote key,
 * data set and hotel facade. The base plans the schedules when it is built and then answers the
 * questions of the offer logic: whether an offer is wanted, over, paid for already, resting, and
 * when it ends. Owning the ticket is what rules a hotel out. All kinds keep their state in one
 * shared message.
 */
#include "level/offers/HotelSaleOfferFacade.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

// The fold binds each type once under both interfaces. The second one is what IsKnown collects, so
// a kind bound without it would be left out there.
template <class... Facade> static void Bind(Container& c) {
    (c.Single<Facade>().template As<OfferKind>().template As<HotelSaleOfferFacadeBase>(), ...);
}
static const Installer sales("HotelSaleOfferInstaller", &Bind<BonusHotelSaleOfferFacade, AlternativeHotelSaleOfferFacade>);
static const Installer renovationSale("RenovationHotelSaleOfferInstaller", &Bind<RenovationHotelSaleOfferFacade>);

BonusHotelSaleOfferFacade::BonusHotelSaleOfferFacade(ApplicationConfig<HotelSaleOfferDataSet>& config, BonusHotelFacade& hotels)
    : HotelSaleOfferFacadeBase(OfferType::HotelSaleOffer, "HotelSaleOffer", config.DataSet(), hotels) {}
AlternativeHotelSaleOfferFacade::AlternativeHotelSaleOfferFacade(ApplicationConfig<AlternativeHotelSaleOfferDataSet>& config,
                                                                 AlternativeHotelFacade& hotels)
    : HotelSaleOfferFacadeBase(OfferType::HotelSaleOfferAlternative, "AlternativeHotelSaleOffer", config.DataSet(), hotels) {}
RenovationHotelSaleOfferFacade::RenovationHotelSaleOfferFacade(ApplicationConfig<RenovationHotelSaleOfferDataSet>& config,
                                                               RenovationHotelFacade& hotels)
    : HotelSaleOfferFacadeBase(OfferType::HotelSaleOfferRenovation, "RenovationHotelSaleOffer", config.DataSet(), hotels) {}

HotelSaleOfferFacadeBase::HotelSaleOfferFacadeBase(OfferType type, std::string remoteKey, const HotelSaleOfferDataSetBase& data,
                                                   ExternalBranchHotelFacadeBase& branch)
    : SavedHotelOffers(type, std::move(remoteKey)), branch(branch) {
    Plan(data.offerSchedules);
}

state::offers::HotelSaleOfferState& HotelSaleOfferFacadeBase::State() const {
    return state.State().offers.OrNew().hotelSaleOfferState.OrNew();
}

bool HotelSaleOfferFacadeBase::IsKnown(const std::string& scheduleId) const {
    // The saved state is shared, so an id in it may belong to a sibling kind. The call below names
    // HotelOffers explicitly; a virtual call would come back here without end.
    All<HotelSaleOfferFacadeBase> all = Inject();
    for (HotelSaleOfferFacadeBase& each : all)
        if (each.HotelOffers::IsKnown(scheduleId)) return true;
    return false;
}

/// The first hotel in it must still be for sale.
bool HotelSaleOfferFacadeBase::IsWanted(const HotelOfferScheduleData&, const HotelOfferData& offer) const {
    // The first ticket found decides and later ones are not looked at: with ticket A owned and
    // ticket B not, the offer is unwanted. Without a ticket it is unwanted as well.
    for (const HotelOfferLotData& lot : offer.lotsData)
        for (const auto& [item, amount] : lot.reward.Items())
            if (branch.IsTicketId(item)) return !branch.HasTicket(item);
    return false;
}

// The hotel's name serves as its ticket id, so the offer ends however the ticket was gained.
bool HotelSaleOfferFacadeBase::IsOver(const ActiveOffer& offer) const { return branch.HasTicket(Sale(offer).hotelName); }
bool HotelSaleOfferFacadeBase::IsPaidElsewhere(const ActiveOffer& offer) const { return purchases->IsOnItsWay(Sale(offer).hotelName); }
bool HotelSaleOfferFacadeBase::Rests(const HotelOfferScheduleData&) const { return !branch.IsRemoteDataEnabled(); }

DateTime HotelSaleOfferFacadeBase::EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData& dates) const {
    const HotelSaleOfferSubType subType = static_cast<const HotelSaleOfferScheduleData&>(schedule).subType;
    // Scheduled sales always have a clock, Original ones only while the map is off, and other
    // subtypes have none. Without a clock the end is DateTime::Max, and owning the hotel still
    // ends the sale.
    const bool hasClock = subType == HotelSaleOfferSubType::Scheduled || (subType == HotelSaleOfferSubType::Original && !map.IsEnabled());
    return hasClock ? HotelOffers::EndOf(schedule, start, dates) : DateTime::Max;
}

std::optional<HotelOffers::ActiveOffer> HotelSaleOfferFacadeBase::TryGetActiveHotelRewardOffer(std::string_view hotel,
                                                                                               HotelSaleOfferSubType subType) const {
    // Hotel and subtype must both match, as one hotel may be on sale under different subtypes. An
    // offer that runs but is not for sale is passed over.
    for (ActiveOffer& each : ActiveOffers())
        if (IsForSale(each) && Sale(each).hotelName == hotel && Sale(each).subType == subType) return std::move(each);
    return {};
}

}
