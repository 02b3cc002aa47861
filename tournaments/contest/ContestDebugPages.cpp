/*
 * Builds the debug pages of the race, the tournament of unions and the regatta. Each page's List
 * fills rows with texts, buttons and forms from the present state of its contest, and ContestPage
 * supplies the rows they share. Buttons either use the contest's own public methods or send a
 * debug call to the server, after which the contest is refreshed to show the effect. Most actions
 * give back a Task<bool> that tells whether something came of them.
 */
#include "core/debug/DebugPage.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "meta/quests/QuestRows.h"
#include "tournaments/race/RaceTournamentWindows.h"
#include "tournaments/regatta/RegataWindows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

struct PointsToAdd {
    int points = 20;
    // Zero and negative input becomes 1, so the form can't take points away.
    void Check() { points = std::max(points, 1); }
    void Describe(Fields& f) { f(FIELDS(points)); }
};

/// How well the others play. A room of unions is always full, one of racers may be smaller.
struct Rivals {
    int scoreOfTheBest = 200;
    void Check() { scoreOfTheBest = std::max(scoreOfTheBest, 1); }
    void Describe(Fields& f) { f(FIELDS(scoreOfTheBest)); }
};
// Check and Describe aren't virtual: they hide those of Rivals and call them explicitly, so the
// form must be asked for as RivalRacers to get the count. Nine is the most, as ten race and one of
// them is the player.
struct RivalRacers : Rivals {
    int count = 9;
    void Check() {
        Rivals::Check();
        count = std::clamp(count, 1, 9);
    }
    void Describe(Fields& f) {
        Rivals::Describe(f);
        f(FIELDS(count));
    }
};

/// A contest, and the tasks that bring its points.
class ContestPage : public DebugPage {
protected:
    // The handlers keep a reference to contest beyond this call, so it must live as long as the
    // rows do.
    void ListContest(DebugRows& rows, Contest& contest) {
        const ContestData& data = contest.File().Data();
        rows.Text("{0}, {1} points ({2} on their way)", contest.Phase(), contest.Score(), contest.PointsOnTheirWay())
            .Button("Ask the server", [&contest] { return contest.Refresh(); });
        if (!contest.IsFeatureActive()) rows.Text("Can't be seen now: {0}", contest.WhyOff());
        // Without a contest that takes place, this whole block is left out, and only the completed
        // and future ones follow.
        if (const ContestState* current = contest.Current()) {
            const DateTime end = DateTime::FromUnixSeconds(current->EndTime);
            // The label names what a press leads to, not what is. The flag is copied when the row
            // is built, so the press sets the opposite of what the page showed.
            rows.Text("{0} until {1:yyyy-MM-dd HH:mm}, league {2}", current->Id, end, current->League)
                .Button(data.isAnnounceShown ? "Not announced" : "Announced",
                        [&contest, isShown = data.isAnnounceShown] { contest.SetAnnounceShown(!isShown); });
            // The answer is false when nothing was credited, for instance without a network.
            rows.Text("{0} presents wait", contest.MilestonesToTake().size()).Button("Take them", [&contest] {
                return Took(contest.TakeMilestones());
            });
            // Goes the usual way of points, with a source of its own in the reports: a contest
            // whose source is "race" reports "race_debug". False means that the contest takes no
            // points now.
            rows.Ask<PointsToAdd>("Add", [&contest](const PointsToAdd& added) {
                return Succeeded(contest.AddScore(added.points, {std::string(contest.row.source) + "_debug", ""}));
            });
            // Places count from 0 in the code and from 1 on the page.
            for (const Ranking::Row& racer : contest.Rows(*current))
                rows.Text("{0}. {1}{2}: {3}", racer.place + 1, racer.name, racer.isMe ? " (the player)" : "", racer.score);
        }
        // Finish takes no id and closes the oldest one, whichever row's button is pressed.
        for (const ContestState& over : contest.Completed())
            rows.Text("{0} is over", over.Id).Button("Close it", [&contest] { return Closed(contest.Finish()); });
        for (const ContestState& next : contest.Future())
            rows.Text("{0} begins at {1:yyyy-MM-dd HH:mm}", next.Id, DateTime::FromUnixSeconds(next.StartTime));
    }

