#pragma once
#include "meta/rewards/RewardDisplayingModel.h"
#include "meta/rewards/RewardSlot.h"
#include "ui/windows/WindowController.h"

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
    /// Once the items are there, the back key takes them.
    std::function<void()> CreateCommand() override;

protected:
    void OnEnable() override;

private:
    void FillSlots();
    void ShowBalanceOf(std::string_view itemId);
    void RetainReward();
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
    Ref<Text> titleText, subTitleText, okButtonText;
    Ref<Button> chest, getBtn;
    Ref<Node> itemsLayout, pages, rays;
    Ref<RewardSlot> sample;
    Ref<BalanceCoinsWidget> balanceCoinsWidget;
    Ref<BalanceCrystalWidget> balanceCrystalWidget;
    std::vector<Ref<RewardSlot>> slots;
    bool isChestOpened = false, getButtonClicked = false;
};

}
