#include "content/bundles/RequiredBundlesLoader.h"
#include "content/bundles/FontsController.h"

namespace velmora {

Task<> RequiredBundlesLoader::ReloadRequiredBundles(std::function<void(float)> onProgress) {
    co_await fonts.LoadFontsSet(std::move(onProgress));
    isRequiredBundlesLoaded = true;
}

bool RequiredBundlesLoader::IsLanguageSupported(const std::string& language) const { return fonts.IsLanguageSupported(language); }

}