    void ListTasks(DebugRows& rows, TournamentQuestController& tasks) {
        // While the tasks aren't active, neither their numbers nor their list are read.
        if (!tasks.IsActivate()) {
            rows.Text("No tasks now");
            return;
        }
        rows.Text("{0} tasks; one more for crystals: {1}", tasks.CurrentQuestDifficulty(), tasks.HasAdditionalQuest())
            .Button("Others", [&tasks] { tasks.DebugDrawList(); })
            .Button("All easy ones", [&tasks] { tasks.DebugAddAllQuestsOnPool(); });
        ListQuests(rows, tasks.quests);
    }

    void AskForRivals(DebugRows& rows, Contest& contest) {
        rows.Ask<Rivals>("Other rivals", [this, &contest](const Rivals& asked) {
            // Looked up when the form is sent, not when the page is built, so it names the contest
            // of that moment, or is empty without one. The count is sent as 0 because a room of
            // unions is always full.
            const std::string id = contest.Current() ? contest.Current()->Id : "";
            return Ask(contest, "union_dbg_create_tournament_bots", DebugCreateTournamentBotsPayload{id, 0, asked.scoreOfTheBest});
        });
    }
    // Takes call and asked by value, since a coroutine may go on after its caller's arguments are
    // gone. The refresh starts only after the answer, so that it can show what the call changed,
    // and it comes after a failure, too. The result speaks of the call alone; the refresh isn't
    // waited for.
    template <class Asked> Task<bool> Ask(Contest& contest, std::string call, Asked asked) {
        const bool isDone = (co_await server.Send(std::move(call), asked)).IsSuccess();
        contest.Refresh();
        co_return isDone;
    }

    /// What the server knows of the world, and of leagues.
    DebugRow& ListLogs(DebugRows& rows, Contest& contest) {
        // Gives back the row so that a page can append buttons of its own, as the regatta does
        // with its tasks.
        return rows.Text("To the log")
            .Button("World", [&contest] { return LogWorld(contest); })
            .Button("Presents", [&contest] { return LogPresents(contest); })
            .Button("League", [&contest] { return LogLeague(contest); });
    }

    // The debug screen closes before the window opens. With a ContestEnd as argument the pages use
    // it to show the finish, without one the ordinary window.
    template <class Window, class... A> void Show(A... a) {
        CloseScreen();
        windows.ShowWindow<Window>("debug", a...);
    }

private:
    // Turns a plain bool into a task, to match the actions that have to wait.
    static Task<bool> Succeeded(bool isDone) { co_return isDone; }
    // The running task is passed by value, so it lives in this coroutine until its result is
    // there.
    static Task<bool> Took(Task<CashData> taking) { co_return !(co_await taking).IsEmpty(); }
    static Task<bool> Closed(Task<std::optional<Contest::End>> finishing) { co_return (co_await finishing).has_value(); }

    static Task<bool> LogWorld(Contest& contest) {
        const std::optional<ContestLists::Rating> rating = co_await contest.lists.GetGlobalRating();
        Log::Info("LogGlobalRating rating is: {0}", rating ? ToJson(*rating) : "empty");
        co_return rating.has_value();
    }
    // The list is put into a response object because that is what is written out as JSON.
    static Task<bool> LogPresents(Contest& contest) {
        const GetTournamentsLeaguesIntermediateRewardsResponse all{co_await contest.lists.GetAllLeagueIntermediateRewards()};
        Log::Info("LogLeaguesIntermediateRewards is: {0}", all.LeaguesRewards.empty() ? "empty" : ToJson(all));
        co_return !all.LeaguesRewards.empty();
    }
    static Task<bool> LogLeague(Contest& contest) {
        const std::optional<League> league = co_await contest.lists.GetLeague();
        Log::Info("League of {0} is: {1}", contest.row.source, league ? NameOfLeague(int(*league)) : "empty");
        co_return league.has_value();
    }

    ServerCalls server;
    WindowManager& windows = Inject();
};

