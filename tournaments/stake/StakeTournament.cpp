/*
 * Leads one stake tournament for the local player: what he has collected, his step on the ladder,
 * and when these are sent, kept or lost. When a level that counts begins, the collection moves
 * from the save into `level` and the save is emptied; its end writes the outcome back. Count() and
 * CurrentMultiplierIndex() therefore read `level` while such a level is open, and the save
 * otherwise. Scores reach the board through Report, and a collection is emptied only after Report
 * has succeeded. Refresh notices a new tournament by its id and starts it afresh.
 */
#include "tournaments/stake/StakeTournament.h"
#include "content/bundles/BundlesController.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/FeatureEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/settings/FtueService.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include <algorithm>
#include <utility>

namespace velmora {

using namespace TournamentDataUtils;

static const TimeSpan lastCall = TimeSpan::FromHours(12);

StakeTournament::StakeTournament(const Kind& kind) : kind(kind) {
    Listen<TournamentDataUpdated, &StakeTournament::Refresh>();
    Listen<&StakeTournament::OnTournamentFinished>(tournaments.OnTournamentFinished);
    Listen<&StakeTournament::OnLevelStarted>();
    Listen<&StakeTournament::OnLevelEnd>(played.OnEnd);
    Listen<Level_Out, &StakeTournament::SendWhileQualifying>();
    Listen<&StakeTournament::OnSkipped>(superHard.Skipped);
}

/// Also when another save has been taken over.
void StakeTournament::PostLoad() { level = {}; }

// The tournament

/// The server tells of it to everybody: for whoever is not so far yet there is none.
Shared<tournaments::Tournament> StakeTournament::ActiveTournament() const {
    const auto active = tournaments.ActiveTournament(kind.mode);
    return active && tournaments.CheckMinLevelReached(*active) ? active : nullptr;
}

Shared<tournaments::Tournament> StakeTournament::CompleteTournament() const { return tournaments.CompleteTournament(kind.mode); }
std::string StakeTournament::Id() const { return IdOf(ActiveTournament()); }

bool StakeTournament::IsActive() const { return ActiveTournament() && IsContentReady(); }

bool StakeTournament::IsContentReady() const {
    return dependencies.AreReady() && bundles->IsBundlesForKeyDownloaded(std::string(kind.group));
}

bool StakeTournament::IsInProgress() const { return tournaments.IsScoreIncreaseAllowed(kind.mode); }

bool StakeTournament::IsQualified() const {
    const auto active = ActiveTournament();
    return active && GetIsQualified(*active);
}

int StakeTournament::Score() const { return tournaments.CurrentScore(kind.mode); }
// The controller counts places from 0. Its -1 becomes 0 here, and the lobby tile shows no place
// then.
int StakeTournament::LeaderboardPlace() const { return tournaments.CurrentPlace(kind.mode) + 1; }

int StakeTournament::ReachablePlace() const {
    if (!ActiveTournament()) return LeaderboardPlace();
    // A ghost row with the collected count is put among the real rows, and its position is the
    // answer. Without a ghost in the list the present place stands.
    const std::vector<Ranking::Row> rows = WithGhost(ConvertToPositionedLeaderBoard(*ActiveTournament()), Count());
    const int ghost = IndexOfGhost(rows);
    return ghost < 0 ? LeaderboardPlace() : rows[std::size_t(ghost)].place + 1;
}

bool StakeTournament::IsTooLateToAnnounce() const {
    if (!ActiveTournament()) return true;
    return IsInProgress() && tournaments.CurrentStateTimeSpan(kind.mode) < TimeSpan::FromMinutes(Config().minMinutesToShowAnnouncement);
}

bool StakeTournament::IsLastCall() const {
    // A kind that keeps its collection loses nothing at the end, so it has no last call. Exactly
    // twelve hours left already counts.
    return !kind.keepsCollection && CanSend() && tournaments.CurrentStateTimeSpan(kind.mode) <= lastCall;
}

bool StakeTournament::OwesSomething() const {
    const auto ended = CompleteTournament();
    // Either reason is enough: a granted reward not yet activated, or a league scene not yet
    // shown. Whoever never qualified is owed nothing.
    return ended && GetIsQualified(*ended) &&
           (!GetNotActivatedRewards(GetGrantedRewards(*ended)).empty() || !IsShown(StakeScene::ChangeLeague, ended));
}

void StakeTournament::Refresh() {
    const std::string id = Id();
    // An empty id leaves the save alone, so the collection survives the gap between two
    // tournaments until a different id arrives.
    if (!id.empty() && id != Saved().tournamentId) {
        Saved().tournamentId = id;
        ForgetSeen();
        if (!kind.keepsCollection) {
            level = {};   // the one that is played belongs to no tournament
            Save(0, -1, {"reset", "tournament"});
        }
        StateChangedEvent::Fire();
        // Fired after the save belongs to the new tournament, so listeners find its id and the
        // cleared values.
        Started();
    }
    const std::string group(kind.group);
    // An ended tournament that still owes something needs its content too, since the lobby doesn't
    // show the ending before IsContentReady.
    if ((!id.empty() || OwesSomething()) && !bundles->IsBundlesForKeyDownloaded(group)) bundles->DownloadBundlesForKeyAsync(group);
    DataUpdated();
}

void StakeTournament::OnTournamentFinished(const TournamentMode& mode) {
    if (mode == kind.mode) Finished();
}

// What is at stake

int StakeTournament::MultiplierAt(int index) const {
    const auto& ladder = Multipliers();
    // An index beyond the ladder gives its last multiplier: on a ladder of 2, 3, 5 the indices 2
    // and 3 both yield 5, and -1 yields 0.
    return index < 0 || ladder.empty() ? 0 : ladder[std::min(std::size_t(index), ladder.size() - 1)];
}

/// From a tournament's first minute on. What outlasts it is also collected before and after it.
bool StakeTournament::Collects() const {
    const auto active = ActiveTournament();
    if (kind.keepsCollection && !(active && active->status == TournamentStatus::Progress)) return true;
    return bool(active);
}

void StakeTournament::OnLevelStarted(const Level_Started& started) {
    // Cleared before sending, because Count() would otherwise still read the `before` of the
    // previous level instead of the save.
    level = {};
    SendWhileQualifying();   // one level may follow another without the lobby
    const int step = Saved().step;
    // Taken after SendWhileQualifying, so that points already sent are not given back when the
    // level ends.
    level = {.before = Saved().count, .step = step, .multiplier = MultiplierAt(step)};
    if (!started.LevelInfo || !IsTournamentRegion() || !Collects()) return;
    level.counts = true;
    LevelBegins(*started.LevelInfo);
    // Written directly and not through Save, so OnCountChanged stays silent: the loss is
    // provisional until OnLevelEnd. `level` holds the values to restore.
    Saved().count = 0;
    Saved().step = -1;
    StateChangedEvent::Fire();
}

void StakeTournament::OnLevelEnd(bool isWon) {
    if (!level.counts) return;
    level.brought = Brought();
    level.isWon = isWon;
    // Puts the old count back so that Save works out the true difference. With 40 before and 30
    // brought, a win saves 70 and reports +30, and a defeat saves 0 and reports -40.
    Saved().count = level.before;
    // The limit is the size of the ladder, not its last index, so the step can rest one beyond the
    // end.
    const int up = std::min(level.step + 1, int(Multipliers().size()));
    // Until the player has qualified, the step stays as it was when the level began, won or lost.
    const int step = !IsQualified() ? level.step : isWon ? up : -1;
    Save(isWon ? level.before + level.brought : 0, step, {"level", isWon ? "win" : HowLost()});
    LevelSettled();
}

/// Who declines a super-hard level has lost it.
void StakeTournament::OnSkipped() {
    if (ActiveTournament() && IsTournamentRegion()) Save(0, -1, {"reset", "skip"});
}

void StakeTournament::Save(int count, int step, WalletFlowMessage why) {
    const int before = std::exchange(Saved().count, count);
    Saved().step = step;
    StateChangedEvent::Fire();
    // Listeners hear of a changed count only; a new step alone is saved without a call.
    if (count != before) OnCountChanged({std::string(kind.item), count, count - before, std::move(why)});
}

// What the player has seen

/// Who has come to the third hotel has time for a story.
bool StakeTournament::IsToldShortly() const {
    ProgressControllerFacade& progress = Inject();
    return ftue.IsEnabled() && !progress.IsLevelReached({0, 2, 0}, "Core");
}

bool StakeTournament::HasLesson() const {
    const auto active = ActiveTournament();
    if (!active || !IsInProgress()) return false;
    // The short lesson replaces both long ones, so their marks are not looked at here.
    if (IsToldShortly()) return !WasTaught(kind.shortLessonName);
    const auto isNew = [&](StakeScene scene, TutorialId lesson) { return !IsShown(scene, active) && !limiter.IsKnown(lesson); };
    // A long lesson is due only if it was neither shown in this tournament nor is known to the
    // limiter. The one about the ladder also waits until the player stands on a step.
    return isNew(StakeScene::LeaderboardTutor, kind.boardLesson) ||
           (CurrentMultiplierIndex() >= 0 && isNew(StakeScene::MultiplierTutor, kind.ladderLesson));
}

bool StakeTournament::IsMarked(std::string_view kind, const Shared<Tournament>& tournament) const {
    const bool* mark = Saved().tutors.Find(std::string(kind) + IdOf(tournament));
    return mark && *mark;
}

void StakeTournament::Mark(std::string_view kind, const Shared<Tournament>& tournament) {
    auto& tutors = Saved().tutors;
    std::vector<std::string> old;
    for (const auto& [name, isSet] : tutors)
        if (name.starts_with(kind)) old.push_back(name);
    // Names are gathered first because removing them inside the loop would disturb the iteration.
    // The match is by beginning, so no kind may be the start of another, or marking it would drop
    // the other's flags too.
    for (const std::string& name : old) tutors.Remove(name);
    tutors.Set(std::string(kind) + IdOf(tournament), true);
    StateChangedEvent::Fire();
}

// To the board

bool StakeTournament::Report(int score, std::string source) {
    // Read before the score is handed over, as the reported difference is measured against it.
    const int before = Score();
    if (!tournaments.HandleScoreEarned(kind.mode, score)) return false;
    OnScoreEarned({std::string(kind.item), Score(), Score() - before, {std::string(kind.spending), std::move(source)}});
    return true;
}

/// Until he has qualified, all that he brings counts.
void StakeTournament::SendWhileQualifying() {
    if (!IsActive() || !Collects() || IsQualified() || Count() <= 0) return;
    // Here the collection is added to the score, while Send offers the collection alone. The step
    // on the ladder is kept, and a refused report leaves the collection untouched.
    if (Report(Score() + Count(), "qualification_auto")) Save(0, Saved().step, {"reset", "qualification"});
}

bool StakeTournament::CanSend() const { return IsInProgress() && IsQualified() && Count() > Score() && network.IsNetworkReachable(); }

bool StakeTournament::Send(std::string source) {
    // While a level is open the collection is staked in it, and OnLevelEnd would bring back what
    // had just been sent. Report comes last, so a refusal costs the player nothing.
    if (IsLevelOpen() || !CanSend() || !Report(Count(), std::move(source))) return false;
    Save(0, -1, {"reset", "sent"});
    DataUpdated();
    return true;
}

void StakeTournament::DebugSetCount(int count) {
    // Takes the running level out of the count; otherwise its end would overwrite the value set
    // here with its own result.
    level.counts = false;
    Save(std::max(count, 0), Saved().step, {"debug", "count"});
    DataUpdated();
}

void StakeTournament::DebugSetCurrentMultiplayerIndex(int index) {
    level.counts = false;
    Save(Saved().count, std::clamp(index, -1, int(Multipliers().size()) - 1), {"debug", "multiplier"});
    DataUpdated();
}

void StakeTournament::DebugForgetLessons() {
    Saved().tutors.clear();
    StateChangedEvent::Fire();
}

}
