#include "core/Installer.h"
#include "core/events/WindowEvents.h"
#include "engine/object/Container.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "tournaments/course/ContestTutor.h"
#include "tournaments/regatta/RegataWindows.h"

namespace velmora {

namespace {

template <class Activity> using RegataStep = StepOf<RegataTournamentController, Activity>;

struct RegataStartEventActivity : RegataStep<ContestStartActivity> {
    Task<> ShowAnnouncement() override {
        contest->File().Set(&ContestData::isPreviewShown, true);   // it may lead to the club house, which would tell it again
        return windows.ShowWindowCoroutine<RegataAnnounceWindow>("lobby");
    }
};

/// Whoever comes into the club house for the first time hears of it, also when there is none just now.
class RegataPreviewEventActivity : public RegataStep<ContestActivity> {
    bool MayBegin() const override { return true; }
    bool IsDue() const override {
        const Ref<UnionsMainWindow> house = windows.CurrentWindow<UnionsMainWindow>();
        return house && house->IsShown() && !contest->File().Data().isPreviewShown;
    }
    Task<> Show() override {
        contest->File().Set(&ContestData::isPreviewShown, true);
        if (!contest->row.me().empty()) co_await windows.ShowWindowCoroutine<RegataAnnounceWindow>("union");
    }
};

struct RegataReceiveIntermediateRewardActivity : RegataStep<ContestPresentActivity> {
    void ShowCourse() override { windows.ShowWindow<RegataMainWindow>("lobby", ContestTab::Race); }
};

struct RegataEndEventActivity : RegataStep<ContestEndActivity> {
    std::string_view Name() const override { return "Doors/regatta"; }
    std::string_view Picture() const override { return "pictures/doors/regatta"; }
    Task<> ShowEnd(Contest::End end) override { return windows.ShowWindowCoroutine<RegataMainWindow>("lobby", end); }
    Task<> ShowLeague(League previous, League next) override {
        return windows.ShowWindowCoroutine<RegataChangeLeagueWindow>("lobby", previous, next);
    }
};

struct RegataMainWindowTutor : RegataStep<ContestTutor> {
    std::string_view Id() const override { return "regata"; }
    std::string_view Terms() const override { return "RegataTournament/RegataTournament"; }
    std::vector<Step> Steps(bool isFirst) const override {
        if (!isFirst) return {{4}, {5}, {8}};
        return {{1}, {2}, {3}, {4}, {5, "taskTab"}, {6, "raceTab"}, {7, "ratingTab"}, {8}};
    }
};

const Installer regataActivitiesInstaller("RegataActivities", [](Container& c) {
    c.Single<RegataStartEventActivity>().As<LobbyStep>();
    c.Single<RegataPreviewEventActivity>().As<LobbyStep>();
    c.Single<RegataReceiveIntermediateRewardActivity>().As<LobbyStep>();
    c.Single<RegataEndEventActivity>().As<LobbyStep, IEndedContest>();
    c.Single<RegataMainWindowTutor>().As<LobbyStep>();
});
}

}
