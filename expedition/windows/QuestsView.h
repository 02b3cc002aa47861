#pragma once
#include "expedition/IslandStory.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Button;
class Expeditions;
class Image;
class ResourceFlyingController;
class ShowableTooltipWidget;
class Text;

/// One thing that a quest counts, and the way there.
class QuestTooltipInfo : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Island& island, const StoryProgress& shown);
    void SetCompleted();
    Ref<Button> lookUpButton;
    CallbackList<const StoryTrigger*> OnLookUp;

protected:
    void OnCreate() override;

private:
    void LookUp() { OnLookUp(trigger); }

    const StoryTrigger* trigger = nullptr;
    Ref<Image> icon;
    Ref<Text> count;
    Ref<Node> check;
};

/// A quest that runs. A tap tells what it is about.
class QuestInfo : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Island& island, const IslandStory::Running& running);
    void SetCompleted();
    std::uint64_t Id() const { return id; }
    Ref<ShowableTooltipWidget> questTooltip;
    CallbackList<std::uint64_t> OnTap;
    CallbackList<const StoryTrigger*> OnLookUp;

protected:
    void OnCreate() override;

private:
    void Tap() { OnTap(id); }
    void LookUp(const StoryTrigger* const& trigger) { OnLookUp(trigger); }

    std::uint64_t id = 0;
    Ref<Button> button;
    Ref<Image> icon;
    Ref<Node> bar, barFill, completed;
    Ref<Text> message;
    Ref<QuestTooltipInfo> counter;
    PooledObjectsCollection<QuestTooltipInfo> counters;
};

/// The quests that run, as cards at the edge. A finished one says goodbye before it goes.
class QuestsView : public Component {
public:
    void Describe(Fields& f) override;
    /// While a lesson points at one, its bubble stays.
    void ChangeLockAutoHide(bool isLocked);
    bool IsExplaining() const;
    void HideTooltips();

protected:
    void OnEnable() override;

private:
    void Open();
    void Refresh();
    void OnAdded(const IslandQuest* const& quest);
    void OnCompleted(const IslandQuest* const& quest);
    Task<> SayGoodbye(IslandQuest quest);
    void Toggle(std::uint64_t quest);
    void LookUp(const StoryTrigger* const& trigger);
    Ref<QuestInfo> Find(std::uint64_t quest) const;

    bool lockAutoHide = false;
    float tooltipShowingTime = 5;
    Ref<Island> island;
    Ref<QuestInfo> card, completedQuest;
    PooledObjectsCollection<QuestInfo> cards;
    Task<> goodbye;
    Expeditions& expeditions = Inject();
    ResourceFlyingController& flying = Inject();
};

}
