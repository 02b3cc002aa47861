/*
 * Decides whether developer tools may be used, from the build, the environment and a marker for
 * the device.
 */
#include "core/debug/CheaterInfoProvider.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "engine/object/Container.h"
#include <cstdlib>

namespace velmora {

static const Installer cheaterInfoProviderInstaller("CheaterInfoProvider", [](Container& c) { c.Single<CheaterInfoProvider>(); });

bool CheaterInfoProvider::IsPossibleInBuild() {
#ifdef NDEBUG
    return false;
#else
    // Only the presence of the variable counts, not its value.
    return std::getenv("VELMORA_DEVELOPER");
#endif
}

Task<bool> CheaterInfoProvider::IsCheaterAsync() {
    std::string device = DeviceId();
    // A device whose flag is already on needs no marker.
    if (IsPossibleInBuild() && !isCheater && !device.empty())
        isCheater = co_await markers.Exists("cheaters/device_id/velmora_android/" + device);
    co_return IsCheater();
}

}
