/*
 * Checks who may claim which present of an endless road, held in memory, and that each is paid
 * once into the wallet of a loaded game. One test runs through it in order, so later sums build on
 * the earlier claims.
 */
#include "meta/rewards/Pass.h"
#include "app/GameServices.h"
#include "engine/LogRecorder.h"
#include "engine/file/TemporaryFolder.h"
#include "state/wallet/WalletController.h"
#include "tests/LoadGameState.h"
#include <gtest/gtest.h>
#include <set>

namespace velmora {

namespace {

/// A crystal at 10 and an ad's two at 20, above them ten each for the ticket; then a chest of fifty, again and again.
struct Road : Pass {
    int Score() const override { return score; }
    bool HasTicket() const override { return hasTicket; }
    PassMark Mark(int index) const override {
        auto crystals = [](int count) { return PassReward{{{ItemIds::Crystals, count}}}; };
        // Mark 1 runs from 10 to 20. From mark 2 on each pays 50 for the ticket and has no free
        // present.
        PassMark mark{.from = 10 * index, .target = 10 * index + 10, .paid = crystals(index < 2 ? 10 : 50)};
        if (index == 0) mark.free = crystals(1), mark.bonus = crystals(100);
        if (index == 1) mark.free = crystals(2), mark.free.byAd = true;
        return mark;
    }
    bool IsTaken(int index, PassLine line) const override { return taken.contains({index, line}); }
    void SetTaken(int index, PassLine line) override { taken.insert({index, line}); }
    bool IsOffered(int index, PassLine line) const override { return line != PassLine::Bonus || IsTaken(index, PassLine::Free); }
    WalletFlowMessage RewardSource(int, PassLine) const override { return {"road"}; }

    int score = 0;
    bool hasTicket = false;
    std::set<std::pair<int, PassLine>> taken;
};

struct Passes : testing::Test {
    Passes() {
        LoadGameState(game);
        // The loaded game may hold crystals already, so only the gain is counted.
        before = Crystals();
    }
    int Crystals() { return game.Get<WalletController>().GetItemCount(ItemIds::Crystals) - before; }

    TemporaryFolder saves;
    GameServices game;
    LogRecorder log;
    Road road;
    int before = 0;
};

}

TEST_F(Passes, PayEachPresentOnceAndOnlyToWhoMayHaveIt) {
    using enum PassLine;
    using enum PassState;
    auto states = [&](PassSeen seen) {
        return std::vector{road.State(0, Free, seen), road.State(0, Paid, seen), road.State(0, Bonus, seen),
                           road.State(1, Free, seen), road.State(2, Free, seen), road.State(2, Paid, seen)};
    };
    road.score = 25;
    EXPECT_EQ(states({9}), std::vector({Locked, Locked, Locked, Locked, Locked, Locked}));
    EXPECT_EQ(states({25}), std::vector({Ready, NeedsTicket, Locked, NeedsAd, Locked, Locked}));
    // The ticket replaces the ad at mark 1. Mark 2 has nothing free, and an empty present counts
    // as taken once its mark is reached.
    EXPECT_EQ(states({30, true}), std::vector({Ready, Ready, Locked, Ready, Taken, Ready}));
    EXPECT_EQ(road.ReachedMarks(), 2);
    EXPECT_EQ(road.Count(NeedsTicket), 2);
    EXPECT_EQ(road.Sum(NeedsTicket), (CashData{{ItemIds::Crystals, 20}}));

    // In turn: no ticket, ad not watched, free one not taken yet, 30 not reached with 25, no such
    // mark.
    for (auto [mark, line] : {std::pair(0, Paid), {1, Free}, {0, Bonus}, {2, Paid}, {-1, Free}}) EXPECT_FALSE(road.Claim(mark, line));
    EXPECT_FALSE(road.Claim(0, Paid, true));
    EXPECT_EQ(Crystals(), 0);
    EXPECT_TRUE(road.Claim(0, Free));
    EXPECT_FALSE(road.Claim(0, Free));   // a second quick tap
    EXPECT_TRUE(road.Claim(1, Free, true));
    EXPECT_EQ(Crystals(), 3);
    // Five refusals in the loop, the paid one that an ad can't open, and the second tap.
    EXPECT_EQ(log.errors, 7);

    road.hasTicket = true;
    road.score = 50;   // three times round at the end
    // The bonus of mark 0, two paid tens, and fifty each for marks 2, 3 and 4. With the 3 from
    // before that makes 273.
    EXPECT_EQ(road.ClaimAll(), (CashData{{ItemIds::Crystals, 100 + 20 + 150}}));
    EXPECT_TRUE(road.ClaimAll().IsEmpty());
    EXPECT_EQ(Crystals(), 273);
    EXPECT_EQ(log.errors, 7);
}

}
