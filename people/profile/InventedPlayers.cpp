/*
 * Makes up opponents by drawing names and faces from two separate lists and pairing them by
 * position.
 */
#include "people/profile/InventedPlayers.h"
#include "core/utils/EnumerableExtensions.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "people/profile/ProfileController.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<PlayerNamesDataSet> names("PlayerNamesSettings");

void PlayerNamesDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(UserNames));
}

std::vector<InventedPlayer> InventPlayers(int count) {
    ApplicationConfig<PlayerNamesDataSet>& known = Inject();
    IconAvatarDataProvider& avatars = Inject();
    ProfileController& profile = Inject();
    // Takes the list by value, so erasing the player's own entry does not touch the settings.
    auto draw = [count](std::vector<std::string> all, const std::string& own) {
        std::erase(all, own);
        return GetNRandomElements(std::move(all), count);
    };
    const std::vector<std::string> names = draw(known.DataSet().UserNames, profile.UserName());
    const std::vector<std::string> faces = draw(avatars.ReadyAvatarsIds(), profile.AvatarId());
    std::vector<InventedPlayer> players;
    // Either list may run short: for a count of 5 with three names drawn, the players at 3 and 4
    // get random names, and those beyond the last face share the default one. The count must not
    // be negative, as the cast would make it huge.
    for (std::size_t i = 0; i < std::size_t(count); ++i)
        players.push_back({i < names.size() ? names[i] : ProfileController::GetRandomUserName(),
                           i < faces.size() ? faces[i] : avatars.DefaultAvatarId()});
    return players;
}

}
