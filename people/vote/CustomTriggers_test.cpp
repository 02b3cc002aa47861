/*
 * Runs triggers made by CustomTriggerFactory against a started game and checks when they fire. The
 * first test feeds level, wallet and purchase happenings to two triggers of the same id, one plain
 * and one created with true, and then looks at the saved flags behind update triggers. The second
 * completes quests on an island and checks that both the place and the quest id have to match. In
 * both, GivenData stands before the game is built, and a trigger has to be activated before it
 * hears anything.
 */
#include "people/vote/CustomTriggers.h"
#include "core/BuildConfigsSettings.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "engine/file/File.h"
#include "expedition/TestIsland.h"
#include "platform/update/UpdateAppChecker.h"
#include "shop/TestShop.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

// The id "Nothing" is listed here on purpose although no trigger can be made for it; the end of
// the first test relies on that.
static CustomTriggersDataSet Three() {
    CustomTriggersDataSet data;
    data.WinLevelTriggersConfigs = {{"levels", {{0, 0, 3}}}};
    // Written in small letters while the payment below says "RocketBooster", so the test also
    // needs ids to match regardless of case.
    data.GiveOutRewardByIdTriggerConfigs = {{"rockets", {"rocketbooster"}}};
    data.UpdateAppTriggersConfigs = {{"update"}, {"old", {"2.0"}}};
    data.ExpeditionQuestTriggerConfigs = {{"island"}};
    data.WithoutParamsTriggerIds = {"PurchaseComplete", "Nothing"};
    return data;
}

TEST(CustomTriggers, FireOnceUntilTheyAreReset) {
    GivenData<CustomTriggersDataSet> data(Three());
    TestShop game;
    struct Ear : Object {
        explicit Ear(ITrigger& trigger) { Listen<&Ear::Hear>(trigger.TriggerExecuteEvent); }
        void Hear() { ++count; }
        int count = 0;
    };
    // The level id travels in Level_Started alone and the result in Level_End alone, so a trigger
    // for a certain level needs both events, in this order.
    const auto win = [](LevelId level, bool isWon) {
        const LevelInfo info;
        EventManager::Fire(Level_Started{info, level});
        EventManager::Fire(Level_End{.Win = isWon, .LevelInfo = info});
    };
    const std::pair<const char*, std::function<void()>> happenings[] = {
        {"levels",
         [&] {
             win({0, 0, 3}, true);
         }},
        {"rockets",
         [&] {
             game.Get<WalletController>().Payroll({{"RocketBooster", 1}}, {"test", ""});
         }},
        {"PurchaseComplete", [] { EventManager::Fire(PurchaseFinished()); }},
    };
    for (const auto& [id, happen] : happenings) {
        const Owned<ITrigger> trigger = game.Get<CustomTriggerFactory>().TryCreateTrigger(id);
        const Owned<ITrigger> again = game.Get<CustomTriggerFactory>().TryCreateTrigger(id, true);
        ASSERT_TRUE(trigger && again) << id;
        Ear once(*trigger), always(*again);
        // Happens once before activation and must leave no trace, or the counts below would be one
        // too high.
        happen();
        EXPECT_EQ(once.count, 0) << id << " was not active yet";
        trigger->SetActive(true);
        again->SetActive(true);
        // Near misses: the right level lost, then another level won. Neither may count for any of
        // the three ids.
        win({0, 0, 3}, false);
        win({0, 0, 4}, true);
        EXPECT_EQ(once.count, 0) << id;
        // Two happenings in a row: the plain trigger stops at 1, the repeating one reaches 2.
        happen(), happen();
        EXPECT_EQ(once.count, 1) << id;
        EXPECT_EQ(always.count, 2) << id;
        // A reset arms the plain trigger again without another SetActive, so the next happening
        // brings its count from 1 to 2.
        trigger->ResetTriggerState();
        win({0, 0, 4}, true);
        happen();
        EXPECT_EQ(once.count, 2) << id;
    }

    game.Get<BuildConfigsSettings>().applicationVersion = "2.0";
    auto& updates = game.Get<UpdateAppCheckerPersistentDataProvider>().Data().updateVersionKeysDictionary;
    // Both ids have their flag set, so only the version list tells them apart: "update" names no
    // version and fires, "old" names 2.0, which is the version running now, and doesn't.
    for (const auto& [id, fires] : {std::pair("update", true), {"old", false}}) {
        updates[id] = true;
        const Owned<ITrigger> trigger = game.Get<CustomTriggerFactory>().TryCreateTrigger(id);
        trigger->SetActive(true);
        EXPECT_EQ(trigger->IsCompleted(), fires) << id;
        trigger->ResetTriggerState();
        EXPECT_FALSE(updates[id]) << "until the next one";
    }
    for (const char* unknown : {"Nothing", "nobody"}) EXPECT_FALSE(game.Get<CustomTriggerFactory>().TryCreateTrigger(unknown));
}

TEST(CustomTriggers, HearOfQuestsOnTheirIslandOnly) {
    CustomTriggersDataSet all;
    // Quest 7 stands under room_one for the first trigger and under elsewhere for the second, so a
    // trigger that compared quest ids alone would fail the last check.
    all.ExpeditionQuestTriggerConfigs = {{"here", {{"elsewhere", {1}}, {"room_one", {7, 8}}}}, {"elsewhere", {{"elsewhere", {7}}}}};
    GivenData<CustomTriggersDataSet> data(all);
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    const Owned<ITrigger> here = player.game.Get<CustomTriggerFactory>().TryCreateTrigger("here");
    const Owned<ITrigger> elsewhere = player.game.Get<CustomTriggerFactory>().TryCreateTrigger("elsewhere");
    ASSERT_TRUE(here && elsewhere);
    for (const Owned<ITrigger>* each : {&here, &elsewhere}) (*each)->SetActive(true);
    for (const auto& [id, fires] : {std::pair(6, false), {7, true}}) {
        IslandQuest quest;
        quest.Id = std::uint64_t(id);
        player.Here().story.OnQuestCompleted(&quest);
        EXPECT_EQ(here->IsCompleted(), fires) << id;
    }
    EXPECT_FALSE(elsewhere->IsCompleted());
}

}
