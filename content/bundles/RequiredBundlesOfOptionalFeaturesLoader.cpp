/*
 * Reads a list of bundle keys from a config asset and downloads them in one request, telling
 * whether that worked. LoadBundles only puts log lines around TryLoadBundles. No result is kept
 * between calls, so each call reads the config and asks for the bundles again.
 */
#include "content/bundles/RequiredBundlesOfOptionalFeaturesLoader.h"
#include "content/bundles/BundlesController.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"

namespace velmora {

static constexpr const char* ConfigKey = "Configs/RequiredBundlesOfOptionalFeaturesConfig";

struct RequiredBundlesOfOptionalFeaturesConfig {
    std::vector<std::string> requiredBundleKeys;
    void Describe(Fields& f) { f(FIELDS(requiredBundleKeys)); }
};

Task<bool> RequiredBundlesOfOptionalFeaturesLoader::LoadBundles() {
    Log::Info("RequiredBundlesOfOptionalFeaturesLoader. Bundles loading started. {0}", Clock::RealNow());
    bool isLoaded = co_await TryLoadBundles();
    Log::Info("RequiredBundlesOfOptionalFeaturesLoader. Bundles loading finished. {0}", Clock::RealNow());
    co_return isLoaded;
}

Task<bool> RequiredBundlesOfOptionalFeaturesLoader::TryLoadBundles() {
    RequiredBundlesOfOptionalFeaturesConfig config;
    AssetRef file = co_await assets.Load(ConfigKey);
    if (!file || !TryParse(*file, config)) co_return Log::Error("RequiredBundlesOfOptionalFeaturesLoader. Config was not loaded."), false;
    // With an empty list the answer is true and no download is asked for.
    co_return config.requiredBundleKeys.empty() || co_await bundles.DownloadBundlesForKeysAsync(config.requiredBundleKeys);
}

}
