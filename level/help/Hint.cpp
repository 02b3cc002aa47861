/*
 * Lets things on the scene be found by a hint key. A hint joins the list of its kind when enabled
 * and leaves it when disabled, and HintController hears of each key that comes into play.
 * Conditions carry such a hint to explain why they fail.
 */
#include "level/help/Hint.h"
#include "core/SceneSingleton.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/help/HintController.h"

namespace velmora {

template struct Components<Hint>;

void Hint::Describe(Fields& f) { f(FIELDS(hint, showRing)); }

Hint& Hint::AddTo(Node& node, std::string hint, bool showRing) {
    Hint& added = node.Add<Hint>();
    // Set before the key, because SetKey may announce the hint at once.
    added.showRing = showRing;
    added.SetKey(std::move(hint));
    return added;
}

void Hint::SetKey(std::string key) {
    if (hint == key) return;
    hint = std::move(key);
    // A hint that isn't running just stores its key; OnEnable announces it later.
    if (IsRunning()) TellAdded();
}

void Hint::OnEnable() {
    // Joins first, so that whoever hears the news already finds this hint in All().
    Enlisted<Hint>::Join(*this);
    TellAdded();
}

void Hint::TellAdded() {
    SceneSingleton<HintController> controller;
    if (!hint.empty() && controller) controller->OnHintAdded(hint);
}

Ref<Hint> Hint::Find(std::string_view key) {
    for (Hint* each : All())
        if (each->hint == key) return each;
    return {};
}

void HintedConditionBase::Describe(Fields& f) { f(FIELDS(hint)); }

Ref<HintedConditionBase> HintedConditionBase::FirstNotSatisfiedCondition(const std::vector<Ref<HintedConditionBase>>& conditions) {
    // The order of the list decides which reason is given when several fail; empty entries are
    // skipped.
    for (const Ref<HintedConditionBase>& condition : conditions)
        if (condition && !condition->IsConditionSatisfied()) return condition;
    return {};
}

}
