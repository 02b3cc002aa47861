/*
 * Adds a "Sessions" page to the debug menu that shows the session times and the average of daily
 * wins, and lets a tester overwrite the latter. The figures are read from the two providers
 * whenever the rows are listed; the page keeps none itself.
 */
#include "core/debug/DebugPage.h"
#include "state/stats/PlayerCommonStatsProvider.h"
#include "state/stats/PlayerSessionsInfoProvider.h"

namespace velmora {
namespace {

struct WinsPerDay {
    int wins = 0;
    void Describe(Fields& f) { f(FIELDS(wins)); }
};

/// How often the player comes, and how much he wins then.
class DebugPlayerWinsPerDay : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Here since {0:yyyy-MM-dd HH:mm}, before that {1:yyyy-MM-dd HH:mm}", sessions.CurrentSessionStartTime(),
                  sessions.LastSessionsStartTime());
        rows.Text("First session today: {0}, lobby opened {1} times", sessions.IsFirstSessionToday(), sessions.LobbyOpenedCounter());
        rows.Text("Wins per day: {0}", int(stats.AverageWinsPerDay()));
        // The form starts at 0 wins. Its answer goes into the saved days, and the provider then
        // works out its average anew.
        rows.Ask<WinsPerDay>("Set the wins of all days",
                             [this](const WinsPerDay& average) { stats.DebugSetAverageWinsPerDay(average.wins); });
    }

    PlayerCommonStatsProvider& stats = Inject();
    PlayerSessionsInfoProvider& sessions = Inject();
};

}

static const DebugPageEntry sessionsPage("Sessions", TypeOf<DebugPlayerWinsPerDay>());
}
