#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class ObjectivesAssetProvider;
class ObjectivesController;
class Text;

/// Says why the level is lost, and goes by itself.
class LevelFailedWindow : public WindowController {
public:
    /// For developers who are in a hurry it only comes to go.
    void Setup(bool isToVanish = false);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    Task<> Wait();

    float DisappearTime = 3;   // seconds
    bool ImmediateDisappear = false;
    Ref<Node> reason, objective;
    Ref<Text> text;
    ObjectivesController& objectives = Inject();
    ObjectivesAssetProvider& assets = Inject();
};

}
