/*
 * Tests how groups to join are offered and paid, with one group that is active and one that isn't.
 * The clock is moved by hand past the offer's hour, once with a present waiting and once without.
 */
#include "core/IStateProvider.h"
#include "core/time/TimeController.h"
#include "messages/PlayerState.h"
#include "meta/rewards/OwedRewards.h"
#include "people/groups/SubscribeToGroupController.h"
#include "people/groups/SubscribeToGroupWindow.h"
#include "shop/TestShop.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletCommon.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

/// Two groups, of which one has a page.
static SubscribeToGroupDataSet Two() {
    SubscribeToGroupDataSet data;
    data.subscribeToGroupConfig = {"0-0-002", {CashData{{ItemIds::Crystals, 10}}}, {}};
    // The groups name their reward by this id.
    data.subscribeToGroupConfig.Rewards[0].CashId = "club";
    data.subscribeToGroupConfig.SocialNetwork["Club"] = {true, "Club", "https://velmora.example/club", "club", 3600};
    data.subscribeToGroupConfig.SocialNetwork["Closed"] = {false, "Closed", "https://velmora.example/closed", "club", 3600};
    return data;
}

static const PreparedSample<SubscribeToGroupWindow> board("offered", [] {
    ApplicationConfig<SubscribeToGroupDataSet>& config = Inject();
    // Writes into the loaded config itself, so that the sample window finds these groups.
    const_cast<SubscribeToGroupDataSet&>(config.DataSet()) = Two();
});

struct GroupsToJoin : testing::Test {
    // Declared before the game, since members are constructed in order and the game should find
    // this data.
    GivenData<SubscribeToGroupDataSet> data{Two()};
    TestShop game;
    SubscribeToGroupController& groups = game.Get<SubscribeToGroupController>();
    TimeController& time = game.Get<TimeController>();
    int Crystals() { return WalletCommon::GetCurrentCrystals(game.Get<IStateProvider>().State()); }
};

TEST_F(GroupsToJoin, PayOnceAlsoWhenTheirTimeIsOver) {
    // The first call also starts the group's time, from which the two hours below count.
    ASSERT_EQ(groups.GetActiveSocialNetwork(), std::vector<std::string>{"Club"});
    EXPECT_FALSE(groups.IsUIEnabled()) << "too early for him";
    (*game.Get<ProgressControllerFacade>()["Core"]).DebugSetLevel({0, 0, 3});
    EXPECT_TRUE(groups.IsUIEnabled());

    const int before = Crystals();
    groups.ReceivedReward("Club");
    EXPECT_EQ(Crystals(), before) << "he has not joined";
    groups.Subscribe("Club");
    // Two hours exceed the 3600 seconds of the offer, so the waiting present alone keeps the group
    // listed.
    time.DebugMove(TimeSpan::FromHours(2));
    ASSERT_EQ(groups.GetActiveSocialNetwork(), std::vector<std::string>{"Club"}) << "its present waits";
    const std::optional<OwedReward> owed = OwedRewards::Find();
    ASSERT_TRUE(owed);
    owed->pay();
    // The second payment has to do nothing; the balance below shows 10 crystals, not 20.
    owed->pay();
    EXPECT_EQ(Crystals(), before + 10);
    EXPECT_TRUE(groups.GetActiveSocialNetwork().empty());
    // Sets the clock back to where the test found it.
    time.DebugMove(TimeSpan::FromHours(-2));
}

TEST_F(GroupsToJoin, AreOfferedForAWhile) {
    ASSERT_EQ(groups.GetActiveSocialNetwork().size(), 1u);
    time.DebugMove(TimeSpan::FromHours(2));
    EXPECT_TRUE(groups.GetActiveSocialNetwork().empty());
    // Back at the old time the offer would be running again by the clock alone; the saved timeOver
    // keeps it closed.
    time.DebugMove(TimeSpan::FromHours(-2));
    EXPECT_TRUE(groups.GetActiveSocialNetwork().empty()) << "over is over";
}

}
