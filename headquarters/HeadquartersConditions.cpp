/*
 * Answers conditions about the house, in two ways. Those built on HouseCondition look at the house
 * anew at each question and pass its OnChanged on to whoever waits. The accumulating ones record
 * launches and collected rewards as they happen, and Counts decides which records belong to a
 * condition. The constants at the end tie each class to the name it has in the data.
 */
#include "core/utils/EnumerableExtensions.h"
#include "headquarters/Headquarters.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include "state/wallet/ItemIds.h"
#include <algorithm>
#include <numeric>

namespace velmora {

/// "crystal" means that currency; other ids stay as they are.
static std::string ItemOf(const std::string& name) {
    // "crystal" becomes the item id of that currency. A name that is no currency, or a currency
    // without an item id, comes back as it was.
    CurrencyName currency{};
    if (!ConditionStringUtils::TryParseEnum(name, currency)) return name;
    const std::string known = ItemIds::CurrencyItemIds().Get(currency);
    return known.empty() ? name : known;
}

namespace {

using ConditionStringUtils::IsSameName, ConditionStringUtils::ParseReasons;

/// Something that holds in the house now, or doesn't.
class HouseCondition : public ConditionBase {
public:
    // Waiting conditions are asked again only when the house tells of a change, so Holds should
    // rest on things that OnChanged covers.
    HouseCondition() { Listen<&HouseCondition::OnChanged>(house.OnChanged); }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override { return Holds(condition); }
    ConditionAmount GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference) override {
        // As an amount the answer is 0 or 1 out of 1, and it comes from the same Holds as IsMet,
        // so the two agree.
        return {1, double(Holds(condition))};
    }

protected:
    virtual bool Holds(const ConditionData& condition) = 0;
    Headquarters& house = Inject();

private:
    void OnChanged() { NotifyConditionStatusChanged(); }
};

struct FloorAvailable : HouseCondition {
    bool Holds(const ConditionData& condition) override { return house.IsOpen(condition.argValue); }
};

// True only while the house's scene is active. The saved flag of an earlier visit does not count.
struct PlayerVisitedHeadquarter : HouseCondition {
    bool Holds(const ConditionData&) override { return house.IsInside(); }
};

/// There still are presents to be reached, or, for "false", there are none.
struct PrestigeProgressAvailable : HouseCondition {
    bool Holds(const ConditionData& condition) override {
        const auto& values = condition.comparisonValues;
        // Without a value, "true" is meant. With presents left, IsFinished is false: it differs
        // from true, so the condition holds, and equals false, so "false" does not. When all is
        // finished it is the other way round.
        return house.prestige.IsFinished() != (values.empty() || values[0].empty() || ConditionStringUtils::ParseBool(values[0]));
    }
};

/// "Generator": something in the house makes things. "Any": there is a house at all.
struct GeneratorAvailable : HouseCondition {
    bool Holds(const ConditionData& condition) override {
        // Asks only whether the config has things, not what they are like now.
        if (condition.argValue.empty() || IsSameName(condition.argValue, "Any")) return !house.data.decors.empty();
        // Any word other than "Visual" is taken as Generator, also a misspelt one.
        const auto type = IsSameName(condition.argValue, "Visual") ? DecorStateType::Visual : DecorStateType::Generator;
        return std::ranges::any_of(house.data.decors, [&](const DecorData& decor) { return house.Now(decor).stateType == type; });
    }
};

// Looks at what the present looks can make, whether or not it is ready. One of the listed items in
// one of the rewards is enough.
struct GeneratorHasRewardItem : HouseCondition {
    bool Holds(const ConditionData& condition) override {
        for (const DecorData& decor : house.data.decors)
            if (const DecorGeneratorStateData* made = house.data.FindGenerator(house.Now(decor).id))
                for (const CashData& reward : made->rewards)
                    for (const std::string& item : ParseReasons(condition.argValue))
                        if (reward.GetItemAmount(ItemOf(item)) > 0) return true;
        return false;
    }
};

class LaunchDecorGenerator : public AccumulatingConditionBase {
public:
    LaunchDecorGenerator() { Listen<&LaunchDecorGenerator::OnLaunched>(house.OnLaunched); }

private:
    void OnLaunched() { RecordAmount(1); }
    // Each launch counts as one for every such condition, whichever thing it was; the argument
    // plays no part.
    bool Counts(const ConditionData&, std::string_view) const override { return true; }
    Headquarters& house = Inject();
};

/// "Any": how often something was collected. "AnyAmount": how much in all. Else how many of these items: "HQ_Coin|crystal".
class ClaimDecorGeneratorReward : public AccumulatingConditionBase {
public:
    ClaimDecorGeneratorReward() { Listen<&ClaimDecorGeneratorReward::OnCollected>(house.OnCollected); }

private:
    void OnCollected(const DecorData*, const CashData& reward) {
        // Collecting 50 of "HQ_Coin" and 2 crystals makes three records: 1 under "Any", then 50
        // and 2 under their items. "Any" then counts 1, "AnyAmount" 52 and "crystal" 2. An item
        // with the id "Any" would be mixed up with the first record.
        RecordAmount(1, "Any");
        for (const auto& [item, amount] : reward.Items()) RecordAmount(amount, item);
    }
    bool Counts(const ConditionData& condition, std::string_view name) const override {
        const std::string& argument = condition.argValue;
        if (argument.empty() || IsSameName(argument, "Any")) return name == "Any";
        if (IsSameName(argument, "AnyAmount")) return name != "Any";
        return std::ranges::any_of(ParseReasons(argument),
                                   [&](const std::string& item) { return ItemOf(item) == name; });
    }
    Headquarters& house = Inject();
};

/// The staff of this house never tires, so there is nothing to count. Outside a quest's step none of them is ever met.
struct StaffEnergy : AccumulatingConditionBase {
    bool IsMet(const ConditionData& condition, ConditionProgressReference step) override {
        // Any scope but Local is refused before the base class is asked. As nothing here records
        // an amount, the base has no progress from the house to go by.
        return condition.valueScopeType == ValueScopeType::Local && AccumulatingConditionBase::IsMet(condition, step);
    }
};

// Conditions in the data find their class by these names, so a changed name cuts them off.
// Spending and earning energy share one class, as neither is counted.
const ConditionKind floorAvailable("Headquarters_FloorAvailable", &ConditionKind::Make<FloorAvailable>),
    playerVisited("Headquarters_PlayerVisitedHeadquarter", &ConditionKind::Make<PlayerVisitedHeadquarter>),
    prestigeAvailable("Headquarters_PrestigeProgressAvailable", &ConditionKind::Make<PrestigeProgressAvailable>),
    generatorAvailable("Headquarters_GeneratorAvailable", &ConditionKind::Make<GeneratorAvailable>),
    generatorHasItem("Headquarters_GeneratorHasRewardItem", &ConditionKind::Make<GeneratorHasRewardItem>),
    launched("Headquarters_LaunchDecorGenerator", &ConditionKind::Make<LaunchDecorGenerator>),
    collected("Headquarters_ClaimDecorGeneratorReward", &ConditionKind::Make<ClaimDecorGeneratorReward>),
    energySpent("Headquarters_SpendStaffEnergy", &ConditionKind::Make<StaffEnergy>),
    energyEarned("Headquarters_EarnStaffEnergy", &ConditionKind::Make<StaffEnergy>);

}

}
