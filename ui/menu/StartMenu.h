#pragma once
#include "engine/object/Component.h"

namespace velmora {

class AnalyticsController;
class Animator;
class Button;
class Preferences;
class StartMenuBundleController;
class Text;
class WindowManager;
struct BuildConfigsSettings;

/// The title screen. Its buttons wait, with a spinner, until the hotel's content is on the device.
class StartMenu : public Component {
public:
    /// A button that leads out of the menu, and what turns beside its words while it can't be used.
    struct NavigationButton {
        Ref<Button> button;
        Ref<Node> label, loading;
        void SetInteractable(bool interactable);
        void Describe(Fields& f);
    };
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;

private:
    void Refresh();

    std::vector<NavigationButton> navigationButtons;
    Ref<StartMenuBundleController> bundles;
    Ref<Text> versionLabel;
    Ref<Node> settingsButton;
    std::vector<Ref<Animator>> skeletonGraphics;   // who stands around, and still as long as the buttons wait
    bool isFirstLoadingCompleted = false;

    AnalyticsController& analytics = Inject();
    BuildConfigsSettings& build = Inject();
    Preferences& preferences = Inject();
    WindowManager& windows = Inject();
};

}
