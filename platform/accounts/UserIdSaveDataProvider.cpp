#include "platform/accounts/UserIdSaveDataProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "engine/file/Digest.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/UserIdData.h"
#include <random>

namespace velmora {

static constexpr std::string_view idKey = "UserId";

static const Installer installer("UserIdSaveDataProvider",
                                 [](Container& c) { c.Single<UserIdSaveDataProvider>().As<IStateControllerInterface>(); });

static std::string DrawId() {
    std::random_device chance;
    std::string bytes(16, '\0');
    for (char& byte : bytes) byte = char(chance());
    std::string id = ToHex(bytes);
    for (int hyphen : {20, 16, 12, 8}) id.insert(hyphen, "-");
    return id;
}

/// A new game on a known device keeps its player's number.
void UserIdSaveDataProvider::PostLoad() {
    std::string& saved = state.State().userIdData.OrNew().UserId;
    if (saved.empty()) {
        saved = preferences.GetText(idKey);
        if (saved.empty()) saved = DrawId();
        StateChangedEvent::Fire();
    }
    if (std::exchange(userId, saved) == saved) return;
    preferences.SetText(idKey, userId);
    preferences.Save();
    analytics.Identify(userId);
}

}
