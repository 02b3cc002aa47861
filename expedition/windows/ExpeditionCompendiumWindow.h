#pragma once
#include "expedition/IslandStory.h"
#include "expedition/windows/IslandWindow.h"
#include "ui/widgets/IFlyingResourceTarget.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Expeditions;
class GivingOutAwardsController;
class Image;
class PrettyTimer;
class ResourceFlyingController;
class RewardedMilestonesProgressBarView;
class ShowableTooltipWidget;
class Text;
class UICashDataProvider;
class Variant;

/// A task: how far its step is, a star for each step, and the points that wait.
class EventQuestInfo : public Component {
public:
    void Describe(Fields& f) override;
    void Setup(const Island& island, const IslandStory::Task& shown);
    std::uint64_t Id() const { return id; }
    /// Where its points fly from.
    Ref<Node> rewardPosition;
    Ref<Button> CollectButton, lookUpButton;
    CallbackList<std::uint64_t> OnCollect, OnLookUp;

protected:
    void OnCreate() override;

private:
    void Collect() { OnCollect(id); }
    void LookUp() { OnLookUp(id); }

    std::uint64_t id = 0;
    Ref<Node> background, progress, progressImage;
    Ref<Image> iconImage;
    Ref<Text> message, progressText, rewardText;
    Ref<Variant> starPrefab;
    PooledObjectsCollection<Variant> stars;
};

/// The points of all tasks, and the presents on their way. Points that fly here are counted as they land.
class EventProgressbarView : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;
    void Show();
    /// Grows to the score and gives the presents that it reaches, also those that wait since the last time.
    Task<> CheckAndTakeRewardAsync();

    bool Takes(std::string_view itemId) const override { return itemId == "event_points"; }
    Vec2 Position() const override;
    void Release(int amount) override;

private:
    float StepOf(int score) const;   // presents stand at equal distances
    Task<> Give(int mark);

    Ref<Island> island;
    bool isGiving = false;
    Ref<RewardedMilestonesProgressBarView> bar;
    Ref<Node> receivePosition;
    Ref<Text> progressCounterText;
    Expeditions& expeditions = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// The expedition's tasks, and what they bring.
class ExpeditionCompendiumWindow : public IslandWindow {
public:
    void Setup();
    void Describe(Fields& f) override;
    /// In the order in which they show, for lessons.
    std::span<const Ref<EventQuestInfo>> Quests() const { return quests.Active(); }
    const Ref<Node>& ScrollRect() const { return scrollRect; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnStartShowWindow() override;

private:
    void Refresh();
    void Collect(std::uint64_t quest);
    void LookUp(std::uint64_t quest);
    void Explain();

    std::map<std::uint64_t, int> seen;   // how far each was when it was last listed
    Ref<Node> scrollRect;
    Ref<EventQuestInfo> eventQuestInfoPrototype;
    PooledObjectsCollection<EventQuestInfo> quests;
    Ref<EventProgressbarView> eventProgressbarView;
    Ref<PrettyTimer> timer;
    Ref<Image> finalRewardImage;   // what waits at the end of the bar
    Ref<Button> infoButton;
    Ref<ShowableTooltipWidget> infoTooltip;
    ResourceFlyingController& flying = Inject();
    UICashDataProvider& visuals = Inject();
};

}
