/*
 * Waits for the remote switch and reads the rest of the setting before EnabledStateChanged is
 * raised, so listeners find RemoteData up to date.
 */
#include "core/settings/FtueService.h"
#include "core/Installer.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer ftueInstaller("FtueInstaller", [](Container& c) { c.Single<FtueService>(); });

Task<> FtueService::InitAsync() {
    co_await remote.Ask();
    remote.Read(RemoteData);
    Log::Info("[FtueRemoteDataProvider] Initialization completed. Enabled: {0}", IsEnabled() ? "True" : "False");
    EnabledStateChanged();
}

}
