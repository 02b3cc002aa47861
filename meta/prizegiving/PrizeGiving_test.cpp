/*
 * Checks that contests which end together wait for one another and then share one window, best
 * place first. Invented contests stand in the lobby and read static flags that the test switches;
 * the same made-up outcomes also feed the window samples.
 */
#include "engine/object/Container.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "meta/prizegiving/PrizeGivingWindow.h"
#include "state/wallet/ItemIds.h"
#include "tests/StartedGame.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

// Covers the cases a pedestal tells apart: a win with a rise in league, a podium place in the same
// league, place 3 as the first one off the podium, and a fall with no prize.
std::vector<ContestOutcome> Monday() {
    const CashData all{
        {ItemIds::Crystals, 25},    {ItemIds::Coins, 1400},     {ItemIds::BonusHotelKey, 5}, {"SuperStaffBooster", 1},
        {"SuperStationBooster", 1}, {"DoubleIncomeBooster", 1}, {"RocketBooster", 2}};   // gifts that he had not fetched, too
    return {{"tournament", 0, all, League::Silver, League::Gold},
            {"race", 2, {{ItemIds::Crystals, 6}}, League::Bronze, League::Bronze},
            {"clubs", 3, {{ItemIds::Crystals, 5}, {ItemIds::Coins, 200}, {"OvertimeBooster", 2}}, League::Gold, League::Gold},
            {"regatta", 8, {}, League::Silver, League::Bronze}};
}
const WindowSample<PrizeGivingWindow> monday("monday", Monday()), one("one", std::vector{Monday()[1]}),
    none("none", std::vector{Monday()[3]});

/// Ends when the test says so.
template <int number> struct InventedContest : LobbyStep, IEndedContest {
    bool IsWanted() const override { return false; }
    Task<> Show() override { return {}; }
    bool HasEnded() const override { return hasEnded; }
    bool IsCounting() const override { return isCounting; }
    ContestOutcome TakeOutcome() override {
        // Taken once, it no longer counts as ended, as the interface asks.
        hasEnded = false;
        return Monday()[number];
    }
    // Static, so the test needs no instance; each number has its own pair, which keeps its values
    // after a test.
    static inline bool hasEnded = false, isCounting = false;
};

struct PrizeGivingInLobby : StartedGame {
    // The regatta is bound before the race, so that the order in the window has to come from
    // sorting.
    PrizeGivingInLobby() { LobbySteps<InventedContest<3>, InventedContest<1>>::Bind(game); }
};

}

TEST_F(PrizeGivingInLobby, TellsOfAllThatHaveEndedInOneWindowWithTheBestPlaceFirst) {
    const ActivityBlocker nothingElse("test");
    PrizeGiving& giving = game.Get<PrizeGiving>();
    InventedContest<1>::hasEnded = InventedContest<3>::hasEnded = InventedContest<3>::isCounting = true;
    EXPECT_FALSE(giving.IsReady()) << "the race waits for the regatta";
    InventedContest<3>::isCounting = false;
    ASSERT_TRUE(giving.IsReady());
    Task<> holding = giving.Hold();
    Frames(2);
    const Ref<PrizeGivingWindow> window = game.Get<WindowManager>().CurrentWindow<PrizeGivingWindow>();
    ASSERT_TRUE(window);
    std::string places;
    for (const Ref<PrizePedestal>& pedestal : window->node->FindAll<PrizePedestal>(false))
        places += pedestal->node->FindNode("placeTexts")->Get<Text>()->GetText();
    // Places 2 and 8 are shown counted from 1, the race before the regatta.
    EXPECT_EQ(places, "39");
    EXPECT_TRUE(TapByName(scenes.Stage(), "takeButton"));
    Frames(2);
    EXPECT_TRUE(holding.IsDone());
}

}
