/*
 * Keeps the contest that a ContestRow describes in step with the server, and holds the player's
 * points and prizes meanwhile. A tick each second notices phase changes, reports gained points and
 * from time to time asks for the state. Answers pass through Accept, which settles sent points,
 * renews the flags and informs the prizes before the copy holds the new state. Points wait in the
 * save as unsent, then as sent, until an answer settles them. Finish writes down how a contest
 * ended before it asks the server to close it, so TakeUnseenEnd can still show and pay it after a
 * restart.
 */
#include "tournaments/contest/Contest.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "state/GameState.h"
#include "state/wallet/OneItemWallet.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"
#include <algorithm>

namespace velmora {

// Both are counted down by the one-second tick, so they are numbers of ticks.
static constexpr int UpdateTournamentStateSeconds = 60, PauseAfterFailure = 30;
static constexpr int LastCompletedTournamentLifetimeSec = 3600;
static constexpr int RememberedDays = 30;

// The result points into the board and is valid as long as that vector isn't changed. An empty id
// finds nobody.
static const ContestRacer* FindRacer(const std::vector<ContestRacer>& board, const std::string& id) {
    return id.empty() ? nullptr : FindBy(board, id, &ContestRacer::Id);
}

/// Points come with rewards like any other item. They can't be spent.
class ContestPoints : public OneItemWallet {
public:
    explicit ContestPoints(Contest& contest) : OneItemWallet(std::string(contest.row.points)), contest(contest) {}
    // Is -1 while no contest runs, as Score has it.
    int Count() const override { return contest.Score(); }
    // Without a current contest the points of a reward are dropped. AddScore may still refuse
    // them, as during the calculation.
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        if (const int amount = reward.GetItemAmount(itemId); amount > 0 && contest.Current()) contest.AddScore(amount, message);
    }
    // A price that asks for no points passes, so mixed prices fail here only for their share of
    // points.
    bool CanAfford(const CashData& price, const WalletTarget&) override {
        if (price.GetItemAmount(itemId) == 0) return true;
        return Log::Error("Debit operation is not supported for an item with id {0}", itemId), false;
    }
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) override { return CanAfford(price, target); }

private:
    // Nothing to store: the count is worked out from the contest's board and the points in its
    // save.
    void Save(int) override {}
    Contest& contest;
};

// The members read row and not given, which has been moved from. Saved() is handed over as a call,
// so prizes looks up the save whenever it needs it.
Contest::Contest(ContestRow given)
    : row(std::move(given)),
      file(row.file),
      gate(row.gate),
      copy(gate, file, &ContestData::state, [this] { return AskState(); }),
      prizes(std::string(row.source), [this] { return Saved(); }) {
    if (!row.points.empty()) points = Make<ContestPoints>(*this);
    Ticker& ticker = Inject();
    Listen<&Contest::OnOneSecondTick>(ticker.OnOneSecondTickUnscaled);
    Listen<&Contest::OnPhaseMayChange>(gate.OnChanged);
    Listen<&Contest::OnChanged>(copy.OnChanged);
    Listen<State_Loaded, &Contest::OnStateLoaded>();
    Listen<ResolveConflict, &Contest::OnOtherSave>();
    Listen<&Contest::OnForgotten>(auth.OnForgotten);
}

Contest::~Contest() = default;

bool Contest::IsOnline() const { return gate.Works() && network.IsNetworkReachable(); }

void Contest::OnOneSecondTick() {
    OnPhaseMayChange();
    if (secondsToReport > 0) --secondsToReport;
    Report();
    // Ticks without a connection don't count down. A value of 0 therefore waits and brings a
    // refresh with the first tick online, while 60 brings it with the 60th.
    if (!IsOnline() || --secondsToRefresh > 0) return;
    secondsToRefresh = UpdateTournamentStateSeconds;
    Refresh();
}

