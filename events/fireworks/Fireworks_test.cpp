/*
 * Plays the event in a started game: the first fixture fires the events of a level by hand and
 * looks at scores, presents and lives, the second taps the buttons of the lobby. Both set the
 * clock to a day in January and then fire State_AppFocus, so that the game takes up the event of
 * that date. Levels go in pairs of Begin and End, and after a jump of the clock GoOn lets the game
 * notice it.
 */
#include "core/events/StateEvents.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/ui/Pointer.h"
#include "events/fireworks/July4Event.h"
#include "messages/July4PersonalRewards.h"
#include "messages/July4ProfileData.h"
#include "messages/July4TutorsData.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"

namespace velmora {

namespace {

struct Fireworks : testing::Test {
    Fireworks() {
        // Folder and clock are set before the game is made, so that it starts with them.
        Folders::SetPersistent(folder / "");
        Clock::SetUtcNow(DateTime(2027, 1, 11, 12));
        game.emplace();
        progress = &game->Get<ProgressControllerFacade>();
        (*progress)["Core"]->DebugSetLevel({0, 0, 15});
        GoOn();
        game->Get<July4Hotel>().Enter();
        progress->SwitchProgressStrategy("July4");
    }
    void GoOn() {
        EventManager::Fire(State_AppFocus{true});
        // Seventy frames of a sixtieth make about 1.17 seconds of game time. Background work is
        // waited for before each frame, so the results don't hang on the machine's speed.
        for (int frame = 0; frame < 70; ++frame) Background::WaitForAll(), Loop::Frame(1 / 60.0);
    }
    void Begin(int fireworks) {
        OrderReward order;
        order.Set(ObjectiveType::Fireworks, fireworks);
        EventManager::Fire(Level_Started{level, LevelId(3000, 0, 0)});
        // The fireworks come as an order's reward while the level runs; End decides whether they
        // count.
        EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order});
    }
    void End(bool isWon) {
        // The won level's own reward is empty, so a score here comes from the orders.
        const CashData nothing;
        if (isWon) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = nothing});
        else EventManager::Fire(Level_End{.LevelInfo = level});
    }

    const LevelInfo level{.LevelId = "3000-0-000"};
    TemporaryFolder folder;
    // Declared after the folder and so destroyed before it: the game still has its files when it
    // ends.
    std::optional<OneStart> game;
    // Points into the game; after game.reset() it must be fetched anew before use.
    ProgressControllerFacade* progress = nullptr;
};

}

TEST_F(Fireworks, OfWonLevelsLeadFromPackToPack) {
    July4Event& event = game->Get<July4Event>();
    ASSERT_TRUE(event.IsOpen());
    // Set before the first fireworks are paid, as SavedTrack drops the tutors when it begins a new
    // record.
    event.Saved().tutors.OrNew().wasStartingTutorShown = true;
    Begin(30);
    End(false);
    EXPECT_EQ(event.Score(), 0) << "only a won level keeps them";
    // With the lost 30 carried over, the score would be 160.
    Begin(130);
    End(true);
    EXPECT_EQ(event.Score(), 130);
    EXPECT_TRUE(event.Saved().tutors && event.Saved().tutors->wasStartingTutorShown) << "the first fireworks forget nothing";
    EXPECT_EQ(game->Get<WalletController>().GetItemCount("Fireworks"), 130);
    // 130 fireworks have passed the pack's end at 120, yet it stays shown until marks 0 to 4 are
    // received.
    EXPECT_EQ(event.ShownPack().to, 120);
    for (int mark = 0; mark < 5; ++mark) EXPECT_TRUE(event.Receive(mark));
    EXPECT_FALSE(event.Receive(4)) << "each present comes once";
    EXPECT_EQ(event.ShownPack().firstMark, 5);
    EXPECT_EQ(event.ShownPack().from, 120);
    EXPECT_EQ(event.MainReward(), 9);
    event.SetFireworks(5000, {"test"});
    event.ReceiveAllAvailableRewards();
    GoOn();
    EXPECT_TRUE(event.IsActive()) << "who has all presents may play on";
    EXPECT_TRUE(event.IsMainRewardReceived());
}

TEST_F(Fireworks, CountWhenTheirLevelIsWonAfterTheLastMinute) {
    July4Event& event = game->Get<July4Event>();
    Begin(21);
    // Thirteen hours later the event's time is over, but the running level holds back what is
    // owed.
    Clock::SetUtcNow(DateTime(2027, 1, 12, 1));
    GoOn();
    EXPECT_FALSE(event.Owed()) << "the level is still played";
    // Crystals are given first, so that a refused purchase can't be for want of them.
    game->Get<WalletController>().Payroll({{ItemIds::Crystals, 100}}, {"test"});
    EXPECT_FALSE(game->Get<July4Lives>().Buy()) << "no other level begins";
    End(true);
    EXPECT_EQ(event.Score(), 21);
    ASSERT_TRUE(event.Owed());
    const int crystals = game->Crystals();
    event.Owed()->pay();
    EXPECT_EQ(game->Crystals(), crystals + 2);
    EXPECT_FALSE(event.IsActive());
    EXPECT_FALSE(event.Owed());

    // A new event has another id, so SavedTrack begins with no score and no received marks.
    Clock::SetUtcNow(DateTime(2027, 7, 3));
    GoOn();
    ASSERT_TRUE(event.IsActive());
    EXPECT_EQ(event.Score(), 0);
    EXPECT_FALSE(event.IsReceived(0));
}

