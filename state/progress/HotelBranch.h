#pragma once
#include <span>
#include <string_view>

namespace velmora {

class LocationsListDataSetBase;

namespace state {
struct PlayerState;
}
namespace state::bonus_hotel {
struct BonusHotelData;
}
namespace state::progress {
struct ProgressState;
}

/// A line of hotels with a progress of its own, and all in which it differs from the others: a new line is a row.
struct HotelBranch {
    std::string_view id;
    int number;   // in reports; never given twice
    const LocationsListDataSetBase& (*hotels)();
    bool isRenovation = false;   // of old houses that are made new, each with a story

    // An event's, which come and go with it; the map does not know them. Its lobby is the MainMenuType of the same name
    bool isOfEvent = false;
    int region = 0;                                                              // where they lie
    state::progress::ProgressState& (*progress)(state::PlayerState&) = nullptr;   // as it is saved

    // Special hotels, each with a ticket
    state::bonus_hotel::BonusHotelData* (*tickets)(state::PlayerState& player, bool make) = nullptr;   // as they are saved
    std::string_view keyItem;                                                                          // opens them
    std::string_view remoteKey;
    std::string_view file;
    std::string_view newsTerm, saleTerm;   // what the map says of a new hotel, and of one that is on sale
    bool hasTelevision = false;            // of its own, on the map
    // For the statistics
    std::string_view keysCurrency, ticketSource;   // of a hotel that keys have opened
    bool areKeysNamedByReward = false;             // instead of by whoever gives it
};

/// The core game is the first.
std::span<const HotelBranch> HotelBranches();
/// Null for a line that does not exist.
const HotelBranch* FindHotelBranch(std::string_view id);

}
