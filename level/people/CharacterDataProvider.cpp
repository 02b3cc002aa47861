/*
 * Looks up walking speeds in the balance of the current location. Settings are read anew at each
 * call, so a change of hotel takes effect at once.
 */
#include "level/people/CharacterDataProvider.h"
#include "state/progress/LocationInfo.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

CharacterConfigSettings CharacterDataProvider::Settings() const {
    const LocationInfoRef location = progress->CurrentProgress().CurrentLocation();
    // Without a location, default settings apply.
    return location ? location->Balance().CharacterSettings : CharacterConfigSettings();
}

std::optional<int> CharacterDataProvider::TryGetServantSpeedMultiplier(ServantRole role) {
    for (const ServantSpeedData& data : Settings().servantSpeedSettings)
        if (data.characterType == role) return data.speedMultiplierPercent;
    return {};
}

std::optional<GuestSpeedData> CharacterDataProvider::Find(std::string_view guest) const {
    // An empty name would otherwise match an entry with an empty prefix.
    if (guest.empty()) return {};
    // The first match wins, so a longer prefix must stand before a shorter one: if "Gran" comes
    // before "Granny", "Granny2" gets the values of "Gran".
    for (const GuestSpeedData& data : Settings().guestSpeedSettings)
        if (guest.starts_with(data.skinIdPrefix)) return data;
    return {};
}

std::optional<int> CharacterDataProvider::TryGetGuestSpeedMultiplier(std::string_view guest) {
    std::optional<GuestSpeedData> data = Find(guest);
    return data ? std::optional(data->speedMultiplierPercent) : std::nullopt;
}

GuestSpeedGroup CharacterDataProvider::GetGuestSpeedGroup(std::string_view guest) {
    std::optional<GuestSpeedData> data = Find(guest);
    return data ? data->speedGroup : GuestSpeedGroup::None;
}

}
