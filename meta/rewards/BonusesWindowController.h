#pragma once
#include "engine/asset/Texts.h"
#include "meta/rewards/RewardDisplayingModel.h"
#include "meta/rewards/RewardSlot.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ResourceFlyingController;
class UICashDataProvider;

/// What the player receives, and why. Whoever opens it credits it, when the receipt is signed or before.
struct BonusesWindowModel {
    CashData Items;
    std::vector<ItemVisualData> ExtraItems;   // what no wallet knows
    std::string Title, Body;   // terms
    std::string Button = "Bonuses/BonusesWindow/ReceiveButton";
    bool LaunchFlyingResources = true;   // false: they are only announced
    std::shared_ptr<RewardReceipt> Receipt;
};

/// A plain list of presents with one button: gifts, refunds, what an event still owed.
class BonusesWindowController : public WindowController {
public:
    void Setup(BonusesWindowModel model);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnGainRewardButtonClick();
    Task<> LaunchResourcesAndHide();

    ResourceFlyingController& resources = Inject();
    UICashDataProvider& visuals = Inject();
    BonusesWindowModel model;
    Ref<Text> titleLabel, bodyLabel, buttonLabel;
    Ref<Button> gainRewardButton;
    Ref<Node> rewardsLayout;
    Ref<RewardSlot> sample;
    std::vector<Ref<RewardSlot>> slots;
    bool isGained = false;
};

}
