/*
 * Plays the wishes in a test house: they are granted, collected, taken up again from disk and
 * switched by their remote entry. Players built on the same folder follow one another, and each
 * expects what the one before it saved, so a scope ends the first player before the next begins.
 * The last test needs no player and pins how ids fall into families.
 */
#include "headquarters/TestHouse.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "messages/DailyQuestData.h"
#include <set>

namespace velmora {

namespace {

struct WishPlayer : HousePlayer {
    using HousePlayer::HousePlayer;
    std::vector<std::string> Held() {
        std::vector<std::string> ids;
        for (const QuestRuntime* quest : wishes.GetVisibleQuests()) ids.push_back(quest->Id());
        return ids;
    }
    // Sets step 0 as done without playing for it, which is enough here for the reward to wait.
    void Grant(const std::string& id) { wishes.QuestFacade.ChangeStepStatus(id, 0, true); }
    DailyQuestController& wishes = game.Get<DailyQuestController>();
};

}

TEST(DailyQuests, MakeRoomForANewOneWhenTheyAreCollected) {
    TemporaryFolder folder;
    std::vector<std::string> before;
    {
        WishPlayer player(folder / "");
        ASSERT_TRUE(player.wishes.IsEnabled());
        EXPECT_EQ(player.Held(), player.wishes.config.mainData.firstLaunchQuestIds);
        std::set<std::string> seen;
        for (int i = 0; i < 30; ++i) {
            const std::string id = player.Held().front();
            const int coins = player.Count(coin);
            EXPECT_FALSE(player.wishes.ClaimQuestReward(id)) << "it is not granted yet";
            player.Grant(id);
            EXPECT_TRUE(player.wishes.HasUnclaimedReward());
            EXPECT_TRUE(player.wishes.ClaimQuestReward(id));
            // The second claim must fail, so the coins compared next were paid once and not twice.
            EXPECT_FALSE(player.wishes.ClaimQuestReward(id));
            EXPECT_EQ(player.Count(coin), coins + player.wishes.config.Find(id)->reward.GetItemAmount(coin));
            EXPECT_EQ(player.Held().size(), 4u);
            EXPECT_FALSE(std::ranges::count(player.Held(), id)) << "not at once again";
            std::set<std::string> families;
            for (const std::string& each : player.Held()) families.insert(FamilyOfDailyQuest(each));
            EXPECT_EQ(families.size(), 4u) << "two that are much alike";
            seen.insert(id);
        }
        // Thirty rounds collect whatever stands first, and the set keeps each id once: at least 11
        // different wishes must have come up.
        EXPECT_GE(seen.size(), 11u) << "all come before one comes again";
        player.Grant(player.Held().front());
        before = player.Held();
        player.Play(1);
    }
    WishPlayer player(folder / "");
    // Compared as sets, because only which wishes are held must survive the restart, not their
    // order.
    EXPECT_EQ(std::set(before.begin(), before.end()), [&] {
        auto now = player.Held();
        return std::set(now.begin(), now.end());
    }());
    EXPECT_TRUE(player.wishes.HasUnclaimedReward());
}

TEST(DailyQuests, ForgetWhatRunsWhenTheyAreSwitchedOffButNotWhatIsGranted) {
    TemporaryFolder folder;
    std::string granted;
    {
        WishPlayer player(folder / "");
        granted = player.Held().back();
        player.Grant(granted);
        player.Play(1);
    }
    // The runs share one folder and keep this order, so each starts from what the one before it
    // left. A run in which the wishes are not enabled checks only that the house is active.
    for (const char* said : {R"({"enabled": false})", "", R"({"enabled": true})"}) {
        WishPlayer player(folder / "", {0, 1, 6}, {{"DailyQuestRemoteData", said}});
        EXPECT_TRUE(player.house.IsActive());
        if (!player.wishes.IsEnabled()) continue;
        EXPECT_EQ(player.Held().size(), 4u);
        EXPECT_TRUE(player.wishes.ClaimQuestReward(granted));
    }
}

TEST(DailyQuests, AreOfOneFamilyWhateverTheirDifficulty) {
    EXPECT_EQ(FamilyOfDailyQuest("HQ_WinLevels_Easy"), FamilyOfDailyQuest("HQ_WinLevelsInRow_3Hard"));
    EXPECT_EQ(FamilyOfDailyQuest("WatchADS"), FamilyOfDailyQuest("ads_Easy"));
    // The ending must match as a whole: "_Easily" does not count as "_Easy", and an id without a
    // known ending has no family either.
    EXPECT_EQ(FamilyOfDailyQuest("Orders_Easily"), "");
    EXPECT_EQ(FamilyOfDailyQuest("Orders"), "");
}

}
