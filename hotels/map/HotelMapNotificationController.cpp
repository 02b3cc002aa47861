/*
 * Decides whether a branch of special hotels should draw the player's eye on the map. Each answer
 * about a branch needs the map enabled and that branch available to be shown. News then comes from
 * comparing the number of hotels on offer with the number saved when the player last opened the
 * branch's screen, or from a hotel to renovate that he can afford. Nothing is remembered here, so
 * each call asks again.
 */
#include "hotels/map/HotelMapNotificationController.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "shop/television/TelevisorController.h"
#include "state/progress/HotelBranch.h"
#include <algorithm>

namespace velmora {

bool HotelMapNotificationController::HasNewHotel(std::string_view branch) {
    ExternalBranchHotelFacadeBase* facade = ExternalBranchHotelFacadeBase::Find(branch);
    // Numbers are compared, not names: with 3 hotels shown before and 4 available now there is
    // news, with 4 and 4 there is none.
    return facade && map.IsEnabled() && provider.IsProgressBranchAvailableToShown(branch) &&
           int(provider.GetAvailableToShownLocationInfos(branch).size()) > facade->shown.Data().bonusHotelCountShown;
}

bool HotelMapNotificationController::IsActive(std::string_view branch) {
    ExternalBranchHotelFacadeBase* facade = ExternalBranchHotelFacadeBase::Find(branch);
    if (!facade || !map.IsEnabled() || !provider.IsProgressBranchAvailableToShown(branch)) return false;
    // New hotels count in any branch, affordable ones only in a renovation branch, and a hotel
    // whose ticket the player already holds is passed over.
    return HasNewHotel(branch) ||
           (facade->branch.isRenovation &&
            std::ranges::any_of(provider.GetAvailableToShownLocationInfos(branch), [facade](const LocationInfoRef& hotel) {
                return facade->CanAffordHotel(hotel->Name) && !facade->HasTicket(hotel->Name);
            }));
}

bool HotelMapNotificationController::HasAdReward(std::string_view branch) {
    const HotelBranch* found = FindHotelBranch(branch);
    return found && found->hasTelevision && map.IsEnabled() && provider.IsProgressBranchAvailableToShown(branch) &&
           uniqueHotelTV.IsExistAdRewardForShow();
}

std::string_view HotelMapNotificationController::ActiveBranch() {
    // When several branches have news, their order in HotelBranches() decides.
    const auto found = std::ranges::find_if(HotelBranches(), [this](const HotelBranch& branch) { return IsActive(branch.id); });
    return found == HotelBranches().end() ? "" : found->id;
}

}
