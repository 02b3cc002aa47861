#pragma once
#include "engine/ui/Button.h"
#include "events/calendar/DailyReward.h"

namespace velmora {

class AdvertisingButton;
class DailyRewardFacade;
class PrettyTimer;
class ResourceFlyingController;
class Text;
class TooltipSummoner;
class UICashDataProvider;

/// A window of the calendar. Its present is on the shutters; once it is taken, a guest looks out.
class DailyRewardView : public Component {
public:
    void Describe(Fields& f) override;
    void SetDailyRewardData(const DailyReward& reward);
    /// The lock springs off before the player's eyes.
    void OpenLock();

protected:
    void OnEnable() override;

private:
    void Refresh();
    void ShowReward();
    void Receive();
    void OnRewardReceive(const DailyReward& received);
    Task<> Open(CashData reward);

    DailyReward visibleDailyRewardData;
    bool isOpening = false;
    std::vector<std::string> shutterLooks, guests;   // pictures, which change with the days
    std::vector<Ref<Node>> shutters;
    Ref<Node> guest, rewardIcon, lock;
    Ref<Text> rewardText;
    Ref<TooltipSummoner> tooltipSummoner;
    Ref<Button> rewardButton;
    Ref<AdvertisingButton> bonusButton;
    Ref<PrettyTimer> timer;
    DailyRewardFacade& calendar = Inject();
    UICashDataProvider& visuals = Inject();
    ResourceFlyingController& flying = Inject();
};

/// A day: a golden window above, that for everybody below.
class DailyRewardMilestoneView : public Component {
public:
    void Describe(Fields& f) override;
    void SetMilestoneNumber(int number);
    void OpenLock() { premiumDailyRewardView->OpenLock(); }

private:
    Ref<DailyRewardView> premiumDailyRewardView, dailyRewardView;
    Ref<Text> milestoneNumberText;
    Ref<Node> available, notAvailable, line;   // the line leads to the day before
    DailyRewardFacade& calendar = Inject();
};

/// The sign at the golden line, for who can't open it yet. It stands beside the newest open day that has a golden present, and stays
/// in sight however far the days are pushed.
class DailyRewardGoldPathView : public Button {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void SetMilestone(Ref<Node> column, bool isFirstDay) {
        milestone = std::move(column);
        isFirst = isFirstDay;
    }

protected:
    void OnCreate() override;

private:
    void OnLateUpdate() override;
    void ShowBuyWindow();

    Ref<Node> viewportRect, left, right;   // arrows, where the sign stands left or right of the day
    Ref<Node> milestone;
    bool isFirst = false;
};

}