void Contest::OnPhaseMayChange() {
    const ContestPhase phase = Phase();
    // The new phase is stored before OnChanged is called, so a listener that leads back here finds
    // no change and doesn't set off a second round.
    if (std::exchange(lastPhase, phase) == phase) return;
    secondsToRefresh = 0;   // the server has news, too
    OnChanged();
}

/// It may be that of another player: nothing is reported before the server has said who he is.
void Contest::OnStateLoaded() {
    isFresh = false;
    secondsToRefresh = 0;
}

/// What its player has won is in the save that was left.
void Contest::OnOtherSave() {
    file.Data().lastCompleted.reset();
    file.Set(&ContestData::unseenEnd, Opt<End>());
}

/// The server that comes now lists none of them: what is noted is paid with its first answer.
void Contest::OnForgotten() {
    // The places have to be worked out now, while the copy still holds the boards: one on the
    // board of the contest, one on the player's own.
    for (const ContestState& ended : Completed()) prizes.NoteEnd(ended, PlaceOfMe(Rows(ended)), PlaceOfMe(OwnRows(ended)));
}

// The one that takes place

const ContestState* Contest::Listed() const {
    // Where several are active, the first one counts. The pointer leads into the copy and must not
    // be kept across a refresh.
    const std::vector<ContestState>& active = copy.Known().ActiveTournaments;
    return active.empty() ? nullptr : &active.front();
}

// Is 0 both when nothing is listed and when the listed contest has run out. In the second case
// Listed() still gives it while Current() is null.
std::int64_t Contest::SecondsLeft() const {
    const ContestState* listed = Listed();
    return listed ? std::max<std::int64_t>(listed->EndTime - time.UnixTimeNowSeconds(), 0) : 0;
}

const ContestState* Contest::Current() const { return SecondsLeft() > 0 ? Listed() : nullptr; }

bool Contest::IsLeagueKnown() const { return Current() && (!IsOfUnions() || Current()->Home == row.me()); }

// The calculation is the tail of the contest's time. With 100 seconds left and a CalculationTime
// of 30, there are 70 to play and 30 to calculate; with 20 left it is 0 and 20.
TimeSpan Contest::TournamentTimeLeft() const {
    const ContestState* current = Current();
    return TimeSpan::FromSeconds(current ? double(std::max<std::int64_t>(SecondsLeft() - current->CalculationTime, 0)) : 0);
}

TimeSpan Contest::CalculationTimeLeft() const {
    const ContestState* current = Current();
    return TimeSpan::FromSeconds(current ? double(std::min(SecondsLeft(), current->CalculationTime)) : 0);
}

ContestPhase Contest::Phase() const {
    if (!gate.Shows() || !copy.Get()) return ContestPhase::Off;
    if (!Current()) return ContestPhase::None;
    // Comes before the question who the player is, so someone without a union sees the calculation
    // as well.
    if (TournamentTimeLeft() == TimeSpan()) return ContestPhase::Calculation;
    return row.me().empty() ? ContestPhase::WithoutMe : ContestPhase::Running;
}

// Three sources in this order: the listed contest whose time is up, if its announcement was shown;
// the first that the server calls completed; the end noted in the file. The pointer leads into the
// copy or the file.
const ContestState* Contest::Ending() const {
    if (Listed() && !Current() && IsAnnounceShown()) return Listed();
    if (!Completed().empty()) return &Completed().front();
    return HasUnseenEnd() ? &file.Data().unseenEnd->state : nullptr;
}

const ContestState* Contest::LastCompleted() const {
    const ContestData& data = file.Data();
    const std::int64_t age = time.UnixTimeNowSeconds() - data.completedAt;
    const bool isRecent = age >= 0 && age < LastCompletedTournamentLifetimeSec;   // else the clock was ahead then
    return data.lastCompleted && isRecent && !Current() ? &*data.lastCompleted : nullptr;
}

// Points

std::int64_t Contest::ScoreIn(const ContestState& contest) const {
    const ContestRacer* me = FindRacer(contest.*row.own, auth.UserId());
    return me ? me->Score : 0;
}

