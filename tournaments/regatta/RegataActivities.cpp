/*
 * Hangs the regatta into the lobby: the shared course steps filled in with RegataParts, a preview
 * in the club house, and the lesson of the main window. One static object names them all to the
 * lobby.
 */
#include "core/events/WindowEvents.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "tournaments/course/ContestSteps.h"
#include "tournaments/course/ContestTutor.h"
#include "tournaments/regatta/RegataWindows.h"

namespace velmora {

namespace {

struct RegataStartEventActivity : CourseStart<RegataParts> {};
struct RegataReceiveIntermediateRewardActivity : CoursePresent<RegataParts> {};
struct RegataEndEventActivity : CourseEnd<RegataParts> {};

/// Whoever comes into the club house for the first time hears of it, also when there is none just now.
class RegataPreviewEventActivity : public StepOf<RegataTournamentController, ContestActivity> {
    // Does not ask for a running regatta, or the preview could not come between two of them.
    bool MayBegin() const override { return true; }
    bool IsDue() const override {
        // The club house must be the current window and fully shown, not just on its way.
        const Ref<UnionsMainWindow> house = windows.CurrentWindow<UnionsMainWindow>();
        return house && house->IsShown() && !contest->File().Data().isPreviewShown;
    }
    Task<> Show() override {
        // Set before the wait, so that the step is not due again while the window is open.
        contest->File().Set(&ContestData::isPreviewShown, true);
        if (!contest->row.me().empty()) co_await windows.ShowWindowCoroutine<RegataAnnounceWindow>("union");
    }
};

struct RegataMainWindowTutor : StepOf<RegataTournamentController, ContestTutor> {
    std::string_view Id() const override { return "regata"; }
    std::string_view Terms() const override { return "RegataTournament/RegataTournament"; }
    std::vector<Step> Steps(bool isFirst) const override {
        // Later lessons keep only steps 4, 5 and 8, and point at no tabs.
        if (!isFirst) return {{4}, {5}, {8}};
        return {{1}, {2}, {3}, {4}, {5, "taskTab"}, {6, "raceTab"}, {7, "ratingTab"}, {8}};
    }
};

const LobbySteps<RegataStartEventActivity, RegataPreviewEventActivity, RegataReceiveIntermediateRewardActivity, RegataEndEventActivity,
                 RegataMainWindowTutor>
    steps;

}

}
