/*
 * Sells several lots as one offer, where a lot may add a randomly drawn reward to its fixed one.
 * The draw is made when it is first asked for and is saved under a key of the lot. From then on
 * the window, the purchase and the checks for the end get it through Drawn, so they agree on what
 * is in the offer. OnEnded clears the draws for the next run.
 */
#include "level/offers/GroupSalePremiumHotelOfferFacade.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/ApplicationConfig.h"
#include <algorithm>

namespace velmora {

static const Installer groupSalePremiumHotelOfferInstaller("GroupSalePremiumHotelOfferInstaller", [](Container& c) {
    c.Single<GroupSalePremiumHotelOfferFacade>().As<OfferKind>();
});

static const std::string RandomRewardHolderId = "GroupSalePremiumHotelOffer_RandomReward";
// Lot "a1" is saved as "GSPH_a1". The key holds nothing of the offer, so lots that share an id
// share a draw.
static std::string KeyOf(const HotelOfferLotData& lot) { return "GSPH_" + lot.lotId; }

GroupSalePremiumHotelOfferFacade::GroupSalePremiumHotelOfferFacade(ApplicationConfig<GroupSalePremiumHotelOfferDataSet>& config)
    : SavedHotelOffers(OfferType::GroupSalePremiumHotelOffer, "GroupSalePremiumHotelOffer"), data(config.DataSet()) {
    Plan(data.offerSchedules);
}

state::offers::GroupSalePremiumHotelOfferState& GroupSalePremiumHotelOfferFacade::State() const {
    return state.State().offers.OrNew().groupSalePremiumHotelOfferState.OrNew();
}

// Hotels

ExternalBranchHotelFacadeBase* GroupSalePremiumHotelOfferFacade::BranchOf(std::string_view item) {
    All<ExternalBranchHotelFacadeBase> branches = Inject();
    for (ExternalBranchHotelFacadeBase& branch : branches)
        if (branch.IsTicketId(item)) return &branch;
    return nullptr;
}

static bool IsMissing(const std::string& hotel) {
    const ExternalBranchHotelFacadeBase* branch = GroupSalePremiumHotelOfferFacade::BranchOf(hotel);
    // What is no hotel is never missing, so coins in a reward count neither as wanted nor as left
    // to sell.
    return branch && !branch->HasTicket(hotel);
}

std::vector<std::string> GroupSalePremiumHotelOfferFacade::TicketIds(const HotelOfferData& offer) const {
    std::vector<std::string> ids;
    auto add = [&ids](const std::string& item) {
        // Rests relies on this check: it uses the branch of each id listed here without a test for
        // null.
        if (BranchOf(item)) ids.push_back(item);
    };
    for (const HotelOfferLotData& lot : offer.lotsData) {
        for (const auto& [item, amount] : lot.reward.Items()) add(item);
        if (const RandomRewardConfig* chance = data.FindRandomReward(lot.randomReward))
            for (const RandomRewardConfigItem& place : chance->items)
                for (const RandomRewardGroupConfigItem& item : place.rewardGroup.items) add(item.itemName);
    }
    return ids;
}

bool GroupSalePremiumHotelOfferFacade::IsWanted(const HotelOfferScheduleData&, const HotelOfferData& offer) const {
    return std::ranges::any_of(TicketIds(offer), IsMissing);
}

bool GroupSalePremiumHotelOfferFacade::Rests(const HotelOfferScheduleData& schedule) const {
    // Looks at every offer of the schedule, not just the one that runs, so one branch without its
    // remote data holds up the whole schedule.
    for (const auto& [id, offer] : schedule.offerDictionary)
        for (const std::string& hotel : TicketIds(offer))
            if (!BranchOf(hotel)->IsRemoteDataEnabled()) return true;
    return false;
}

// What is in it

/// No hotel comes twice. One that the player has got elsewhere meanwhile makes room for another, but not while he pays.
CashData GroupSalePremiumHotelOfferFacade::Drawn(const HotelOfferData& offer, const HotelOfferLotData& lot) const {
    const RandomRewardConfig* chance = data.FindRandomReward(lot.randomReward);
    if (!chance) return {};
    if (const std::optional<CashData> saved = randomRewards.LoadReward(RandomRewardHolderId, KeyOf(lot))) {
        const bool isOwned =
            std::ranges::any_of(saved->Items(), [](const auto& item) { return BranchOf(item.key) && !IsMissing(item.key); });
        if (!isOwned || purchases->IsPurchaseOpen(offer.offerId)) return *saved;
        // The old draw has to go first, or the call at the end would load it again.
        randomRewards.ResetSavedReward(RandomRewardHolderId, KeyOf(lot));
    }
    CashData others;
    // This lot has no saved draw at this point, so it adds just its fixed reward. Lots drawn
    // earlier add their draws as well.
    for (const HotelOfferLotData& each : offer.lotsData) {
        others.Add(each.reward);
        others.Add(randomRewards.LoadReward(RandomRewardHolderId, KeyOf(each)).value_or(CashData()));
    }
    // Works on a copy, since the config is shared. Of A, B and C, with A fixed in some lot and B
    // drawn by another, C remains.
    RandomRewardConfig left = *chance;
    for (RandomRewardConfigItem& place : left.items)
        std::erase_if(place.rewardGroup.items, [&](const auto& item) { return others.GetItemAmount(item.itemName) > 0; });
    return randomRewards.LoadOrAddSavedReward(RandomRewardHolderId, KeyOf(lot), left);
}

CashData GroupSalePremiumHotelOfferFacade::RewardWithDrawn(const HotelOfferData& offer, const HotelOfferLotData& lot) const {
    // May make and save the draw, although the method is const.
    return lot.reward + Drawn(offer, lot);
}

void GroupSalePremiumHotelOfferFacade::ModifyReward(const Offer& offer, CashData& reward) {
    if (offer.OfferType != type) return;
    for (const ActiveOffer& each : ActiveOffers())
        if (each.OfferData->offerId == offer.OfferId)
            for (const HotelOfferLotData& lot : each.OfferData->lotsData) reward.Add(Drawn(*each.OfferData, lot));
}

// When it ends

/// Nothing in it is left to sell.
bool GroupSalePremiumHotelOfferFacade::IsOver(const ActiveOffer& offer) const {
    // A lot without a missing hotel does not keep the offer alive. If A is owned and B is not, it
    // goes on; once both are owned, it is over.
    return std::ranges::none_of(offer.OfferData->lotsData, [&](const HotelOfferLotData& lot) {
        return std::ranges::any_of(RewardWithDrawn(*offer.OfferData, lot).Items(), [](const auto& item) { return IsMissing(item.key); });
    });
}

bool GroupSalePremiumHotelOfferFacade::IsPaidElsewhere(const ActiveOffer& offer) const {
    return std::ranges::any_of(offer.OfferData->lotsData, [&](const HotelOfferLotData& lot) {
        return std::ranges::any_of(RewardWithDrawn(*offer.OfferData, lot).Items(),
                                   [&](const auto& item) { return IsMissing(item.key) && purchases->IsOnItsWay(item.key); });
    });
}

/// As long as its dates last, and never shorter than its own time.
DateTime GroupSalePremiumHotelOfferFacade::EndOf(const HotelOfferScheduleData& schedule, DateTime start,
                                                 const LiveopsConfigData& dates) const {
    // If its own time ends on Monday, the filter on Wednesday and the dates on Tuesday, it ends on
    // Wednesday.
    return std::max({SavedHotelOffers::EndOf(schedule, start, dates), schedule.filter.FilterEndTime, dates.EndDateTimeUtc()});
}

void GroupSalePremiumHotelOfferFacade::OnEnded(const ActiveOffer& offer) {
    // The keys know just the lot, so a draw left here would turn up in the next run with the same
    // lot.
    for (const HotelOfferLotData& lot : offer.OfferData->lotsData) randomRewards.ResetSavedReward(RandomRewardHolderId, KeyOf(lot));
}

}
