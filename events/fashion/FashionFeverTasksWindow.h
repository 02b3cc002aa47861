#pragma once
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AnimatedProgressBar;
class Button;
class FashionFeverHotel;
class FashionFeverUIPersistentDataProvider;
class GivingOutAwardsController;
class PrettyTimer;
class ResourceFlyingController;
class RewardedMilestonesProgressBarView;
class ShowableTooltipWidget;
class Tabs;
class Text;
class Texts;
class UICashDataProvider;
class WindowManager;

/// A task as a line: how far it is, and what it pays. The windows around a level show the same.
class FashionFeverTaskView : public Component {
public:
    void Describe(Fields& f) override;
    /// `before`: what the player has seen of it.
    void Show(const FashionTaskSlot& now, const CashData& reward, int before);
    /// Grows to that.
    Task<> Replay(int count);
    void ShowDone();

private:
    Ref<Node> icon, rewardIcon, factor, done;
    Ref<Text> descriptionText, rewardText, factorText;
    Ref<AnimatedProgressBar> progressBar;
    Texts& texts = Inject();
    UICashDataProvider& visuals = Inject();
};

/// One of the three lines of a hotel, and what can be done with it.
class FashionFeverTasksSlot : public Component {
public:
    void Describe(Fields& f) override;
    void Show(int hotel, int slot);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();
    void OnChange(int hotel, int slot);
    void Take();
    void AskToChange();
    void Change();
    void Wake();
    void WakeByAd();

    int hotel = -1, slot = -1;
    std::string shownTask;
    Ref<FashionFeverTaskView> task;
    Ref<Node> rest, cutOut;   // of the brown paper, when it is done
    Ref<Button> takeButton, changeButton, confirmButton, wakeButton, adButton;
    Ref<Text> changePriceText, wakePriceText;
    Ref<PrettyTimer> restTimer;
    Ref<ShowableTooltipWidget> changeTooltip;

    FashionFeverModel& event = Inject();
    FashionFeverDailyQuestsModel& tasks = Inject();
    FashionFeverUIPersistentDataProvider& seen = Inject();
    GivingOutAwardsController& awards = Inject();
    ResourceFlyingController& flying = Inject();
};

/// The tasks of each hotel, a chest for every second one that is done, and the way to the hotels.
class FashionFeverTasksWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    /// -1: where the player is.
    void Setup(int hotel = -1);
    /// The bar of today's chests still runs, or one opens.
    bool IsReplaying() const { return isReplaying; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowHotel(int hotel);
    void ShowTabs();
    void OnTaskChange() { ReplayChests(); }
    void OnEventUpdated();
    void OnScoreChanged();
    void ShowRules();
    void ReplayChests();
    Task<> Replay();
    Task<> GiveChest(int chest);
    int ShownTasks() const;
    void Go();

    bool isReplaying = false, isChanged = false;
    Ref<PrettyTimer> eventTimer, dayTimer;
    Ref<Text> eventLikesText, hotelNameText, hotelText;
    Ref<Node> hotelPicture, hotelLock, here, closed;
    Ref<AnimatedProgressBar> hotelLikes;
    Ref<Button> openHotelButton, infoButton;
    Ref<Tabs> hotels;
    std::vector<Ref<Node>> locks, news;   // on the hotels' buttons
    std::vector<Ref<FashionFeverTasksSlot>> slots;
    Ref<RewardedMilestonesProgressBarView> chestsBar;

    FashionFeverModel& event = Inject();
    FashionFeverDailyQuestsModel& tasks = Inject();
    FashionFeverDailyQuestsMilestonesModel& chests = Inject();
    FashionFeverUIPersistentDataProvider& seen = Inject();
    FashionFeverHotel& way = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

}
