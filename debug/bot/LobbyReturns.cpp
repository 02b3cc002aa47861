/*
 * Keeps one record for each return to the lobby: the windows that open by themselves, and the time
 * he waits with none open. Events begin and end a record, while a task adds up the frames in
 * between. Both write to the last record as long as isInLobby is set, and it is set only together
 * with a new record, so the list can't be empty then. Tell sums up the most recent ones.
 */
#include "debug/bot/LobbyReturns.h"
#include "core/events/LevelEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/time/Clock.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class PlayWindow;

LobbyReturns::LobbyReturns() {
    Listen<Game_MainMenuControllerEnabled, &LobbyReturns::OnLobby>();
    Listen<Level_Prepare, &LobbyReturns::OnLevel>();
    Listen<&LobbyReturns::OnWindow>();
    watching = Watch();
}

/// From a level: a look at another place on the way belongs to the same return. An island is a game of its own, and ends it.
void LobbyReturns::OnLobby() {
    const bool isOnIsland = lobby && lobby->MenuType() == MainMenuType::Expedition;
    wasOnIsland |= isOnIsland;
    // The flag's old value tells whether this return is counted already, so a second lobby event
    // before the next level adds no second record.
    if (std::exchange(isInLobby, !wasOnIsland) || wasOnIsland) return;
    returns.emplace_back();
}

/// What he opens himself is no window that pops up, and ends his wait.
void LobbyReturns::OnWindow(const Window_Show& event) {
    if (!isInLobby || event.Window->Is<PlayWindow>()) return;
    if (activities->IsActivityRunning() && !activities->IsCalledFor())
        returns.back().windows.push_back(Format("{0} in {1}", event.Window->Kind().Name(), activities->WhatHoldsPlay()));
    else returns.back().isOnHisOwn = true;
}

Task<> LobbyReturns::Watch() {
    // The start is taken anew after a continue too, so a skipped frame isn't added to the next
    // one.
    for (double before = Clock::RealNow();; before = Clock::RealNow()) {
        co_await NextFrame();
        if (!isInLobby || !lobby || !lobby->IsActive() || !windows->IsFree() || returns.back().isOnHisOwn) continue;
        const double passed = Clock::RealNow() - before;
        returns.back().secondsWithout += passed;
        returns.back().heldBy[std::string(activities->WhatHoldsPlay())] += passed;
    }
}

std::string LobbyReturns::Tell(std::size_t most) const {
    const std::size_t first = returns.size() - std::min(most, returns.size());
    std::map<std::string, int> shown;
    std::map<std::string, double> heldBy;
    std::vector<double> seconds;
    int all = 0;
    for (std::size_t i = first; i < returns.size(); ++i) {
        seconds.push_back(returns[i].secondsWithout);
        for (const std::string& window : returns[i].windows) ++shown[window], ++all;
        for (const auto& [what, time] : returns[i].heldBy) heldBy[what] += time;
    }
    std::ranges::sort(seconds);
    std::string list;
    for (const auto& [window, count] : shown) list += Format("\n  {0} {1}", count, window);
    // An average over all the returns looked at, those without such a wait included. With no
    // returns heldBy is empty, and nothing is divided.
    for (const auto& [what, time] : heldBy)
        list += Format("\n  {0} seconds each {1}", int(time / double(seconds.size()) * 10) / 10.0,
                       what.empty() ? "until he pressed" : "in " + what);
    // Of an even number it takes the upper middle: 1, 2, 4 and 9 give 4. Tenths are cut, not
    // rounded: 2.19 becomes 2.1.
    return Format("The last {0} returns to the lobby: {1} windows, {2} seconds (median) without one{3}", seconds.size(), all,
                  seconds.empty() ? 0 : int(seconds[seconds.size() / 2] * 10) / 10.0, list);
}

}
