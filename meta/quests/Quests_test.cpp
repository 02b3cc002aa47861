/*
 * Drives a quest facade with game events and checks what it signals, counts and pays. A test
 * condition counts served guests, a facade subclass writes the signals it hears into one string,
 * and the fixture can rebuild that facade over a copy of the saved data. Because the string grows
 * in the order of the signals, comparing it checks their order as well as their number.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "meta/quests/QuestFacade.h"
#include "tests/StartedGame.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct TestDeeds : AccumulatingConditionBase {
    TestDeeds() { Listen<Objective_GuestServed, &TestDeeds::Count>(); }
    void Count() { RecordAmount(1); }
};
// The name is the type and the subtype that Quest() writes into its conditions, joined by an
// underscore; they have to match for the steps to count anything.
const ConditionKind deeds("Test_Deeds", &ConditionKind::Make<TestDeeds>);

struct TestQuests : QuestFacade {
    explicit TestQuests(QuestCoreData& saved) : saved(saved) {
        Listen<&TestQuests::OnAdded>(QuestAddedSignal);
        Listen<&TestQuests::OnStep>(QuestChangeStepStatusSignal);
        Listen<&TestQuests::OnCompleted>(QuestCompletedSignal);
        Listen<&TestQuests::OnFailed>(QuestFailedSignal);
    }
    QuestCoreData* Saved() const override { return &saved; }
    void OnAdded(const std::string& id, bool) { heard += "+" + id + " "; }
    // A completed step is written as its bare index, another change with a minus before it: "0 1
    // guests! " is two steps and then the quest.
    void OnStep(const std::string&, int step, bool completed) { heard += (completed ? "" : "-") + std::to_string(step) + " "; }
    void OnCompleted(const std::string& id) { heard += id + "! "; }
    void OnFailed(const std::string& id, QuestEndReason reason) { heard += id + ":" + std::string(ToText(reason)) + " "; }
    QuestCoreData& saved;
    std::string heard;
};

// Makes one step for each number, met once that many guests are served. The JSON in `more` is read
// first, so the id and the reward set below replace whatever it says about them.
QuestData Quest(std::string id, std::vector<int> guests, std::string_view more = "{}") {
    QuestData quest;
    FromJson(more, quest, UnknownFields::Refused);
    quest.id = std::move(id);
    quest.reward = {{ItemIds::Crystals, 3}};
    for (int count : guests) {
        ConditionData condition{.type = "Test", .subtype = "Deeds", .comparisonOperator = ">=", .valueScopeType = ValueScopeType::Local};
        condition.comparisonValues = {std::to_string(count)};
        quest.steps.emplace_back().conditions = {{{condition}}};
    }
    return quest;
}

struct Quests : StartedGame {
    QuestCoreData saved;
    // Declared after `saved`, to which it keeps a reference, so that it is built later and
    // destroyed earlier.
    std::unique_ptr<TestQuests> quests = std::make_unique<TestQuests>(saved);
    WalletController& wallet = game.Get<WalletController>();

    void Serve(int guests) {
        while (guests--) EventManager::Fire(Objective_GuestServed());
    }
    /// What a kill of the game leaves.
    void Restart(const std::vector<const QuestData*>& data) {
        // Copied before the facade goes and put back afterwards, so that nothing its destruction
        // may write into `saved` survives. The old facade is gone before the new one listens, or
        // guests would be counted twice.
        QuestCoreData written = saved;
        quests = nullptr;
        saved = written;
        quests = std::make_unique<TestQuests>(saved);
        quests->SetQuestConfigs(data);
    }
};

}

TEST_F(Quests, AreDoneStepByStepAndPayOnceWhateverHappensBetween) {
    QuestData quest = Quest("guests", {2, 5});
    quests->SetQuestConfigs({&quest});
    quests->RunQuest(quest);
    Serve(1);
    Restart({&quest});
    Serve(1);
    EXPECT_EQ(quests->heard, "0 ");
    // Both steps count from the start of the quest: the second already has the two guests who
    // completed the first, and three more make its five.
    EXPECT_EQ(quests->GetQuestProgress("guests", 1).current, 2);
    Serve(3);
    EXPECT_EQ(quests->heard, "0 1 guests! ");

    Restart({&quest});
    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    EXPECT_TRUE(quests->ReceiveReward("guests")) << "it waits for the player, also after a restart";
    EXPECT_FALSE(quests->ReceiveReward("guests"));
    Restart({&quest});
    EXPECT_FALSE(quests->ReceiveReward("guests"));
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + 3);
    EXPECT_FALSE(quests->AvailableQuestsConfig(quest));
}

TEST_F(Quests, KeepTheirOrderUnlessTheyNeedNone) {
    QuestData inOrder = Quest("order", {3, 1}), free = Quest("free", {3, 1}, R"({"orderType": 1})");
    quests->SetQuestConfigs({&inOrder, &free});
    for (QuestData* quest : {&inOrder, &free}) quests->RunQuest(*quest);
    quests->heard.clear();
    Serve(1);
    EXPECT_EQ(quests->heard, "1 ") << "the free one";
    Serve(2);
    // The third guest meets step 0 of both. The ordered quest then completes step 1 at once, for
    // that had its one guest long ago; the free one lacked only step 0.
    EXPECT_EQ(quests->heard, "1 0 1 order! 0 free! ") << "what was met early does not wait for another guest";
}

TEST_F(Quests, EndWithTheirTimeButNotWithAWaitingReward) {
    QuestData slow = Quest("slow", {1}, R"({"timer": 60})"), quick = Quest("quick", {1}, R"({"timer": 60})");
    quests->SetQuestConfigs({&slow, &quick});
    quests->RunQuest(quick);
    // Served before `slow` runs, so that this guest completes `quick` alone and `slow` is still
    // open when its time ends.
    Serve(1);
    quests->RunQuest(slow);
    Frames(61);
    quests->heard.clear();
    quests->TickTimerUpdate();
    EXPECT_EQ(quests->heard, "slow:TimeOver ");
    // A completed quest ignores the failure, as the reward received next shows.
    quests->FailQuest("quick", QuestEndReason::ResetPool);
    EXPECT_TRUE(quests->ReceiveReward("quick"));
    quests->ResetQuest("slow");
    quests->RunQuest(slow);
    EXPECT_EQ(quests->TryGetQuest("slow")->Status(), QuestStatus::Active);
}

/// A broken streak stays broken, also when the game was killed after it, and whoever else counts beside it goes on.
TEST_F(Quests, CountAStreakAndGuestsSideBySide) {
    QuestData quest = Quest("streak", {20});
    ConditionData streak = quest.steps[0].conditions[0].conditionList[0];
    streak.type = "LevelEvent";
    streak.subtype = "WinLevelsInRow";
    streak.comparisonValues = {"3"};
    // Put in front, so the streak is condition 0 of the step and the guests are condition 1. The
    // step needs both.
    quest.steps[0].conditions.insert(quest.steps[0].conditions.begin(), {{streak}});
    quests->SetQuestConfigs({&quest});
    quests->RunQuest(quest);
    auto play = [&](std::initializer_list<bool> levels) {
        for (bool win : levels) {
            EventManager::Fire(Level_Prepare());
            Serve(8);
            EventManager::Fire(Level_End{.Win = win});
        }
    };
    play({true, true, false});
    Restart({&quest});
    // The loss before the restart has cleared the streak, so these wins make 2 and not 4. The
    // guests run on: five levels of 8 are 40, past the 20 that are needed, yet the quest waits for
    // a third win in a row.
    play({true, true});
    EXPECT_EQ(quests->TryGetQuest("streak")->Status(), QuestStatus::Active);
    EXPECT_EQ(quests->GetQuestProgress("streak", 0, 0).current, 2);
    EXPECT_EQ(quests->GetQuestProgress("streak", 0, 1).current, 40);
    play({true});
    EXPECT_EQ(quests->TryGetQuest("streak")->Status(), QuestStatus::Completed);
}

}
