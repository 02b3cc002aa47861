#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <map>
#include <string>

namespace velmora {

template <class T> class ApplicationConfig;
class BundlesController;
class ConditionProvider;
class IConfigProvider;
struct LoadingScreenSkinDataSet;
class LoadingScreenView;
class Node;
class Scenes;

/// Covers the game while scenes change. Each scene may have a skin of its own; one that did not come with the game is fetched
/// when it is first wanted, and shows from the next time on.
class LoadingScreen : public Object {
public:
    LoadingScreen();

    /// While it is visible its picture stays: one change of scenes may load several.
    void Show(std::string_view sceneName);
    void Hide();
    bool IsVisible() const { return isVisible; }
    const std::string& SkinId() const { return shownSkinId; }   // the last one

    /// From 0 to 1.
    void SetProgress(float progress);
    /// How far the bar has come: it follows the progress smoothly.
    float DisplayedProgress() const;
    bool IsBarFull() const { return DisplayedProgress() == 1; }

private:
    std::string ChooseSkin(std::string_view sceneName);
    bool IsHere(const std::string& skinId);
    Task<> DownloadView(std::string skinId, std::string bundle);
    Ref<LoadingScreenView> GetView(const std::string& skinId);

    Scenes& scenes = Inject();
    Lazy<BundlesController> bundles = Inject();
    Lazy<IConfigProvider> configs = Inject();
    Lazy<ApplicationConfig<LoadingScreenSkinDataSet>> skins = Inject();
    Lazy<ConditionProvider> conditions = Inject();
    Ref<Node> viewContainer;
    std::map<std::string, Ref<LoadingScreenView>> views;   // by skin
    std::map<std::string, Task<>> activeLoads;             // the same
    Ref<LoadingScreenView> currentView;
    std::string shownSkinId;
    bool isVisible = false;
};

}
