/*
 * Turns happenings in the game into amounts and passes them to whoever counts. A trigger hands
 * each answer of its rule to Tell, which fires OnTrigger at once or, where a verdict is required,
 * gathers the amounts in pendingCount until the level ends. For quests, a condition makes one
 * trigger for each argument it is asked about and records what that trigger fires.
 */
#include "state/conditions/Counting.h"
#include "core/events/LevelEvents.h"
#include "engine/Format.h"
#include <charconv>

namespace velmora {

CountingFilter::CountingFilter(std::string_view text) : settings(ConditionStringUtils::ParseSettings(text)) {
    // Of several pieces without a name the last one stays.
    for (const std::string& piece : ConditionStringUtils::ParseReasons(text, ';'))
        if (piece.find(':') == piece.npos) settings[""] = piece;
}

double CountingFilter::Number(std::string_view setting, double otherwise) const {
    const std::string text = Text(setting);
    // from_chars leaves the fallback untouched if the text does not begin with a number.
    std::from_chars(text.data(), text.data() + text.size(), otherwise);
    return otherwise;
}

void EventTrigger::HearVerdict() {
    if (!RequireWin && !RequireLose) return;
    Listen<Level_Prepare, &EventTrigger::Clear>();
    Listen<&EventTrigger::OnLevelEnd>();
}

void EventTrigger::Tell(int answer) {
    // Moved and Broken are the two lowest ints, so both leave at the test against 0 below and are
    // never added.
    if (answer == Counting::Moved) OnProgressChanged();
    if (answer == Counting::Broken) {
        Clear();
        OnReset();
    }
    if (answer <= 0) return;
    if (RequireWin || RequireLose) SetPendingCount(pendingCount + answer);
    else OnTrigger(answer);
}

void EventTrigger::SetPendingCount(int count) {
    if (std::exchange(pendingCount, count) != count) OnPendingCountChanged();
}

void EventTrigger::OnLevelEnd(const Level_End& e) {
    const int count = pendingCount;
    // With both demands set, neither verdict passes. An amount that misses its verdict stays
    // pending until Level_Prepare clears it.
    if (count == 0 || (RequireWin && !e.Win) || (RequireLose && e.Win)) return;
    // Cleared before OnTrigger, so listeners already see a PendingCount of 0; the amount was
    // copied for that.
    Clear();
    OnTrigger(count);
}

Owned<EventTrigger> Counting::Count(std::string_view kind, std::string_view filter) {
    auto* make = Find(kind);
    if (!make) throw std::runtime_error("nobody counts " + std::string(kind));
    return (*make)(CountingFilter(filter));
}

/// All conditions with the same argument share a counter. It begins with the first look.
class QuestCounting::Condition : public AccumulatingConditionBase {
public:
    bool IsMet(const ConditionData& condition, ConditionProgressReference step) override {
        Hear(condition.argValue);
        return AccumulatingConditionBase::IsMet(condition, step);
    }
    ConditionAmount GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step) override {
        Hear(condition.argValue);
        return AccumulatingConditionBase::GetTargetAndCurrentAmount(condition, step);
    }

private:
    struct Counter : Object {
        Counter(Condition& condition, const std::string& argument, Owned<EventTrigger> counted)
            : condition(condition), argument(argument), trigger(std::move(counted)) {
            Listen<&Counter::Count>(trigger->OnTrigger);
            Listen<&Counter::Clear>(trigger->OnReset);
        }
        void Count(int amount) { condition.RecordAmount(amount, argument); }
        void Clear() { condition.ClearProgress(); }

        Condition& condition;
        const std::string argument;
        const Owned<EventTrigger> trigger;
    };

    void Hear(const std::string& argument) {
        // If making the counter throws, the slot stays empty and the next look tries again.
        Owned<Counter>& counter = counters[argument];
        if (counter) return;
        // A QuestCounting enters the same name here and as a condition kind, so the runtime id
        // leads back to its kind and filter. The id is not yet set in the constructor, so no
        // counter can be made there.
        const auto& [kind, filter] = *Find(RuntimeId);
        counter = Make<Counter>(*this, argument, Counting::Count(kind, Format("{0};{1}", filter, argument)));
    }
    // The trigger has already applied the argument as a filter, so here it is compared whole.
    bool Counts(const ConditionData& condition, std::string_view argument) const override { return condition.argValue == argument; }

    std::map<std::string, Owned<Counter>> counters;
};

QuestCounting::QuestCounting(std::string_view condition, std::string_view kind, std::string_view filter)
    : Named(condition, {kind, filter}), condition(condition, &ConditionKind::Make<Condition>) {}

}
