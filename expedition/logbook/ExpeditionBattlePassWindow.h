#pragma once
#include "expedition/logbook/ExpeditionBattlePassModel.h"
#include "expedition/logbook/Logbook.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ExpeditionBattlePassController;
class GivingOutAwardsController;
class GuestBoosterExpeditionTutorial;
class Image;
class IslandStage;
class PassRoadView;
class PrettyTimer;
class ResourceFlyingController;
class Tabs;
class Text;
class WindowManager;

/// A task: what to do, how far it is, and what it pays. A star for each step whose stamps were collected.
class ExpeditionBattlePassQuestItemView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const IslandTasks::Task& quest);
    std::uint64_t Quest() const { return id; }
    const Ref<Button>& CollectButton() const { return button; }

protected:
    void OnCreate() override;

private:
    void Collect();
    void LookUp();
    std::string Progress(const StoryProgress& step) const;

    std::uint64_t id = 0;
    Ref<Text> message, progressText, rewardText;
    Ref<Image> iconImage;
    std::vector<Ref<Image>> stars;   // one is enough: it is copied
    PooledObjectsCollection<Image> shownStars;
    Ref<Node> progressImage, progressGroup, rewardGroup, completedFx, finished;
    Ref<Node> lockImage, goldenShine;   // of those for ticket holders: without the ticket, and with it
    Ref<Node> unlockLabelGroup;         // in place of the button: only the ticket is missing
    Ref<Button> button, lookUpButton;
    ExpeditionBattlePassController& logbooks = Inject();
    ResourceFlyingController& flying = Inject();
    IslandStage& stage = Inject();
};

/// All tasks. Those that something has happened to stand first, then those that can be collected.
class ExpeditionBattlePassQuestsView : public Component {
public:
    void Describe(Fields& f) override;
    /// For lessons. None: that task isn't there.
    Ref<ExpeditionBattlePassQuestItemView> Find(std::uint64_t quest) const;
    std::span<const Ref<ExpeditionBattlePassQuestItemView>> QuestViews() const { return rows.Active(); }

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<Node> content;           // scrolls
    Ref<Node> chest, presents;   // what the tasks lead to: one of both
    Ref<ExpeditionBattlePassQuestItemView> questItemViewSample;
    PooledObjectsCollection<ExpeditionBattlePassQuestItemView> rows;
    std::vector<std::uint64_t> order;   // stays as long as they are looked at
    ExpeditionBattlePassController& logbooks = Inject();
};

/// The end of the road where islands follow each other: the next one.
class ExpeditionBattlePasNextEventRewardView : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateView(const ExpeditionBattlePassModel& logbook);

protected:
    void OnCreate() override;

private:
    void GoThere();

    Ref<Image> icon;
    Ref<Text> title;
    Ref<Node> lockedState, unlockedState, comingSoonText;
    Ref<Button> unlockNextEventButton;
    WindowManager& windows = Inject();
    All<INextIsland> next = Inject();
};

/// The road of presents.
class ExpeditionBattlePassRewardsContentView : public Component {
public:
    void Describe(Fields& f) override;
    const Ref<PassRoadView>& Road() const { return road; }

protected:
    void OnEnable() override;

private:
    void Refresh();
    Task<> Follow();
    bool IsInFront() const;

    Ref<PassRoadView> road;
    Ref<ExpeditionBattlePasNextEventRewardView> nextEventRewardView;
    Ref<Node> activeGroup, inactiveGroup;   // of the ticket: for sale, and bought
    Ref<Node> progress;                     // as long as the road goes on
    ExpeditionBattlePassController& logbooks = Inject();
    GuestBoosterExpeditionTutorial& lesson = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

/// The logbook: tasks, and the presents to which they lead.
class ExpeditionBattlePassWindow : public WindowController {
public:
    void Setup(ExpeditionBattlePassTab tab = ExpeditionBattlePassTab::Auto);
    void Describe(Fields& f) override;
    void SetActiveTab(ExpeditionBattlePassTab tab);

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<Tabs> tabs;
    Ref<PrettyTimer> timer;
    Ref<Node> timerPanel;
    Ref<Node> questsDot, rewardsDot;   // something can be collected there
    ExpeditionBattlePassController& logbooks = Inject();
};

}
