/*
 * Leads a tournament from its first point to its prize. Refreshed makes the board for the current
 * event, HandleScoreEarned brings it the player's points, and Finish turns it into a result. Two
 * saved records carry this: activeTournament holds the running board, completedTournament the last
 * result, from which PlaceReward and ReceiveAllRewards work. There is room for one result only, so
 * an old prize must be paid before a new result is written.
 */
#include "tournaments/local/LocalTournamentsModel.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "messages/EventSchedulerData.h"
#include "messages/LocalTournamentData.h"
#include "state/wallet/WalletController.h"

namespace velmora {

using namespace state::tournaments;

// Finish sets this status, and SetResultShown replaces it by 0.
static constexpr int endedAndNotShown = 4;

LocalTournamentsModel::LocalTournamentsModel(std::string name, EventSchedule schedule, const LocalTournamentModelConfig& config)
    : LiveEvent(name, std::move(schedule), SwitchState::On, name), config(config) {
    Listen<&LocalTournamentsModel::CheckEnd>(OnModelInitialized);
    Listen<&LocalTournamentsModel::CheckEnd>(OnTimeOver);
    Listen<&LocalTournamentsModel::Finish>(OnBeforeEventEnded);
}

EventSchedulerProfile LocalTournamentsModel::SavedScheduler(state::PlayerState&) const {
    auto& saved = SavedTournaments().activeTournament.OrNew().schedulerData.OrNew();
    return {saved.EventId, saved.timeOverNotified, saved.eventCanBeFinished};
}

/// The year may have lost a tournament that still runs.
std::string LocalTournamentsModel::SettingId() const {
    const LiveopsConfigData* event = CurrentEventConfig();
    return event ? event->settingId : "";
}

// The board

void LocalTournamentsModel::Refreshed() {
    const std::string id = EventId();
    if (id.empty() || (board && id == boardId)) return;
    LocalTournamentData& saved = *SavedTournaments().activeTournament;
    // Opponents of another tournament are dropped. With the same id, as after a restart, they stay
    // and Start goes on with them.
    if (saved.tournamentId != id) {
        saved.leaderboardData = nullptr;
        saved.tournamentId = id;
    }
    boardId = id;
    // The callbacks look up the saved data at each call, so the board holds no reference into a
    // state that may be replaced.
    board = std::make_unique<LocalFakeLeaderBoard>(
        config.leaderBoardConfigProvider.FindConfig(SettingId()),
        LeaderBoardOwner{
            .saved = [this]() -> FakeLeaderboardData& { return SavedTournaments().activeTournament.OrNew().leaderboardData.OrNew(); },
            .now = [this] { return time.DateTimeNowUtc() + Scheduler().DebugTimeOffset(); },
            .hasLives = [this] { return HasLives(); },
            .name = std::string(FeatureName())});
    // Comes before Start, so that no update during it goes unheard.
    Listen<&LocalTournamentsModel::OnBoardUpdated>(board->OnLeaderBoardUpdated);
    // The board's clock is moved by the same offset, so the time left stays the same.
    board->Start(EndDateTimeUtc() + Scheduler().DebugTimeOffset());
}

std::vector<Ranking::Row> LocalTournamentsModel::Board() const {
    if (!IsActive() || !board) return {};
    // More than a reading: the opponents catch up first, which can change the saved scores.
    board->Advance();
    return board->GetOrderedParticipants();
}

void LocalTournamentsModel::HandleScoreEarned(int score, const WalletFlowMessage& message) {
    if (!IsActive() || !board) return Log::Error("Can't earn score, because the tournament isn't active!");
    if (score < 0) return Log::Error("Negative score is not supported!");
    if (score == 0) return;
    // Has to be asked before the points are added. OnRoomIdReceived fires only when the score
    // leaves 0.
    const bool isFirst = Score() == 0;
    board->SetLocalPlayerScore(Score() + score);
    if (isFirst) OnRoomIdReceived();
    OnScoreEarned(ItemCountDiff{"", Score(), score, message});
    OnFeatureScoreChanged();
    OnDataUpdated();
}

// The end

void LocalTournamentsModel::CheckEnd() {
    // A level in play holds up the end; whoever held it up has to call CheckEnd again.
    if (IsActive() && IsTimeOver() && !IsLevelPlayed()) NotifyCanFinishEvent();
}

/// The others play what they have missed. A prize that nobody has fetched yet comes first.
///
/// Who sets his clock back finds his points again afterwards, and each tournament pays one place.
void LocalTournamentsModel::Finish() {
    if (!board) return;
    const LiveopsConfigData* event = CurrentEventConfig();
    // An event that the schedule no longer has doesn't count as yet to come, so its tournament is
    // finished as usual.
    const bool isYetToCome = event && event->StartDateTimeUtc() > time.DateTimeNowUtc() + Scheduler().DebugTimeOffset();
    if (isYetToCome || CompletedId() == EventId()) {
        if (!isYetToCome) board->Stop();   // which forgets its points
        board = nullptr;
        return;
    }
    board->Advance();
    // Has to happen before completedTournament is overwritten below, or the old prize would be
    // lost.
    ReceiveAllRewards();
    TournamentsModelData& saved = SavedTournaments();
    const int place = PlaceOfMe(board->GetOrderedParticipants());
    LocalTournamentData& over = saved.completedTournament.OrNew();
    over = *saved.activeTournament;
    over.schedulerData = nullptr;
    over.tournamentStatus = endedAndNotShown;
    over.tournamentEndTime = EndDateTimeUtc().Ticks();
    // Keeps the settingId here, so that PlaceReward finds the right prizes when the event is no
    // longer the current one.
    over.targetLevelName = SettingId();
    LocalTournamentRewardsData& prize = over.rewards.OrNew();
    prize.tournamentId = over.tournamentId;
    prize.leaderBoardPlace = place;
    // The place is -1 without points. With a minScore of 5, somebody with 3 points keeps his place
    // in the result but gets no prize. Score() gives 0 without a board, so this comes before the
    // board goes.
    prize.leaderBoardRewardAvailable = place >= 0 && Score() >= Tournament().minScore;
    StateChangedEvent::Fire();
    OnTournamentFinished();
    // Only now, since Stop forgets the points, and listeners of OnTournamentFinished may still ask
    // the board.
    board->Stop();
    board = nullptr;
}

void LocalTournamentsModel::ForgetEvents() {
    board = nullptr;
    SavedTournaments().activeTournament.OrNew().leaderboardData = nullptr;
    // Without an id, Refreshed takes even the same event for a new tournament. The completed one
    // is left alone.
    SavedTournaments().activeTournament->tournamentId.clear();
}

std::string LocalTournamentsModel::CompletedId() const {
    const auto& over = SavedTournaments().completedTournament;
    return over ? over->tournamentId : "";
}

bool LocalTournamentsModel::IsResultNew() const {
    return !CompletedId().empty() && SavedTournaments().completedTournament->tournamentStatus == endedAndNotShown;
}

void LocalTournamentsModel::SetResultShown() {
    // Changes the status only; a prize that waits can still be fetched.
    SavedTournaments().completedTournament->tournamentStatus = 0;
    StateChangedEvent::Fire();
}

std::vector<Ranking::Row> LocalTournamentsModel::CompletedBoard() const {
    return CompletedId().empty() ? std::vector<Ranking::Row>() : RowsOf(*SavedTournaments().completedTournament->leaderboardData);
}

int LocalTournamentsModel::CompletedPlace() const {
    return CompletedId().empty() ? -1 : SavedTournaments().completedTournament->rewards->leaderBoardPlace;
}

CashData LocalTournamentsModel::PlaceReward() const {
    const auto& over = SavedTournaments().completedTournament;
    if (!over || !over->rewards || !over->rewards->leaderBoardRewardAvailable) return {};
    const std::map<int, CashData> prizes = config.FindTournamentConfig(over->targetLevelName).PlacePrizes();
    const CashData* prize = PrizeOf(over->rewards->leaderBoardPlace, prizes);
    return prize ? *prize : CashData();
}

CashData LocalTournamentsModel::ReceiveAllRewards() {
    const CashData prize = PlaceReward();
    if (prize.IsEmpty() || !wallet.Payroll(prize, LeaderBoardRewardsFlowMessage())) return {};
    // Only after the wallet has taken the prize, so a refusal leaves it waiting. Once this is
    // cleared, a second call finds nothing to pay.
    SavedTournaments().completedTournament->rewards->leaderBoardRewardAvailable = false;
    StateChangedEvent::Fire();
    OnDataUpdated();
    return prize;
}

}
