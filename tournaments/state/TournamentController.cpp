/*
 * Holds the game's view of tournaments and changes it when the server answers, points are earned
 * or a prize is taken. Answers come from TournamentSync into Show, which stores the new state in
 * the save, and the questions about round, place, league and score read it from there. Earned
 * points go to TournamentSync and into the shown state at once, so the player sees them without
 * waiting for an answer. Events tell the rest of the game of each such change, and place is
 * remembered only to notice when it moves.
 */
#include "tournaments/state/TournamentController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/FeatureEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/tournament-grpc-model/commons.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/CashData.h"
#include "tournaments/state/TournamentAnalytics.h"
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentReminders.h"
#include "tournaments/state/TournamentRewardsMapping.h"
#include "tournaments/state/TournamentScoresAggregator.h"
#include "tournaments/state/TournamentSync.h"
#include "tournaments/state/TournamentsAbTestService.h"
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"
#include "tournaments/state/TournamentsUIPersistentData.h"

namespace velmora {

using namespace TournamentDataUtils;

static const Installer tournamentInstaller("TournamentInstaller", [](Container& c) {
    c.Single<TournamentsRemoteSettingsProvider>();
    c.Single<TournamentsAbTestService>();
    c.Single<TournamentScoresAggregator>();
    c.Single<TournamentRewardsMapping>();
    c.Single<TournamentsUIPersistentDataProvider>();
    c.Single<TournamentAnnouncementInfo>();
    c.Single<TournamentSync>();
    c.Single<TournamentController>().As<IStateControllerInterface>();
    c.Single<TournamentAnalyticsController>().As<ILevelScore>();
    c.Single<TournamentReminders>().As<IExternalNotificationScheduler>();
});

TournamentController::TournamentController() {
    Listen<&TournamentController::OnScoreEarned>(scores.OnScoreEarned);
    Listen<&TournamentController::OnSecond>(ticker.OnOneSecondTickUnscaled);
    // Switching a mode off hides its round and so can change the target, which is why settings
    // lead to FollowTarget too and not only answers.
    Listen<&TournamentController::FollowTarget>(sync.OnSettingsKnown);
    Listen<&TournamentController::Show>(sync.OnAnswer);
    Listen<&TournamentController::OnBoard>(sync.OnBoard);
    Listen<&TournamentController::OnScoreSynchronized>(sync.OnPointsReported);
}

/// Also when another save has been taken over.
void TournamentController::PostLoad() {
    // The place is set without an event, so that a mere load is not taken for a rise or fall. The
    // next RefreshPlace compares with this save.
    place = CurrentPlace();
    sync.Restart();
}

Task<bool> TournamentController::Refresh() { return sync.Refresh(); }

void TournamentController::OnSecond() {
    if (LocalState()) EventManager::Fire(TournamentTimerUpdated());
}

// How things stand

void TournamentController::FollowTarget() { scores.SetTarget(TournamentTarget()); }

// Needs an answer from the server, since FromServer is dereferenced at once. Shown is also given
// the unsent points and the former state, so the result does not rest on the server's word alone.
void TournamentController::Show() {
    const Shared<TournamentState> before = LocalState(), now = Shown(*sync.FromServer(), sync.Unsent(), before);
    // Listeners get both states before the new one is stored. Place and target are worked out only
    // after the next line, because they are read from the save.
    EventManager::Fire(TournamentController_ActualStateReceivedEvent{.OldState = before, .NewState = now});
    state.State().tournamentProfile.OrNew().localState = now;
    RefreshPlace();
    FollowTarget();
    OnLocalDataRefreshed();
    EventManager::Fire(TournamentTimerUpdated());
    EventManager::Fire(TournamentDataUpdated());
    for (const Mode* mode : Mode::All()) {
        // From round a to round b, a finishes and b starts. From none to b only the start is told,
        // and from a to none only the finish, except in the regular mode, where nothing is told.
        const std::string last = IdOf(GetActiveTournament(before, *mode)), current = IdOf(GetActiveTournament(now, *mode));
        if (last == current || !TournamentIsOn(*mode)) continue;
        if (!last.empty() && (*mode != Mode::Regular || !current.empty())) OnTournamentFinished(*mode);   // a regular one may only give way
        if (current.empty()) continue;
        Log::Info("[Tournament] ID: {0}", current);
        // Registered before the start is told, because TournamentAnalyticsController::Send asks
        // for the group by this id.
        abTest.RegisterTournamentAbTestGroup(current);
        EventManager::Fire(TournamentStarted());
        OnTournamentStarted(*mode);
    }
}

/// All together have reached a gift that the last state does not know.
static bool HasEarnedNewGift(const tournaments::Tournament& tournament) {
    // With gifts at 100 and 200 and a total of 150, the one at 100 counts as new until its first
    // reward is found among the granted ones. That reward stands for the whole gift, so a gift
    // without rewards is skipped.
    if (!tournament.meta || tournament.meta->type != TournamentType::Public) return false;
    const int total = GetLeaderboardTotalScore(tournament);
    const auto granted = GetGrantedRewards(tournament);
    for (const auto& [needed, gift] : tournament.meta->rewards)
        if (total >= needed && !gift.rewards.empty() &&
            std::ranges::none_of(granted, [&](const auto& each) { return GetUniqueId(*each) == GetUniqueId(gift.rewards[0]); }))
            return true;
    return false;
}

void TournamentController::OnBoard(const Mode& mode) {
    const auto shown = ActiveTournament(mode);
    OnLeaderBoardUpdated(*shown);
    // The board only shows that the total is high enough; the answer to this refresh comes back
    // through Show.
    if (HasEarnedNewGift(*shown)) Refresh();
}

void TournamentController::RefreshPlace() {
    // The new place is stored before the event, so a listener that leads back here finds nothing
    // changed. Places count from 0, and -1 stands for no active round: overtaking one player from
    // 13 gives Place 12 and PrevPlace 13.
    const int before = std::exchange(place, CurrentPlace());
    if (place == before) return;
    const auto active = ActiveTournament();
    const int participants = active && active->leaderBoard ? int(active->leaderBoard->board.size()) : 0;
    EventManager::Fire(TournamentPlaceChanged{.Place = place, .PrevPlace = before, .ParticipantsCount = participants});
}

// Which one runs

bool TournamentController::TournamentIsOn(const Mode& mode) const { return settings.IsOn(mode); }
bool TournamentController::TournamentIsOnUI() const { return TournamentIsOn(); }

Shared<TournamentState> TournamentController::LocalState() const { return ShownTournaments(state); }

// A mode that is switched off has no active round, even if the save holds one. CompleteTournament
// does not ask for the switch, so a finished round can still be found.
Shared<tournaments::Tournament> TournamentController::ActiveTournament(const Mode& mode) const {
    return TournamentIsOn(mode) ? GetActiveTournament(LocalState(), mode) : nullptr;
}

Shared<tournaments::Tournament> TournamentController::CompleteTournament(const Mode& mode) const {
    return GetCompleteTournament(LocalState(), mode);
}

TimeSpan TournamentController::CurrentStateTimeSpan(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    // Without a round the answer is Max, so a test for little time left fails.
    return active ? GetCurrentStateTimeSpan(*active, time.UnixTimeNowSeconds()) : TimeSpan::Max;
}

bool TournamentController::CheckMinLevelReached(const Tournament& tournament) const {
    return progress.IsLevelReached(GetMinLevel(tournament), "Core");
}

// How the player stands

int TournamentController::CurrentScore(const Mode& mode) const {
    const auto shown = LocalState();
    // The score comes from the mode's profile and not from the board, so it is known before the
    // player is qualified.
    const auto& known = shown ? (*shown).*mode.block.profile : nullptr;
    return known ? known->currentScore : 0;
}

bool TournamentController::IsQualified(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    return active && GetIsQualified(*active);
}

int TournamentController::QualificationTargetScore(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    return active && active->meta ? active->meta->qualificationTargetScore : 0;
}

TournamentTargetType TournamentController::TournamentTarget() const {
    const auto active = ActiveTournament();
    // Likes is the fallback, so the aggregator gets a target even when no round is known.
    return active && active->meta ? active->meta->targetType : TournamentTargetType::Likes;
}

int TournamentController::CurrentPlace(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    return active ? GetLocalPlayerPlace(*active) : -1;
}

int TournamentController::GetLocalPlayerPlace(const Tournament& tournament) const {
    return PlaceOfMe(ConvertToPositionedLeaderBoard(tournament));
}

League TournamentController::GetTournamentLeague(const Tournament& tournament) const {
    // A completed round answers with the league it was played in: one that led from Silver to Gold
    // gives Silver. Otherwise the league comes from the mode's profile, by the group of the
    // target, and is Iron where either is unknown.
    if (tournament.result && tournament.status == TournamentStatus::Completed) return tournament.result->previousLeague;
    const auto shown = LocalState();
    const auto* group = tournament.meta ? TournamentLeagueGroup::Of(tournament.meta->targetType) : nullptr;
    const auto& known = shown && group ? (*shown).*Mode::Of(tournament.meta->type).block.profile : nullptr;
    return known ? (*known).*(group->league) : League::Iron;
}

LeagueLadder TournamentController::Ladder(const Tournament& tournament) const {
    if (tournament.meta && !TournamentLeagueGroup::Of(tournament.meta->targetType)) return {};
    LeagueLadder ladder{.own = GetTournamentLeague(tournament)};
    if (const auto& places = tournament.meta ? tournament.meta->leaderMeta : nullptr) {
        ladder.lastThatRises = places->afterIncreased;
        ladder.firstThatFalls = places->beforeDecreased;
    }
    const auto& saved = state.State().tournamentProfile;
    if (!saved || !saved->leagueDictionary) return ladder;
    // The map sorts the leagues by rank, whatever order the dictionary has: ranks 2, 0, 1 come out
    // as 0, 1, 2.
    std::map<int, League> ranks;
    for (const auto& [rank, league] : saved->leagueDictionary->leagues) ranks[rank] = League(league);
    for (const auto& [rank, league] : ranks) ladder.leagues.push_back(league);
    return ladder;
}

std::string TournamentController::GetTournamentAnalName(const Shared<Tournament>& tournament) const {
    if (!tournament || !tournament->meta) return "none";
    const Mode& mode = Mode::Of(tournament->meta->type);
    if (mode != Mode::Regular) return ToLower(Format("public_{0}_{1}", mode.type, GetTournamentLeague(*tournament)));
    return ToLower(Format("{0}_{1}_{2}", tournament->meta->type, tournament->meta->targetType, GetTournamentLeague(*tournament)));
}

// Points

bool TournamentController::IsScoreIncreaseAllowed(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    return active && IsInProgressStatus(*active, time.UnixTimeNowSeconds()) && CheckMinLevelReached(*active);
}

void TournamentController::OnScoreEarned(int score) {
    if (TournamentIsOnUI()) HandleScoreEarned(Mode::Regular, score);
}

bool TournamentController::HandleScoreEarned(const Mode& mode, int score) {
    if (score <= 0 || !IsScoreIncreaseAllowed(mode)) return false;
    // Sync has to know the points, because Show builds its state with Unsent and replaces the
    // shown one, so points added only there could be lost with the next answer. The check above
    // has made sure of an active round, so the id and LocalState exist. Report comes last, when
    // the shown state already has the points.
    sync.Add(mode, IdOf(ActiveTournament(mode)), score);
    AddPoints(*LocalState(), mode, score);
    RefreshPlace();
    EventManager::Fire(TournamentDataUpdated());
    StateChangedEvent::Fire();
    sync.Report();
    return true;
}

// Prizes

bool TournamentController::IsQualificationRewardAvailable(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    if (!active || !GetIsQualified(*active) || !active->meta || !active->meta->qualificationRewards) return false;
    const auto& offered = active->meta->qualificationRewards->rewards;
    // Granted rewards can also be gifts for the common total, so each open one is looked up by id
    // in the qualification list.
    return std::ranges::any_of(GetNotActivatedRewards(GetGrantedRewards(*active)), [&](const Shared<Reward>& open) {
        return bool(offered.Find([&](const Reward& reward) { return GetUniqueId(reward) == GetUniqueId(*open); }));
    });
}

// Gives only what is asked for, granted and not yet activated. A second call for the same rewards
// finds nothing open and returns empty cash, without events or a report.
CashData TournamentController::ActivateReward(const std::string& tournamentId, const std::vector<Shared<Reward>>& rewards) {
    const auto tournament = FindTournament(LocalState(), tournamentId);
    if (!tournament) return {};
    std::vector<Shared<Reward>> open = GetNotActivatedRewards(GetGrantedRewards(*tournament));
    std::erase_if(open, [&](const Shared<Reward>& each) {
        return std::ranges::none_of(rewards, [&](const auto& asked) { return GetUniqueId(*asked) == GetUniqueId(*each); });
    });
    if (open.empty()) return {};
    // The pointers are shared with the tournament's granted rewards, so setting activated on them
    // is what closes them for the next call.
    CashData taken = prizes.ConvertRewards(open);
    for (const auto& reward : open) reward->activated = true;
    StateChangedEvent::Fire();
    EventManager::Fire(TournamentDataUpdated());
    OnRewardActivated(*tournament);
    sync.Report();
    return taken;
}

bool TournamentController::PublicTournamentTutorShown() const {
    const auto& saved = state.State().tournamentProfile;
    return saved && saved->publicTournamentTutorShown;
}

void TournamentController::PublicTournamentTutorShowed() {
    // OrNew creates a missing profile here, while the question above leaves the save as it is.
    state.State().tournamentProfile.OrNew().publicTournamentTutorShown = true;
    StateChangedEvent::Fire();
}

}
