#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <map>
#include <string>

namespace velmora {

template <class T> class ApplicationConfig;
class IConfigProvider;
struct LoadingScreenSkinDataSet;
class LoadingScreenView;
class Node;
class Scenes;

/// Covers the game while scenes change. Each scene may have a skin of its own.
class LoadingScreen : public Object {
public:
    LoadingScreen();

    /// While it is visible its picture stays: one change of scenes may load several.
    void Show(std::string_view sceneName);
    void Hide();
    bool IsVisible() const { return isVisible; }

    /// From 0 to 1.
    void SetProgress(float progress);
    /// How far the bar has come: it follows the progress smoothly.
    float DisplayedProgress() const;
    bool IsBarFull() const { return DisplayedProgress() == 1; }

private:
    std::string ChooseSkin(std::string_view sceneName) const;
    Ref<LoadingScreenView> GetView(const std::string& skinId);

    Scenes& scenes = Inject();
    Lazy<IConfigProvider> configs = Inject();
    Lazy<ApplicationConfig<LoadingScreenSkinDataSet>> skins = Inject();
    Ref<Node> viewContainer;
    std::map<std::string, Ref<LoadingScreenView>> views;   // by skin
    Ref<LoadingScreenView> currentView;
    bool isVisible = false;
};

}
