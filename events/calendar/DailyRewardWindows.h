#pragma once
#include "events/calendar/DailyRewardView.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class GivingOutAwardsController;
class ItemWidgetSimple;
class WindowManager;

/// The calendar on the wall.
class DailyRewardMainWindow : public WindowController {
public:
    static constexpr const char *AutoOpenInfoId = "daily_reward_auto_open_info", *ShowedPremiumAnimation = "showed_premium_animation";

    void Describe(Fields& f) override;
    void Setup() { isRoundOver = false; }

protected:
    void OnEnable() override;
    void HandleWindowShown() override { Run(Present()); }

private:
    Task<> ScrollToToday();
    void UpdateView();
    void ShowInfo();
    void OnReset();
    Task<> CloseSoon();
    Task<> Present();
    Task<> GiveGoldenRewards();

    Ref<DailyRewardMilestoneView> milestonePrototype;
    PooledObjectsCollection<DailyRewardMilestoneView> milestones;
    Ref<Node> scrollRect, signRoom;   // room for the sign before the first day
    Ref<DailyRewardGoldPathView> goldPathView;
    Ref<Button> infoButton;
    bool isRoundOver = false;
    DailyRewardFacade& calendar = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

/// How it works.
class DailyRewardInfoWindow : public WindowController {};

/// All that the golden line holds, and the way to something that opens it.
class DailyRewardGoldenPathBuyWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();

protected:
    void OnEnable() override;

private:
    void ShowShop();

    Ref<Button> button;
    Ref<ItemWidgetSimple> prototype;
    PooledObjectsCollection<ItemWidgetSimple> items;
    DailyRewardFacade& calendar = Inject();
    UICashDataProvider& visuals = Inject();
    WindowManager& windows = Inject();
};

/// The small calendar in the lobby: today's number, and a dot when there is something to take.
class DailyRewardWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

private:
    Task<> Answer() override;
    bool HasPresent() override;

    Ref<Text> today;
    Ref<Node> gold;   // the golden line is open
    DailyRewardFacade& calendar = Inject();
    WindowManager& windows = Inject();
};

class DailyRewardWidgetPreloader : public WidgetPreloaderBase {
    bool IsFeatureActive() const override;
    std::string CurrentSkinId() const override { return "daily_reward_default"; }
    Node& CreateInstance() override;
    void OnEnable() override;

    DailyRewardFacade& calendar = Inject();
};

}
