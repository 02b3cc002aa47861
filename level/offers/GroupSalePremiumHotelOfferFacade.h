#pragma once
#include "level/offers/HotelOffers.h"
#include "messages/GroupSalePremiumHotelOfferState.h"

namespace velmora {

class ExternalBranchHotelFacadeBase;
template <class T> class ApplicationConfig;

/// Several special hotels at one price. Chance chooses some of them among those that the player lacks, and keeps to its choice.
class GroupSalePremiumHotelOfferFacade : public SavedHotelOffers<state::offers::GroupSalePremiumHotelOfferState> {
public:
    explicit GroupSalePremiumHotelOfferFacade(ApplicationConfig<GroupSalePremiumHotelOfferDataSet>& config = Inject());

    /// Of an offer that runs.
    CashData RewardWithDrawn(const HotelOfferData& offer, const HotelOfferLotData& lot) const;
    /// Null for what is no special hotel.
    static ExternalBranchHotelFacadeBase* BranchOf(std::string_view item);

    void ModifyReward(const Offer& offer, CashData& reward) override;

private:
    state::offers::GroupSalePremiumHotelOfferState& State() const override;
    CashData Drawn(const HotelOfferData& offer, const HotelOfferLotData& lot) const;
    std::vector<std::string> TicketIds(const HotelOfferData& offer) const;   // also those that may be drawn
    bool IsWanted(const HotelOfferScheduleData& schedule, const HotelOfferData& offer) const override;
    bool IsOver(const ActiveOffer& offer) const override;
    bool IsPaidElsewhere(const ActiveOffer& offer) const override;
    bool Rests(const HotelOfferScheduleData& schedule) const override;
    DateTime EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData& dates) const override;
    void OnEnded(const ActiveOffer& offer) override;

    const GroupSalePremiumHotelOfferDataSet& data;
    RandomRewardProvider& randomRewards = Inject();
};

}
