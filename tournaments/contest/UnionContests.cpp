/*
 * Runs the player's side of the two contests between unions, the cup and the regatta. Both
 * controllers describe themselves to Contest in a row of names and callbacks, and their shared
 * base refreshes the state when the player changes unions. The cup listens for finished levels and
 * turns them into points by the goal in the current state. The regatta also trades tasks with the
 * server: it fetches what the other members do and reports what the player does, one request of
 * each kind at a time.
 */
#include "tournaments/contest/UnionContests.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "level/goals/ObjectivesRewardController.h"
#include "messages/PlayerState.h"
#include "people/unions/UnionController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletFlowMessage.h"
#include "tournaments/contest/LiveContest.h"
#include <algorithm>

namespace velmora {

namespace {

const SettingsEntry<UnionsTournamentSettingsDataSet> cupSettings("UnionsTournamentSettings");
const SettingsEntry<RegataSettingsDataSet> regattaSettings("RegataSettings");

// The regatta's data set derives from the cup's and so has the same field. T alone decides which
// of the two configurations is read.
template <class T> const UnionsTournamentSettingsData& SettingsOf() {
    ApplicationConfig<T>& config = Inject();
    return config.DataSet().UnionsTournamentSettings;
}

OnlineGate* UnionsGate() {
    UnionController& unions = Inject();
    return &unions.Gate();
}
// An empty id stands for no union. Level points, task requests and task reports all stop on it.
std::string MyUnion() {
    UnionController& unions = Inject();
    return unions.Union() ? unions.Union()->ID : "";
}

ContestSave SavedRegatta(PlayerState& state) {
    RegataData& saved = state.regataData.OrNew();
    return {saved.currentTournamentRewards, saved.regataPoints.OrNew(),
            ContestSave::Last{saved.lastTournamentId, saved.lastTournamentEndTime, saved.hasTutorShown,
                              saved.hasTutorShownOnTournamentRestart}};
}
// The cup saves into regataData as well and shares currentTournamentRewards with the regatta. Only
// the points are its own, and it passes no Last, so a change to the shared rewards touches both
// contests.
ContestSave SavedCup(PlayerState& state) {
    RegataData& saved = state.regataData.OrNew();
    return {saved.currentTournamentRewards, saved.unionTournamentPoints.OrNew()};
}

const OwedRewards owedByCup("UnionsTournament", [] {
    UnionsTournamentController& cup = Inject();
    return cup.Owed();
});
const OwedRewards owedByRegatta("Regata", [] {
    RegataTournamentController& regatta = Inject();
    return regatta.Owed();
});

struct LiveRegatta : LiveContest {
    explicit LiveRegatta(RegataTournamentController& regatta = Inject()) : LiveContest(regatta, "Regata") {}
};

// Both controllers subscribe in their constructors, so they have to exist before the first level
// ends and not only once a window asks for them.
const Installer unionContestsInstaller("UnionContestsInstaller", [](Container& c) {
    c.Single<LiveRegatta>().As<ILiveFeature>();
    c.Single<UnionsTournamentController>();
    c.Single<RegataTournamentController>();
    AtStart<UnionsTournamentController, RegataTournamentController>(c);
});
}

UnionContest::UnionContest(ContestRow row) : Contest(std::move(row)) {
    Listen<&UnionContest::OnUnionMayChange>(unions.OnUnionStateUpdated);
}

void UnionContest::OnUnionMayChange() {
    // Stores the new union and compares the one before with it in a single step. Going from none
    // to a union, or from one to another, refreshes, while an update that leaves the union as it
    // was doesn't. As home starts empty, the first update of a player with a union refreshes too.
    if (std::exchange(home, row.me()) != row.me()) Refresh();
}

// Won levels

UnionsTournamentController::UnionsTournamentController()
    : UnionContest({.gate = {.key = "ZAD_UnionsTournament",
                             .unlockLevel = [] { return SettingsOf<UnionsTournamentSettingsDataSet>().UnlockLevel; },
                             .group = "unions_tournament",
                             .standsOn = UnionsGate()},
                    .file = "UnionsTournamentData",
                    .points = "",
                    .source = "union_tournament",
                    .state = "get_tournaments_state",
                    .league = "",
                    .write = "write_tournament_record",
                    .collect = "collect_reward",
                    .activate = "",
                    .board = &ContestState::UnionsLeaderboard,
                    .me = &MyUnion,
                    .own = &ContestState::UnionUsersLeaderboard,
                    .saved = &SavedCup}) {
    Listen<&UnionsTournamentController::HandleLevelEnd>();
}

TournamentGoalType GoalOf(const ContestState& state) {
    TournamentGoalType goal{};
    FromText(state.Goal, goal);
    return goal;
}

// The pictures stand in the order of TournamentGoalType, so Likes, which is 2, gets the thumb. A
// new goal needs its picture at the same place, or the index runs past the end.
std::string GoalPicture(TournamentGoalType goal) {
    static constexpr const char* pictures[] = {"pictures/icons/cup", "pictures/things/broom", "pictures/icons/thumb",
                                               "pictures/icons/cup", "pictures/icons/smile",  "pictures/icons/key"};
    return pictures[int(goal)];
}

TournamentGoalType UnionsTournamentController::Goal() const { return Current() ? GoalOf(*Current()) : TournamentGoalType(); }

void UnionsTournamentController::HandleLevelEnd(const Level_End& level) {
    // Goal and score come from the current state, and points need a union to go to, so both must
    // be there before anything is counted.
    if (!level.Win || !level.IsOnLastLocation || !IsFeatureAvailable() || !Current() || row.me().empty()) return;
    if (TournamentTimeLeft() == TimeSpan()) return;
    // The balance is read before AddScore, so the event reports what the player had before this
    // win.
    const int score = GetLevelEndScoreByGoal(Goal(), level), balance = Score();
    // A win that brings nothing for this goal, such as no cleaned suite in a cleaning week, still
    // enters the player into the round.
    if (score < 1) return void(Enter());
    // The event is about cups as a currency, so points for other goals aren't reported, nor is a
    // score that AddScore turned down.
    if (!AddScore(score, {"level_win", ""}) || Goal() != TournamentGoalType::Cups) return;
    const EventParameters cups{
        {"amount", score}, {"source", row.source}, {"sub_source", "level_win"}, {"balance", balance}, {"type", "cup"}};
    analytics.SendEvent("currency_flow", cups);
}

int UnionsTournamentController::Cups(const LevelInfo& level) const {
    const UnionsTournamentSettingsData& settings = SettingsOf<UnionsTournamentSettingsDataSet>();
    return level.IsHard ? settings.HardLevelCups : settings.DefaultLevelCups;
}

int UnionsTournamentController::Doubled(int score, const LevelInfo& level) const {
    return superHard.IsSuperHardLevelInfo(&level) ? SuperHardLevelController::MultiplyLevelReward(score) : score;
}

// Needs end.LevelInfo to be set, as it is dereferenced before the goal is looked at.
int UnionsTournamentController::GetLevelEndScoreByGoal(TournamentGoalType goal, const Level_End& end) const {
    ObjectivesRewardController& rewards = Inject();
    const LevelInfo& level = *end.LevelInfo;
    // Takes the larger of what the level asks for and what was collected. With 12 likes wanted, 15
    // collected count as 15, and 9 count as 12.
    const auto earned = [&](int wanted, ObjectiveType type) { return std::max(wanted, rewards.TotalReward[type]); };
    switch (goal) {
        case TournamentGoalType::Unknown: return 0;
        case TournamentGoalType::Cleaning: return Doubled(end.SuiteCleanCount, level);
        case TournamentGoalType::Likes: return Doubled(earned(level.Likes, ObjectiveType::Likes), level);
        case TournamentGoalType::Cups: return Doubled(Cups(level), level);
        case TournamentGoalType::Smiles: return Doubled(earned(level.Smiles, ObjectiveType::Smile), level);
        case TournamentGoalType::Keys: return Doubled(earned(level.Keys, ObjectiveType::Key), level);
    }
    return 0;
}

// An estimate from the level's plan, since nothing has been collected yet. For likes, 20 orders, 8
// directed guests and 3 double orders give 20 + 16 + 3 = 39 before any doubling. Cleaning, smiles
// and keys all go by the number of directed guests. Without a current level the answer is 0.
int UnionsTournamentController::GetApproximateMaxScoreByGoal(TournamentGoalType goal) const {
    const LevelInfo* level = superHard.FindCurrentLevelInfo();
    if (!level || goal == TournamentGoalType::Unknown) return 0;
    if (goal == TournamentGoalType::Cups) return Doubled(Cups(*level), *level);
    if (goal == TournamentGoalType::Likes) return Doubled(level->orders + 2 * level->directedGuestCount + level->doubleOrders, *level);
    return Doubled(level->directedGuestCount, *level);
}

// The regatta

RegataTournamentController::RegataTournamentController()
    : UnionContest({.gate = {.key = "ZAD_UnionsRegata",
                             .unlockLevel = [] { return SettingsOf<RegataSettingsDataSet>().UnlockLevel; },
                             .group = "unions_regata",
                             .standsOn = UnionsGate()},
                    .file = "UnionsRegataData",
                    .points = ItemIds::RegataPoints,
                    .source = "regatta",
                    .state = "regata_get_state",
                    .league = "regata_get_league",
                    .write = "write_regata_record",
                    .collect = "regata_collect_reward",
                    .activate = "regata_activate_rewards",
                    .settingId = regattaSetting,
                    .board = &ContestState::UnionsLeaderboard,
                    .me = &MyUnion,
                    .own = &ContestState::UnionUsersLeaderboard,
                    .saved = &SavedRegatta}) {
    // This is what repeats a failed report: each change of the contest calls TellIfNew, which does
    // nothing unless news is waiting.
    Listen<&RegataTournamentController::TellIfNew>(OnChanged);
}

Task<> RegataTournamentController::TryUpdateServeActiveQuests() {
    // Whoever asks while a request is under way gets that same task to wait for, so several
    // windows cause one call.
    if (!asking.IsDone()) return asking;
    return asking = AskTasks();
}

Task<> RegataTournamentController::AskTasks() {
    const std::string home = row.me();
    if (home.empty()) co_return others.clear();
    const ServerResponse<RegataGetQuestsResponse> answer =
        co_await taskCalls.Send<RegataGetQuestsResponse>("regata_get_quests", RegataGetQuestsPayload{.UnionId = home});
    // After a failure the former list stays, so the tasks of the others don't vanish from the
    // screen because of a lost connection.
    if (!answer.IsSuccess()) co_return;
    others = answer.ResponseMessage.Quests;
    // The server's answer includes the player himself. His row is taken out because others is
    // meant for the other members only.
    std::erase_if(others, [&](const RegataQuestResponseData& task) { return task.UserId == unions.UserId(); });
    OnChanged();
}

void RegataTournamentController::UpdatePlayerQuests(std::vector<RegataQuestRequestData> quests) {
    // Replaces what was waiting. Reports aren't queued, because the server keeps just the latest
    // one anyway.
    toTell = std::move(quests);
    hasNews = true;
    TellIfNew();
}

/// What didn't arrive is said again with the next state.
void RegataTournamentController::TellIfNew() {
    // Only one Tell runs at a time. News that comes meanwhile just sets the flag, and the loop in
    // Tell picks it up.
    if (hasNews && telling.IsDone() && IsOnline() && !row.me().empty()) telling = Tell();
}

Task<> RegataTournamentController::Tell() {
    while (hasNews && !row.me().empty()) {
        // Cleared before sending, not after. If the player changes tasks during the wait, the flag
        // is set again and the loop sends the newer list; clearing it afterwards would lose that
        // change. The payload holds a copy, so toTell may be replaced meanwhile.
        hasNews = false;
        const auto answer = co_await taskCalls.Send("regata_update_quests", RegataUpdateQuestsPayload{row.me(), toTell});
        if (answer.IsSuccess()) continue;
        // Leaves instead of trying again at once, which would send without pause while the server
        // can't be reached.
        hasNews = true;
        co_return;
    }
}

}
