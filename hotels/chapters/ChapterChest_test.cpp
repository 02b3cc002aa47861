/*
 * Plays wins through the progress, wallet and lobby of a started game, and checks when a chest is
 * paid and when it is seen. Win returns the crystals that came with the level itself. The frames
 * that run afterwards let the bar and the windows move.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Scenes.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/WindowManager.h"

using namespace velmora;

/// The player wins a level as the level's session tells it, and comes back to the lobby.
struct ChapterChest : StartedGame {
    ChapterChest() { CloseCalendar(); }
    // The record of the level has to be there before Level_End, since the controller pays by its
    // PreviousLevelId. Switching the lobby off and on afterwards makes the widget's OnEnable note
    // the win.
    int Win(LevelId level) {
        ProgressStrategy& core = game.Get<ProgressControllerFacade>().CurrentProgress();
        const int before = wallet.GetItemCount(ItemIds::Crystals);
        core.DebugSetLevel(level);
        const LevelInfo played;
        core.LevelJustCompleted().Set(&played, level, false);
        core.CompleteLevel(true);
        core.LevelJustCompleted().Set(true);
        EventManager::Fire(Level_End{.Win = true, .LevelInfo = played});
        lobby->SetActive(false);
        lobby->SetActive(true);
        return wallet.GetItemCount(ItemIds::Crystals) - before;
    }
    std::string Chapter() { return lobby->node->FindNode("chapterLabel")->box.text; }
    float Filled() { return lobby->node->FindNode("progressBar")->box.fill; }

    SceneSingleton<MainMenuController> lobby;
    WalletController& wallet = game.Get<WalletController>();
    WindowManager& windows = game.Get<WindowManager>();
};

TEST_F(ChapterChest, IsPaidWithTheWinThatReachesItAndOpensInTheLobby) {
    // Level index 2 is the third win of five: the bar stands at 2/5, then grows to 3/5, and no
    // chest is there.
    EXPECT_EQ(Win({0, 0, 2}), 0);
    EXPECT_FLOAT_EQ(Filled(), 0.4f);
    Frames(3);
    EXPECT_FLOAT_EQ(Filled(), 0.6f);
    EXPECT_FALSE(windows.CurrentWindow());

    // The fifth win fills the chapter and pays its 5 crystals at once, before the chest opens.
    EXPECT_EQ(Win({0, 0, 4}), 5);
    EXPECT_EQ(Chapter(), "Chapter 1") << "it is finished first";
    Frames(3);
    EXPECT_TRUE(windows.CurrentWindow()) << "the tray race is offered";
    EXPECT_FLOAT_EQ(Filled(), 1);
    EXPECT_EQ(Chapter(), "Chapter 1") << "the chest waits";
    windows.HideAllWindows();
    Frames(1);
    EXPECT_FALSE(windows.CurrentWindow<PurchaseSuccessPresentWindow>()) << "a few crystals fly to their plate";
    Frames(3);
    EXPECT_EQ(Chapter(), "Chapter 2");
    EXPECT_FLOAT_EQ(Filled(), 0);
}

TEST_F(ChapterChest, OpensAlsoWhenTheLobbyIsEnteredAnewMeanwhile) {
    EXPECT_EQ(Win({0, 0, EndOfStory(0).level - 1}), 5);
    Frames(1);
    // Wipes the record of the win, so that the lobby entered anew finds no second one while the
    // first show is still under way.
    game.Get<ProgressControllerFacade>().CurrentProgress().LevelJustCompleted().Set(false);
    lobby->SetActive(false);
    lobby->SetActive(true);   // shows the endless levels, which have no chest
    Frames(3);
    EXPECT_EQ(log.errors, 0);
}

TEST_F(ChapterChest, BarFollowsAScoreDownToo) {
    Win({0, 0, 2});
    Frames(3);
    // From 3 of 5 back to 1 of 5; the look in between proves that the bar slides and does not
    // jump.
    Task<> fall = lobby->node->FindNode("bar")->Get<RewardedMilestonesProgressBarView>()->ShowProgressChange(1, {});
    Frames(0.8);
    EXPECT_GT(Filled(), 0.2f);
    EXPECT_LT(Filled(), 0.6f);
    Frames(2);
    EXPECT_FLOAT_EQ(Filled(), 0.2f);
}
