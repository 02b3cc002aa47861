/*
 * Keeps the server's last answer in fromServer and, in a file, the points that have not been
 * reported yet. Restart drops what belongs to the former save, and Begin then settles the remote
 * settings and the test group before the first Refresh. Each state that comes back, whether asked
 * for or in reply to a report, goes through Take, which publishes it, plans the next refresh and
 * starts reporting. Points are written down as sent before the request leaves, so that after a
 * lost answer they are not simply sent again. A second alarm renews the boards between refreshes.
 */
#include "tournaments/state/TournamentSync.h"
#include "core/BuildConfigsSettings.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/AccountEvents.h"
#include "core/events/FeatureEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/file/Digest.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/tournament-grpc-model/commons.h"
#include "messages/tournament-grpc-model/service.h"
#include "people/profile/ProfileController.h"
#include "platform/client/SocketAPI.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentsAbTestService.h"
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"
#include "tournaments/state/TournamentsUIPersistentData.h"

namespace velmora {

using namespace TournamentDataUtils;
using tournaments::ApiActivateRewardsRequest;

// Seconds
static constexpr double afterFailure = 60, boardsEach = 30, longestPause = 300, shortestPause = 5;

TournamentSync::TournamentSync() {
    Listen<&TournamentSync::OnConnected>(socket.SocketConnected);
    Listen<&TournamentSync::OnConnected>(network.OnReachabilityChanged);
    Listen<Profile_UserNameChanged, &TournamentSync::OnConnected>();
    Listen<ServerTimeDiffChanged, &TournamentSync::OnConnected>();
    Listen<&TournamentSync::OnFocusChanged>();
    Listen<&TournamentSync::Refresh>(nextRefresh.OnRing);
    Listen<&TournamentSync::OnBoardsDue>(nextBoards.OnRing);
}

void TournamentSync::Restart() {
    // First of all, or a late answer for the former save would end up in the new one.
    for (AnyTask* task : std::initializer_list<AnyTask*>{&beginning, &reporting, &refreshing}) task->Stop();
    nextRefresh.Stop();
    nextBoards.Stop();
    fromServer = {};
    // A report stopped halfway cannot clear this itself, and Take leaves the unsent points alone
    // as long as it is set.
    underWay.clear();
    knowsLeagues = false;
    if (file.Data().owner != Owner()) file.Data().unsent.clear();
    if (!noting.IsDone()) noting.Stop(), file.SaveData();
    beginning = Begin();
}

Task<> TournamentSync::Begin() {
    const TournamentsRemoteSettingsData said = co_await settings.GetRemoteSettingsDataAsync();
    if (said.ClearProgress) state.State().tournamentProfile = New<ProfileTournament>();
    // Ask sends the group with each request, so it must be settled before the first one. Progress
    // is cleared before that, since points in a running tournament would hold the group back.
    co_await abTest.Initialize();
    OnSettingsKnown();
    co_await Refresh();
}

bool TournamentSync::MayAsk() const {
    return settings.MayAskServer() && auth.IsAllowed() && network.IsNetworkReachable() && !profile.UserName().empty();
}

void TournamentSync::OnConnected() {
    if (beginning.IsDone()) Refresh();
}

void TournamentSync::OnFocusChanged(const State_AppFocus& event) {
    if (event.Focus && !fromServer) return OnConnected();
    // The alarms stand still while the game is away, but refreshTime does not move: due in 40
    // seconds and away for 25 leaves 15, away for 100 leaves the minimum of 1.
    if (event.Focus) return PlanRefresh(std::max(1.0, refreshTime - Clock::RealNow()));
    nextRefresh.Stop();
    nextBoards.Stop();
}

// How things stand

Task<bool> TournamentSync::Refresh() {
    // Whoever calls during a request gets the one under way instead of a second.
    if (refreshing.IsDone()) refreshing = AskForState();
    return refreshing;
}

/// Whatever is asked, the answer tells how things stand. Without one it is asked again later.
template <class Asked> Task<std::optional<TournamentState>> TournamentSync::Ask(std::string call, Asked asked) {
    asked.gameVersion = build.applicationVersion;
    asked.abGroup = abTest.CurrentAbTestGroup();
    auto answer = co_await calls.Send<TournamentState>(call, asked);
    if (answer.IsSuccess() && answer.ResponseMessage.profile) co_return std::move(answer.ResponseMessage);
    PlanRefresh(afterFailure);
    co_return {};
}

Task<bool> TournamentSync::AskForState() {
    // Take or a failed Ask sets both again through PlanRefresh. When MayAsk says no they stay off
    // until a connection, name, clock or focus event gets things going again.
    nextRefresh.Stop();
    nextBoards.Stop();
    if (!MayAsk()) co_return false;
    auto answer = co_await Ask("playertournaments_get_state", tournaments::ApiGetTournamentStateRequest());
    if (!answer) co_return false;
    Take(std::move(*answer));
    if (!knowsLeagues) AskForLeagues();
    co_return true;
}

void TournamentSync::Take(TournamentState answer) {
    // While points are under way it is not known whether this answer has them already;
    // ReportPoints settles those itself.
    if (underWay.empty() && !Unsent().empty()) {
        ForgetWhatArrived(file.Data().unsent, answer);
        file.SaveData();
    }
    for (const Mode* mode : Mode::All()) {
        auto& active = answer.*(mode->block.active);
        if (active.empty()) continue;
        if (active[0].status == TournamentStatus::Completed) active[0].status = TournamentStatus::Collect;
        // The regular round gives way only for a player who has reached the level of the other
        // one; below it he keeps the regular one.
        if (mode->outranksRegular && settings.IsOn(*mode) && progress.IsLevelReached(GetMinLevel(active[0]), "Core"))
            answer.activeTournaments.clear();
    }
    fromServer = answer.Clone();
    OnAnswer();
    StateChangedEvent::Fire();
    PlanRefresh(SecondsToNextChange());
    // When a report has led here, its pass is still running and goes on by itself, so no second
    // one starts.
    Report();
}

Task<> TournamentSync::AskForLeagues() {
    const auto answer = co_await calls.Send<LeagueDictionary>("playertournaments_get_league_dictionary");
    if (!answer.IsSuccess() || answer.ResponseMessage.leagues.empty()) co_return;
    knowsLeagues = true;
    state.State().tournamentProfile.OrNew().leagueDictionary = answer.ResponseMessage.Clone();
    EventManager::Fire(TournamentDataUpdated());
    StateChangedEvent::Fire();
}

// When to ask again

/// A little later, so that the server has surely gone on.
double TournamentSync::SecondsToNextChange() {
    const std::int64_t now = time.UnixTimeNowSeconds();
    // Stands for no known change. A change in 100 seconds gives 105, and one in 1000 is asked
    // about after 300, like none at all.
    double earliest = longestPause + 60;
    for (const Mode* mode : Mode::All()) {
        if (!settings.IsOn(*mode)) continue;
        const auto active = GetActiveTournament(fromServer, *mode);
        const auto& next = !active                                           ? (*fromServer).*(mode->block.nextTime)
                           : active->status == TournamentStatus::Calculation ? active->willBeCompletedAtTime
                                                                             : active->nextStatusTime;
        if (next) earliest = std::min(earliest, double(next->seconds - now));
    }
    // A change that is due though the answer does not show it yet is asked about after 5, 10, 20
    // seconds and so on up to 300. A change still ahead sets this back to 0.
    pause = earliest > 0 ? 0 : std::clamp(pause * 2, shortestPause, longestPause);   // it is behind
    if (pause > 0) return pause;
    return earliest < longestPause + 60 ? earliest + shortestPause : longestPause;
}

void TournamentSync::PlanRefresh(double seconds) {
    if (!GameState::IsAppFocusActive) return;
    refreshTime = Clock::RealNow() + seconds;
    nextRefresh.Set(seconds);
    nextBoards.Set(boardsEach);
}

/// Others get on as well. Nobody looks during a level.
void TournamentSync::OnBoardsDue() {
    // The refresh brings boards itself and sets this alarm again. With 105 seconds to go it rings
    // at 30, and at 60, with 45 left, it stops.
    if (refreshTime - Clock::RealNow() < 2 * boardsEach) return;
    nextBoards.Set(boardsEach);
    if (fromServer && MayAsk() && !ticker.IsLevelPlayed()) RefreshBoards();
}

Task<> TournamentSync::RefreshBoards() {
    for (const Mode* mode : Mode::All()) {
        const auto active = GetActiveTournament(fromServer, *mode);
        if (!active || !settings.IsOn(*mode) || active->status != TournamentStatus::Progress || !GetIsQualified(*active)) continue;
        tournaments::ApiGetTournamentLeaderBoardRequest asked;
        asked.gameVersion = build.applicationVersion;
        asked.tournamentId = active->id;
        const auto answer = co_await calls.Send<tournaments::ApiTournamentLeaderBoardResponse>("playertournaments_get_leaderboard", asked);
        const auto board = answer.ResponseMessage.board;
        // The state may have been replaced while the board was awaited, so the board is kept only
        // if the same tournament is still active.
        const auto current = GetActiveTournament(fromServer, *mode);
        if (!answer.IsSuccess() || !board || board->board.empty() || IdOf(current) != asked.tournamentId->value) continue;
        current->leaderBoard = board;
        OnAnswer();
        OnBoard(*mode);
    }
}

// What the player has won

const std::vector<UnsentPoints>& TournamentSync::Unsent() const { return file.Data().unsent; }

// Null when nothing is noted. The pointer can go stale when the list changes, hence the fresh
// lookups after push_back and after waiting.
UnsentPoints* TournamentSync::UnsentOf(const std::string& tournamentId) const {
    return FindBy(file.Data().unsent, tournamentId, &UnsentPoints::tournamentId);
}

void TournamentSync::Add(const Mode& mode, const std::string& tournamentId, int score) {
    if (!UnsentOf(tournamentId)) file.Data().unsent.push_back({tournamentId});
    UnsentPoints& points = *UnsentOf(tournamentId);
    // 70 and then 60 make 70 where the best run counts, 130 elsewhere.
    points.score = mode.isBestRunCounted ? std::max(points.score, score) : points.score + score;
    file.Data().owner = Owner();
    if (noting.IsDone()) noting = NotePoints();
}

/// After the save: else whoever had them in a box there would have them twice when the game ends now.
Task<> TournamentSync::NotePoints() {
    co_await NextFrame();   // who brings them has still to empty it
    while (!co_await game->ForceSavePlayerState()) co_await RealSeconds(1);
    co_await file.SaveData();
}

std::string TournamentSync::Owner() const { return ToHex(Sha256(auth.Asker())); }

/// One pass runs; it goes on until there is nothing more.
void TournamentSync::Report() {
    if (fromServer && reporting.IsDone()) reporting = ReportAll();
}

Task<> TournamentSync::ReportAll() {
    // The |= below does not cut short, so each mode gets its turn even after an earlier one has
    // reported. A pass that reports nothing ends the loop.
    for (bool hasReported = true; hasReported;) {
        hasReported = co_await ReportPrizes();
        for (const Mode* mode : Mode::All()) hasReported |= co_await ReportPoints(*mode);
    }
}

/// Noted first: whoever starts again after a lost answer looks whether they have arrived.
Task<bool> TournamentSync::ReportPoints(std::reference_wrapper<const Mode> which) {
    const Mode& mode = which;
    const auto active = GetActiveTournament(fromServer, mode);
    const std::string id = IdOf(active);
    UnsentPoints* points = UnsentOf(id);
    // sent above 0 is left from a report without an answer. Sending again could count those points
    // twice, so they wait until a new state has settled them.
    if (!points || points->sent > 0 || !MayAsk()) co_return false;
    // The player's save must be written before the server hears of the points. The wait can change
    // both the list and the active tournament, so both are looked up anew.
    co_await noting;
    points = UnsentOf(id);
    if (!points || id != IdOf(GetActiveTournament(fromServer, mode))) co_return false;
    // With a second or less left the report could arrive after the status has changed; the points
    // stay noted.
    if (GetCurrentStateTimeSpan(*active, time.UnixTimeNowSeconds()) <= TimeSpan::FromSeconds(1)) co_return false;

    const int amount = points->score;
    points->sent = amount;
    // With 30 sent on top of 100, a later score of 130 tells that they have arrived.
    points->before = (*fromServer).*mode.block.profile ? ((*fromServer).*mode.block.profile)->currentScore : 0;
    underWay = id;
    co_await file.SaveData();
    tournaments::ApiCompleteLevelRequest asked;
    asked.score = amount;
    auto answer = co_await Ask(mode.report, asked);
    underWay.clear();
    if (!answer) co_return false;
    if (UnsentPoints* reported = UnsentOf(id)) {
        reported->sent = 0;
        // 30 sent and 12 more won leave 12. A best run of 70 is cleared, but if 90 has been played
        // since, 90 stays to be reported.
        if (!mode.isBestRunCounted) reported->score -= amount;   // more may have come meanwhile
        else if (reported->score == amount) reported->score = 0;
    }
    Take(std::move(*answer));
    OnPointsReported();
    co_return true;
}

/// What the player has taken, and the server still offers.
static ApiActivateRewardsRequest FindPrizesToReport(const Shared<TournamentState>& shown, const Shared<TournamentState>& fromServer) {
    ApiActivateRewardsRequest asked;
    for (const TournamentMode* mode : TournamentMode::All())
        for (const auto list : {mode->block.active, mode->block.completed})
            for (tournaments::Tournament& tournament : (*fromServer).*list) {
                const auto known = FindTournament(shown, IdOf(tournament));
                // One request names one tournament, so the first with something to report fills it
                // and the others wait for the next pass.
                if (!known || !asked.reward.empty()) continue;
                asked.tournamentId = tournament.id;
                const auto granted = GetGrantedRewards(*known);
                for (const auto& open : GetNotActivatedRewards(GetGrantedRewards(tournament)))
                    if (std::ranges::any_of(granted,
                                            [&](const auto& each) { return each->activated && GetUniqueId(*each) == GetUniqueId(*open); }))
                        asked.reward.Add(open->Clone());
            }
    return asked;
}

/// They are in the player's save before the server hears that he has them.
Task<bool> TournamentSync::ReportPrizes() {
    ApiActivateRewardsRequest asked = FindPrizesToReport(ShownTournaments(state), fromServer);
    if (asked.reward.empty() || !MayAsk()) co_return false;
    co_await NextFrame();
    // If the save fails the server is not told, and the prizes wait for a later report.
    if (!co_await game->ForceSavePlayerState()) co_return false;
    auto answer = co_await Ask("playertournaments_activate_rewards", asked);
    if (!answer) co_return false;
    Take(std::move(*answer));
    // A server that does not listen is not asked for ever.
    co_return !(FindPrizesToReport(ShownTournaments(state), fromServer) == asked);
}

}