int Contest::Score() const {
    const ContestState* current = Current();
    if (!current) return -1;
    // An empty board has nobody yet, so the points on their way count. A board with others but
    // without him gives 0. If the server knows 40 and 5 are sent and 3 unsent, the score is 48.
    const bool isListed = (current->*row.own).empty() || FindRacer(current->*row.own, auth.UserId());
    return isListed ? int(ScoreIn(*current)) + PointsOnTheirWay() : 0;
}

bool Contest::IsQualified() const { return Current() && file.Data().isQualified; }
bool Contest::IsAnnounceShown() const { return file.Data().isAnnounceShown; }

void Contest::SetAnnounceShown(bool shown) {
    if (IsAnnounceShown() == shown) return;
    file.Set(&ContestData::isAnnounceShown, shown);
    if (const ContestState* current = Current(); current && shown && !IsOfUnions()) SendStart(*current);
    OnPhaseMayChange();
}

// True means that the points are in the save, not that the server has them. The check of the time
// left also covers the case of no contest, on which NotePlayed relies when it dereferences
// Current().
bool Contest::AddScore(int points, const WalletFlowMessage& message) {
    if (points < 1) return Log::Error("Can't add score: invalid score value: {0}", points), false;
    if (TournamentTimeLeft() == TimeSpan()) return Log::Warning("Can't add score: current tournament isn't active"), false;
    if (row.me().empty()) return false;   // who is in no union has nobody to earn them for
    // Taken before the points are added, so the analytics get the balance before the gain.
    const int balance = Score();
    NotePlayed();
    Points().unsent += points;
    StateChangedEvent::Fire();
    if (!IsOfUnions()) reports.SendCurrencyFlowAnalyticsEvent(std::string(row.source) + "_point", points, balance, message);
    OnChanged();
    Report();
    return true;
}

// Needs a running contest, since Current() is dereferenced. The record names the contest and no
// points; the refresh after it lets Accept find him on the board and set isQualified.
Task<> Contest::Enter() {
    NotePlayed();
    OnChanged();
    if (IsQualified() || !isFresh || !IsOnline()) co_return;
    co_await calls.Send(row.write, WriteTournamentRecordPayload{Current()->Id});
    Refresh();
}

// Takes effect once per contest: the flag is cleared when Accept sees another id or when Points()
// starts anew.
void Contest::NotePlayed() {
    if (HasPlayed()) return;
    file.Set(&ContestData::hasPlayed, true);
    if (IsOfUnions()) SendStart(*Current());
}

/// Those of an older contest, or of a union that he has left, count no more.
ContestPointsData& Contest::Points() const {
    // Despite the const, this resets the saved points when they belong to another contest or
    // racer. If nothing is listed, the stored id is compared with itself, so points survive the
    // time without a state. Fetch them anew after a co_await, as the save may have been replaced.
    ContestPointsData& points = Saved().points;
    const ContestState* listed = Listed();
    const std::string contest = listed ? listed->Id : points.contestId, me = row.me();
    if (points.contestId != contest || (points.racer != me && !me.empty())) {   // empty: nobody knows yet
        points = ContestPointsData();
        points.contestId = contest;
        points.racer = me;
        file.Data().shownScore = file.Data().shownPlace = {};
        file.Data().hasPlayed = false;
    }
    return points;
}

int Contest::PointsOnTheirWay() const { return Points().sent + Points().unsent; }

/// Says what was gained since the last time.
Task<> Contest::Report() {
    if (isReporting || !isFresh || secondsToReport > 0 || !IsOnline() || TournamentTimeLeft() == TimeSpan()) co_return;
    // One batch at a time: what is gained while sent is above 0 gathers in unsent until SettleSent
    // has cleared the batch.
    if (Points().sent > 0 || Points().unsent < 1) co_return;
    co_await Send();
    Refresh();
}

