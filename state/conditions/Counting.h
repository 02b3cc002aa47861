#pragma once
#include "core/Installer.h"
#include "engine/object/Owned.h"
#include "engine/record/OrderedMap.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include <algorithm>
#include <limits>

namespace velmora {

/// Which happenings of a kind are meant, as data says it: "TargetSpeed:FAST|MEDIUM;GoldenOrdersOnly:true".
/// What stands without a name, as in "upgrade|upgrade_exchange", is the setting "".
class CountingFilter {
public:
    explicit CountingFilter(std::string_view text);

    std::string Text(std::string_view setting) const { return settings.Get(setting); }
    bool Is(std::string_view setting) const { return ConditionStringUtils::ParseBool(Text(setting)); }
    double Number(std::string_view setting, double otherwise) const;
    std::vector<std::string> Names(std::string_view setting) const { return ConditionStringUtils::ParseReasons(Text(setting)); }
    template <class E> std::vector<E> Values(std::string_view setting) const {
        return ConditionStringUtils::ParseEnumList<E>(Text(setting));
    }

private:
    OrderedMap<std::string, std::string> settings;
};

/// Whether it is one of those asked for; all are where none is.
template <class T> bool IsWanted(const std::vector<T>& wanted, const auto& one) {
    return wanted.empty() || std::ranges::find(wanted, one) != wanted.end();
}

/// Tells each time something happens that is counted: an order was served, coins were spent, a level was won. The sum is its listener's.
class EventTrigger : public Object {
public:
    /// With "RequireWin:true" or "RequireLose:true" a level's amounts wait for its verdict.
    explicit EventTrigger(const CountingFilter& filter) : RequireWin(filter.Is("RequireWin")), RequireLose(filter.Is("RequireLose")) {}

    CallbackList<int> OnTrigger;        // how many more
    CallbackList<> OnReset;             // a series is broken: count anew
    CallbackList<> OnProgressChanged;   // nothing to count yet, but something that shows how far it is has moved
    CallbackList<> OnPendingCountChanged;
    int PendingCount() const { return pendingCount; }   // in this level, until its verdict

protected:
    void Tell(int answer);
    void HearVerdict();   // after all that the kind itself hears

private:
    void SetPendingCount(int count);
    void Clear() { SetPendingCount(0); }
    void OnLevelEnd(const struct Level_End& e);

    const bool RequireWin, RequireLose;
    int pendingCount = 0;
};

/// A kind of happening that quests, achievements and the staff's remarks may count: which record of the bus tells of it, and how
/// many it is. What is not above 0 does not count. It stands beside the feature that feeds it:
///
///     const Counting coins("SpendCoins", [](const Coins_CountChange& e, const Reasons& reasons) { return reasons.Accept(e.Reason) ?
///     -e.Diff : 0; });
///
/// The second parameter is made from the filter, one for each who counts; it may also remember something between records.
class Counting : Named<Owned<EventTrigger> (*)(const CountingFilter&)> {
public:
    static constexpr int Broken = std::numeric_limits<int>::min();   // a series ends
    static constexpr int Moved = Broken + 1;                         // OnProgressChanged

    template <class... Rule> Counting(std::string_view kind, Rule...);
    /// What no record tells of has a class of its own: `const Counting time("TimeSpent", &Counting::Make<TimeSpent>);`
    Counting(std::string_view kind, Owned<EventTrigger> (*make)(const CountingFilter&)) : Named(kind, make) {}
    template <class T> static Owned<EventTrigger> Make(const CountingFilter& filter) { return velmora::Make<T>(filter); }

    static bool IsKnown(std::string_view kind) { return Find(kind); }
    static Owned<EventTrigger> Count(std::string_view kind, std::string_view filter = {});

private:
    struct NoFilter {
        explicit NoFilter(const CountingFilter&) {}
    };
    template <class Rule> struct Parts : Parts<decltype(&Rule::operator())> {};
    template <class Rule, class E> struct Parts<int (Rule::*)(const E&) const> {
        using Record = E;
        using Filter = NoFilter;
    };
    template <class Rule, class E, class F> struct Parts<int (Rule::*)(const E&, F&) const> {
        using Record = E;
        using Filter = std::remove_const_t<F>;
    };
    template <class First, class... Rule> class Counter;
};

/// The name by which quests count a kind, and what is different for them:
/// `const QuestCounting orders("LevelEvent_CompleteOrder", "CompleteOrder", "RequireWin:true");`
class QuestCounting : Named<std::pair<std::string_view, std::string_view>> {
public:
    QuestCounting(std::string_view condition, std::string_view kind, std::string_view filter = {});

private:
    class Condition;
    ConditionKind condition;
};

template <class First, class... Rule> class Counting::Counter : public EventTrigger {
public:
    explicit Counter(const CountingFilter& filter) : EventTrigger(filter), filter(filter) {
        Listen<&Counter::template Hear<First>>();
        (this->template Listen<&Counter::template Hear<Rule>>(), ...);
        HearVerdict();
    }

private:
    template <class R> void Hear(const typename Parts<R>::Record& record) {
        if constexpr (requires { R()(record); }) Tell(R()(record));
        else Tell(R()(record, filter));
    }
    typename Parts<First>::Filter filter;
};

template <class... Rule> Counting::Counting(std::string_view kind, Rule...) : Named(kind, &Make<Counter<Rule...>>) {}

}
