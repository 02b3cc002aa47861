/*
 * Declares the sale of special hotels: a base with all the rules, and three thin kinds that only
 * choose its data and hotel facade. Callers ask TryGetActiveHotelRewardOffer for a hotel's offer
 * and read its details through Sale.
 */
#pragma once
#include "level/offers/HotelOffers.h"
#include "messages/ActiveHotelSaleOfferState.h"
#include "messages/HotelSaleOfferState.h"

namespace velmora {

// Declared only, as references are all this header needs; code that uses their members must
// include the full types.
class ExternalBranchHotelFacadeBase;
class HotelMapsFeatureController;
struct AlternativeHotelFacade;
struct BonusHotelFacade;
struct RenovationHotelFacade;
template <class T> class ApplicationConfig;

/// Sells special hotels of one branch, each with presents around it. Who owns the hotel is not offered it.
class HotelSaleOfferFacadeBase : public SavedHotelOffers<state::offers::HotelSaleOfferState> {
public:
    // Held by reference, so the hotel facade must outlive this object.
    ExternalBranchHotelFacadeBase& branch;

    // The cast is unchecked: pass only offers planned from this family's data sets, as others have
    // a different schedule type behind them.
    static const HotelSaleOfferScheduleData& Sale(const ActiveOffer& offer) {
        return static_cast<const HotelSaleOfferScheduleData&>(*offer.ScheduleData);
    }
    /// What runs for that hotel.
    std::optional<ActiveOffer> TryGetActiveHotelRewardOffer(std::string_view hotel, HotelSaleOfferSubType subType) const;

protected:
    HotelSaleOfferFacadeBase(OfferType type, std::string remoteKey, const HotelSaleOfferDataSetBase& data,
                             ExternalBranchHotelFacadeBase& branch);

private:
    state::offers::HotelSaleOfferState& State() const override;
    bool IsWanted(const HotelOfferScheduleData& schedule, const HotelOfferData& offer) const override;
    bool IsOver(const ActiveOffer& offer) const override;
    bool IsPaidElsewhere(const ActiveOffer& offer) const override;
    bool Rests(const HotelOfferScheduleData& schedule) const override;
    DateTime EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData& dates) const override;
    bool IsKnown(const std::string& scheduleId) const override;

    // Read when an end is computed, so a sale's clock depends on the map's state at that moment.
    HotelMapsFeatureController& map = Inject();
};

// The default arguments are injected, so the container can build it without being given any.
struct BonusHotelSaleOfferFacade : HotelSaleOfferFacadeBase {
    BonusHotelSaleOfferFacade(ApplicationConfig<HotelSaleOfferDataSet>& config = Inject(), BonusHotelFacade& hotels = Inject());
};
struct AlternativeHotelSaleOfferFacade : HotelSaleOfferFacadeBase {
    AlternativeHotelSaleOfferFacade(ApplicationConfig<AlternativeHotelSaleOfferDataSet>& config = Inject(),
                                    AlternativeHotelFacade& hotels = Inject());
};
struct RenovationHotelSaleOfferFacade : HotelSaleOfferFacadeBase {
    RenovationHotelSaleOfferFacade(ApplicationConfig<RenovationHotelSaleOfferDataSet>& config = Inject(),
                                   RenovationHotelFacade& hotels = Inject());
};

}
