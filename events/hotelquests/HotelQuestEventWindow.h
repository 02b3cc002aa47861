#pragma once
#include "events/hotelquests/HotelQuestUIModel.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AnimatedProgressBar;
class GivingOutAwardsController;
class HotelQuestTaskItem;
class PrettyTimer;
class ShowableTooltipWidget;
class Text;
class TooltipSummoner;

/// A milestone on the way of the points, with what it gives.
class HotelQuestMilestoneRewardView : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const TrackMark& mark);
    void UpdateView(bool isCompleted);

private:
    Ref<Text> pointAmountText;
    Ref<Node> checkMark, singleRewardImage;
    Ref<TooltipSummoner> singleRewardTooltip;
};

/// Offers more time for crystals when it is over.
class HotelQuestSecondChancePopUp : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void BuySecondChange();
    void DeclineSecondChance() { quests.DeclineSecondChance(); }

    Ref<Text> secondChanceDurationText, secondChangeCrystalPriceText;
    Ref<Button> declineBtn, buyBtn;
    HotelQuestController& quests = Inject();
    WalletController& wallet = Inject();
};

/// The board of the hotel's quests. Each time it replays what happened since the player last looked: bars grow, what is done
/// pays and leaves, the points lead on along the track. Until that has ended it stays open.
class HotelQuestEventWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();

    /// It replays something, or waits for an answer about the second chance.
    bool IsLocked() const { return lockUI; }
    Ref<Node> MilestoneTrack() const;
    Ref<Node> FirstTaskSlot(QuestPoolType pool) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnChanged();
    void OnEventRefreshed();
    void ShowTasks();
    void UpdateLimitsText();
    void UpdatePanelView();
    void ClearUI();
    void OpenInfoWindow();
    void ToggleDailyTimerTooltip();
    Task<> UpdateViewAsync();
    Task<> ReplayTasks();
    Task<> UpdateMilestoneProgressBarAsync();
    Task<> TryGiveRewardAsync();
    void ChangeLockUI(bool isLocked);

    Ref<Node> mainQuestRoot, sideQuestRoot, milestoneRootContainer;
    Ref<HotelQuestTaskItem> questItemSample;
    Ref<HotelQuestMilestoneRewardView> milestoneSample;
    Ref<PrettyTimer> eventTimerText, dailyResetTimerText, nextTasksTimerText;
    Ref<Node> dailyTasksCompletedItemHolderUI, mainTasksCompletedItemHolder;
    Ref<ShowableTooltipWidget> dailyTimerTooltip;
    Ref<Button> showDailyTimerTooltipBtn, openInfoWindowBtn;
    Ref<AnimatedProgressBar> milestoneProgressBarView;
    Ref<Text> currentHotelPointAmountText, mainQuestLimit, sideQuestLimit;
    Ref<HotelQuestSecondChancePopUp> secondChancePopUp;
    std::vector<Ref<HotelQuestTaskItem>> cacheTasksItem;
    std::vector<Ref<HotelQuestMilestoneRewardView>> hotelQuestMilestoneRewardViews;   // by mark
    bool lockUI = false, isQuestCompositionUpdatePending = false;

    HotelQuestController& quests = Inject();
    HotelQuestUIModel& model = Inject();
    HotelQuestContentProvider& content = Inject();
    HotelQuestPersistentDataProvider& seen = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

/// The rules.
class HotelQuestEventInfoWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    Ref<Text> description;
    ProgressControllerFacade& progress = Inject();
};

/// Stands in the lobby while the event runs. Its badge counts what was done since the player last looked.
class HotelQuestLobbyWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

private:
    Task<> Answer() override;
    bool HasPresent() override;
    bool HasNews() override;

    Ref<PrettyTimer> eventTimerText;
    Ref<Text> completedQuestAmountText;
    HotelQuestController& quests = Inject();
    HotelQuestUIModel& model = Inject();
    WindowManager& windows = Inject();
};

/// Holds the widget as long as there is an event.
class HotelQuestWidgetPreloader : public WidgetPreloaderBase {
    bool IsFeatureActive() const override { return quests.IsEnabled(); }
    Node& CreateInstance() override;
    void OnEnable() override;

    HotelQuestController& quests = Inject();
};

}
