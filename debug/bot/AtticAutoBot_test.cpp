/*
 * Lets the bot play the attic's board in a started game, through the real windows, and expects at
 * least five served orders and no logged error.
 */
#include "debug/bot/AtticAutoBot.h"
#include "debug/bot/BotJournal.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "meta/lessons/TutorScreen.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

using AtticEvening = StartedGame;

/// With a finger, as a player does.
TEST_F(AtticEvening, BringsGuestsWhatTheyWant) {
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 12});
    game.Get<MergeModel>().Start();
    game.Get<MergeModel>().CompleteTutor("HQ_MergeTutor");
    // Far above the 15 that make a visit worthwhile, so the check below holds even with no order
    // complete.
    game.Get<WalletController>().Payroll({{ItemIds::HeadquartersMergeEnergy, 100}}, {"test"});
    CloseCalendar();
    WindowManager& windows = game.Get<WindowManager>();
    windows.ShowWindow<DizerUzuzaMainWindow>("test");
    Frames(2);
    BotJournal journal;
    AtticAutoBot bot(journal);
    EXPECT_TRUE(bot.IsWorthAVisit());
    SceneSingleton<TutorScreen> lesson;
    // Ends after 600 real-clock seconds at the latest. The wait stands in the loop's last clause,
    // so the `continue` of a lesson passes through it too.
    for (double end = Clock::RealNow() + 600; Clock::RealNow() < end; Frames(0.5)) {
        if (lesson && lesson->IsShown()) {   // a cupboard that rests: he does as he is told
            if (!TapByName(scenes.Stage(), "hole")) TapNode(scenes.Stage(), *lesson->node);
            continue;
        }
        const Ref<WindowController> top = windows.CurrentWindow();
        if (top && top->IsShown() && top->Is<DizerUzuzaMainWindow>() && !bot.Move()) break;
        // Other windows are closed, the market's as well, so this test buys nothing there.
        if (top && top->IsShown() && !top->Is<DizerUzuzaMainWindow>()) TapByName(scenes.Stage(), "HideButton");
    }
    EXPECT_GE(game.Get<MergeOrders>().TotalCompletedOrders(), 5);
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
