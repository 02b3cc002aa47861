#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

class LocationsListDataSetBase;

/// What makes one line of special hotels different from the others.
struct SpecialBranch {
    std::string_view id;
    const LocationsListDataSetBase& (*hotels)();
    std::string_view keyItem;   // opens them
    std::string_view remoteKey;
    PersistentDataFileName file;
    std::string_view newsTerm;   // what the map says of a new hotel
    // For the statistics
    std::string_view keysCurrency, ticketSource;   // of a hotel that keys have opened
    bool areKeysNamedByReward = false;             // instead of by whoever gives it
};

extern const SpecialBranch bonusHotels, alternativeHotels, renovationHotels;

/// What this device has shown of a branch.
struct BonusHotelPersistentData : PersistentDataBase {
    static constexpr int LocalVersion = 0;
    // In files each of these two has the name of the other.
    bool wasFirstHotelShown = false;
    bool wasFirstOpeningShown = false;
    int bonusHotelCountShown = 0;              // on the map
    std::string expeditionUnlockedHotelName;   // to this one a lesson leads first

    void Describe(Fields& f) {
        f("isFirstOpeningBonusHotelActivityShown", wasFirstHotelShown);
        f("isShownFirstAvailableForDisplayBonusHotel", wasFirstOpeningShown);
        f(FIELDS(bonusHotelCountShown, expeditionUnlockedHotelName));
    }
};

}
