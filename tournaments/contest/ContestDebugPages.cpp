#include "core/debug/DebugPage.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "events/quests/QuestRows.h"
#include "tournaments/race/RaceTournamentWindows.h"
#include "tournaments/regatta/RegataWindows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

struct PointsToAdd {
    int points = 20;
    void Describe(Fields& f) { f(FIELDS(points)); }
};

/// A contest, and the tasks that bring its points.
class ContestPage : public DebugPage {
protected:
    void ListContest(DebugRows& rows, Contest& contest) {
        const ContestData& data = contest.File().Data();
        rows.Text("{0}, {1} points ({2} on their way)", contest.Phase(), contest.Score(), contest.PointsOnTheirWay())
            .Button("Ask the server", [&contest] { return contest.Refresh(); });
        if (!contest.IsFeatureActive()) rows.Text("Can't be seen now: {0}", contest.WhyOff());
        if (const ContestState* current = contest.Current()) {
            const DateTime end = DateTime::FromUnixSeconds(current->EndTime);
            rows.Text("{0} until {1:yyyy-MM-dd HH:mm}, league {2}", current->Id, end, current->League)
                .Button(data.isAnnounceShown ? "Not announced" : "Announced",
                        [&contest, isShown = data.isAnnounceShown] { contest.SetAnnounceShown(!isShown); });
            rows.Text("{0} presents wait", contest.MilestonesToTake().size()).Button("Take them", [&contest] {
                return Took(contest.TakeMilestones());
            });
            rows.Ask<PointsToAdd>("Add", [&contest](const PointsToAdd& added) {
                return Succeeded(contest.AddScore(added.points, {std::string(contest.row.source) + "_debug", ""}));
            });
            for (const Ranking::Row& racer : contest.Rows(*current))
                rows.Text("{0}. {1}{2}: {3}", racer.place + 1, racer.name, racer.isMe ? " (the player)" : "", racer.score);
        }
        for (const ContestState& over : contest.Completed())
            rows.Text("{0} is over", over.Id).Button("Close it", [&contest] { return Closed(contest.Finish()); });
        for (const ContestState& next : contest.Future())
            rows.Text("{0} begins at {1:yyyy-MM-dd HH:mm}", next.Id, DateTime::FromUnixSeconds(next.StartTime));
    }

    void ListTasks(DebugRows& rows, TournamentQuestController& tasks) {
        if (!tasks.IsActivate()) {
            rows.Text("No tasks now");
            return;
        }
        rows.Text("{0} tasks; one more for crystals: {1}", tasks.CurrentQuestDifficulty(), tasks.HasAdditionalQuest())
            .Button("Others", [&tasks] { tasks.DebugDrawList(); })
            .Button("All easy ones", [&tasks] { tasks.DebugAddAllQuestsOnPool(); });
        ListQuests(rows, tasks.TournamentQuestFacade);
    }

    void AskForRivals(DebugRows& rows, Contest& contest, std::string call) {
        const auto ask = [this, &contest, call](const DebugCreateTournamentBotsPayload& asked) { return Ask(contest, call, asked); };
        rows.Ask<DebugCreateTournamentBotsPayload>("Other rivals", ask, {9, 200});
    }
    template <class Asked> Task<bool> Ask(Contest& contest, std::string call, Asked asked) {
        const bool isDone = (co_await server.Send(std::move(call), asked)).IsSuccess();
        contest.Refresh();
        co_return isDone;
    }

    template <class Window, class... A> void Show(A... a) {
        CloseScreen();
        windows.ShowWindow<Window>("debug", a...);
    }

private:
    static Task<bool> Succeeded(bool isDone) { co_return isDone; }
    static Task<bool> Took(Task<CashData> taking) { co_return !(co_await taking).IsEmpty(); }
    static Task<bool> Closed(Task<std::optional<Contest::End>> finishing) { co_return (co_await finishing).has_value(); }

    ServerCalls server;
    WindowManager& windows = Inject();
};