/// What the state that follows doesn't show never arrived, and is said again. The save knows of it before the server does: so no point
/// counts twice when the game ends here.
Task<> Contest::Send() {
    isReporting = true;
    AtEnd done([this] { isReporting = false; });
    // The server's score without this batch, against which SettleSent later measures whether it
    // has arrived.
    Points().before = ScoreIn(*Current());
    Points().sent = std::exchange(Points().unsent, 0);
    Points().isAccepted = false;
    // A copy from before the first wait. It is what gets sent, and it shows afterwards whether the
    // save still holds the same batch.
    const WriteTournamentRecordPayload gained{Points().contestId, Points().sent};
    StateChangedEvent::Fire();
    // If saving fails, nothing is sent. The batch stays in sent, and SettleSent puts it back into
    // unsent with a later answer.
    const bool isSaved = co_await game.ForceSavePlayerState();
    const bool isStillMeant = Points().contestId == gained.TournamentId && Points().sent == gained.Score;   // else it is another save
    if (isSaved && isStillMeant) {
        const ServerResponse<> answer = co_await calls.Send(row.write, gained);
        if (Points().contestId == gained.TournamentId) Points().isAccepted = answer.IsSuccess();
        if (!answer.IsSuccess()) secondsToReport = PauseAfterFailure;
    }
}

void Contest::SettleSent(const ContestState& active) {
    ContestPointsData& points = Points();
    // An answer that comes while the report is under way may be older than it. Settling by it
    // could put back points that are just arriving, and they would count twice.
    if (isReporting || points.sent == 0 || points.contestId != active.Id) return;
    // With 40 before and 5 sent, a score of 45 or more proves the arrival, as does the server's
    // own success. Otherwise the 5 go back to unsent.
    const bool hasArrived = points.isAccepted || ScoreIn(active) >= points.before + points.sent;
    if (!hasArrived) points.unsent += points.sent;
    points.sent = 0;
    StateChangedEvent::Fire();
}

// What the server says

Task<bool> Contest::Refresh() { return copy.Refresh(); }

Task<ServerResponse<GetTournamentsStateResponse>> Contest::AskState() {
    ServerResponse<GetTournamentsStateResponse> answer = co_await calls.Send<GetTournamentsStateResponse>(row.state);
    // The copy gets the answer when this returns, so during Accept Listed() and Points() still go
    // by the previous state.
    if (answer.IsSuccess()) Accept(answer.ResponseMessage);
    co_return answer;
}

void Contest::Accept(const GetTournamentsStateResponse& fresh) {
    ContestData& data = file.Data();
    const ContestState* active = fresh.ActiveTournaments.empty() ? nullptr : &fresh.ActiveTournaments.front();
    // No active contest counts as the empty id, so the flags are cleared when a contest goes as
    // well as when one comes.
    if (const std::string id = active ? active->Id : ""; data.tournamentId != id) {
        data.tournamentId = id;
        data.isAnnounceShown = data.isQualified = data.hasPlayed = false;
        if (active && IsOfUnions()) SendEvent("qualification_start", *active);
    }
    if (active) {
        SettleSent(*active);
        const bool isListed = FindRacer(active->*row.board, row.me());
        // The exchange stores the flag on each pass, but the event goes out only when he turns
        // from unlisted to listed. Contests of unions have sent theirs above, with the new id.
        if (!std::exchange(data.isQualified, isListed) && isListed && !IsOfUnions()) SendEvent("qualification_start", *active);
        NoteLastPlayed(*active);
    }
    prizes.Follow(fresh);
    isFresh = true;
    file.SaveData();
}

// Goes by what is listed, whether or not he has played in it. The same id is noted once, so the
// tutorial flag is cleared only for a new contest.
void Contest::NoteLastPlayed(const ContestState& active) {
    ContestSave saved = Saved();
    if (!saved.last || saved.last->lastTournamentId == active.Id) return;
    saved.last->lastTournamentId = active.Id;
    SetTime(saved.last->lastTournamentEndTime, DateTime::FromUnixSeconds(active.EndTime));
    saved.last->hasTutorShownOnTournamentRestart = false;
    StateChangedEvent::Fire();
}

