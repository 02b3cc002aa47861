#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <functional>
#include <string>
#include <vector>

namespace velmora {

class Assets;
class BundlesController;
struct Network_ConnectionStatusChanged;

/// The letters of all texts: those that came with the game, and more of them as soon as the network brings them.
class FontsController : public Object {
public:
    FontsController();

    /// Waits a few seconds for the fonts from elsewhere. The progress goes from 0 to 1.
    Task<> LoadFontsSet(std::function<void(float)> onProgress = {});
    bool IsLanguageSupported(const std::string& language) const;
    CallbackList<> OnFontsApplied;

private:
    void OnNetwork(const Network_ConnectionStatusChanged& event);
    void TryLoadRemoteFonts();
    Task<> LoadRemoteFontsAsync();
    void ApplyFonts();

    Assets& assets = Inject();
    BundlesController& bundles = Inject();
    std::vector<std::string> supportedLanguages;   // by the fonts that came with the game; empty: all
    Task<> remoteFonts;
    bool isFontsRemoteLoaded = false, isMainFontsLoadFinished = false;
};

}
