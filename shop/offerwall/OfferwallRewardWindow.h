#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class BalanceCrystalWidget;
class ResourceFlyingController;
class Text;

/// Shows the crystals that the offerwall has paid. At the press they fly to the others.
class OfferwallRewardWindow : public WindowController {
public:
    void Setup(int crystalAmount);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnButtonClick();
    Task<> FlyAndHide();

    int crystals = 0;
    bool isPressed = false;
    Ref<Text> counter;
    Ref<Node> icon;
    Ref<Button> button;
    Ref<BalanceCrystalWidget> crystalWidget;
    ResourceFlyingController& flying = Inject();
};

}
