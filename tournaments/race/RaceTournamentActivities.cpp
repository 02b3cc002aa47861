#include "core/Installer.h"
#include "engine/object/Container.h"
#include "tournaments/course/ContestTutor.h"
#include "tournaments/race/RaceTournamentWindows.h"

namespace velmora {

namespace {

template <class Activity> using RaceStep = StepOf<RaceTournamentFacade, Activity>;

struct RaceTournamentStartEventActivity : RaceStep<ContestStartActivity> {
    Task<> ShowAnnouncement() override { return windows.ShowWindowCoroutine<RaceTournamentAnnounceWindow>("lobby"); }
};

struct RaceTournamentReceiveIntermediateRewardActivity : RaceStep<ContestPresentActivity> {
    void ShowCourse() override { windows.ShowWindow<RaceTournamentMainWindow>("lobby", ContestTab::Race); }
};

struct RaceTournamentEndEventActivity : RaceStep<ContestEndActivity> {
    std::string_view Name() const override { return "Doors/race"; }
    std::string_view Picture() const override { return "pictures/doors/race"; }
    Task<> ShowEnd(Contest::End end) override { return windows.ShowWindowCoroutine<RaceTournamentMainWindow>("lobby", end); }
    Task<> ShowLeague(League previous, League next) override {
        return windows.ShowWindowCoroutine<RaceTournamentChangeLeagueWindow>("lobby", previous, next);
    }
};

struct RaceTournamentMainWindowTutor : RaceStep<ContestTutor> {
    std::string_view Id() const override { return "race"; }
    std::string_view Terms() const override { return "RaceTournament/RaceTournament"; }
    std::vector<Step> Steps(bool isFirst) const override {
        const Step task{4, "firstTask", true}, start{5, "startButton", true, TalkerAnchor::BottomLeft};
        if (!isFirst) return {{3}, task, start, {6}};
        return {{1}, {2}, {3, "taskTab"}, task, start, {6}, {7, "raceTab"}, {8, "ratingTab", false, TalkerAnchor::BottomLeft}, {9}};
    }
};

const Installer raceTournamentActivitiesInstaller("RaceTournamentActivities", [](Container& c) {
    c.Single<RaceTournamentStartEventActivity>().As<LobbyStep>();
    c.Single<RaceTournamentReceiveIntermediateRewardActivity>().As<LobbyStep>();
    c.Single<RaceTournamentEndEventActivity>().As<LobbyStep, IEndedContest>();
    c.Single<RaceTournamentMainWindowTutor>().As<LobbyStep>();
});
}

}