bool Contest::HasPlayedInLast30Days() const {
    const ContestSave saved = Saved();
    if (!gate.Shows() || !saved.last || saved.last->lastTournamentId.empty() || !saved.last->lastTournamentEndTime) return false;
    // For a contest that still runs the end lies ahead, the difference is negative, and the answer
    // is true.
    return time.DateTimeNowUtc() - ToDateTime(saved.last->lastTournamentEndTime) <= TimeSpan::FromDays(RememberedDays);
}

// Boards

std::vector<Ranking::Row> Contest::Rows(const ContestState& contest) const {
    // Home, where it is given, marks the row that was his in this contest, even if row.me() has
    // changed since.
    return Rank(contest, row.board, contest.Home.empty() ? row.me() : contest.Home);
}
std::vector<Ranking::Row> Contest::OwnRows(const ContestState& contest) const { return Rank(contest, row.own, auth.UserId()); }

std::vector<Ranking::Row> Contest::Rank(const ContestState& contest, std::vector<ContestRacer> ContestState::*board, std::string me) const {
    // Points on their way belong to the current contest; added to an older board they would
    // falsify it. They go in before Ranked, so his place already reflects them.
    const int onTop = Current() && Current()->Id == contest.Id ? PointsOnTheirWay() : 0;
    std::vector<Ranking::Row> rows;
    for (const ContestRacer& racer : contest.*board) {
        const bool isMe = racer.Id == me;
        const int score = int(racer.Score) + (isMe ? onTop : 0);
        rows.push_back({.id = racer.Id, .name = racer.DisplayName, .avatar = racer.Avatar, .score = score, .isMe = isMe});
    }
    return Ranked(std::move(rows));
}

// Presents

std::vector<int> Contest::MilestonesToTake() const {
    std::vector<int> open;
    if (const ContestState* current = Current())
        for (const TournamentIntermediateRewards& milestone : current->IntermediateRewards)
            if (milestone.Available && !milestone.Items.empty() && !milestone.IsOpen()) open.push_back(milestone.Milestone);
    return open;
}

Task<CashData> Contest::TakeMilestones() {
    if (!IsOnline() || MilestonesToTake().empty()) co_return {};
    // Current() can't be null here: without it MilestonesToTake would have been empty. The request
    // is complete before the wait and doesn't depend on the copy afterwards.
    ActivateRaceTournamentRewardsPayload asked{.TournamentId = Current()->Id};
    for (const TournamentIntermediateRewards& milestone : Current()->IntermediateRewards)
        for (const TournamentIntermediateReward& item : milestone.Items)
            if (milestone.Available && !item.Activated) asked.Rewards.push_back({item.Id, item.CashId});
    ServerResponse<GetTournamentsStateResponse> answer = co_await calls.Send<GetTournamentsStateResponse>(row.activate, asked);
    if (!answer.IsSuccess()) co_return {};
    // Has to come before Take, which gets the message by move.
    Accept(answer.ResponseMessage);
    copy.Take(std::move(answer.ResponseMessage));
    co_return PayWhatIsDue();
}

/// Marked first, then credited: nobody who hears of it finds it once more.
CashData Contest::PayWhatIsDue(const std::string& tournament) {
    // The prizes are booked one by one under their own CashId; the sum is for whoever shows them.
    CashData sum;
    for (const CashData& prize : prizes.TakeDue(tournament)) {
        wallet.Payroll(prize, {std::string(row.source), prize.CashId});
        sum.Add(prize);
    }
    return sum;
}

std::optional<OwedReward> Contest::Owed() {
    if (HasUnseenEnd()) return {};   // it shows them
    const CashData due = CreateCommonCashData(prizes.Due());
    if (due.IsEmpty()) return {};
    const RewardDisplayingModel shown{
        .CashData = due, .TitleLocalizeKey = "Contests/Prize/Title", .AnalyticsSource = std::string(row.source)};
    // What is shown was summed up above, but the payment takes what is due at the moment of the
    // call. The lambda holds this, so the contest must outlive it.
    return OwedReward{shown, [this] { PayWhatIsDue(); }};
}

