#include "people/vote/CustomTriggers.h"
#include "core/BuildConfigsSettings.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "platform/update/UpdateAppChecker.h"
#include "shop/TestShop.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

static CustomTriggersDataSet Three() {
    CustomTriggersDataSet data;
    data.WinLevelTriggersConfigs = {{"levels", {{0, 0, 3}}}};
    data.GiveOutRewardByIdTriggerConfigs = {{"rockets", {"rocketbooster"}}};
    data.UpdateAppTriggersConfigs = {{"update"}, {"old", {"2.0"}}};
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
        happen();
        EXPECT_EQ(once.count, 0) << id << " was not active yet";
        trigger->SetActive(true);
        again->SetActive(true);
        win({0, 0, 3}, false);
        win({0, 0, 4}, true);
        EXPECT_EQ(once.count, 0) << id;
        happen(), happen();
        EXPECT_EQ(once.count, 1) << id;
        EXPECT_EQ(always.count, 2) << id;
        trigger->ResetTriggerState();
        win({0, 0, 4}, true);
        happen();
        EXPECT_EQ(once.count, 2) << id;
    }

    game.Get<BuildConfigsSettings>().applicationVersion = "2.0";
    auto& updates = game.Get<UpdateAppCheckerPersistentDataProvider>().Data().updateVersionKeysDictionary;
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

}
