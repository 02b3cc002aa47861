#pragma once
#include "level/upgrades/UpgradesController.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class ScreenTapTracker;
class Text;
class TooltipSummoner;

/// One thing that has come.
class DeliveredItem : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const UpgradesController::FinishedUpgrade& upgrade);

private:
    Ref<Image> icon;
    Ref<Text> title;
    Ref<TooltipSummoner> tooltip;
};

/// A box arrives, and out of it fly the upgrades that have been delivered. The hotel has them already.
class DeliveryWindow : public WindowController {
public:
    void Setup(std::vector<UpgradesController::FinishedUpgrade> upgrades = {});
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override;

    static std::string CourierTerm(const std::vector<UpgradesController::FinishedUpgrade>& upgrades);

protected:
    void OnEnable() override;

private:
    Task<> Unpack();
    void OpenBox();
    void Get();
    Task<> FlyStuffAnim();

    ScreenTapTracker& taps = Inject();
    Ref<Button> buttonOpenBox, buttonGet;
    Ref<Node> content;
    Ref<DeliveredItem> sample;
    Ref<Text> pablosText;
    std::vector<Ref<DeliveredItem>> pushedItems;
    bool isBoxOpen = false, animDone = false, hide = false;
};

}
