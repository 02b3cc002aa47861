#include "core/debug/DebugPage.h"
#include "level/streak/WinStreakController.h"

namespace velmora {

namespace {

/// The streak of won levels: offered at once, and its clock run down.
class WinStreakDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("{0}, {1} levels won, {2} left", ToText(streak.CurrentState()), streak.WonLevels(), streak.StreakTimeLeft());
        rows.Button("The last level was won", [this] { streak.SetStreakStartAvailableDebug(); });
        rows.Button("Forget it", [this] { streak.ForceStop(); });
    }
    WinStreakController& streak = Inject();
};

const DebugPageEntry streakPage("Streak", TypeOf<WinStreakDebugPage>());
}

}
