/*
 * Puts a game server under steady load and supplies the answers to the test calls. The remote
 * setting gives the intervals; GameServerTest waits until the player has a server id and then
 * starts independent loops for uploads, downloads, a tournament and chat. The ServerAnswer objects
 * are the other side: they answer with fixed data, which is enough to lead the tournament loop
 * through its states.
 */
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "platform/client/ServerCalls.h"
#include "platform/server/ServerAnswer.h"

namespace velmora {
namespace {

/// How often which call is made, in seconds; 0: not at all.
struct GameServerTestRemoteData {
    int UploadRpcIntervalSec = 0, DownloadRpcIntervalSec = 0;
    int ReportTrnIntervalSec = 0, UpdateLeaderboardIntervalSec = 0;
    bool ConnectSocket = false;
    int SendChatMsgIntervalSec = 0;
    void Describe(Fields& f) {
        f(FIELDS(UploadRpcIntervalSec, DownloadRpcIntervalSec, ReportTrnIntervalSec, UpdateLeaderboardIntervalSec, ConnectSocket,
                 SendChatMsgIntervalSec));
    }
};

struct TournamentsStateDto {
    // The StatusCode at which PlayTournament reports points and looks at the board.
    static constexpr int Progress = 1;
    struct Board {
        // Below zero the player has no place on the board, and the board is not fetched.
        int LocalUserIndex = -1;
        void Describe(Fields& f) { f(FIELDS(LocalUserIndex)); }
    };
    struct State {
        // Below zero means not asked yet, which lets the first question go out without a wait.
        int StatusCode = -1;
        // Zero means that no time for the next change is known.
        std::int64_t NextStatusUnixSec = 0;
        Board Leaderboard;
        void Describe(Fields& f) { f(FIELDS(StatusCode, NextStatusUnixSec, Leaderboard)); }
    };
    struct Tournament {
        State BaseState;
        void Describe(Fields& f) { f(FIELDS(BaseState)); }
    } ClassicTournament;
    void Describe(Fields& f) { f(FIELDS(ClassicTournament)); }
};
struct ReportScoreRequestDto {
    int Score = 1;
    std::string TournamentID = "classicTournament";
    void Describe(Fields& f) { f(FIELDS(Score, TournamentID)); }
};
struct ChatRoom {
    std::string Name;
    void Describe(Fields& f) { f(FIELDS(Name)); }
};
struct ChatWords {
    // The text is itself JSON, and travels as a string within the JSON of the call.
    std::string Text = R"({"msg":"Hello world"})";
    void Describe(Fields& f) { f(FIELDS(Text)); }
};

// This server takes part, but keeps nothing of it.
TournamentsStateDto Running(int place) { return {.ClassicTournament = {{TournamentsStateDto::Progress, 0, {place}}}}; }
const ServerAnswer upload("test_upload", [](ServerPlayer&) {});
const ServerAnswer download("test_download", [](ServerPlayer&) {});
// The tournament runs but the player has no place, so the client begins with a report; its answer
// gives place 0, and from then on the board is looked at too.
const ServerAnswer getTournaments("test_get_tournaments", [](ServerPlayer&) { return Running(-1); });
const ServerAnswer report("test_report_tournament_score", [](ServerPlayer&, const ReportScoreRequestDto&) { return Running(0); });
const ServerAnswer getLeaderboard("test_get_tournament_leaderboard", [](ServerPlayer&) {});

/// Keeps a server busy as the remote setting "ZAD_Test" says, until the network is gone. Only in the developers' game.
class GameServerTest : public Object {
public:
    GameServerTest() { jobs.push_back(Start()); }

private:
    Task<> Start() {
        if (co_await remote.Ask() != SwitchState::On || !remote.Read(said)) co_return;
        // The stored id of an earlier session is enough here; otherwise this waits until some call
        // has opened one.
        co_await Until([this] { return !auth->UserId().empty(); });
        // The first upload comes after a full interval, while downloads begin at once.
        Repeat(said.UploadRpcIntervalSec, said.UploadRpcIntervalSec, [this] { return calls.Send("test_upload", state->State()); });
        Repeat(said.DownloadRpcIntervalSec, 0, [this] { return calls.Send("test_download"); });
        if (said.ReportTrnIntervalSec > 0) jobs.push_back(PlayTournament());
        // An interval of an hour or more counts as no chat at all, and the room is not even
        // entered.
        if (!said.ConnectSocket || said.SendChatMsgIntervalSec >= 3600) co_return;
        co_await calls.Send("dbg_chat_enter", ChatRoom{Format("TestChat{0}", Random::Shared().Int(0, 100))});
        Repeat(said.SendChatMsgIntervalSec, said.SendChatMsgIntervalSec, [this] { return calls.Send("dbg_chat_write", ChatWords()); });
    }

