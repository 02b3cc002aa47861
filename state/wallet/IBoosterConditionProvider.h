#pragma once
#include "messages/BoosterName.h"

namespace velmora {

/// Logic: whether a booster is offered at all. UI: whether its button can be pressed now.
enum class BoosterConditionSource { None, Logic, UI };

class IBoosterCondition {
public:
    virtual ~IBoosterCondition() = default;
    virtual bool IsAvailable() const = 0;
};

/// A feature's own say in one of them: `c.Single<CorvelCondition>().As<IBoosterRule>();`
class IBoosterRule : public IBoosterCondition {
public:
    virtual BoosterName Booster() const = 0;
};

/// What boosters want beside being owned.
class IBoosterConditionProvider {
public:
    virtual ~IBoosterConditionProvider() = default;
    /// Null for one that wants nothing.
    virtual const IBoosterCondition* FindCondition(BoosterName booster, BoosterConditionSource source) const = 0;
};

}
