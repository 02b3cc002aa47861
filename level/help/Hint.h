#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"
#include "level/Enlisted.h"

namespace velmora {

/// Marks what helps with something: when staff lack a towel, a ring shows around whatever carries the hint "towel".
class Hint : public Component {
public:
    void Describe(Fields& f) override;
    static Hint& AddTo(Node& node, std::string hint, bool showRing = true);

    const std::string& Key() const { return hint; }
    void SetKey(std::string key);
    bool ShowsRing() const { return showRing; }

    /// Those that can be pointed at now, in the order in which they appeared.
    static const std::vector<Hint*>& All() { return Enlisted<Hint>::All(); }
    static Ref<Hint> Find(std::string_view key);

protected:
    void OnEnable() override;
    void OnDisable() override { Enlisted<Hint>::Leave(*this); }

private:
    void TellAdded();

    std::string hint;
    bool showRing = true;
};

/// What must hold before a station can be used, and the hint that tells why it can't.
class HintedConditionBase : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    virtual bool IsConditionSatisfied() const = 0;
    Ref<velmora::Hint> Hint() const { return hint; }

    /// None when all hold.
    static Ref<HintedConditionBase> FirstNotSatisfiedCondition(const std::vector<Ref<HintedConditionBase>>& conditions);

private:
    Ref<velmora::Hint> hint;
};

}
