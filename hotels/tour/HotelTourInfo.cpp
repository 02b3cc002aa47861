/*
 * Names the presents of a tour for the save, checks that a tour's lists can be followed level by
 * level, and reads what its ticket costs.
 */
#include "hotels/tour/HotelTourInfo.h"
#include "engine/Format.h"
#include "state/progress/LocationInfo.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

std::string HotelTourReward::IdReward() const {
    // Chapter 2 and level 9 give the type's number followed by "_2_9".
    return idReward.empty() ? Format("{0}_{1}_{2}", int(rewardType), chapter, level) : idReward;
}

void HotelTourLocationInfo::Check() const {
    for (const auto* list : {&hotelTourRewards, &cycleHotelTourRewards}) {
        if (!std::ranges::is_sorted(*list, {}, &HotelTourReward::level))
            throw std::runtime_error("presents stand in the order of their levels");
        for (const HotelTourReward& each : *list)
            if (each.level < 1 || each.rewardType == FreeOrPaidRewardType::None)
                throw std::runtime_error("a present needs a level and a type");
    }
    if (cycleHotelTourRewards.empty()) return;
    const HotelTourReward &first = cycleHotelTourRewards.front(), &last = cycleHotelTourRewards.back();
    // The repeated chapter continues both counts: after chapter 5 ending at level 40 it must be
    // chapter 6 and start at 41 or later.
    if (hotelTourRewards.empty() || first.chapter != hotelTourRewards.back().chapter + 1 || first.level <= hotelTourRewards.back().level)
        throw std::runtime_error("the chapter that comes again follows the others");
    // With a length of 7 and a first present at level 41, the last may stand at 47 but not at 48.
    if (last.chapter != first.chapter || last.level - first.level >= last.chapterLevel)
        throw std::runtime_error("its last present tells how long it is");
}

HotelTourOfferData HotelTourOfferData::Of(const LocationInfo& hotel) {
    HotelTourOfferData ticket;
    // The text "null" leaves the offer id empty.
    if (hotel.Main.HotelTourTicket.text != "null") FromJson(hotel.Main.HotelTourTicket.text, ticket);
    return ticket;
}

}
