#pragma once
#include "state/conditions/ConditionBase.h"

namespace velmora {

class IConditionListener {
public:
    virtual ~IConditionListener() = default;
    /// The argument is that of the conditions concerned, or empty.
    virtual void OnConditionChanged(ConditionBase& condition, std::string_view argument) = 0;
};

/// Answers conditions over the player's state, those of quests, events, offers and features alike:
/// `if (conditions.AreAllConditionsMet(event.unlockConditions)) ...`
class ConditionProvider : public Object {
public:
    /// All required ones must hold; one with "Or" that holds is enough, if none before it has failed. An empty list always holds.
    /// With a step, what happened since it began is counted.
    bool AreAllConditionsMet(const ConditionContainers& conditions, StepProgressStorage* step = nullptr);
    /// The index is the condition's place in the whole step.
    ConditionAmount GetConditionProgress(const ConditionData& condition, StepProgressStorage* step = nullptr, int index = 0);
    /// What happened until now does not count for this step: it has rested.
    void SkipProgress(const ConditionContainers& conditions, StepProgressStorage& step);

    /// Hears each change of these conditions, until it registers with others or ends.
    void RegisterListener(IConditionListener& listener, const ConditionContainers& conditions);
    void UnregisterListener(IConditionListener& listener);

private:
    friend ConditionBase;
    struct Registration {
        Ref<IConditionListener> listener;
        std::vector<std::string> runtimeIds;
    };
    ConditionBase* Find(const ConditionData& condition);
    void OnConditionStatusChanged(ConditionBase& condition, std::string_view argument);

    Container& container = *ContainerOfMaking();
    std::map<std::string, ConditionBase*> conditionCache;
    std::vector<Registration> registrations;
};

/// A rule that its owner keeps an eye on: `ConditionWatch canStart;`
class ConditionWatch : public Object, public IConditionListener {
public:
    ConditionWatch();
    /// The conditions live as long as the watch, as those of data sets do.
    void Watch(const ConditionContainers& conditions);
    bool IsMet() const { return isMet; }
    CallbackList<> OnChanged;

private:
    void OnConditionChanged(ConditionBase&, std::string_view) override { Refresh(); }
    void Refresh();

    ConditionProvider& provider = Inject();
    const ConditionContainers* conditions = nullptr;
    bool isMet = true;
};

}
