/*
 * Decides what the lobby opens by itself for the regular tournament, from announcement to
 * prize-giving. Each step answers in IsWanted whether its moment has come, from the controller's
 * state and from what the player has already seen, and Show opens the window. Steps that could be
 * wanted again right after closing mark the visit as over first. Ended tournaments are paid
 * together through the prize-giving, and a skip for the tutorials marks the first windows as seen.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "meta/lessons/TutorialSkip.h"
#include "meta/prizegiving/PrizeGiving.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/regular/TournamentWidget.h"
#include "tournaments/regular/TournamentWindows.h"
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentsUIPersistentData.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"

namespace velmora {

using namespace TournamentDataUtils;

namespace {

/// What the lobby does by itself for the regular tournament.
class TournamentActivity : public LobbyStep {
protected:
    Shared<Tournament> Active() const { return tournaments.ActiveTournament(); }
    // Needs an active tournament; the IsWanted methods call it only after IsKnown has found one.
    std::string Id() const { return IdOf(Active()); }
    DateTime Ends() const override { return Clock::UtcNow() + tournaments.CurrentStateTimeSpan(); }
    /// It runs, and the player can take part.
    bool IsOpen() const { return Active() && tournaments.CheckMinLevelReached(*Active()) && tournaments.IsScoreIncreaseAllowed(); }
    bool IsKnown() const { return IsOpen() && tournaments.TournamentIsOnUI(); }

    TournamentController& tournaments = Inject();
    OnceAVisit visit;   // who closes a window before he has its present is not held up by it
    TournamentAnnouncementInfo& announcement = Inject();
    TournamentPrizes& prizes = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
};

class TournamentShowAnnouncementActivity : public TournamentActivity {
    // An announcement shortly before the end is left out, even if he has never seen it.
    bool IsWanted() const override { return IsOpen() && !announcement.WasAnnouncementShown() && !announcement.IsTooLateToAnnounce(); }
    Task<> Show() override { return windows.ShowWindowCoroutine<TournamentAnnouncementWindow>("lobby"); }
};

/// Points fly to the tile.
class TournamentScoreAnimActivity : public TournamentActivity {
    bool IsWanted() const override {
        // The tile may be absent or inactive, so it is asked for before its score.
        return Active() && tournaments.TournamentIsOnUI() && widget && widget->IsActive() && widget->HasNewScore();
    }
    // The tile may have gone since IsWanted was asked; then there is an empty task to wait for.
    Task<> Show() override { return widget ? widget->AnimateScore() : Task<>(); }
    SceneSingleton<TournamentWidget> widget;
};

/// The way to the board: once when it has begun, and when the present at its end waits.
class TournamentShowQualificationActivity : public TournamentActivity {
    bool IsWanted() const override {
        // A waiting present comes before all other conditions, even when the tournament no longer
        // counts points, but only once a visit.
        if (tournaments.IsQualificationRewardAvailable()) return !visit.isOver;
        // Without a present he must have won at least one point, and not have seen this
        // tournament's window yet.
        return IsKnown() && !tournaments.IsQualified() && tournaments.CurrentScore() > 0 &&
               !seen.Data().QualificationShown.GetLastValue(Id());
    }
    Task<> Show() override {
        // Set before opening: if he closes the window without taking the present, the step would
        // otherwise be wanted again at once.
        visit.isOver = true;
        return OpenQualification();
    }
};

/// The board: once when the player has come there, and when all together have earned a gift.
class TournamentShowLeaderboardActivity : public TournamentActivity {
    bool IsWanted() const override {
        // The present for qualifying goes first; the board waits until it has been taken.
        if (!IsKnown() || !tournaments.IsQualified() || tournaments.IsQualificationRewardAvailable()) return false;
        // The first look is owed for each tournament anew. Later looks need an unpaid gift, and
        // come once a visit.
        return !seen.Data().LeaderboardsShown.GetLastValue(Id()) ||
               (!visit.isOver && !GetNotActivatedRewards(GetGrantedRewards(*Active())).empty());
    }
    Task<> Show() override {
        visit.isOver = true;
        // Kept before the wait, since the tournament may end while the board is open and Active
        // would then give another answer.
        const std::string id = Id();
        co_await OpenLeaderboard(*Active());
        co_await prizes.PayAll(id);   // a gift that he has left there
    }
};

/// The leagues, for who has never seen them.
class TournamentShowLeaguesActivity : public TournamentActivity {
    bool IsWanted() const override {
        // Comes after the board, never before it. An empty TournamentId means that no tournament
        // has been noted yet, so this happens once for the player and not once for each
        // tournament.
        return IsKnown() && tournaments.IsQualified() && seen.Data().LeaderboardsShown.GetLastValue(Id()) &&
               seen.Data().LeaguesShown.TournamentId.empty();
    }
    Task<> Show() override {
        // Saved before the window opens, so that a game closed in the middle does not show it
        // again.
        seen.Data().LeaguesShown.SetValue(Id(), true);
        seen.SaveData();
        return windows.ShowWindowCoroutine<TournamentLeaguesWindow>("lobby", Id());
    }
};

/// A tournament that is over owes something: it is paid at the prize-giving.
class TournamentShowCompleteRewardActivity : public TournamentActivity, public IEndedContest {
    bool IsWanted() const override { return !visit.isOver && HasEnded() && prizeGiving->IsReady(); }
    Task<> Show() override {
        visit.isOver = true;
        return prizeGiving->Hold();
    }

    bool HasEnded() const override {
        // Only a tournament with unpaid rewards counts as ended here; once all are paid, the step
        // falls silent.
        const auto ended = tournaments.TournamentIsOn() ? tournaments.CompleteTournament() : nullptr;
        return ended && !GetNotActivatedRewards(GetGrantedRewards(*ended)).empty();
    }
    /// Several may have ended while he was away: he sees how one of them has, and gets the prizes of all.
    ContestOutcome TakeOutcome() override {
        // Relies on HasEnded having said yes. The copy keeps result and place as they are now, for
        // Tell to show after the prizes have been credited.
        const Shared<Tournament> ended = tournaments.CompleteTournament()->Clone();
        ContestOutcome outcome{
            .door = "tournament", .place = tournaments.GetLocalPlayerPlace(*ended), .tell = [this, ended] { return Tell(ended); }};
        // Without a result the league before and after is the same, so no move is told.
        outcome.before = outcome.after = tournaments.GetTournamentLeague(*ended);
        if (ended->result) outcome.after = ended->result->resultLeague;
        // Adds up every ended tournament: if two are unpaid, the prizes and late gifts of both go
        // into this one outcome.
        for (const std::string& id : Unpaid()) {
            const TournamentPrizes::Won won = prizes.Credit(id);
            outcome.prize.Add(won.prize);
            outcome.prize.Add(won.late);
        }
        return outcome;
    }
    std::vector<std::string> Unpaid() const {
        // Gathers the ids first, so that crediting does not change the list while it is being
        // walked.
        std::vector<std::string> ids;
        if (const auto state = tournaments.LocalState())
            for (Tournament& ended : state->completedTournaments)
                if (!GetNotActivatedRewards(GetGrantedRewards(ended)).empty()) ids.push_back(IdOf(ended));
        return ids;
    }
    Task<> Tell(Shared<Tournament> ended) {
        // The board opens only if the tournament is still in the state; the league window needs
        // just the copy.
        if (FindTournament(tournaments.LocalState(), IdOf(ended))) co_await OpenLeaderboard(*ended);
        if (ended->result)
            co_await windows.ShowWindowCoroutine<TournamentChangeLeagueWindow>("lobby", ended->result->previousLeague,
                                                                               ended->result->resultLeague);
    }

    Lazy<PrizeGiving> prizeGiving = Inject();
};

const Installer tournamentActivitiesInstaller("TournamentActivities", [](Container& c) {
    LobbySteps<TournamentShowAnnouncementActivity, TournamentScoreAnimActivity, TournamentShowQualificationActivity,
               TournamentShowLeaderboardActivity, TournamentShowLeaguesActivity, TournamentShowCompleteRewardActivity>::Bind(c);
});
}

static bool SkipTournament() {
    TournamentController& tournaments = Inject();
    const Shared<Tournament> active = tournaments.ActiveTournament();
    // Nothing to skip without a tournament, or below its level; false says so.
    if (!active || !tournaments.CheckMinLevelReached(*active)) return false;
    TournamentAnnouncementInfo& announcement = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
    // Marks announcement and qualification as seen, so that neither opens by itself after the
    // skip. The board is left unmarked.
    announcement.SetAnnouncementShown();
    seen.Data().QualificationShown.SetValue(IdOf(active), true);
    seen.SaveData();
    return true;
}
static const TutorialSkip skipTournament("Tournaments", {.level = &LevelAt<0, 0, 0>, .skip = &SkipTournament});

}
