/*
 * Answers whole lists of conditions and tells listeners when an answer may have changed. Find
 * turns condition data into one shared ConditionBase for each runtime id, made at first use; the
 * data itself is passed in again with each question. A changed condition reaches its listeners
 * through OnConditionStatusChanged, and ConditionWatch then asks its whole list again and speaks
 * up only if the answer differs.
 */
#include "state/conditions/ConditionProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "state/conditions/ConditionTags.h"
#include <algorithm>

namespace velmora {

static const Installer conditionInstaller("ConditionInstaller", [](Container& c) {
    c.Single<ConditionTagManager>();
    c.Single<ConditionProvider>();
});

// A kind that is not found gives null, which callers pass over. That result is not cached, so the
// lookup runs again each time.
ConditionBase* ConditionProvider::Find(const ConditionData& condition) {
    const std::string id = condition.RuntimeId();
    if (auto known = conditionCache.find(id); known != conditionCache.end()) return known->second;
    auto* make = ConditionKind::Find(id);
    if (!make) {
        if (ConditionKind::IsTypeKnown(condition.type))
            Log::Error("No template was found for the condition {0}. Check if the name and type {1} are correct.", condition.subtype,
                       condition.type);
        return nullptr;
    }
    ConditionBase* made = (*make)(container);
    // Set only after construction, so a condition's constructor cannot use it yet. Listeners are
    // matched by this id.
    made->RuntimeId = id;
    return conditionCache[id] = made;
}

bool ConditionProvider::AreAllConditionsMet(const ConditionContainers& conditions, StepProgressStorage* step) {
    ConditionTagManager& tags = container.Get<ConditionTagManager>();
    std::optional<bool> answer;
    bool isAnyUnmet = false;
    int index = -1;
    for (const ConditionContainer& list : conditions)
        for (const ConditionData& condition : list.conditionList) {
            // Counted before unknown kinds are passed over, so that every other condition keeps
            // its tracker's place in the step.
            ++index;
            ConditionBase* kind = Find(condition);
            if (!kind) continue;
            const bool valid = tags.Validate(condition.tags);
            if (step) step->UpdateProgressLocked = !valid;
            // Inside a step each one is looked at, also behind the one that decides: else it would not count.
            const bool isMet = (valid || step) && kind->IsMet(condition, {step, index}) && valid;
            if (!isMet) isAnyUnmet = true;
            const bool isOr = condition.comparisonType == ComparisonType::Or;
            // The first condition to decide fixes the answer: a Required one that fails gives
            // false, an Or that holds gives true. So unmet Required before met Or is false, and
            // the reverse order is true. If none decides, as with a lone unmet Or, one unmet
            // condition is enough for false.
            if (!answer && isMet == isOr) answer = isMet;
            if (answer && !step) return *answer;
        }
    return answer.value_or(!isAnyUnmet);
}

ConditionAmount ConditionProvider::GetConditionProgress(const ConditionData& condition, StepProgressStorage* step, int index) {
    ConditionBase* kind = Find(condition);
    if (!kind) return {};
    if (step) step->UpdateProgressLocked = !container.Get<ConditionTagManager>().Validate(condition.tags);
    return kind->GetTargetAndCurrentAmount(condition, {step, index});
}

void ConditionProvider::SkipProgress(const ConditionContainers& conditions, StepProgressStorage& step) {
    step.UpdateProgressLocked = true;
    int index = -1;
    for (const ConditionContainer& list : conditions)
        for (const ConditionData& condition : list.conditionList) {
            ++index;
            // Called for its effect on the tracker; the answer is dropped.
            if (ConditionBase* kind = Find(condition)) kind->IsMet(condition, {&step, index});
        }
    step.UpdateProgressLocked = false;
}

void ConditionProvider::RegisterListener(IConditionListener& listener, const ConditionContainers& conditions) {
    // A listener has one registration at most: the new list replaces the old one.
    UnregisterListener(listener);
    Registration registration{&listener, {}};
    for (const ConditionContainer& list : conditions)
        for (const ConditionData& condition : list.conditionList)
            if (Find(condition)) registration.runtimeIds.push_back(condition.RuntimeId());   // from now on it hears the game
    registrations.push_back(std::move(registration));
}

void ConditionProvider::UnregisterListener(IConditionListener& listener) {
    std::erase_if(registrations, [&](const Registration& one) { return !one.listener || &*one.listener == &listener; });
}

void ConditionProvider::OnConditionStatusChanged(ConditionBase& condition, std::string_view argument) {
    // Copied first, since a listener may register or unregister while it is told, which would
    // change registrations under the loop. Each Ref is tested again before its call, as one
    // listener may end another.
    std::vector<Ref<IConditionListener>> concerned;
    for (const Registration& one : registrations)
        if (std::ranges::count(one.runtimeIds, condition.RuntimeId)) concerned.push_back(one.listener);
    for (const Ref<IConditionListener>& listener : concerned)
        if (listener) listener->OnConditionChanged(condition, argument);
}

ConditionWatch::ConditionWatch() {
    // Some answers change without a word: dates, another hotel.
    Listen<State_Loaded, &ConditionWatch::Refresh>();
    Listen<Game_MainMenuControllerEnabled, &ConditionWatch::Refresh>();
}

void ConditionWatch::Watch(const ConditionContainers& watched) {
    conditions = &watched;
    provider.RegisterListener(*this, watched);
    Refresh();
}

void ConditionWatch::Refresh() {
    if (!conditions) return;
    // isMet already has the new value when OnChanged is heard. It starts out true, so Watch itself
    // fires OnChanged if the conditions are unmet.
    const bool before = std::exchange(isMet, provider.AreAllConditionsMet(*conditions));
    if (isMet != before) OnChanged();
}

}
