/*
 * Checks the road of presents, its mania and the pack providers against a wallet and a clock the
 * tests control. Presents supplies the tournament and the saved state from plain members, and
 * Purse holds the crystals paid. The fixture's packs start at 0, 2, 20, 24, 30 and so on, which
 * gives most of the numbers expected below.
 */
#include "tournaments/local/PersonalRewards.h"
#include "core/time/TimeController.h"
#include "engine/LogRecorder.h"
#include "messages/GrandPrixData.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/OneItemWallet.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

PersonalRewardsPack PackOf(std::vector<int> steps, int crystals) {
    PersonalRewardsPack pack;
    // Each step counts from the one before: {3, 5, 10} in a pack that begins at 2 has its targets
    // at 5, 10 and 20. The single crystal is what the mania adds.
    for (const int step : steps) pack.rewards.push_back({step, {{ItemIds::Crystals, crystals}}, {{ItemIds::Crystals, 1}}, {}, {}});
    return pack;
}

struct Presents : PersonalRewardsModel {
    // Active for 2 hours, allowed from level 1, then 6 hours of rest: a cycle of 8 hours. Refresh
    // is called in the body, when the overrides and the members they use are ready.
    Presents(const IPersonalRewardsPackProvider& packs, GrandPrixLevelsWinsData& saved)
        : PersonalRewardsModel(packs, {TimeSpan::PerHour * 2, 1, TimeSpan::PerHour * 6}), saved(saved) {
        Refresh();
    }
    PersonalTournament Tournament() const override { return now; }
    GrandPrixLevelsWinsData& Saved() const override { return saved; }
    RewardManiaProfile SavedMania() const override { return {isActive, isUnlocked, start}; }
    void Begin(std::string id) {
        now = {true, std::move(id), Clock::UtcNow() + TimeSpan::FromDays(14)};
        Refresh();
    }

    PersonalTournament now;
    GrandPrixLevelsWinsData& saved;
    // Mutable because SavedMania is const and yet hands out references through which the mania
    // writes.
    mutable bool isActive = false, isUnlocked = false;
    mutable std::int64_t start = 0;
};

struct Purse : OneItemWallet {
    Purse() : OneItemWallet(std::string(ItemIds::Crystals)) {}
    int Count() const override { return count; }
    void Save(int now) override { count = now; }
    int count = 0;
};

struct PersonalRewardsTest : testing::Test {
    PersonalRewardsTest() {
        game.container.Single<WalletController>();
        game.container.Get<TimeController>().Init();
        game.container.Get<WalletController>().PostLoad();
        // The purse is made only after WalletController is in the container and PostLoad has run.
        purse.emplace();
    }
    int Crystals() { return purse->Count(); }

    TestProgress game;
    LogRecorder log;
    std::optional<Purse> purse;
    GrandPrixLevelsWinsData saved;
    // In order: the packs that come once, those that repeat, and the tutor pack, which is played
    // first. The provider keeps a reference to this config, so a test can change packs while they
    // are in use.
    OrderedPersonalRewardsConfig config{{PackOf({3, 5, 10}, 10)}, {PackOf({4}, 100), PackOf({6}, 1000)}, PackOf({1, 1}, 5)};
    OrderedRewardPackProvider packs{config};
};

}

TEST_F(PersonalRewardsTest, GoOnFromPackToPackWithoutAnEnd) {
    Presents presents(packs, saved);
    presents.HandleScoreEarned(9);
    EXPECT_EQ(presents.GetScore(), 0) << "no tournament runs";
    presents.Begin("may");
    std::vector<int> firstTargets, counts;
    for (int pack = 0; pack < 6; ++pack) {
        firstTargets.push_back(presents.GetTargetScore(0));
        counts.push_back(presents.GetMilestonesCount());
        // Earns just enough to reach the last target of the pack, so all its presents are waiting
        // at once.
        presents.HandleScoreEarned(presents.GetTargetScore(counts.back() - 1) - presents.GetScore());
        EXPECT_FALSE(presents.IsRewardAvailable(counts.back() - 1) && counts.back() > 1) << "one after another";
        // Uses the count taken before, because receiving the last present already moves the model
        // on to the next pack.
        for (int i = 0; i < counts.back(); ++i) EXPECT_FALSE(presents.ReceiveReward(i).IsEmpty());
    }
    EXPECT_EQ(counts, (std::vector{2, 3, 1, 1, 1, 1}));
    // The tutor pack ends at 2 and the ordered one at 20. The repeated steps 4 and 6 then give 24,
    // 30, 34 and 40.
    EXPECT_EQ(firstTargets, (std::vector{1, 5, 24, 30, 34, 40}));
    EXPECT_TRUE(packs.IsMainRewardReceived(saved.lastRewardsPackIndex));
}

