/*
 * Lets the bot run in two ways: inside whole headless games, and by hand against single windows.
 * The games play three levels each and are then judged by their exit status and by the journal or
 * the counters they leave. The window test builds its own MenuAutoBot and calls Update until the
 * window it opened is no longer the current one. EventManager::isQuitting outlives a game, so it
 * is set back wherever a test goes on after one.
 */
#include "app/Game.h"
#include "core/EventManager.h"
#include "debug/bot/AutoBot.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryFolder.h"
#include "people/profile/ProfileController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <sstream>

namespace velmora {

class BundleNetworkErrorWindow;
class ConnectionWindow;

/// From the first start on, through every window between the levels.
TEST(AutoBot, PlaysBuysAndTellsWhatItDid) {
    TemporaryFolder folder;
    LogRecorder log;
    EXPECT_EQ(Game({.isHeadless = true, .seconds = 3000, .data = folder / "", .isBot = true, .levels = 3}).Play(), 0);
    EXPECT_EQ(log.faults.find("AnalyticsEvents.cpp"), log.faults.npos) << log.faults;

    // Counts the rows by their first column. A row without a semicolon would count under its whole
    // text, and a journal that can't be read gives no rows, so the counts below fail instead of
    // the reading.
    std::map<std::string, int> rows;
    std::istringstream journal(ReadWhole(folder / "BotJournal.csv").value_or(""));
    for (std::string row; std::getline(journal, row); ++rows[row.substr(0, row.find(';'))])
        EXPECT_EQ(std::ranges::count(row, ';'), 17) << row;
    // The byte order mark belongs to the first key of the file. The literal is in two pieces
    // because the E of Event is a hex digit and would be drawn into the escape before it.
    EXPECT_EQ(rows["\xEF\xBB\xBF" "Event name"], 1);
    EXPECT_EQ(rows["AutoBotEnabled"], 1);
    EXPECT_EQ(rows["LevelWin"] + rows["LevelLose"], 3);
    EXPECT_GE(rows["UpgradeJournalItem"], 2);
    EXPECT_EQ(rows["BotFinishWork"], 1);
}

/// Each way in which a tester may let it play leads from level to level.
TEST(AutoBot, BuysEverythingOrPlaysAFewLevelsADay) {
    setenv("VELMORA_DEVELOPER", "1", 1);   // others can't let the time pass
    for (bool playsSessions : {false, true}) {
        EventManager::isQuitting = false;
        Game game({.isHeadless = true, .seconds = 3000, .isBot = true, .levels = 3});
        // This refers to the bot's own parameters, so it is taken once the game exists and filled
        // in before Play.
        SharedParams& params = static_cast<AutoBot&>(Inject()).Params;
        params.FullUpgradeJournalEnabled = !playsSessions;
        params.SessionEmulationEnabled = playsSessions;
        params.SessionsSchedule.WinsPerSession = 1;
        params.UsedBoosters = {BoosterName::SuperStaff};
        EXPECT_EQ(game.Play(), 0);
        EXPECT_EQ(params.WinCount + params.LoseCount, 3);
        EXPECT_EQ(params.SkippedHours, playsSessions ? 8 : 0);
    }
    unsetenv("VELMORA_DEVELOPER");
}

using AutoBotInTheLobby = StartedGame;

/// Whatever opens there, it is no dead end.
TEST_F(AutoBotInTheLobby, LeavesEveryWindow) {
    SharedParams params;
    BotJournal journal;
    MenuAutoBot bot(params, journal);
    ActivityBlocker alone("test");
    game.Get<ProfileController>().TutorIsComplete();   // lessons are another bot's work
    WindowManager& windows = game.Get<WindowManager>();
    // Shows one window on a cleared screen and lets the bot act every half second, for at most 30
    // seconds of the real clock. Another window on top counts as leaving too. If nothing was
    // shown, there is nothing to leave and the check passes.
    auto leaves = [&](const AnyWindowClass& kind, const std::string& state, const WindowSetup& setup) {
        EventManager::isQuitting = false;   // the last one may have ended the game
        windows.HideAllWindows();
        Frames(1);
        windows.ShowWindow(kind, "test", setup);
        Frames(1.5);
        const Ref<WindowController> window = windows.CurrentWindow();
        for (double end = Clock::RealNow() + 30; window && windows.CurrentWindow() == window && Clock::RealNow() < end; Frames(0.5)) bot.Update();
        EXPECT_FALSE(window && windows.CurrentWindow() == window) << kind.component.name << " " << state;
    };
    // A kind is tried with its own setup, if it has one, and then in each sampled state. Samples
    // are matched by the address of the component, not by its name.
    for (const AnyWindowClass* kind : AnyWindowClass::All()) {
        if (kind->component.name == TypeName<ConnectionWindow>() || kind->component.name == TypeName<BundleNetworkErrorWindow>()) continue;   // their opener ends them
        if (kind->setup) leaves(*kind, "", kind->setup);
        for (const AnyWindowSample* sample : AnyWindowSample::All())
            if (&sample->component == &kind->component) leaves(*kind, sample->state, sample->setup);
    }
    log.faults.clear();   // some have nothing to show now, and say so
}

}
