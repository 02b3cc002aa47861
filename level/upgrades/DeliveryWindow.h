#pragma once
#include "level/upgrades/UpgradesController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class HotelAccessStarEffectController;
class Image;
class Scenes;
class ScreenTapTracker;
class Text;
class Texts;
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

protected:
    void OnEnable() override;

private:
    std::string SelectTerm(const std::vector<UpgradesController::FinishedUpgrade>& upgrades) const;
    Task<> Unpack();
    void OpenBox();
    void Get();
    Task<> FlyStuffAnim();

    ScreenTapTracker& taps = Inject();
    Texts& texts = Inject();
    Ref<Button> buttonOpenBox, buttonGet;
    Ref<Node> content;
    Ref<DeliveredItem> sample;
    Ref<Text> pablosText;
    std::vector<Ref<DeliveredItem>> pushedItems;
    bool isBoxOpen = false, animDone = false, hide = false;
};

/// Has the player unpack what has been delivered.
class ShowDeliveries : public LobbyStep {
public:
    bool IsWanted() const override { return upgrades.HasFinishedUpgrades(); }
    Task<> Show() override;

private:
    UpgradesController& upgrades = Inject();
    HotelAccessStarEffectController& stars = Inject();
    Scenes& scenes = Inject();
};

}
