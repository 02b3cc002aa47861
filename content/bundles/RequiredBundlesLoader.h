#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <functional>
#include <string>

namespace velmora {

class FontsController;

/// Brings in what the first window needs: fonts.
class RequiredBundlesLoader : public Object {
public:
    /// Never fails: without the network the fonts that came with the game serve. The progress goes from 0 to 1.
    Task<> ReloadRequiredBundles(std::function<void(float)> onProgress = {});
    bool IsRequiredBundlesLoaded() const { return isRequiredBundlesLoaded; }
    /// Whether the loaded fonts can show it.
    bool IsLanguageSupported(const std::string& language) const;

private:
    FontsController& fonts = Inject();
    bool isRequiredBundlesLoaded = false;
};

}
