/*
 * Builds the testers' page for tournaments. List writes the general rows first, then for each mode
 * the finished tournaments, the next one, and either the running one with its tools or a line that
 * there is none. Most tools send a debug call through Change, which then refreshes the local
 * state; GoToNextStage moves the clock instead, and Give pays a prize through the wallet.
 */
#include "core/debug/DebugPage.h"
#include "core/time/TimeController.h"
#include "messages/tournament-grpc-model/commons.h"
#include "meta/ranking/League.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "platform/client/ServerCalls.h"
#include "state/wallet/WalletController.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/regular/TournamentWindows.h"
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentTesters.h"
#include "tournaments/state/TournamentsAbTestService.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

using namespace TournamentDataUtils;

// Asked for as the player reads it, from 1; the handler subtracts 1 before it looks up the prize.
struct PrizeAsked {
    int Place = 1;
    void Describe(Fields& f) { f(FIELDS(Place)); }
};

/// How the tournaments of all modes stand, and whatever else takes days.
class TournamentsPage : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Button("Ask the server", [this] { return tournaments.Refresh(); }).Button("I know of the tournament", [this] {
            announcement.SetAnnouncementShown();
        });
        rows.Button("It has begun", [this] { Open<TournamentAnnouncementWindow>(); })
            .Button("The way to the board", [this] { Open<TournamentQualificationWindow>(); })
            .Button("The board", [this] {
                // The page closes before the board opens, just as in Open and Give. Without an
                // active tournament that is all that happens.
                CloseScreen();
                if (const auto active = tournaments.ActiveTournament()) OpenLeaderboard(*active);
            });
        rows.Text("The player knows of it: {0}; has had the lesson: {1}", tournaments.TournamentIsOnUI(),
                  tournaments.PublicTournamentTutorShown());
        rows.Text("Test group {0}, the next one {1}", abTest.CurrentAbTestGroup(), abTest.RemoteAbTestGroup());
        // The rows above ask without a mode; from here on each call names its own.
        for (const TournamentMode* mode : TournamentMode::All()) {
            ListOthers(rows, *mode);
            // Held here so that the tournament stays alive while ListRunning works on a reference
            // to it.
            const auto active = tournaments.ActiveTournament(*mode);
            if (active) ListRunning(rows, *mode, *active);
            else rows.Text("{0}: {1}", mode->feature, tournaments.TournamentIsOn(*mode) ? "none runs" : "off");
        }
    }
    void ListRunning(DebugRows& rows, const TournamentMode& mode, const Tournament& active) {
        // The cast cuts the hours off: 1.9 hours left reads 1.
        rows.Text("{0}: {1}, {2} for {3} hours", mode.feature, tournaments.GetTournamentAnalName(tournaments.ActiveTournament(mode)),
                  active.status, int(tournaments.CurrentStateTimeSpan(mode).TotalHours()));
        // The button keeps a reference to mode. That is one of the objects TournamentMode::All
        // points to, not a variable of the loop, so it outlives this call.
        rows.Text("{0} points of {1}, place {2}", tournaments.CurrentScore(mode), tournaments.QualificationTargetScore(mode),
                  tournaments.CurrentPlace(mode) + 1)
            .Button(Format("{0}: next stage", mode.feature), [this, &mode] { return GoToNextStage(mode); });
        // Cuts as many letters off the mode's report name as the regular one has, and the rest is
        // added to the names of the debug calls. Were the regular name "cup" and another "cupsky",
        // the suffix would be "sky"; for the regular mode it is empty. Each report name must
        // therefore begin with the regular one.
        const std::string suffix(std::string_view(mode.report).substr(std::string_view(TournamentMode::Regular.report).size()));
        rows.Ask<PlayerTournamentsAddScoresPayload>(Format("{0}: give points", mode.feature),
                                                    [this, suffix](const auto& asked) { return Change("addscores" + suffix, asked); },
                                                    {50});
        rows.Ask<PlayerTournamentsAddBotPayload>(Format("{0}: add players", mode.feature),
                                                 [this, suffix](const auto& asked) { return Change("addbot" + suffix, asked); }, {100, 1});
        // The prizes are copied when the row is made, so the button pays from the list of that
        // moment. A place without a prize gives null, which Give ignores.
        rows.Ask<PrizeAsked>(
            Format("{0}: prize of a place", mode.feature),
            [this, prizes = places.OfPlaces(active)](const PrizeAsked& asked) { return Give(PrizeOf(asked.Place - 1, prizes)); });
        const TournamentLeagueGroup* group = TournamentLeagueGroup::Of(active.meta->targetType);
        // Leaves the function, so a row added below is missing for targets without a league group.
        if (!group) return;
        // The names must stand in the order of the League values, as the chosen index is cast to
        // League: "Silver" is index 2. The server gets the text of NameOf, not the label.
        rows.Choice(Format("{0}: league", mode.feature), int(tournaments.GetTournamentLeague(active)),
                    {"Iron", "Bronze", "Silver", "Gold", "Brilliant"}, [this, group](int league) {
                        const std::string name(NameOf(League(league)));
                        Change("changeleague", PlayerTournamentsChangeLeaguePayload{std::string(group->name), name});
                    });
    }
    /// Those that are over, and the next one.
    void ListOthers(DebugRows& rows, const TournamentMode& mode) {
        // Before there is any local state, these rows are simply left out.
        const auto known = tournaments.LocalState();
        if (!known) return;
        // The mode's block holds pointers to members, so this one loop reads the completed list of
        // whichever mode was passed.
        for (Tournament& over : (*known).*(mode.block.completed))
            rows.Text("{0}, over: place {1}, {2} presents wait", IdOf(over), tournaments.GetLocalPlayerPlace(over) + 1,
                      GetNotActivatedRewards(GetGrantedRewards(over)).size());
        // A mode without a pointer for the next target shows its feature name instead.
        if (const auto& next = (*known).*(mode.block.nextTime))
            rows.Text("Next: {0}, {1}",
                      mode.block.nextTarget ? Format("{0}", (*known).*(mode.block.nextTarget)) : std::string(mode.feature),
                      DateTime::FromUnixSeconds(next->seconds));
    }
    Task<> Give(const CashData* prize) {
        if (!prize) return {};
        CloseScreen();
        // Booked before the award is shown, so closing the show early does not cost the prize.
        wallet.Payroll(*prize, {"debug", "debug"});
        return awards.GivingOutAwardAsync({.CashData = *prize, .AnalyticsSource = "debug"});
    }
    // Passes nothing on to the window, so it suits only those whose Setup takes no arguments.
    template <class Window> void Open() {
        CloseScreen();
        windows.ShowWindow<Window>("debug");
    }
    // Takes the payload by value: the coroutine goes on after the handler has returned, when a
    // reference could be dangling. The refresh follows a refusal too, and the result tells only
    // whether the server accepted the call.
    template <class Asked> Task<bool> Change(std::string what, Asked asked) {
        const ServerResponse<> answer = co_await calls.Send("playertournaments_dbg_" + what, asked);
        co_await tournaments.Refresh();
        co_return answer.IsSuccess();
    }
    Task<bool> GoToNextStage(std::reference_wrapper<const TournamentMode> mode) {
        // One second past the end of the stage: with 10 minutes left the clock moves by 10 minutes
        // and 1 second. The refresh has to come after that, so that it works with the new time.
        time.DebugMove(tournaments.CurrentStateTimeSpan(mode) + TimeSpan::FromSeconds(1));
        co_return co_await tournaments.Refresh();
    }

    ServerCalls calls;
    TournamentPrizes& places = Inject();
    TournamentsAbTestService& abTest = Inject();
    WalletController& wallet = Inject();
    GivingOutAwardsController& awards = Inject();
    TournamentController& tournaments = Inject();
    TournamentAnnouncementInfo& announcement = Inject();
    TimeController& time = Inject();
    WindowManager& windows = Inject();
};

}

static const DebugPageEntry tournamentsPage("Tournaments", TypeOf<TournamentsPage>());
}
