#pragma once
#include "meta/rewards/RewardDisplayingModel.h"
#include "meta/rewards/RewardSlot.h"
#include "ui/windows/WindowController.h"
#include <cmath>
#include <limits>

namespace velmora {

class BalanceCoinsWidget;
class BalanceCrystalWidget;
class HotelActualCoinProvider;
class PoppingResourceController;
class ResourceFlyingController;
class UICashDataProvider;

/// A chest that opens by a tap, or by itself, and the reward that flies out of it.
class PurchaseSuccessPresentWindow : public WindowController {
public:
    void Setup(RewardDisplayingModel reward);
    void Describe(Fields& f) override;
    /// The back key opens the chest, and takes the items once they are there.
    std::function<void()> CreateCommand() override;

protected:
    void OnEnable() override;
    virtual double ChestOpensAfter() const { return 2.5; }   // seconds

private:
    void FillSlots();
    void ShowBalance();
    void RetainReward();
    bool IsCredited() const { return model.Receipt && !model.Receipt->IsOpen(); }
    void MarkPage();
    void OpenChest() { isChestOpened = true; }
    void OnGetBtnClicked();
    Task<> Present();
    Task<> Open();
    void LandItems(bool fromChest);
    Task<> Collect();

    ResourceFlyingController& resources = Inject();
    PoppingResourceController& poppingResources = Inject();
    HotelActualCoinProvider& coins = Inject();
    UICashDataProvider& visuals = Inject();
    RewardDisplayingModel model;
    Ref<Text> titleText, subTitleText, okButtonText, tapText;
    Ref<Button> chest, getBtn;
    Ref<Node> chestPicture, itemsLayout, pages, rays;
    Ref<RewardSlot> sample;
    Ref<BalanceCoinsWidget> balanceCoinsWidget;
    Ref<BalanceCrystalWidget> balanceCrystalWidget;
    std::vector<Ref<RewardSlot>> slots;
    bool isChestOpened = false, getButtonClicked = false;
};

/// The same with a chest that the player opens himself.
class ChestWindow : public PurchaseSuccessPresentWindow {
    double ChestOpensAfter() const override { return std::numeric_limits<double>::infinity(); }
};

/// For something that he bought.
class ChestWindowWithCongrats : public ChestWindow {};

}