class RacePage : public ContestPage {
    void List(DebugRows& rows) override {
        rows.Button("The race's window", [this] { Show<RaceTournamentMainWindow>(); }).Button("Its finish", [this] {
            if (race.Current()) Show<RaceTournamentMainWindow>(ContestEnd{*race.Current()});
        });
        ListContest(rows, race);
        AskForRivals(rows, race, "dbg_create_race_tournament_bots");
        static const std::vector<std::string> leagues{"iron", "bronze", "silver", "gold", "brilliant"};
        const int league = race.Current() ? int(race.Current()->LeagueType()) : 0;
        rows.Choice("League of the next race", league, leagues, [this](int chosen) {
            Ask(race, "dbg_set_race_tournament_league", GetRaceTournamentLeagueResponse{leagues.at(chosen)});
        });
        ListTasks(rows, tasks);
    }

    RaceTournamentFacade& race = Inject();
    RaceTournamentQuestController& tasks = Inject();
};

class UnionsTournamentPage : public ContestPage {
    void List(DebugRows& rows) override {
        rows.Text("Goal: {0}; the next level brings about {1}", cup.Goal(), cup.GetApproximateMaxScoreByGoal(cup.Goal()));
        ListContest(rows, cup);
        AskForRivals(rows, cup, "union_dbg_create_tournament_bots");
    }

    UnionsTournamentController& cup = Inject();
};

class RegattaPage : public ContestPage {
    void List(DebugRows& rows) override {
        rows.Button("The regatta's window", [this] { Show<RegataMainWindow>(); }).Button("Its finish", [this] {
            if (regatta.Current()) Show<RegataMainWindow>(ContestEnd{*regatta.Current()});
        });
        ListContest(rows, regatta);
        AskForRivals(rows, regatta, "union_dbg_create_regata_bots");
        rows.Text("{0} members do a task", regatta.ServerActiveQuestsCache().size()).Button("Ask", [this] {
            return regatta.TryUpdateServeActiveQuests();
        });
        rows.Text("To the log")
            .Button("World", [this] { return LogWorld(); })
            .Button("Presents", [this] { return LogPresents(); })
            .Button("League", [this] { return LogLeague(); })
            .Button("Tasks", [this] { return LogTasks(); });
        rows.Button("Tell the union of invented tasks", [this] { regatta.UpdatePlayerQuests(InventTasks()); });
        ListTasks(rows, tasks);
    }

    Task<bool> LogWorld() {
        const std::optional<ContestLists::Rating> rating = co_await regatta.lists.GetGlobalRating();
        Log::Info("LogGlobalRating rating is: {0}", rating ? ToJson(*rating) : "empty");
        co_return rating.has_value();
    }
    Task<bool> LogPresents() {
        const GetTournamentsLeaguesIntermediateRewardsResponse all{co_await regatta.lists.GetAllLeagueIntermediateRewards()};
        Log::Info("LogLeaguesIntermediateRewards is: {0}", all.LeaguesRewards.empty() ? "empty" : ToJson(all));
        co_return !all.LeaguesRewards.empty();
    }
    Task<bool> LogLeague() {
        const std::optional<League> league = co_await regatta.lists.GetLeague();
        Log::Info("LogPlayerUnionLeague is: {0}", league ? NameOfLeague(int(*league)) : "empty");
        co_return league.has_value();
    }
    Task<bool> LogTasks() {
        co_await regatta.TryUpdateServeActiveQuests();
        const RegataGetQuestsResponse known{regatta.ServerActiveQuestsCache()};
        Log::Info("LogUnionQuest quests is: {0}", known.Quests.empty() ? "empty" : ToJson(known));
        co_return !known.Quests.empty();
    }
    static std::vector<RegataQuestRequestData> InventTasks() {
        std::vector<RegataQuestRequestData> invented;
        const int count = Random::Shared().Int(0, 10);
        for (int i = 0; i < count; ++i) invented.push_back({Format("quest_ {0}", i), Random::Shared().Float()});
        return invented;
    }

    RegataTournamentController& regatta = Inject();
    RegataTournamentQuestController& tasks = Inject();
};

const DebugPageEntry race("Race", TypeOf<RacePage>()), cup("Tournament of unions", TypeOf<UnionsTournamentPage>()),
    regatta("Regatta", TypeOf<RegattaPage>());

}

}
