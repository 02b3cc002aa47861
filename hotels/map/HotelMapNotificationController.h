#pragma once
#include "engine/object/Inject.h"
#include <string_view>

namespace velmora {

class HotelMapsFeatureController;
class HotelsMapDataProvider;
class UniqueHotelTVController;

/// Whether a branch of special hotels has something that the player should see: a hotel that is new on the map,
/// or one to renovate that he could open now.
class HotelMapNotificationController {
public:
    bool IsActive(std::string_view branch);
    bool HasNewHotel(std::string_view branch);
    /// The first that asks for attention; empty: none.
    std::string_view ActiveBranch();
    /// The television of the unique hotels has an ad. That is no news of hotels, only a dot.
    bool HasAdReward(std::string_view branch);

private:
    HotelMapsFeatureController& map = Inject();
    HotelsMapDataProvider& provider = Inject();
    UniqueHotelTVController& uniqueHotelTV = Inject();
};

}
