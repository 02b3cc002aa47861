#pragma once
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "state/conditions/ConditionData.h"
#include "state/conditions/ConditionProgress.h"

namespace velmora {

class ConditionProvider;

struct ConditionAmount {
    double target = 0, current = 0;
};

/// One kind of condition. One object answers for all conditions of its kind, so it keeps nothing that belongs to one of them.
/// It takes what it needs with Inject(), hears the game from its constructor on, and tells whenever an answer may have changed.
class ConditionBase : public Object {
public:
    std::string RuntimeId;

    virtual bool IsMet(const ConditionData& condition, ConditionProgressReference step) = 0;
    /// What a bar shows.
    virtual ConditionAmount GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step);

protected:
    /// With an argument only conditions that have the same one, or none, are concerned.
    void NotifyConditionStatusChanged(std::string_view argument = {});
    /// For a value that the game has at any time: itself, or inside a step how much it has risen since then.
    static int GetOrInitializeProgress(const ConditionData& condition, ConditionProgressReference step, int amount);
    /// For events: how many are new, or inside a step all since it began.
    static int AddToProgress(const ConditionData& condition, ConditionProgressReference step, int increment);

private:
    Lazy<ConditionProvider> provider = Inject();
};

/// A value that can be asked for at any time: only `Amount` is left to say.
class AmountConditionBase : public ConditionBase {
public:
    bool IsMet(const ConditionData& condition, ConditionProgressReference step) override;
    ConditionAmount GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step) override;

protected:
    virtual int Amount(const ConditionData& condition) = 0;
};

/// Counts what happens. A kind records each event under a name ("SuperStaff", "guest_red"); a condition counts all of them,
/// or those that its argument lists: "SuperStaff|Rocket".
class AccumulatingConditionBase : public ConditionBase {
public:
    bool IsMet(const ConditionData& condition, ConditionProgressReference step) override;
    ConditionAmount GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step) override;

protected:
    void RecordAmount(int amount, std::string_view name = {});
    /// A streak is broken: whoever counts begins anew.
    void ClearProgress();
    virtual bool Counts(const ConditionData& condition, std::string_view name) const;

private:
    using Totals = OrderedMap<std::string, int>;
    struct Cursor {
        int total = 0, streak = 0;
    };
    int Sum(const Totals& totals, const ConditionData& condition) const;
    int GetDeltaAndAdvance(const ConditionData& condition, ConditionProgressReference step);

    Totals totals, totalsAtStreakStart;
    int streak = 0;
    std::map<std::string, Cursor> progressCursors;   // up to where each condition has counted, by the id of its tracker
};

/// `static const ConditionKind amount("Wallet_Amount", &ConditionKind::Make<WalletAmountCondition>);` stands beside the feature that
/// feeds it. Several kinds may share a class; each has an object of its own.
class ConditionKind : Named<ConditionBase* (*)(Container&)> {
public:
    using Named::Find;
    using Named::Named;
    template <class T> static ConditionBase* Make(Container& container) {
        if (!container.Has<T>()) container.Transient<T>();
        return &container.Get<T>();
    }
    static bool IsTypeKnown(std::string_view type);
};

}
