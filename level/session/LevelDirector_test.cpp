/*
 * Tests how orders and luggage are shared out, and how directors bring in their guests. The first
 * test calls OrderCountDistribution directly, without a level. The others run in a PlayedLevel:
 * some hand variables straight to the director, others set the progress, load a scene and watch
 * who arrives.
 */
#include "level/session/LevelDirector.h"
#include "core/events/HotelPlayEvents.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/Layout.h"
#include "level/orders/OrderQueue.h"
#include "level/people/Guest.h"
#include "level/session/OrderCountDistribution.h"
#include "level/session/WavedLevelDirector.h"
#include "level/stations/Suite.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/PlayedLevel.h"
#include <numeric>

namespace velmora {

TEST(OrderCounts, AreSharedAmongAllGuests) {
    struct Case {
        int guests, orders;
        std::vector<int> fixed;
        int least, most;
        int sum, lowest, highest;   // of the others
    };
    // In the second case three guests first fill up to 2 each, and the 4 orders left may all fall
    // on one, hence 2 to 6. In the fourth the fixed 3 and 1 and the least 1 for two others make 6,
    // though only 2 were asked for.
    const Case cases[] = {
        {5, 8, {}, 1, 2, 8, 1, 2},     {3, 10, {}, 0, 2, 10, 2, 6},      {4, 6, {3, 1}, 0, 0, 6, 0, 2},
        {4, 2, {3, 1}, 1, 1, 6, 1, 1}, {2, 9, {3, 1, 5}, 0, 0, 4, 0, 0},   // all are fixed
        {0, 3, {}, 1, 2, 0, 0, 0},
    };
    // The shares are random, so each case is repeated to catch a bound that is crossed only now
    // and then.
    for (int chance = 0; chance < 50; ++chance)
        for (const Case& one : cases) {
            const std::vector<int> counts = OrderCountDistribution::Distribute(one.guests, one.orders, one.fixed, one.least, one.most);
            ASSERT_EQ(int(counts.size()), one.guests);
            EXPECT_EQ(std::accumulate(counts.begin(), counts.end(), 0), one.sum);
            for (std::size_t i = 0; i < counts.size(); ++i) {
                if (i < one.fixed.size()) EXPECT_EQ(counts[i], one.fixed[i]);
                else EXPECT_TRUE(counts[i] >= one.lowest && counts[i] <= one.highest) << counts[i];
            }
        }
    // Three pieces for two guests: nobody carries more than one, so 2 remain.
    const std::vector<bool> luggage = OrderCountDistribution::DistributeLuggage(2, 3);
    EXPECT_EQ(std::count(luggage.begin(), luggage.end(), true), 2);
}

struct Director : PlayedLevel {};

TEST_F(Director, SendsInLaterWhomNoRoomIsFreeFor) {
    Frames(1);
    LevelDirector& director = *LevelDirector::Instance();
    // Asks for 6 and 2 guests. However many have to wait for a room, the sum stays 8.
    director.SetBehaviorVariables({{"initialGuest-count", "6"}}, {.directedGuestCount = 2, .orders = 8}, "");
    director.Prepare();
    const int rooms = int(Suite::EnabledSuites().size());
    int initial = 0, directed = 0;
    while (Ref<Node> guest = director.PopNextInitialGuest()) {
        ++initial;
        EXPECT_EQ(guest->Get<Guest>()->Suite()->Owner()->node, guest);
    }
    while (director.PopNextDirectedGuest()) ++directed;
    EXPECT_EQ(initial, rooms);
    EXPECT_EQ(initial + directed, 8);
}

TEST_F(Director, HasSomeGuestsInTheirBedsFromTheStart) {
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 1, 22});
    LoadScene("Regrata");
    hotel->StartLevel();
    // Waits in steps until two guests are there, but gives up after 60, so a failure cannot hang
    // the test.
    for (int i = 0; i < 60 && Guest::EnabledGuests().size() < 2; ++i) Frames(0.5);
    Frames(0.1);
    int inBed = 0;
    for (Suite* room : Suite::EnabledSuites()) {
        // The margin lets a guest reach a little over the edge of the bed.
        const Rect bed = Layout::OnScreen(*room->node).Grown(20);
        inBed += room->Owner() && Layout::Holds(bed, Layout::OnScreen(*room->Owner()->node));
    }
    EXPECT_EQ(inBed, 2);
}

TEST_F(Director, HasAllOrdersOfTheLevelReady) {
    Frames(1);
    LevelDirector& director = *LevelDirector::Instance();
    director.SetBehaviorVariables({{"OrderDeck", "MainDeck"}}, {.directedGuestCount = 3, .orders = 5, .doubleOrders = 2}, "CommonDirector");
    director.Prepare();
    Frames(0.1);
    director.Behavior()->Send("level-started");
    Frames(0.1);
    // 5 orders and 2 double orders make 7, however the three guests share them.
    EXPECT_EQ(OrderQueue::Get("")->UnReservedOrdersCount(), 7);
}

TEST_F(Director, LetsGuestsComeInWavesAndTheLastOneAgainAndAgain) {
    struct Arrivals : Object {
        Arrivals() { Listen<&Arrivals::OnSpawn>(); }
        void OnSpawn(const Game_SpawnGuest&) { times.push_back(Clock::Now()); }
        std::vector<double> times;
    };
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 1, 13});
    LoadScene("Regrata");
    Arrivals arrivals;
    hotel->StartLevel();
    Frames(145);
    ASSERT_TRUE(dynamic_cast<WavedLevelDirector*>(&*LevelDirector::Instance()));
    // Waves of 3, 4 and 4 and the first guest of a further one make 12, which the loop below needs
    // for its indices.
    ASSERT_GE(arrivals.times.size(), 3u + 4 + 4 + 1);
    for (std::size_t i = 1; i < 12; ++i) {
        // The guests at 3, 7 and 11 open a new wave, after 3, 3 + 4 and 3 + 4 + 4 arrivals. Only
        // before them may the gap be longer than 10.
        const bool isNewWave = i == 3 || i == 7 || i == 11;
        EXPECT_EQ(arrivals.times[i] - arrivals.times[i - 1] > 10, isNewWave) << i;
    }
}

}
