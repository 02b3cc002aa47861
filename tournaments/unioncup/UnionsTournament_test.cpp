#include "people/unions/windows/UnionsMainWindow.h"
#include "tournaments/unioncup/UnionsTournamentWindows.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

ContestState LongNames() {
    ContestState ended{.Id = "unions_1", .League = "silver", .Goal = "Likes", .IncreaseLeaguePlace = 3, .DecreaseLeaguePlace = 8};
    const char* names[] = {"SunnySuites", "WWWWWWWWWWWWWWWW", "NightPorters", "KeyKeepers", "Palmengartenhaus", "Ada", "Bellboys", "Lobbycats", "Moonlight", "Suitcases"};
    int score = 123456;
    for (const char* name : names) ended.UnionsLeaderboard.push_back({name, name, "crown", score /= 2});
    ended.Rewards = {{{{"CrystalCurrency", 20}}}, {{{"CrystalCurrency", 12}}}, {{{"Coin", 300}}}};
    return ended;
}

const WindowSample<UnionsMainWindow> member("");
const WindowSample<UnionsMainWindow> ended("ended", LongNames());
const WindowSample<UnionsTournamentChangeLeagueWindow> change("", League::Bronze, League::Silver);

}

}