TEST_F(Fireworks, CostLivesOfTheirOwn) {
    July4Lives& lives = game->Get<July4Lives>();
    LivesController& hearts = game->Get<LivesController>();
    const int before = hearts.Lives();
    EXPECT_EQ(IOwnLives::Here(), &lives);
    EXPECT_EQ(lives.GetLivesCount(), 5);
    Begin(1);
    End(false);
    Begin(1);
    End(true);
    // Of five lives the lost level has cost one, and the won level none.
    EXPECT_EQ(lives.GetLivesCount(), 4);
    EXPECT_EQ(hearts.Lives(), before);
    game->Get<WalletController>().Payroll({{ItemIds::Crystals, 100}}, {"test"});
    EXPECT_TRUE(lives.Buy());
    EXPECT_EQ(lives.GetLivesCount(), 5);

    for (int i = 0; i < 3; ++i) Begin(1), End(false);
    // The folder stays, so the next game reads what this one has saved: five lives less three make
    // two.
    game.reset();
    game.emplace();   // lives don't come back with a restart
    EXPECT_EQ(game->Get<July4Lives>().GetLivesCount(), 2);
    // Twenty-one minutes after the losses one life is back.
    Clock::SetUtcNow(DateTime(2027, 1, 11, 12, 21));
    GoOn();
    EXPECT_EQ(game->Get<July4Lives>().GetLivesCount(), 3);
    EXPECT_TRUE(game->Get<ProgressControllerFacade>().TargetBranchIsCore()) << "the game begins at home";
}

// QuietLobby is the first base and so is ready before StartedGame is built. The body sets the
// clock after both, and the focus event makes the game look at it.
struct FireworksRoad : QuietLobby, StartedGame {
    FireworksRoad() : QuietLobby({"July4ShowRoad", "LevelStarter"}) {
        Clock::SetUtcNow(DateTime(2027, 1, 3, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 15});
        EventManager::Fire(State_AppFocus{true});
        Frames(1.5);
    }
};

TEST_F(FireworksRoad, OpensEachPresentThatIsReachedAndGoesOnWithTheNextPack) {
    July4Event& event = game.Get<July4Event>();
    game.Get<July4Hotel>().Enter();
    Frames(3);
    // Taps whichever button a present shows, with half a second between rounds. It gives up after
    // 300 rounds, about 150 seconds of game time, so a stuck road fails the test instead of
    // hanging it.
    const auto collect = [&](int fireworks) {
        event.SetFireworks(fireworks, {"test"});
        for (int i = 0; i < 300 && event.HasAvailableRewards(); ++i, Frames(0.5))
            for (const char* button : {"getBtn", "okButton", "gainRewardButton"}) TapByName(scenes.Stage(), button);
        Frames(3);
    };
    collect(175);
    EXPECT_FALSE(event.HasAvailableRewards());
    EXPECT_EQ(event.ShownPack().firstMark, 5);
    EXPECT_EQ(event.Saved().personalRewards->lastShownScore, 175);

    // A thousand beyond the last target: the bar must stop at the road's end.
    collect(event.Marks().back().target + 1000);
    Frames(15);
    EXPECT_TRUE(event.IsReceived(int(event.Marks().size()) - 1));
    EXPECT_EQ(log.faults, "") << "the road is at its end, and plays no more";
}

TEST_F(FireworksRoad, IsGoneOnWithABoughtLife) {
    game.Get<July4Hotel>().Enter();
    Frames(3);
    July4Lives& lives = game.Get<July4Lives>();
    WalletController& wallet = game.Get<WalletController>();
    wallet.Payroll({{ItemIds::Crystals, 20}}, {"test"});
    // Takes the five lives away, so that the play button has to offer one for sale.
    lives.AddLives(-5, {"test"});
    const int crystals = wallet.Commons.CurrentCrystals(), hearts = game.Get<LivesController>().Lives();
    ASSERT_TRUE(TapByName(scenes.Stage(), "playButton"));
    Frames(1.5);
    ASSERT_TRUE(TapByName(scenes.Stage(), "buyBtn"));
    Frames(1);
    EXPECT_EQ(lives.GetLivesCount(), 1);
    // A life costs 8 crystals here, and the ordinary lives stay as they were.
    EXPECT_EQ(wallet.Commons.CurrentCrystals(), crystals - 8);
    EXPECT_EQ(game.Get<LivesController>().Lives(), hearts);
}

}
