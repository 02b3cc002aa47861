#include "tournaments/state/TournamentController.h"
#include "core/BuildConfigsSettings.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/AccountEvents.h"
#include "core/events/FeatureEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/file/Digest.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/tournament-grpc-model/commons.h"
#include "messages/tournament-grpc-model/service.h"
#include "people/profile/ProfileController.h"
#include "platform/client/SocketAPI.h"
#include "state/GameState.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/CashData.h"
#include "tournaments/state/TournamentAnalytics.h"
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentReminders.h"
#include "tournaments/state/TournamentRewardsMapping.h"
#include "tournaments/state/TournamentScoresAggregator.h"
#include "tournaments/state/TournamentsAbTestService.h"
#include "tournaments/state/TournamentsUIPersistentData.h"

namespace velmora {

using namespace TournamentDataUtils;
using tournaments::ApiActivateRewardsRequest;

static const Installer installer("TournamentInstaller", [](Container& c) {
    c.Single<TournamentsRemoteSettingsProvider>();
    c.Single<TournamentsAbTestService>();
    c.Single<TournamentScoresAggregator>();
    c.Single<TournamentRewardsMapping>();
    c.Single<TournamentsUIPersistentDataProvider>();
    c.Single<TournamentAnnouncementInfo>();
    c.Single<TournamentController>().As<IStateControllerInterface>();
    c.Single<TournamentAnalyticsController>();
    c.Single<TournamentReminders>().As<IExternalNotificationScheduler>();
});

// Seconds
static constexpr double afterFailure = 60, boardsEach = 30, longestPause = 300, shortestPause = 5;

TournamentController::TournamentController() {
    Listen<&TournamentController::OnScoreEarned>(scores.OnScoreEarned);
    Listen<&TournamentController::OnSecond>(ticker.OnOneSecondTickUnscaled);
    Listen<&TournamentController::OnConnected>(socket.SocketConnected);
    Listen<&TournamentController::OnConnected>(network.OnReachabilityChanged);
    Listen<Profile_UserNameChanged, &TournamentController::OnConnected>();
    Listen<ServerTimeDiffChanged, &TournamentController::OnConnected>();
    Listen<&TournamentController::OnFocusChanged>();
    Listen<&TournamentController::Refresh>(nextRefresh.OnRing);
    Listen<&TournamentController::OnBoardsDue>(nextBoards.OnRing);
}

/// Also when another save has been taken over. Points that were not reported belong to the player who has won them.
void TournamentController::PostLoad() {
    for (AnyTask* task : std::initializer_list<AnyTask*>{&beginning, &reporting, &refreshing}) task->Stop();
    nextRefresh.Stop();
    nextBoards.Stop();
    fromServer = {};
    underWay.clear();
    knowsLeagues = false;
    if (file.Data().owner != Owner()) Unsent().clear();
    place = CurrentPlace();
    beginning = Begin();
}

std::string TournamentController::Owner() const { return ToHex(Sha256(auth.Asker())); }

Task<> TournamentController::Begin() {
    const TournamentsRemoteSettingsData said = co_await settings.GetRemoteSettingsDataAsync();
    if (said.ClearProgress) state.State().tournamentProfile = New<ProfileTournament>();
    co_await abTest.Initialize();
    scores.SetTarget(TournamentTarget());
    co_await Refresh();
}

bool TournamentController::MayAsk() const {
    return settings.MayAskServer() && auth.IsAllowed() && network.IsNetworkReachable() && !profile.UserName().empty();
}

void TournamentController::OnConnected() {
    if (beginning.IsDone()) Refresh();
}

void TournamentController::OnFocusChanged(const State_AppFocus& event) {
    if (event.Focus && !fromServer) return OnConnected();
    if (event.Focus) return PlanRefresh(std::max(1.0, refreshTime - Clock::RealNow()));
    nextRefresh.Stop();
    nextBoards.Stop();
}

void TournamentController::OnSecond() {
    if (LocalState()) EventManager::Fire(TournamentTimerUpdated());
}

// How things stand

Task<bool> TournamentController::Refresh() {
    if (refreshing.IsDone()) refreshing = Ask();
    return refreshing;
}

Task<bool> TournamentController::Ask() {
    nextRefresh.Stop();
    nextBoards.Stop();
    if (!MayAsk()) co_return false;
    tournaments::ApiGetTournamentStateRequest asked;
    asked.gameVersion = build.applicationVersion;
    asked.abGroup = abTest.CurrentAbTestGroup();
    auto answer = co_await calls.Send<TournamentState>("playertournaments_get_state", asked);
    if (!answer.IsSuccess() || !answer.ResponseMessage.profile) {
        PlanRefresh(afterFailure);
        co_return false;
    }
    Take(std::move(answer.ResponseMessage));
    if (!knowsLeagues) AskForLeagues();
    co_return true;
}

void TournamentController::Take(TournamentState answer) {
    if (underWay.empty() && !Unsent().empty()) {
        ForgetWhatArrived(Unsent(), answer);
        file.SaveData();
    }
    for (const Mode* mode : Mode::All()) {
        auto& active = answer.*(mode->block.active);
        if (active.empty()) continue;
        if (active[0].status == TournamentStatus::Completed) active[0].status = TournamentStatus::Collect;
        if (mode->outranksRegular && TournamentIsOn(*mode) && CheckMinLevelReached(active[0])) answer.activeTournaments.clear();
    }
    fromServer = answer.Clone();
    Show();
    StateChangedEvent::Fire();
    PlanRefresh(SecondsToNextChange());
    Report();
}

void TournamentController::Show() {
    const Shared<TournamentState> before = LocalState(), now = Shown(*fromServer, Unsent(), before);
    EventManager::Fire(TournamentController_ActualStateReceivedEvent{.OldState = before, .NewState = now});
    state.State().tournamentProfile.OrNew().localState = now;
    RefreshPlace();
    scores.SetTarget(TournamentTarget());
    OnLocalDataRefreshed();
    EventManager::Fire(TournamentTimerUpdated());
    EventManager::Fire(TournamentDataUpdated());
    for (const Mode* mode : Mode::All()) {
        const std::string last = IdOf(GetActiveTournament(before, *mode)), current = IdOf(GetActiveTournament(now, *mode));
        if (last == current || !TournamentIsOn(*mode)) continue;
        if (!last.empty() && (mode->outranksRegular || !current.empty())) OnTournamentFinished(*mode);   // a regular one may only give way
        if (current.empty()) continue;
        Log::Info("[Tournament] ID: {0}", current);
        abTest.RegisterTournamentAbTestGroup(current);
        EventManager::Fire(TournamentStarted());
        OnTournamentStarted(*mode);
    }
}

/// A little later, so that the server has surely gone on.
double TournamentController::SecondsToNextChange() {
    const std::int64_t now = time.UnixTimeNowSeconds();
    double earliest = longestPause + 60;
    for (const Mode* mode : Mode::All()) {
        if (!TournamentIsOn(*mode)) continue;
        const auto active = GetActiveTournament(fromServer, *mode);
        const auto& next = !active                                           ? (*fromServer).*(mode->block.nextTime)
                           : active->status == TournamentStatus::Calculation ? active->willBeCompletedAtTime
                                                                             : active->nextStatusTime;
        if (next) earliest = std::min(earliest, double(next->seconds - now));
    }
    pause = earliest > 0 ? 0 : std::clamp(pause * 2, shortestPause, longestPause);   // it is behind
    if (pause > 0) return pause;
    return earliest < longestPause + 60 ? earliest + shortestPause : longestPause;
}

void TournamentController::PlanRefresh(double seconds) {
    if (!GameState::IsAppFocusActive) return;
    refreshTime = Clock::RealNow() + seconds;
    nextRefresh.Set(seconds);
    nextBoards.Set(boardsEach);
}

/// Others get on as well. Nobody looks during a level.
void TournamentController::OnBoardsDue() {
    if (refreshTime - Clock::RealNow() < 2 * boardsEach) return;
    nextBoards.Set(boardsEach);
    if (fromServer && MayAsk() && !ticker.IsLevelPlayed()) RefreshBoards();
}

/// All together have reached a gift that the last state does not know.
static bool HasEarnedNewGift(const tournaments::Tournament& tournament) {
    if (!tournament.meta || tournament.meta->type != TournamentType::Public) return false;
    const int total = GetLeaderboardTotalScore(tournament);
    const auto granted = GetGrantedRewards(tournament);
    for (const auto& [needed, gift] : tournament.meta->rewards)
        if (total >= needed && !gift.rewards.empty() &&
            std::ranges::none_of(granted, [&](const auto& each) { return GetUniqueId(*each) == GetUniqueId(gift.rewards[0]); }))
            return true;
    return false;
}

Task<> TournamentController::RefreshBoards() {
    for (const Mode* mode : Mode::All()) {
        const auto active = GetActiveTournament(fromServer, *mode);
        if (!active || !TournamentIsOn(*mode) || active->status != TournamentStatus::Progress || !GetIsQualified(*active)) continue;
        tournaments::ApiGetTournamentLeaderBoardRequest asked;
        asked.gameVersion = build.applicationVersion;
        asked.tournamentId = active->id;
        const auto answer = co_await calls.Send<tournaments::ApiTournamentLeaderBoardResponse>("playertournaments_get_leaderboard", asked);
        const auto board = answer.ResponseMessage.board;
        const auto current = GetActiveTournament(fromServer, *mode);
        if (!answer.IsSuccess() || !board || board->board.empty() || IdOf(current) != asked.tournamentId->value) continue;
        current->leaderBoard = board;
        Show();
        const auto shown = ActiveTournament(*mode);
        OnLeaderBoardUpdated(*shown);
        if (HasEarnedNewGift(*shown)) Refresh();
    }
}

Task<> TournamentController::AskForLeagues() {
    const auto answer = co_await calls.Send<LeagueDictionary>("playertournaments_get_league_dictionary");
    if (!answer.IsSuccess() || answer.ResponseMessage.leagues.empty()) co_return;
    knowsLeagues = true;
    state.State().tournamentProfile.OrNew().leagueDictionary = answer.ResponseMessage.Clone();
    EventManager::Fire(TournamentDataUpdated());
    StateChangedEvent::Fire();
}

void TournamentController::RefreshPlace() {
    const int before = std::exchange(place, CurrentPlace());
    if (place == before) return;
    const auto active = ActiveTournament();
    const int participants = active && active->leaderBoard ? int(active->leaderBoard->board.size()) : 0;
    EventManager::Fire(TournamentPlaceChanged{.Place = place, .PrevPlace = before, .ParticipantsCount = participants});
}

// Which one runs

bool TournamentController::TournamentIsOn(const Mode& mode) const { return settings.IsOn(mode); }
bool TournamentController::TournamentIsOnUI() const {
    return TournamentIsOn() && (announcement.WasAnnouncementShown() || announcement.KnowsTournaments());
}

Shared<TournamentState> TournamentController::LocalState() const {
    const auto& saved = state.State().tournamentProfile;
    return saved ? saved->localState : nullptr;
}

Shared<tournaments::Tournament> TournamentController::ActiveTournament(const Mode& mode) const {
    return TournamentIsOn(mode) ? GetActiveTournament(LocalState(), mode) : nullptr;
}

Shared<tournaments::Tournament> TournamentController::CompleteTournament(const Mode& mode) const {
    return GetCompleteTournament(LocalState(), mode);
}

TimeSpan TournamentController::CurrentStateTimeSpan(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    return active ? GetCurrentStateTimeSpan(*active, time.UnixTimeNowSeconds()) : TimeSpan::Max;
}

bool TournamentController::CheckMinLevelReached(const Tournament& tournament) const {
    return progress.IsLevelReached(GetMinLevel(tournament), "Core");
}

// How the player stands

int TournamentController::CurrentScore(const Mode& mode) const {
    const auto shown = LocalState();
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
    if (tournament.result && tournament.status == TournamentStatus::Completed) return tournament.result->previousLeague;
    const auto shown = LocalState();
    const auto* group = tournament.meta ? TournamentLeagueGroup::Of(tournament.meta->targetType) : nullptr;
    const auto& known = shown && group ? (*shown).*Mode::Of(tournament.meta->type).block.profile : nullptr;
    return known ? (*known).*(group->league) : League::Iron;
}

LeagueLadder TournamentController::Ladder(const Tournament& tournament) const {
    LeagueLadder ladder{.own = GetTournamentLeague(tournament)};
    if (const auto& places = tournament.meta ? tournament.meta->leaderMeta : nullptr) {
        ladder.lastThatRises = places->afterIncreased;
        ladder.firstThatFalls = places->beforeDecreased;
    }
    const auto& saved = state.State().tournamentProfile;
    if (!saved || !saved->leagueDictionary) return ladder;
    std::map<int, League> ranks;
    for (const auto& [rank, league] : saved->leagueDictionary->leagues) ranks[rank] = League(league);
    for (const auto& [rank, league] : ranks) ladder.leagues.push_back(league);
    return ladder;
}

std::string TournamentController::GetTournamentAnalName(const Shared<Tournament>& tournament) const {
    if (!tournament || !tournament->meta) return "none";
    const Mode& mode = Mode::Of(tournament->meta->type);
    if (mode.outranksRegular) return ToLower(Format("public_{0}_{1}", mode.type, GetTournamentLeague(*tournament)));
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
    const std::string id = IdOf(ActiveTournament(mode));
    if (!UnsentOf(id)) Unsent().push_back({id});
    UnsentPoints& points = *UnsentOf(id);
    points.score = mode.isBestRunCounted ? std::max(points.score, score) : points.score + score;
    file.Data().owner = Owner();
    file.SaveData();
    AddPoints(*LocalState(), mode, score);
    RefreshPlace();
    EventManager::Fire(TournamentDataUpdated());
    StateChangedEvent::Fire();
    Report();
    return true;
}

std::vector<UnsentPoints>& TournamentController::Unsent() const { return file.Data().unsent; }

UnsentPoints* TournamentController::UnsentOf(const std::string& tournamentId) const {
    const auto found = std::ranges::find(Unsent(), tournamentId, &UnsentPoints::tournamentId);
    return found == Unsent().end() ? nullptr : &*found;
}

/// What the server does not know yet. One pass runs; it goes on until there is nothing more.
void TournamentController::Report() {
    if (fromServer && reporting.IsDone()) reporting = ReportAll();
}

Task<> TournamentController::ReportAll() {
    for (bool hasReported = true; hasReported;) {
        hasReported = co_await ReportPrizes();
        for (const Mode* mode : Mode::All()) hasReported |= co_await ReportPoints(*mode);
    }
}

/// Noted first: whoever starts again after a lost answer looks whether they have arrived.
Task<bool> TournamentController::ReportPoints(std::reference_wrapper<const Mode> which) {
    const Mode& mode = which;
    const auto active = GetActiveTournament(fromServer, mode);
    const std::string id = IdOf(active);
    UnsentPoints* points = UnsentOf(id);
    if (!points || points->sent > 0 || !MayAsk()) co_return false;
    if (GetCurrentStateTimeSpan(*active, time.UnixTimeNowSeconds()) <= TimeSpan::FromSeconds(1)) co_return false;

    const int amount = points->score;
    points->sent = amount;
    points->before = (*fromServer).*mode.block.profile ? ((*fromServer).*mode.block.profile)->currentScore : 0;
    underWay = id;
    co_await file.SaveData();
    tournaments::ApiCompleteLevelRequest asked;
    asked.score = amount;
    asked.gameVersion = build.applicationVersion;
    asked.abGroup = abTest.CurrentAbTestGroup();
    auto answer = co_await calls.Send<TournamentState>(mode.report, asked);
    underWay.clear();
    if (!answer.IsSuccess() || !answer.ResponseMessage.profile) {
        PlanRefresh(afterFailure);
        co_return false;
    }
    if (UnsentPoints* reported = UnsentOf(id)) {
        reported->sent = 0;
        if (!mode.isBestRunCounted) reported->score -= amount;   // more may have come meanwhile
        else if (reported->score == amount) reported->score = 0;
    }
    Take(std::move(answer.ResponseMessage));
    OnScoreSynchronized();
    co_return true;
}

// Prizes

bool TournamentController::IsQualificationRewardAvailable(const Mode& mode) const {
    const auto active = ActiveTournament(mode);
    if (!active || !GetIsQualified(*active) || !active->meta || !active->meta->qualificationRewards) return false;
    const auto& offered = active->meta->qualificationRewards->rewards;
    return std::ranges::any_of(GetNotActivatedRewards(GetGrantedRewards(*active)), [&](const Shared<Reward>& open) {
        return bool(offered.Find([&](const Reward& reward) { return GetUniqueId(reward) == GetUniqueId(*open); }));
    });
}

CashData TournamentController::ActivateReward(const std::string& tournamentId, const std::vector<Shared<Reward>>& rewards) {
    const auto tournament = FindTournament(LocalState(), tournamentId);
    if (!tournament) return {};
    std::vector<Shared<Reward>> open = GetNotActivatedRewards(GetGrantedRewards(*tournament));
    std::erase_if(open, [&](const Shared<Reward>& each) {
        return std::ranges::none_of(rewards, [&](const auto& asked) { return GetUniqueId(*asked) == GetUniqueId(*each); });
    });
    if (open.empty()) return {};
    CashData taken = prizes.ConvertRewards(open);
    for (const auto& reward : open) reward->activated = true;
    StateChangedEvent::Fire();
    EventManager::Fire(TournamentDataUpdated());
    OnRewardActivated(*tournament);
    Report();
    return taken;
}

/// What the player has taken, and the server still offers.
static ApiActivateRewardsRequest FindPrizesToReport(const Shared<TournamentState>& shown, const Shared<TournamentState>& fromServer) {
    ApiActivateRewardsRequest asked;
    for (const TournamentMode* mode : TournamentMode::All())
        for (const auto list : {mode->block.active, mode->block.completed})
            for (tournaments::Tournament& tournament : (*fromServer).*list) {
                const auto known = FindTournament(shown, IdOf(tournament));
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
Task<bool> TournamentController::ReportPrizes() {
    ApiActivateRewardsRequest asked = FindPrizesToReport(LocalState(), fromServer);
    if (asked.reward.empty() || !MayAsk()) co_return false;
    co_await NextFrame();
    if (!co_await game->ForceSavePlayerState()) co_return false;
    asked.gameVersion = build.applicationVersion;
    asked.abGroup = abTest.CurrentAbTestGroup();
    auto answer = co_await calls.Send<TournamentState>("playertournaments_activate_rewards", asked);
    if (!answer.IsSuccess() || !answer.ResponseMessage.profile) {
        PlanRefresh(afterFailure);
        co_return false;
    }
    Take(std::move(answer.ResponseMessage));
    co_return !(FindPrizesToReport(LocalState(), fromServer) == asked);   // a server that does not listen is not asked for ever
}

bool TournamentController::PublicTournamentTutorShown() const {
    const auto& saved = state.State().tournamentProfile;
    return saved && saved->publicTournamentTutorShown;
}

void TournamentController::PublicTournamentTutorShowed() {
    state.State().tournamentProfile.OrNew().publicTournamentTutorShown = true;
    StateChangedEvent::Fire();
}

}
