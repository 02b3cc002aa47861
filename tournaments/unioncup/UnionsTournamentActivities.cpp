/*
 * Puts the union contest's steps into the lobby: its announcement, the flight of new points to the
 * emblem, the union's first appearance on the board, and the end with its prizes. Each step says
 * by IsDue or MayBegin whether its turn may come, and Show then does the work and lasts until that
 * is over. They share the contest and its saved file, where shownScore and shownPlace are kept by
 * contest Id and tell what the player has already seen.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/network/INetworkInfoProvider.h"
#include "engine/object/Container.h"
#include "people/unions/windows/UnionsLobbyButtonWidget.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "tournaments/contest/ContestActivities.h"
#include "tournaments/unioncup/UnionsTournamentWindows.h"
#include "ui/activities/LobbyVisit.h"

namespace velmora {

namespace {

template <class Activity> using CupStep = StepOf<UnionsTournamentController, Activity>;

struct UnionsTournamentAnnounceActivity : CupStep<ContestStartActivity> {
    Task<> ShowAnnouncement() override { return windows.ShowWindowCoroutine<UnionsTournamentAnnounceWindow>("lobby"); }
};

/// New points fly to the emblem.
class UnionsTournamentScoreActivity : public CupStep<ContestActivity> {
    bool IsDue() const override {
        return contest->Phase() >= ContestPhase::Running && NewPoints() > 0 && emblem && emblem->IsActive();
    }
    // With a score of 30, of which 20 have been shown, 10 points fly.
    int NewPoints() const { return contest->Score() - contest->File().Data().shownScore.GetLastValue(contest->Current()->Id); }
    Task<> Show() override {
        const int gained = NewPoints();
        // Saved before the flight, so one that is cut short isn't repeated. The gain has to be
        // taken first, since NewPoints is 0 from here on.
        contest->File().Data().shownScore.SetValue(contest->Current()->Id, contest->Score());
        contest->File().SaveData();
        return emblem->AnimateScore(gained, GoalPicture(contest->Goal()));
    }
    SceneSingleton<UnionsLobbyButtonWidget> emblem;
};

/// Once the union has come onto the board, the player sees it there.
class UnionsTournamentBoardActivity : public CupStep<ContestActivity> {
    // The fallback of -1 means that no place is stored for this contest; a stored place of 0 or
    // more ends the matter.
    bool IsDue() const override {
        return !visit.isOver && network.IsNetworkReachable() && contest->Phase() == ContestPhase::Running && contest->IsQualified() &&
               contest->HasPlayed() && contest->File().Data().shownPlace.GetLastValue(contest->Current()->Id, -1) < 0;
    }
    Task<> Show() override {
        // Show stores no place itself, so this alone keeps the step from coming again in the same
        // visit.
        visit.isOver = true;
        return windows.ShowWindowCoroutine<UnionsMainWindow>("lobby", UnionsMainWindowTabType::Tournament);
    }
    OnceAVisit visit;
    INetworkInfoProvider& network = Inject();
};

class UnionsTournamentCollectRewardActivity : public CupStep<ContestEndActivity> {
    std::string_view Door() const override { return "clubs"; }
    // Inside the club house the end may begin even where the base would still refuse.
    bool MayBegin() const override { return House() || ContestEndActivity::MayBegin(); }
    Ref<UnionsMainWindow> House() const {
        const Ref<UnionsMainWindow> house = windows.CurrentWindow<UnionsMainWindow>();
        return house && house->IsShown() ? house : Ref<UnionsMainWindow>();
    }
    /// Whoever is in the club house sees it there first.
    Task<> Show() override {
        while (House() && House()->IsAnimating()) co_await NextFrame();
        if (House() && HasEnded()) {   // another save may have come meanwhile
            House()->Setup(contest->File().Data().unseenEnd->state);
            // The house has to be closed before the base goes on, because ShowEnd and ShowLeague
            // open windows of their own.
            co_await Until([this] { return windows.IsFree(); });
        }
        co_await ContestEndActivity::Show();
    }
    Task<> ShowEnd(Contest::End end) override { return windows.ShowWindowCoroutine<UnionsMainWindow>("lobby", end.state); }
    Task<> ShowLeague(League previous, League next) override {
        return windows.ShowWindowCoroutine<UnionsTournamentChangeLeagueWindow>("lobby", previous, next);
    }
};

const Installer unionsTournamentActivitiesInstaller("UnionsTournamentActivities", [](Container& c) {
    c.Single<UnionsTournamentAnnounceActivity>().As<LobbyStep>();
    c.Single<UnionsTournamentScoreActivity>().As<LobbyStep>();
    c.Single<UnionsTournamentBoardActivity>().As<LobbyStep>();
    c.Single<UnionsTournamentCollectRewardActivity>().As<LobbyStep>();
});
}

}