class RacePage : public ContestPage {
    void List(DebugRows& rows) override {
        // The finish can be seen while the race still runs: the present state stands in for a
        // finished one, with no prizes in it. Without a race the button does nothing.
        rows.Button("The race's window", [this] { Show<RaceTournamentMainWindow>(); }).Button("Its finish", [this] {
            if (race.Current()) Show<RaceTournamentMainWindow>(ContestEnd{*race.Current()});
        });
        ListContest(rows, race);
        // Unlike the contests of unions, this sends an empty id and a real count of rivals.
        rows.Ask<RivalRacers>("Other rivals", [this](const RivalRacers& asked) {
            return Ask(race, "dbg_create_race_tournament_bots", DebugCreateTournamentBotsPayload{"", asked.count, asked.scoreOfTheBest});
        });
        // The order must match the numbers of LeagueType, because the present league is used as an
        // index: 2 preselects silver. Without a race the first entry is preselected.
        static const std::vector<std::string> leagues{"iron", "bronze", "silver", "gold", "brilliant"};
        const int league = race.Current() ? int(race.Current()->LeagueType()) : 0;
        rows.Choice("League of the next race", league, leagues, [this](int chosen) {
            Ask(race, "dbg_set_race_tournament_league", GetRaceTournamentLeagueResponse{leagues.at(chosen)});
        });
        ListLogs(rows, race);
        ListTasks(rows, tasks);
    }

    RaceTournamentFacade& race = Inject();
    RaceTournamentQuestController& tasks = Inject();
};

class UnionsTournamentPage : public ContestPage {
    void List(DebugRows& rows) override {
        // The goal is read anew each time the page is listed, and the approximate score is worked
        // out from that same goal.
        rows.Text("Goal: {0}; the next level brings about {1}", cup.Goal(), cup.GetApproximateMaxScoreByGoal(cup.Goal()));
        ListContest(rows, cup);
        AskForRivals(rows, cup);
    }

    UnionsTournamentController& cup = Inject();
};

class RegattaPage : public ContestPage {
    void List(DebugRows& rows) override {
        rows.Button("The regatta's window", [this] { Show<RegataMainWindow>(); }).Button("Its finish", [this] {
            if (regatta.Current()) Show<RegataMainWindow>(ContestEnd{*regatta.Current()});
        });
        ListContest(rows, regatta);
        AskForRivals(rows, regatta);
        // The count comes from the cache and may be old; the button asks the server for the
        // present tasks.
        rows.Text("{0} members do a task", regatta.ServerActiveQuestsCache().size()).Button("Ask", [this] {
            return regatta.TryUpdateServeActiveQuests();
        });
        ListLogs(rows, regatta).Button("Tasks", [this] { return LogTasks(); });
        // The check comes first, so without a union nothing is sent.
        rows.Button("Tell the union of invented tasks", [this] {
            CheckIsInUnion();
            regatta.UpdatePlayerQuests(InventTasks());
        });
        ListTasks(rows, tasks);
    }

    void CheckIsInUnion() const {
        // For a regatta, me gives the player's union, and an empty name means that he has none.
        if (regatta.row.me().empty()) throw std::runtime_error("Player not in union");
    }
    Task<bool> LogTasks() {
        CheckIsInUnion();
        // Waits for the update before the cache is read below, otherwise older tasks would be
        // logged.
        co_await regatta.TryUpdateServeActiveQuests();
        const RegataGetQuestsResponse known{regatta.ServerActiveQuestsCache()};
        Log::Info("LogUnionQuest quests is: {0}", known.Quests.empty() ? "empty" : ToJson(known));
        co_return !known.Quests.empty();
    }
    static std::vector<RegataQuestRequestData> InventTasks() {
        std::vector<RegataQuestRequestData> invented;
        // The count may be 0, and then the union is told of an empty list.
        const int count = Random::Shared().Int(0, 10);
        for (int i = 0; i < count; ++i) invented.push_back({Format("quest_ {0}", i), Random::Shared().Float()});
        return invented;
    }

    RegataTournamentController& regatta = Inject();
    RegataTournamentQuestController& tasks = Inject();
};

// Each entry pairs a title with the type of a page, not with a page object.
const DebugPageEntry race("Race", TypeOf<RacePage>()), cup("Tournament of unions", TypeOf<UnionsTournamentPage>()),
    regatta("Regatta", TypeOf<RegattaPage>());

}

}
