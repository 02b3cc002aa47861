#include "app/Game.h"
#include "core/EventManager.h"
#include "debug/bot/AutoBot.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryFolder.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <sstream>

namespace velmora {

/// From the first start on, through every window between the levels.
TEST(AutoBot, PlaysBuysAndTellsWhatItDid) {
    TemporaryFolder folder;
    LogRecorder log;
    EXPECT_EQ(Game({.isHeadless = true, .seconds = 3000, .data = folder / "", .isBot = true, .levels = 3}).Play(), 0);
    EXPECT_EQ(log.faults.find("AnalyticsEvents.cpp"), log.faults.npos) << log.faults;

    std::map<std::string, int> rows;
    std::istringstream journal(ReadWhole(folder / "BotJournal.csv").value_or(""));
    for (std::string row; std::getline(journal, row); ++rows[row.substr(0, row.find(';'))])
        EXPECT_EQ(std::ranges::count(row, ';'), 17) << row;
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

}
