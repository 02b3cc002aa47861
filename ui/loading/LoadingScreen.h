#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <map>
#include <string>

namespace velmora {

class LoadingScreenView;
class Node;
class Scenes;

/// Covers the game while scenes change. Each scene may have a picture of its own.
class LoadingScreen : public Object {
public:
    LoadingScreen();

    void Show(std::string_view sceneName);
    void Hide();
    bool IsVisible() const;

    /// From 0 to 1.
    void SetProgress(float progress);
    /// How far the bar has come: it follows the progress smoothly.
    float DisplayedProgress() const;

private:
    std::string ChooseSkin(std::string_view sceneName);
    LoadingScreenView& GetView(const std::string& skinId);

    Scenes& scenes = Inject();
    Ref<Node> viewContainer;
    std::map<std::string, Ref<LoadingScreenView>> views;   // by skin
    Ref<LoadingScreenView> currentView;
};

}
