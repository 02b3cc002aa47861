/*
 * Tests how conditions compare, join into lists, count for a step and report changes. Two kinds
 * are made for this: one reports the number in stars, the other adds up what Serve records. The
 * tests change these values and ask the provider again, since a step counts by comparing one look
 * with the next.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/time/DateTime.h"
#include "state/conditions/ConditionComparer.h"
#include "state/conditions/ConditionProvider.h"
#include "state/progress/LevelId.h"
#include "tests/StartedGame.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

int stars = 0;
// Set by the constructor of TestGuests, which runs when the provider is first asked about such a
// condition. Serve needs that to have happened.
AccumulatingConditionBase* guests = nullptr;

struct TestStars : AmountConditionBase {
    int Amount(const ConditionData&) override { return stars; }
    void Set(int amount) { stars = amount, NotifyConditionStatusChanged(); }
};
struct TestGuests : AccumulatingConditionBase {
    TestGuests() { guests = this; }
    using AccumulatingConditionBase::ClearProgress, AccumulatingConditionBase::RecordAmount;
};
// The names are type and subtype from the JSON of the tests, joined by an underscore.
const ConditionKind starsKind("Test_Stars", &ConditionKind::Make<TestStars>), guestsKind("Test_Guests", &ConditionKind::Make<TestGuests>);

void Serve(int amount, std::string_view colour = {}) { static_cast<TestGuests*>(guests)->RecordAmount(amount, colour); }

ConditionContainers Read(std::string_view json) {
    ConditionContainer list;
    FromJson("{\"conditionList\": " + std::string(json) + "}", list, UnknownFields::Refused);
    return {list};
}

struct Conditions : StartedGame {
    ConditionProvider& conditions = game.Get<ConditionProvider>();
    // stars outlives a single test, so each one starts from 0.
    Conditions() { stars = 0; }
};

}

TEST(ConditionComparer, ComparesNumbersLevelsAndDates) {
    auto condition = [](std::string_view comparison, std::vector<std::string> values, ComparisonType type = ComparisonType::Required) {
        ConditionData data;
        data.comparisonOperator = comparison;
        data.comparisonValues = std::move(values);
        data.comparisonType = type;
        return data;
    };
    using namespace ConditionComparer;
    // Equality allows a small difference: 0.00005 passes, 0.0002 does not.
    EXPECT_TRUE(Compare(condition("==", {"10"}), 9.99995));
    EXPECT_FALSE(Compare(condition("==", {"10"}), 9.9998));
    // A Required condition must hold against all its values, and 10 fails against 20; for an Or
    // the 5 is enough.
    EXPECT_FALSE(Compare(condition(">=", {"5", "20"}), 10));
    EXPECT_TRUE(Compare(condition(">=", {"5", "20"}, ComparisonType::Or), 10));
    EXPECT_FALSE(Compare(condition(">=", {"5", "abc"}), 10));
    EXPECT_FALSE(Compare(condition("=>", {"5"}), 5));
    // Levels compare from the left: 0-3-1 is past 0-2-5, although 1 is less than 5.
    EXPECT_TRUE(LevelCompare(condition(">=", {"0-2-005"}), LevelId(0, 3, 1)));
    EXPECT_FALSE(LevelCompare(condition(">=", {"0-2-005"}), LevelId(0, 2, 4)));
    EXPECT_TRUE(DateTimeCompare(condition("<", {"2026-12-24"}), DateTime(2026, 12, 23, 23, 59)));
}

TEST_F(Conditions, ListsGoTogetherInTheirOrder) {
    stars = 5;
    auto star = [](int needed, const char* type) {
        return Format(R"({"type": "Test", "subtype": "Stars", "comparisonOperator": ">=", "comparisonValues": ["{0}"], "comparisonType": {1}})", needed, type);
    };
    const std::string met = star(5, "0"), unmet = star(6, "0"), orMet = star(5, "1"), orUnmet = star(6, "1");
    // No kind has this id, so it is passed over and counts neither as met nor as unmet.
    const std::string unknown = R"({"type": "Quest", "subtype": "Stars"})";
    // Order matters: the last two cases mix a met Or with an unmet Required one, and whichever
    // comes first decides. A met one before an unmet Or reaches the end undecided and fails
    // because something was unmet.
    const std::pair<std::string, bool> cases[] = {
        {"", true},
        {met + "," + unknown + "," + met, true},
        {met + "," + unmet, false},
        {met + "," + orUnmet, false},
        {met + "," + orMet, true},
        {orMet + "," + unmet, true},
        {unmet + "," + orMet, false},
    };
    for (const auto& [list, expected] : cases) EXPECT_EQ(conditions.AreAllConditionsMet(Read("[" + list + "]")), expected) << list;
}

TEST_F(Conditions, AStepCountsWhatHappensFromItsBeginningOn) {
    auto rules = Read(R"([{"type": "Test", "subtype": "Stars", "comparisonOperator": ">=", "comparisonValues": ["3"], "valueScopeType": 1},
        {"type": "Test", "subtype": "Guests", "argValue": "red|blue", "comparisonOperator": ">=", "comparisonValues": ["10"], "valueScopeType": 1}])");
    ConditionProgressStorage progress;
    StepProgressStorage& step = progress.GetStepProgressStorage(0);
    auto counted = [&](int index) { return int(conditions.GetConditionProgress(rules[0].conditionList[index], &step, index).current); };
    stars = 100;
    // The first look fixes where the step begins, at 100 stars, and makes the guests condition. It
    // gets that far although the stars are unmet, because a step is given.
    EXPECT_FALSE(conditions.AreAllConditionsMet(rules, &step));
    Serve(4, "red");
    Serve(4, "green");
    EXPECT_FALSE(conditions.AreAllConditionsMet(rules, &step));
    EXPECT_EQ(counted(0), 0);
    EXPECT_EQ(counted(1), 4) << "behind an unmet condition";

    // The look at 90 is needed: it makes 90 the new base, so that 92 counts as a rise of 2. From
    // 100 straight to 92 there would be no rise to see.
    stars = 90;
    conditions.AreAllConditionsMet(rules, &step);
    stars = 92;
    Serve(3, "blue");
    conditions.AreAllConditionsMet(rules, &step);
    EXPECT_EQ(counted(0), 2);
    EXPECT_EQ(counted(1), 7);

    // This replaces the storage that step and counted refer to, so only loaded may be used from
    // here on.
    progress = ConditionProgressStorage::FromSaveData(progress.GetSaveData());
    StepProgressStorage& loaded = progress.GetStepProgressStorage(0);
    // These 50 guests and the jump to 500 stars fall into the rest that SkipProgress passes over.
    // Only 501 - 500 = 1 star and the 3 later guests are added.
    Serve(50, "red");
    stars = 500;
    conditions.SkipProgress(rules, loaded);
    stars = 501;
    Serve(3, "red");
    EXPECT_TRUE(conditions.AreAllConditionsMet(rules, &loaded)) << "2 + 1 stars, 4 + 3 + 3 guests";
    EXPECT_TRUE(progress.NeedSave());

    static_cast<TestGuests*>(guests)->ClearProgress();
    Serve(1, "red");
    EXPECT_FALSE(conditions.AreAllConditionsMet(rules, &loaded));
    EXPECT_EQ(conditions.GetConditionProgress(rules[0].conditionList[1], &loaded, 1).current, 1) << "a broken streak begins anew";
}

TEST_F(Conditions, CountOnlyWhereTheirTagsFit) {
    auto inBranch = [](const char* branch) {
        return Read(Format(R"([{"type": "Test", "subtype": "Guests", "comparisonOperator": ">=", "comparisonValues": ["1"], "valueScopeType": 1,
            "tags": [{"key": "HotelBranch", "tags": ["{0}"]}]}])", branch));
    };
    StepProgressStorage here, elsewhere;
    auto core = inBranch("Core"), bonus = inBranch("Bonus");
    // Both steps take their first look before the guest comes. The started game is in the "Core"
    // branch, so the other step stays locked and its tracker at 0.
    conditions.AreAllConditionsMet(core, &here);
    conditions.AreAllConditionsMet(bonus, &elsewhere);
    Serve(1);
    EXPECT_TRUE(conditions.AreAllConditionsMet(core, &here));
    EXPECT_FALSE(conditions.AreAllConditionsMet(bonus, &elsewhere));
    EXPECT_EQ(elsewhere.GetOrAddProgressTracker(0).GetProgress(), 0);
}

TEST_F(Conditions, AWatchTellsWhenItsAnswerChanges) {
    auto rules = Read(R"([{"type": "Test", "subtype": "Stars", "comparisonOperator": ">=", "comparisonValues": ["1"]}])");
    struct Owner : Object {
        explicit Owner(ConditionWatch& watch) { Listen<&Owner::Count>(watch.OnChanged); }
        void Count() { ++changes; }
        int changes = 0;
    };
    ConditionWatch watch;
    Owner owner(watch);
    watch.Watch(rules);
    EXPECT_FALSE(watch.IsMet());
    // stars is set without a notice, so the event is what makes the watch look again. Watch has
    // already turned true into false; 1 turns it back, 2 changes nothing, and 0 makes the third
    // change.
    for (int amount : {1, 2, 0}) stars = amount, EventManager::Fire(Game_MainMenuControllerEnabled());
    EXPECT_EQ(owner.changes, 3);
}

}
