/*
 * Checks both providers against a real TimeController and a clock set by hand. A provider built
 * anew on the same saved state plays the part of the next start of the game.
 */
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "messages/PlayerCommonStatsData.h"
#include "state/progress/TestProgress.h"
#include "state/stats/PlayerCommonStatsProvider.h"
#include "state/stats/PlayerSessionsInfoProvider.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(PlayerSessions, KnowWhetherThePlayerCameTodayBefore) {
    TestProgress game;
    // Makes the time data available, so that the provider's wait ends within its constructor and
    // the results can be read straight away.
    game.container.Get<TimeController>().Init();
    struct {
        // 23:50 and 0:10 are only twenty minutes apart but on different UTC days, so the latter is
        // a first session again.
        DateTime start;
        bool isFirstToday;
    } sessions[] = {{{2030, 5, 1, 1}, true}, {{2030, 5, 1, 23, 50}, false}, {{2030, 5, 2, 0, 10}, true}, {{2030, 5, 2, 1}, false}};
    DateTime before = DateTime::Min;
    for (const auto& [start, isFirstToday] : sessions) {
        Clock::SetUtcNow(start);
        PlayerSessionsInfoProvider session;
        EXPECT_EQ(session.LastSessionsStartTime(), before);
        EXPECT_EQ(session.IsFirstSessionToday(), isFirstToday) << Format("{0}", start);
        before = session.CurrentSessionStartTime();
        EventManager::Fire(Game_MainMenuControllerEnabled());
        EXPECT_EQ(session.LobbyOpenedCounter(), 1);
    }
}

TEST(PlayerSessions, AverageTheWinsOfTheLastTenDays) {
    TestProgress game;
    game.container.Get<TimeController>().Init();
    PlayerCommonStatsProvider stats;
    auto& wins = game.State().commonStats->winsPerDayData;
    EXPECT_EQ(stats.AverageWinsPerDay(), 0);
    for (int day = 0; day < 12; ++day) {
        // Day 0 has one win, day 11 has twelve. The Level_End after the loop is a lost level and
        // must not count.
        for (int won = 0; won <= day; ++won) EventManager::Fire(Level_End{.Win = true});
        EventManager::Fire(Level_End{});
        Clock::Advance(24 * 3600);
        EventManager::Fire(State_AppFocus{true});
    }
    EXPECT_EQ(wins.size(), 10u);
    // The last change of day dropped the 3 and added today's 0, leaving 4 to 12 and the 0.
    EXPECT_EQ(wins[0], 4);
    EXPECT_EQ(stats.AverageWinsPerDay(), 7) << "of 3 to 12, before the first of them went";
    PlayerCommonStatsProvider again;
    // Same day, so the nine past entries count: 72 / 9 = 8.
    EXPECT_EQ(again.AverageWinsPerDay(), 8) << "today, with no win yet, does not count at the second start either";
}

}
