#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <functional>

namespace velmora {

class AnalyticsController;
class ContentCatalog;
class IRemoteSettingsProvider;
class RequiredBundlesLoader;
struct BuildConfigsSettings;

/// Start-up's way to the newest content: first what this device knows, then what the servers have.
class AddressableCatalogController : public Object {
public:
    /// Without a question to anyone.
    Task<> LoadCachedCatalog();
    /// Once per run; later calls wait for the first or return at once. A catalog that could not be had is fetched for the next start.
    Task<> LoadActualCatalog();

private:
    Task<> Update();
    Task<int> FindTargetVersion();
    Task<> LoadActualCatalogToBackgroundAsync(int version);

    BuildConfigsSettings& build = Inject();
    ContentCatalog& catalog = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    RequiredBundlesLoader& requiredBundles = Inject();
    Lazy<AnalyticsController> analytics = Inject();
    Task<> update;
    bool isCatalogLoaded = false;
};

}