/// All is known before the server closes it: whoever is killed then still gets his prizes, and sees how it ended.
Task<std::optional<Contest::End>> Contest::Finish() {
    if (!IsOnline() || Completed().empty()) co_return {};
    // A copy, since the list may change during the waits below.
    const ContestState ended = Completed().front();
    const End end{ended, prizes.NoteEnd(ended, PlaceOfMe(Rows(ended)), PlaceOfMe(OwnRows(ended)))};
    file.Data().unseenEnd = end;
    co_await file.SaveData();
    // When this or the next step fails, the contest stays among the completed ones. HasUnseenEnd
    // is then false for it, and Finish can be tried again.
    if (!co_await game.ForceSavePlayerState()) co_return {};
    if (!(co_await calls.Send(row.collect, CollectTournamentRewardPayload{ended.Id})).IsSuccess()) co_return {};
    // Prizes are opened and paid after the server has agreed to close the contest, and just those
    // of this id.
    prizes.Open(ended.Id);
    PayWhatIsDue(ended.Id);
    file.Data().lastCompleted = ended;
    file.Data().completedAt = time.UnixTimeNowSeconds();
    // Taken out of the copy by hand, so that Completed() doesn't offer it again before the refresh
    // has an answer. From here on HasUnseenEnd is true, until TakeUnseenEnd clears the note.
    copy.Change([&](GetTournamentsStateResponse& known) {
        std::erase_if(known.CompletedTournaments, [&](const ContestState& contest) { return contest.Id == ended.Id; });
    });
    SendEvent("tournament_finish", ended, ResultOf(ended));
    Refresh();
    co_return end;
}

/// Of one that the server still lists nobody knows yet whether it has been closed.
bool Contest::HasUnseenEnd() const {
    const Opt<End>& end = file.Data().unseenEnd;
    return copy.Get() && end && !std::ranges::count(Completed(), end->state.Id, &ContestState::Id);
}

std::optional<Contest::End> Contest::TakeUnseenEnd() {
    if (!HasUnseenEnd()) return {};
    // Copied first, because the Set below empties the field.
    End end = *file.Data().unseenEnd;
    file.Set(&ContestData::unseenEnd, Opt<End>());
    PayWhatIsDue(end.state.Id);   // the game ended before that was saved
    return end;
}

// Reports

/// A race begins for the player when he hears of it, a contest of unions when he helps.
void Contest::SendStart(const ContestState& contest) { SendEvent("tournament_start", contest, {{"room_id", contest.RoomId}}); }

void Contest::SendEvent(std::string_view name, const ContestState& contest, EventParameters more) {
    EventParameters all{{"type", row.source},
                        {"id", contest.Id},
                        {"server_type", auth.AuthType()},
                        {"tournament_name", "union_" + contest.Goal + "_" + contest.League},
                        {"league", contest.League}};
    // Added last, so a parameter given by the caller replaces a common one of the same name.
    for (const auto& [key, value] : more) all[key] = value;
    analytics.SendEvent(name, std::move(all));
}

EventParameters Contest::ResultOf(const ContestState& ended) const {
    const std::vector<Ranking::Row> rows = Rows(ended);
    // Counted from 1 for the reports and for LeagueAfter. A result of 0 is treated below as having
    // no row, which then gives 0 points instead of an index into the board.
    const int place = PlaceOfMe(rows) + 1;
    std::int64_t all = 0;
    for (const Ranking::Row& racer : rows) all += racer.score;
    EventParameters result{{"room_id", ended.RoomId},
                           {"personal_points", ScoreIn(ended)},
                           {"public_points", all},
                           {"place", PlaceOfMe(OwnRows(ended)) + 1},
                           {"new_league", NameOfLeague(int(ended.LeagueAfter(place)))}};
    if (!IsOfUnions()) return result;
    result["union_place"] = place;
    result["union_points"] = place > 0 ? rows[std::size_t(IndexOfMe(rows))].score : 0;
    return result;
}

}
