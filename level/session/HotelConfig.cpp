/*
 * Reads one hotel's settings from its scene, announces the hotel when it starts, and answers which
 * orders cost a guest.
 */
#include "level/session/HotelConfig.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<HotelConfig>;

void HotelConfig::Describe(Fields& f) { f(FIELDS(banishOrders, thanksColors, botHints)); }

void HotelConfig::OnStart() { EventManager::Fire(HotelInitialized()); }

/// "GB_MoveIn" is how a booster orders "MoveIn".
bool HotelConfig::BanishesGuest(std::string_view order) const {
    const std::string_view usual = order.starts_with("GB_") ? order.substr(3) : order;
    // Both spellings are tried: an entry "MoveIn" also catches "GB_MoveIn", but an entry
    // "GB_Feast" does not catch "Feast".
    return std::any_of(banishOrders.begin(), banishOrders.end(), [&](const std::string& each) { return each == order || each == usual; });
}

}