    void Repeat(int interval, int delay, std::function<Task<ServerResponse<>>()> call) {
        // An interval of zero would call without a pause, so it starts nothing.
        if (interval > 0) jobs.push_back(KeepCalling(interval, delay, std::move(call)));
    }
    Task<> KeepCalling(int interval, int delay, std::function<Task<ServerResponse<>>()> call) {
        // The interval begins when the call has ended: with 10 seconds and a call that takes 3,
        // calls start 13 seconds apart. Once the network is found gone, the loop ends for good.
        for (co_await RealSeconds(delay); network->IsNetworkReachable(); co_await RealSeconds(interval)) co_await call();
    }

    /// Reports a point now and then, looks at the board in between, and asks how things stand whenever that changes.
    Task<> PlayTournament() {
        TournamentsStateDto::State now;
        // With reported at 0, the first report is long due and goes out as soon as the tournament
        // runs.
        for (std::int64_t reported = 0, looked = time->UnixTimeNowSeconds(); network->IsNetworkReachable();) {
            const bool isRunning = now.StatusCode == TournamentsStateDto::Progress;
            const std::int64_t reportAt = reported + said.ReportTrnIntervalSec, lookAt = looked + said.UpdateLeaderboardIntervalSec;
            // With a report every 60 seconds, a look every 20 and both last done at 1000, looks
            // fall at 1020 and 1040. At 1060 both are due, and the report wins.
            const bool looks = now.Leaderboard.LocalUserIndex >= 0 && lookAt < reportAt;
            // If no change is announced, this lies a whole interval ahead: a running tournament is
            // then not asked about again, and one that is not running is asked about once per
            // interval.
            const std::int64_t changesAt =
                now.NextStatusUnixSec ? now.NextStatusUnixSec : time->UnixTimeNowSeconds() + said.ReportTrnIntervalSec;
            const std::int64_t nextAt = looks ? lookAt : reportAt;
            if (!isRunning || changesAt < nextAt) {
                if (now.StatusCode >= 0) co_await At(changesAt);
                now = StateIn(co_await calls.Send<TournamentsStateDto>("test_get_tournaments"), now);
                continue;
            }
            co_await At(nextAt);
            if (looks) co_await calls.Send("test_get_tournament_leaderboard");
            else now = StateIn(co_await calls.Send<TournamentsStateDto>("test_report_tournament_score", ReportScoreRequestDto()), now);
            // A report also puts off the next look, while a look leaves the time of the next
            // report alone.
            looked = time->UnixTimeNowSeconds();
            if (!looks) reported = looked;
        }
    }
    Task<> At(std::int64_t moment) {
        co_await Until([this, moment] { return time->UnixTimeNowSeconds() >= moment; });
    }
    static TournamentsStateDto::State StateIn(const ServerResponse<TournamentsStateDto>& answer, const TournamentsStateDto::State& before) {
        // A failed call keeps the status but forgets place and time. A status of -1 becomes 0, so
        // that the next question waits an interval instead of following at once; a running
        // tournament stays at 1 and goes on with reports.
        return answer.IsSuccess() ? answer.ResponseMessage.ClassicTournament.BaseState
                                  : TournamentsStateDto::State{.StatusCode = std::max(before.StatusCode, 0)};
    }

    GameServerTestRemoteData said;
    RemoteSwitch remote{"ZAD_Test"};
    ServerCalls calls{ServerCalls::Words::Private};   // a whole save each time
    std::vector<Task<>> jobs;
    Lazy<GameServerAuth> auth = Inject();
    Lazy<IStateProvider> state = Inject();
    Lazy<INetworkInfoProvider> network = Inject();
    Lazy<TimeController> time = Inject();
};

const Installer gameServerTestInstaller("GameServerTestInstaller", [](Container& c) {
    // Elsewhere the object is not created, and so none of its loops start.
    if (CheaterInfoProvider::IsPossibleInBuild()) c.Single<GameServerTest>();
});
}
}
