#pragma once
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class Headquarters;
class ISceneLoader;
class WindowManager;

/// The place of the house's button in the lobby. It is there as soon as the house can be seen.
class EnterHeadquartersWidgetController : public Component {
protected:
    void OnCreate() override;
    void OnEnable() override { UpdateView(); }

private:
    void UpdateView();
    Ref<Node> widget;
    Headquarters& house = Inject();
};

/// The way into the house, or first to what is still missing. Its dot says that something is ready there, can be had, or opens.
class EnterHeadquartersWidget : public LobbyButton {
protected:
    Task<> Answer() override;
    bool HasPresent() override;

private:
    Headquarters& house = Inject();
    WindowManager& windows = Inject();
    Lazy<ISceneLoader> scenes = Inject();
};

}
