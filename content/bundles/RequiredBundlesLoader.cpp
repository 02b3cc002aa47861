/*
 * Runs the font loading of FontsController as the one step that the start requires, and sets a
 * flag when it has ended, even if the remote fonts did not come in time.
 */
#include "content/bundles/RequiredBundlesLoader.h"
#include "content/bundles/FontsController.h"
#include "engine/Log.h"

namespace velmora {

Task<> RequiredBundlesLoader::ReloadRequiredBundles(std::function<void(float)> onProgress) {
    Log::Info("[RequiredBundlesLoader] LoadRequiredBundles: {0};", Clock::RealNow());
    co_await fonts.LoadFontsSet(std::move(onProgress));
    Log::Info("[RequiredBundlesLoader]: LoadFontsSet completed! {0};", Clock::RealNow());
    isRequiredBundlesLoaded = true;
}

bool RequiredBundlesLoader::IsLanguageSupported(const std::string& language) const { return fonts.IsLanguageSupported(language); }

}
