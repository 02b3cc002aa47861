/*
 * Settles which number the player goes by once the state has loaded. The save's number comes
 * first, then the one in this device's preferences, then a newly drawn one. The preferences get a
 * copy, so that a later game without a number finds it again.
 */
#include "platform/accounts/UserIdSaveDataProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "engine/Random.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/UserIdData.h"

namespace velmora {

static constexpr std::string_view idKey = "UserId";

static const Installer userIdSaveDataProviderInstaller("UserIdSaveDataProvider", [](Container& c) {
    c.Single<UserIdSaveDataProvider>().As<IStateControllerInterface>();
});

/// A new game on a known device keeps its player's number.
void UserIdSaveDataProvider::PostLoad() {
    std::string& saved = state.State().userIdData.OrNew().UserId;
    if (saved.empty()) {
        saved = preferences.GetText(idKey);
        if (saved.empty()) saved = DrawId();
        StateChangedEvent::Fire();
    }
    // The exchange hands back the number held before, so loading the same one again ends here
    // without another write or Identify.
    if (std::exchange(userId, saved) == saved) return;
    preferences.SetText(idKey, userId);
    preferences.Save();
    analytics.Identify(userId);
}

}
