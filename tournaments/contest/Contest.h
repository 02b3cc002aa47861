#pragma once
#include "core/IStateProvider.h"
#include "core/analytics/EventParameters.h"
#include "meta/ranking/League.h"
#include "meta/ranking/Ranking.h"
#include "meta/rewards/OwedRewards.h"
#include "platform/client/ServerCalls.h"
#include "platform/client/ServerCopy.h"
#include "tournaments/contest/ContestLists.h"
#include "tournaments/contest/ContestPrizes.h"

namespace velmora {

class AnalyticsController;
class GameState;
class OneItemWallet;
class WalletController;
class WalletEventsHelper;
struct WalletFlowMessage;

/// WithoutMe: it runs, but only unions take part, and the player has none.
ENUM(ContestPhase, Off, None, WithoutMe, Running, Calculation);
ENUM(ContestTab, Task, Race, Rating);

/// In what contests differ.
struct ContestRow {
    OnlineGateRow gate;
    std::string_view file;
    std::string_view points;   // the item that brings them; empty: something else does
    std::string_view source;   // in reports, and in the names of its prizes

    // Its calls
    std::string state, league, write, collect, activate;
    std::string settingId = "";   // by which lists are asked for, when not by the contest

    std::vector<ContestRacer> ContestState::*board;   // on which it is decided
    std::string (*me)();                              // who one is there: the player, or his union, if he has one
    std::vector<ContestRacer> ContestState::*own;     // where the player's own points stand
    ContestSave (*saved)(PlayerState& state);
};

/// Who gathers the most points until its end: players in a race, or unions in a regatta. Presents wait on the way and at the finish.
///
/// Points come as an item of rewards. They count at once, also without a network, and lie on top of what the server says.
class Contest : public Object {
public:
    explicit Contest(ContestRow row);
    ~Contest() override;

    ContestPhase Phase() const;
    bool IsFeatureActive() const { return gate.Shows(); }
    bool IsFeatureAvailable() const { return gate.Works(); }       // also when nothing of it can be seen
    std::string_view WhyOff() const { return gate.WhyClosed(); }   // for testers
    /// Phase, board, score, what may be taken: whatever a window shows.
    CallbackList<> OnChanged;

    // The one that takes place, also while its result is calculated. None: there is none, or nobody knows yet.
    const ContestState* Current() const;
    bool IsLeagueKnown() const;            // not yet, when the player has just come into a union
    TimeSpan TournamentTimeLeft() const;   // to gather points
    TimeSpan CalculationTimeLeft() const;
    int Score() const;          // -1 without a contest
    bool IsQualified() const;   // stands on its board
    bool IsAnnounceShown() const;
    void SetAnnounceShown(bool shown = true);
    /// The player has done something for it, whether or not that has brought points.
    bool HasPlayed() const { return Score() > 0 || file.Data().hasPlayed; }
    int PointsOnTheirWay() const;   // which no state has shown yet
    /// False: it takes none now.
    bool AddScore(int points, const WalletFlowMessage& message);
    /// Takes part without points.
    Task<> Enter();
    Task<bool> Refresh();
    bool IsOnline() const;   // the server can be asked

    /// Over, and not closed yet; then those to come.
    const std::vector<ContestState>& Completed() const { return copy.Known().CompletedTournaments; }
    const std::vector<ContestState>& Future() const { return copy.Known().FutureTournaments; }
    /// The one whose result the player waits for: its time is over, but he has not seen yet how it ended.
    const ContestState* Ending() const;
    /// The one that was closed in the last hour, while no other one runs.
    const ContestState* LastCompleted() const;

    // A board, with the player's own points on top. Best first, places from 0.
    std::vector<Ranking::Row> Rows(const ContestState& state) const;
    std::vector<Ranking::Row> OwnRows(const ContestState& state) const;   // the members of one's union; in a race the same
    const ContestPrizes& Prizes() const { return prizes; }

    // Presents on the way
    /// Reached, and not taken yet.
    std::vector<int> MilestonesToTake() const;
    /// Has the server open them and credits them. What was credited is only to be shown; nothing: no network, or somebody was faster.
    Task<CashData> TakeMilestones();

    using End = ContestEnd;
    /// Closes the oldest one that is over, with all that is still due. Nothing when the server doesn't say yes; then it is asked again.
    Task<std::optional<End>> Finish();
    /// Nobody has told the player how it ended; after this it counts as told.
    bool HasUnseenEnd() const;
    std::optional<End> TakeUnseenEnd();
    /// What the server has opened, but nobody paid, because its answer was lost or the game ended. The lobby hands it out.
    std::optional<OwedReward> Owed();

    bool HasPlayedInLast30Days() const;
    ContestSave Saved() const { return row.saved(state.State()); }

    /// What the player has seen: `contest.File().Set(&ContestData::lobbyQuestId, id);`
    PersistentDataProvider<ContestData>& File() const { return file; }
    const ContestRow row;
    ContestLists lists{*this};

private:
    bool IsOfUnions() const { return row.own != row.board; }
    const ContestState* Listed() const;   // as the server describes it, also when it is over
    std::int64_t SecondsLeft() const;
    std::vector<Ranking::Row> Rank(const ContestState& state, std::vector<ContestRacer> ContestState::*board, std::string me) const;
    std::int64_t ScoreIn(const ContestState& state) const;   // the player's own
    ContestPointsData& Points() const;                       // the player's in the contest that takes place
    void OnOneSecondTick();
    void OnStateLoaded();
    void OnOtherSave();
    void OnForgotten();
    void OnPhaseMayChange();

    Task<ServerResponse<GetTournamentsStateResponse>> AskState();
    void Accept(const GetTournamentsStateResponse& fresh);
    void SettleSent(const ContestState& active);
    void NoteLastPlayed(const ContestState& active);
    Task<> Report();
    Task<> Send();
    CashData PayWhatIsDue(const std::string& tournament = "");
    void NotePlayed();
    void SendStart(const ContestState& state);
    void SendEvent(std::string_view name, const ContestState& state, EventParameters more = {});
    EventParameters ResultOf(const ContestState& ended) const;

    mutable PersistentDataProvider<ContestData> file;
    OnlineGate gate;
    ServerCalls calls;
    ServerCopy<GetTournamentsStateResponse> copy;
    ContestPrizes prizes;
    Owned<OneItemWallet> points;
    bool isFresh = false;   // the server has spoken since the save was loaded
    bool isReporting = false;
    int secondsToRefresh = 0, secondsToReport = 0;
    ContestPhase lastPhase{};
    GameServerAuth& auth = Inject();
    GameState& game = Inject();
    INetworkInfoProvider& network = Inject();
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    WalletEventsHelper& reports = Inject();
    AnalyticsController& analytics = Inject();
};

/// Ten players race from Monday to Thursday; each task of the day drives one's car on.
struct RaceTournamentFacade : Contest {
    RaceTournamentFacade();
};

}
