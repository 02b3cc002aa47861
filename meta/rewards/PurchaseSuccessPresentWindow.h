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
class SuperHardLevelController;
class UICashDataProvider;

/// A chest that opens by a tap, or by itself, and the reward that flies out of it.
class PurchaseSuccessPresentWindow : public WindowController {
public:
    PurchaseSuccessPresentWindow() { BackgroundHide = true; }
    void Setup(RewardDisplayingModel reward);
    void Describe(Fields& f) override;
    /// The back key opens the chest, and takes the items once they are there.
    std::function<void()> CreateCommand() override;
    void BackgroundClicked() override;

protected:
    void OnEnable() override;
    virtual double ChestOpensAfter() const { return 1; }   // seconds
    virtual void SetRewards();
    /// Puts what is in a reward beside the items that are there.
    void AddSlots(const CashData& reward, RewardSlot& sampleSlot);
    virtual Sequence CreateLanding(bool fromChest);
    virtual float LandsAt(int slot) const;   // seconds after the first
    virtual Task<> ShowGetBtn();             // when all have landed
    Task<> FlipTokens();
    virtual void RewardReceived() { Hide(); }   // all have flown off
    Task<> Present();

    RewardDisplayingModel model;
    Ref<Button> getBtn;
    Ref<BalanceCoinsWidget> balanceCoinsWidget;
    Ref<BalanceCrystalWidget> balanceCrystalWidget;
    std::vector<Ref<RewardSlot>> slots;
    Ref<RewardSlot> sample;
    Tween landing;

private:
    void SetItemsGridLayout();
    void ShowBalance();
    void RetainReward();
    bool IsCredited() const { return model.Receipt && !model.Receipt->IsOpen(); }
    void MarkPage();
    void OpenChest() { isChestOpened = true; }
    void OnGetBtnClicked();
    Task<> Open();
    Task<> Collect();

    ResourceFlyingController& resources = Inject();
    PoppingResourceController& poppingResources = Inject();
    HotelActualCoinProvider& coins = Inject();
    SuperHardLevelController& levels = Inject();
    UICashDataProvider& visuals = Inject();
    Ref<Text> titleText, subTitleText, okButtonText, tapText;
    Ref<Button> chest;
    Ref<Node> chestPicture, itemsLayout, pages, rays;
    bool isChestOpened = false, getButtonClicked = false;
};

/// The same with a chest that the player opens himself.
class ChestWindow : public PurchaseSuccessPresentWindow {
    double ChestOpensAfter() const override { return std::numeric_limits<double>::infinity(); }
};

/// For something that he bought.
class ChestWindowWithCongrats : public ChestWindow {};

/// Two chests that open together: a reward, and another one that comes with it.
class DoubleChestWindow : public ChestWindow {
public:
    void Setup(RewardDisplayingModel reward, CashData second);

private:
    void SetRewards() override;
    CashData second;
};

}
