/*
 * Registers the services of the configuration with the container and later creates those that must
 * exist without being asked for. The three installers belong together: FirebaseRemoteConfigsSource
 * needs the settings provider registered by the last one, and LocationInfosLoader the download
 * controller of the second. ResolveConfigs can only work once these registrations have been made.
 */
#include "core/Installer.h"
#include "engine/Log.h"
#include "state/configs/ConfigMetaList.h"
#include "state/configs/ConfigProvider.h"
#include "state/configs/ConfigsAnalyticsController.h"
#include "state/configs/ConfigsResolver.h"
#include "state/configs/ConfigsTechAnalyticsController.h"
#include "state/configs/ContentDownloadController.h"
#include "state/configs/FirebaseRemoteConfigsSource.h"
#include "state/configs/JsonConfigParser.h"
#include "state/configs/LocationInfosLoader.h"
#include "state/configs/RemoteConfigsSettings.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/configs/SavedConfigsSource.h"
#include "state/configs/SettingsEntry.h"
#include "state/configs/SpreadSheetConfigsSource.h"

namespace velmora {

static const Installer configs("ConfigsInstaller", [](Container& c) {
    c.Single<RemoteConfigsSettings>();
    // Each settings entry binds itself, so a new data set with an entry needs no line of its own
    // here.
    for (const AnySettingsEntry* entry : AnySettingsEntry::All()) entry->bind(c);
    // Five sources share the interface IConfigMetaSource. A further source has to be registered
    // under it in the same way to be found through it.
    c.Single<SpreadSheetConfigsSourceDefault>().As<IConfigMetaSource>();
    c.Single<SpreadSheetConfigsSourceOthers>().As<IConfigMetaSource>();
    // This source and the debug one are also registered as state controllers, with a single object
    // serving both interfaces.
    c.Single<StateConfigsSource>().As<IConfigMetaSource, IStateControllerInterface>();
    c.Single<DebugConfigsSource>().As<IConfigMetaSource, IStateControllerInterface>();
    c.Single<FirebaseRemoteConfigsSource>().As<IConfigMetaSource>();
    c.Single<ConfigMetaList>();
    c.Single<ConfigProvider>().As<IConfigProvider>();
    c.Single<JsonConfigParser>();
    c.Single<LocationInfosLoader>();
    c.Single<PersistentDataProvider<ConfigsTechAnalyticsPersistentData>>();
    c.Single<ConfigsTechAnalyticsController>();
    c.Single<ConfigsAnalyticsController>();
});

static const Installer downloads("ContentDownloadController",
                                 [](Container& c) { c.Single<ContentDownloadController>().As<IRemoteConfigsPreload>(); });
static const Installer remoteSettings("RemoteSettingsInstaller",
                                      [](Container& c) { c.Single<RemoteSettingsProvider>().As<IRemoteSettingsProvider>(); });

void ConfigsResolver::ResolveConfigs(Container& container) {
    Log::Info("ConfigsResolver. Resolving configs.");
    // The services are named by text, so the compiler does not notice when one of these classes is
    // renamed; the list has to be changed along with it. They are made in the order given.
    for (std::string_view service : {"ConfigMetaList", "ConfigProvider", "ConfigsTechAnalyticsController", "ConfigsAnalyticsController"})
        container.MakeNamed(service);
}

}
