#pragma once
#include "engine/task/Alarm.h"
#include "platform/client/ServerCalls.h"
#include "tournaments/state/TournamentMode.h"
#include "tournaments/state/Unsent.h"

namespace velmora {

class GameState;
class INetworkInfoProvider;
class IStateProvider;
class ProfileController;
class ProgressControllerFacade;
class SocketAPI;
class Ticker;
class TimeController;
class TournamentsAbTestService;
class TournamentsRemoteSettingsProvider;
class TournamentsUIPersistentDataProvider;
struct BuildConfigsSettings;
struct State_AppFocus;

/// Asks the server how tournaments stand, and tells it what the player has won and taken: each point once, whatever gets lost.
class TournamentSync : public Object {
public:
    using Mode = TournamentMode;
    TournamentSync();

    /// A save was loaded. Points that were not reported belong to the player who has won them.
    void Restart();
    CallbackList<> OnSettingsKnown;   // which modes run
    /// True when the server has answered.
    Task<bool> Refresh();
    CallbackList<> OnAnswer;      // FromServer() is new
    CallbackList<Mode> OnBoard;   // then, when others have got on
    CallbackList<> OnPointsReported;

    const Shared<TournamentState>& FromServer() const { return fromServer; }   // as it came last in this run; null before
    const std::vector<UnsentPoints>& Unsent() const;                           // what lies on top of it

    void Add(const Mode& mode, const std::string& tournamentId, int score);
    /// The player's save has something that the server does not know.
    void Report();

private:
    Task<> Begin();
    bool MayAsk() const;
    void OnConnected();
    void OnFocusChanged(const State_AppFocus& event);

    template <class Asked> Task<std::optional<TournamentState>> Ask(std::string call, Asked asked);
    Task<bool> AskForState();
    void Take(TournamentState answer);
    Task<> AskForLeagues();
    void OnBoardsDue();
    Task<> RefreshBoards();
    void PlanRefresh(double seconds);
    double SecondsToNextChange();

    Task<> NotePoints();
    Task<> ReportAll();
    Task<bool> ReportPoints(std::reference_wrapper<const Mode> which);
    Task<bool> ReportPrizes();
    UnsentPoints* UnsentOf(const std::string& tournamentId) const;
    std::string Owner() const;

    Shared<TournamentState> fromServer;
    std::string underWay;   // the tournament whose points are being reported
    bool knowsLeagues = false;
    double refreshTime = 0;   // when the next one is due, in real seconds
    double pause = 0;         // before it, while the server stays behind its own clock
    Task<> beginning, reporting, noting;
    Task<bool> refreshing;
    Alarm nextRefresh, nextBoards;
    ServerCalls calls;

    IStateProvider& state = Inject();
    Lazy<GameState> game = Inject();
    GameServerAuth& auth = Inject();
    SocketAPI& socket = Inject();
    INetworkInfoProvider& network = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    ProfileController& profile = Inject();
    ProgressControllerFacade& progress = Inject();
    BuildConfigsSettings& build = Inject();
    TournamentsRemoteSettingsProvider& settings = Inject();
    TournamentsAbTestService& abTest = Inject();
    TournamentsUIPersistentDataProvider& file = Inject();
};

}