TEST_F(PersonalRewardsTest, ArePaidOnceAndBeforeANewTournamentBegins) {
    Presents presents(packs, saved);
    presents.Begin("may");
    // Targets 1 and 2 bring 5 crystals each and target 5 brings 10, so 20 wait; the next target is
    // 10.
    presents.HandleScoreEarned(6);   // two of the first pack, one of the next
    const CashData waiting = presents.Waiting();
    EXPECT_EQ(waiting.GetCrystals(), 20);
    // An empty id also keeps the mania from beginning, so the sum paid stays the 20 that were
    // waiting.
    presents.now.id.clear();   // it is over
    presents.Refresh();
    EXPECT_EQ(presents.ReceiveAll(), waiting);
    EXPECT_EQ(Crystals(), 20);
    EXPECT_TRUE(presents.ReceiveAll().IsEmpty());
    EXPECT_TRUE(presents.ReceiveReward(0).IsEmpty());

    presents.Begin("june");
    // June begins with the tutor pack again. One point reaches its first present, whose 5 crystals
    // are credited when July begins: 20 + 5.
    presents.HandleScoreEarned(1);
    presents.Begin("july");
    EXPECT_EQ(Crystals(), 25) << "what nobody had taken";
    EXPECT_EQ(presents.GetScore(), 0);
    EXPECT_FALSE(presents.Mania().IsActive());
}

TEST_F(PersonalRewardsTest, AreTwoWhileTheManiaLasts) {
    Presents presents(packs, saved);
    presents.Begin("may");
    presents.HandleScoreEarned(100);
    EXPECT_EQ(presents.ReceiveReward(0).GetCrystals(), 5) << "which begins it";
    EXPECT_EQ(presents.ReceiveReward(1).GetCrystals(), 6);
    const struct {
        double hoursLater;
        bool isActive;
        double hoursLeft;   // of this phase
    } cases[] = {{1.5, true, 0.5}, {1.5, false, 5}, {5.5, true, 1.5}, {8, true, 1.5}, {15, false, 0.5}, {23, false, 1.5}};
    for (const auto& [later, isActive, left] : cases) {
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(later));
        EXPECT_EQ(presents.Mania().IsActive(), isActive) << later;
        EXPECT_NEAR((presents.Mania().NextStateTimeUtc() - Clock::UtcNow()).TotalHours(), left, 0.01) << later;
        // Refresh saves the start of the current phase anew. The second case skips it, so the
        // third must count over a whole cycle from an older start.
        if (left < 2) presents.Refresh();   // whoever looks changes nothing
    }
    presents.now.isKnown = false;
    presents.now.id.clear();
    presents.Refresh();
    EXPECT_TRUE(presents.isUnlocked) << "not known yet is not over";
    presents.now.isKnown = true;
    presents.Refresh();
    EXPECT_FALSE(presents.isUnlocked);
}

TEST_F(PersonalRewardsTest, GoOnWhenTheirPackHasBecomeShorter) {
    Presents presents(packs, saved);
    presents.Begin("may");
    presents.HandleScoreEarned(10);
    presents.ReceiveAll();
    EXPECT_EQ(presents.GetMilestonesCount(), 3);
    // Both presents that remain in the pack are already taken, so no further one could end it.
    // Refresh has to move on to the next pack, which has one milestone.
    config.orderedRewards[0].rewards.resize(2);
    presents.Refresh();
    EXPECT_EQ(presents.GetMilestonesCount(), 1);
    EXPECT_GT(presents.GetTargetScore(0), presents.GetScore());
}

TEST(RandomPresents, NeverRepeatAPackAndAreTheSameAfterARestart) {
    const PersonalRewardsPack tutor = PackOf({1}, 1);
    // All variants are alike, so only their indices can tell them apart.
    const std::vector<PersonalRewardsPack> variants(3, tutor);
    const RandomPersonalRewardPackProvider packs(tutor, variants);
    int last = packs.GetRewardsPackIndex("spring", -1, false);
    EXPECT_EQ(last, IPersonalRewardsPackProvider::TutorPackIndex);
    for (int i = 0; i < 50; ++i) {
        const int next = packs.GetRewardsPackIndex("spring", last, true);
        EXPECT_NE(next, last);
        EXPECT_TRUE(packs.Pack(next));
        // Asking again with the same arguments stands for a restart: the choice may not depend on
        // anything kept in the provider.
        EXPECT_EQ(next, packs.GetRewardsPackIndex("spring", last, true));
        last = next;
    }
}

}
