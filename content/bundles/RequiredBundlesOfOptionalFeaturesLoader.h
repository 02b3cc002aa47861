#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class Assets;
class BundlesController;

/// Fetches the content without which no optional feature may show: assets/Configs/RequiredBundlesOfOptionalFeaturesConfig.json.
class RequiredBundlesOfOptionalFeaturesLoader : public Object {
public:
    /// False when something of it is missing; the next call tries again.
    Task<bool> LoadBundles();

private:
    Task<bool> TryLoadBundles();

    Assets& assets = Inject();
    BundlesController& bundles = Inject();
};

}
