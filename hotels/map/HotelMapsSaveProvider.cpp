/*
 * Keeps what the player has seen of the map inside his saved state. Reading changes nothing and
 * gives false or an empty name while no map data exists; writing creates that data when it is
 * missing and then fires StateChangedEvent. No copy is held here, so each call works on the
 * current state.
 */
#include "hotels/map/HotelMapsSaveProvider.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "messages/HotelMapsData.h"
#include "messages/PlayerState.h"

namespace velmora {

bool HotelMapsSaveProvider::Flag(std::string_view key) {
    const auto& saved = state->State().hotelMapsData;
    // Missing map data, a missing key and a key stored as false all give the same answer.
    const bool* flag = saved ? saved->flags.Find(std::string(key)) : nullptr;
    return flag && *flag;
}

void HotelMapsSaveProvider::Mark(std::string_view key) {
    state->State().hotelMapsData.OrNew().flags.Set(std::string(key), true);
    // Fired after the change, so listeners find the new value; it fires even if the flag was set
    // before.
    StateChangedEvent::Fire();
}

std::string HotelMapsSaveProvider::LastShownUnlockedCoreHotelAnimationLocationName() {
    const auto& saved = state->State().hotelMapsData;
    return saved ? saved->lastShownUnlockedHotelAnimationLocationName : "";
}

void HotelMapsSaveProvider::SetLastShownUnlockedCoreHotelAnimationLocationName(std::string hotel) {
    state->State().hotelMapsData.OrNew().lastShownUnlockedHotelAnimationLocationName = std::move(hotel);
    StateChangedEvent::Fire();
}

std::string HotelMapsSaveProvider::LastAnnouncedInWidgetLocationName() {
    const auto& saved = state->State().hotelMapsData;
    return saved ? saved->lastAnnouncedInWidgetLocationName : "";
}

void HotelMapsSaveProvider::SetLastAnnouncedInWidgetLocationName(std::string hotel) {
    state->State().hotelMapsData.OrNew().lastAnnouncedInWidgetLocationName = std::move(hotel);
    StateChangedEvent::Fire();
}

}
