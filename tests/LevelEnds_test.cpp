/*
 * Checks what is told of a level from its preparation to its end, once to the listeners of events
 * and once to statistics. GoTo brings the running game to a level, a Player or nobody plays it,
 * and the recorded text is compared as a whole, so order and number of events matter. The cases
 * share one game, which is why each begins with a clean lobby, a fresh seed and a new recorder.
 */
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/Random.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include <sstream>

namespace velmora {

namespace {

struct LevelEnds : PlayedLevel {
    // Closes what the last level left open and returns to the menu before it completes levels. It
    // only goes forward: at or beyond the wanted level it completes nothing.
    void GoTo(int level) {
        windows.HideAllWindows();
        Frames(1);
        hotel->StartMenu();
        Frames(1);
        windows.HideAllWindows();   // the journal
        Frames(1);
        while (progress.CurrentLevelId().level < level) progress.CompleteLevel(true);
    }
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
};

}

/// What everybody hears of a level, in this order, the player's purse among them.
TEST_F(LevelEnds, TellAndPayOnce) {
    // A life is taken at Level_Prepare and comes back only with a win: 4 and then 5 in the first
    // case, while the others end without a return. The values in brackets follow the order of the
    // Show calls below, so True False 0 is won, not forced, no failures.
    struct {
        const char* how;
        int level;
        float reaction;   // 0: the player only looks on
        const char* buttons;
        const char* told;
    } cases[] = {
        {"won", 1, 0.2f, "",
         "Level_Prepare, Lives_CountChange(4), Level_Started, Lives_CountChange(5), Level_Complete, Coins_CountChange(win), "
         "Level_End(True False 0), Coins_CountChange(win)"},
        {"lost by time", 4, 6, "",
         "Level_Prepare, Lives_CountChange(4), Level_Started, Objective_Failed(NoBanished), Objective_Failed(NoExpire), "
         "Coins_CountChange(lose), Level_End(False False 0)"},
        {"lost by a guest who waited in vain", 7, 0, "",
         "Level_Prepare, Lives_CountChange(4), Level_Started, Objective_Failed(NoExpire), Level_End(False False 0)"},
        {"left", 3, 0.2f, "pauseButton quitButton exitButton",
         "Level_Prepare, Lives_CountChange(3), Level_Started, Level_End(False True 0), Level_Reset, Level_Out, "
         "Game_MainMenuControllerEnabled"},
    };
    Player player;
    for (const auto& [how, level, reaction, buttons, told] : cases) {
        GoTo(level);
        // Seeded after GoTo, so a case does not depend on how many random numbers the way there
        // has used.
        Random::Shared() = Random(7);
        // Made after GoTo as well, or the levels completed on the way would be among the events.
        EventRecorder events;
        events.Only<Level_Prepare, Level_Started, Level_Complete, Level_End, Level_Reset, Level_Out, Game_MainMenuControllerEnabled,
                    Objective_Failed, Coins_CountChange, Lives_CountChange>();
        events.Show<&Level_End::Win, &Level_End::Forced, &Level_End::FailCount>();
        events.Show<&Objective_Failed::Type>();
        events.Show<&Coins_CountChange::Reason>();
        events.Show<&Lives_CountChange::Lives>();
        hotel->StartLevel();
        Frames(4);
        player.reaction = reaction;
        Task<> playing = reaction > 0 ? player.Play(1) : player.LookOn();
        // Without buttons the level gets 210 seconds to end by itself. With buttons it is
        // interrupted after 10, and they are pressed one after another in the order of the text.
        Frames(*buttons ? 10 : 210);
        std::istringstream wanted(buttons);
        for (std::string button; wanted >> button;) Tap(button);
        playing.Stop();
        EXPECT_EQ(events.Take(), told) << how;
    }
}

/// Statistics compare how levels go, and with what the player went into them.
TEST_F(LevelEnds, AreToldToStatisticsWithThePlayersPurse) {
    GoTo(4);
    hotel->StartLevel();
    Frames(4);
    Player player;
    Task<> playing = player.Play(1);
    Frames(210);
    // Each piece is looked for by itself anywhere in the log, so neither their order nor what
    // stands between them is checked. The level set above appears in the last one as 004.
    for (const char* told : {R"(level_start {"attempt":1,)", R"("gold_current":50,"crystals_current":50,"superstaff_current":0,)",
                             R"("hotel":"OldNewYork"} to RemoteAnalytics, Pelk, Attribution)", R"(level_win {"attempt":1,)",
                             R"(level_complete {"attempt":1,)", "level_win_0-0-004 {} to Attribution"})
        EXPECT_NE(log.text.find(told), log.text.npos) << told;
}

}
