/*
 * Plays tournaments from end to end: a whole game talks over a local HTTP line to a real
 * GameServer, and the line can drop answers or reports on demand. A test wins points, lets frames
 * pass with Settle, refreshes with Ask and compares scores, prizes and reminders. The game's clock
 * and the server's time are two values that have to move together, which SetDate, Ask and Settle
 * see to. Making a second Player on the same saves stands for a restart of the game.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "engine/LogRecorder.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/LocalServer.h"
#include "engine/time/Clock.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/UnionData.h"
#include "people/profile/ProfileController.h"
#include "platform/server/GameServer.h"
#include "state/objectives/LevelInfo.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/CashData.h"
#include "tests/OnlinePlayer.h"
#include "tournaments/state/TournamentAnnouncementInfo.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentReminders.h"
#include "tournaments/state/TournamentsUIPersistentData.h"
#include <atomic>
#include <gtest/gtest.h>

namespace velmora {

using namespace TournamentDataUtils;

namespace {

constexpr std::int64_t firstMonday = 1767571200;   // a public round for likes begins
constexpr int wholeDay = 86400;

/// A server from which answers get lost on the way.
class LossyServer {
public:
    std::string Host() { return (line / "").substr(7, (line / "").size() - 8); }
    // Goes to the server with each request as the present time, so a test that moves the game's
    // clock has to move this too.
    std::atomic<std::int64_t> now = 0;
    std::atomic<int> lost = 0;          // that many answers to reports from now on
    std::atomic<bool> isDeaf = false;   // then the reports too
    std::atomic<int> calls = 0;         // for tournaments

private:
    // Makes the answer for one call: it takes the token and the body out of the raw request, hands
    // them to the server under the given name, and then decides whether the reply gets through.
    LocalServer::Answer Pass(const std::string& name) {
        return [this, name](const std::string& request) {
            const std::size_t begin = request.find("Bearer "), end = request.find("\r\n", begin);
            // The 7 skips "Bearer " itself. Without that header the token is empty.
            const std::string token = begin == request.npos ? "" : request.substr(begin + 7, end - begin - 7);
            // Only reports of points and of taken prizes can get lost; sessions and questions for
            // the state get through.
            const bool isReport = name == TournamentMode::Regular.report || name == "playertournaments_activate_rewards";
            // The order of the conditions matters: other calls don't use up a loss, and a counter
            // at zero isn't lowered. With lost = 1 just the next report is hit.
            const bool isLost = isReport && lost > 0 && lost--;
            // Here the server has not seen the report. Hanging up further down, after Answer,
            // leaves it counted while the game doesn't know.
            if (isLost && isDeaf) return std::string(LocalServer::HangUp);
            const ServerReply reply = server.Answer({name, token, request.substr(request.find("\r\n\r\n") + 4), now});
            // Adds one for a tournament call and nothing for others; a report dropped above is not
            // counted.
            calls += name.starts_with("playertournaments");
            if (isLost) return std::string(LocalServer::HangUp);
            if (reply.status == RpcStatus::OK) return LocalServer::Reply(reply.body);
            return LocalServer::Reply(ToJson(ServerRefusal{reply.status, reply.body}), "400 Bad Request");
        };
    }
    // A call that the tests need to reach the server has to be named here.
    std::map<std::string, LocalServer::Answer> Lines() {
        std::map<std::string, LocalServer::Answer> lines;
        for (const char* name :
             {"session_begin", "session_renew", "common_update_user", "playertournaments_get_state", "playertournaments_get_leaderboard",
              "playertournaments_get_league_dictionary", "playertournaments_activate_rewards", TournamentMode::Regular.report})
            lines[name] = Pass(name);
        return lines;
    }

    // The order of these three matters: the server keeps its file in the folder, and the line's
    // answers use the server. Members are destroyed in reverse, so the line goes first and the
    // folder last.
    TemporaryFolder world;
    GameServer server{GameServer::FileIn(world / "")};
    LocalServer line{Lines()};
};

struct Player : OnlinePlayer {
    Player(LossyServer& server, const std::string& saves) : OnlinePlayer(saves, server.Host()), server(server) {
        game->Get<ProfileController>().SetUserName("Ada", false);
        (*game->Get<ProgressControllerFacade>()["Core"]).BonusSetLevel({0, 1, 5});
        EXPECT_TRUE(Ask());
        game->Get<TournamentAnnouncementInfo>().SetAnnouncementShown();
    }
    // Sets the server to the game's time before it asks, so that both agree on which round is
    // running.
    bool Ask() {
        server.now = game->Get<TimeController>().UnixTimeNowSeconds();
        return Wait(tournaments.Refresh());
    }
    /// All that is under way has arrived, or got lost.
    void Settle() {
        server.now = game->Get<TimeController>().UnixTimeNowSeconds();
        // A lost report brings no answer to wait for, so a fixed number of frames is run instead.
        for (int frame = 0; frame < 60; ++frame) Frame();
    }
    // The points show at once, but a test can rely on the server having them only after Settle.
    void Win(int score) { EXPECT_TRUE(tournaments.HandleScoreEarned(TournamentMode::Regular, score)); }
    /// As a window does it.
    CashData TakeAll(const Shared<tournaments::Tournament>& tournament) {
        // Hands over only what isn't activated yet, so a second call for the same tournament
        // passes an empty list and brings nothing.
        return tournaments.ActivateReward(IdOf(tournament), GetNotActivatedRewards(GetGrantedRewards(*tournament)));
    }

    LossyServer& server;
    TournamentController& tournaments = game->Get<TournamentController>();
};

// Starts each test one hour into the round. The clock is shared by the whole process, hence the
// old time is put back at the end.
struct TournamentsTest : testing::Test {
    TournamentsTest() { SetDate(firstMonday + 3600); }
    ~TournamentsTest() override { Clock::SetUtcNow(before); }
    void SetDate(std::int64_t seconds) {
        Clock::SetUtcNow(DateTime::FromUnixSeconds(seconds));
        server.now = seconds;
    }
    // Initialized before the constructor's body calls SetDate, so it holds the time from before
    // the test.
    const DateTime before = Clock::UtcNow();
    TemporaryFolder folder;
    LossyServer server;
};

}

// Tells the same story twice: first the server counts a report and only its answer is lost, then
// the report itself is lost. The game can't tell these apart when it happens, and the scores have
// to come out equal.
TEST_F(TournamentsTest, CountEachPointOnceWhateverGetsLost) {
    for (const bool isDeaf : {false, true}) {
        server.isDeaf = isDeaf;
        // New saves make a new player for the second pass, so his score starts at 0 although the
        // server keeps running.
        TemporaryFolder saves;
        {
            Player player(server, saves / "");
            player.Win(20);
            EXPECT_FALSE(player.tournaments.IsQualified());
            player.Win(15);   // while the first are on their way
            EXPECT_EQ(player.tournaments.CurrentScore(), 35);
            EXPECT_EQ(player.tournaments.CurrentPlace(), 0) << "alone, until the server has told of the others";
            player.Settle();
            EXPECT_EQ(player.tournaments.CurrentScore(), 35);
            // The server's board has 50 rows, where the one made locally has just his own.
            EXPECT_EQ(player.tournaments.ActiveTournament()->leaderBoard->board.size(), 50);

            // The 10 are in doubt when the 7 are won. All must show at once, 35 + 10 + 7 = 52, and
            // the sum must not change when the server tells what it has.
            server.lost = 1;
            player.Win(10);
            player.Settle();
            player.Win(7);
            EXPECT_EQ(player.tournaments.CurrentScore(), 52);
            EXPECT_TRUE(player.Ask());
            player.Settle();
            EXPECT_EQ(player.tournaments.CurrentScore(), 52);
            // An entry left here would be laid over the server's score again.
            EXPECT_TRUE(player.game->Get<TournamentsUIPersistentDataProvider>().Data().unsent.empty());

            // The game is saved while the 100 are still unconfirmed, so the next start has to find
            // out from the server whether they arrived. Either way it is 52 + 100 = 152.
            server.lost = 1;
            player.Win(100);
            player.Save();
            player.Settle();   // and the game is killed
        }
        Player again(server, saves / "");
        again.Settle();
        EXPECT_EQ(again.tournaments.CurrentScore(), 152);
        // One more refresh must not add them a second time.
        EXPECT_TRUE(again.Ask());
        EXPECT_EQ(again.tournaments.CurrentScore(), 152);
        EXPECT_EQ((*again.tournaments.ActiveTournament()->leaderBoard).board.size(), 50);
    }
}

// Three orders of 12 likes make 36 for each level. The lost level in the middle brings nothing, so
// two wins give 72, and the smiles don't count in a round for likes.
TEST_F(TournamentsTest, CountWhatWonLevelsBring) {
    Player player(server, folder / "");
    const LevelId id{0, 1, 5};
    const LevelInfo level{.LevelId = id.ToString()};
    OrderReward order;
    order.Set(ObjectiveType::Likes, 12);
    order.Set(ObjectiveType::Smile, 1);
    for (const bool isWon : {true, false, true}) {
        EventManager::Fire(Level_Started{level, id});
        for (int i = 0; i < 3; ++i) EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order});
        EventManager::Fire(Level_End{.Win = isWon});
    }
    EXPECT_EQ(player.tournaments.CurrentScore(), 2 * 36);
}

// The prize for qualifying is taken while no answer comes back, then the game restarts after the
// round has ended and takes the rest. Nothing may be given twice, neither after a refresh nor
// after the restart.
TEST_F(TournamentsTest, GiveEachPrizeOnceAndGoOnWithTheNextRound) {
    LogRecorder log;
    std::string id;
    {
        Player player(server, folder / "");
        player.Win(3000);
        player.Settle();
        id = IdOf(player.tournaments.ActiveTournament());
        EXPECT_TRUE(player.tournaments.IsQualificationRewardAvailable());
        server.lost = 100;   // it hears, but is not heard
        const auto active = player.tournaments.ActiveTournament();
        std::vector<Shared<Reward>> forQualifying;   // all together may have earned a gift as well
        for (Reward& reward : active->meta->qualificationRewards->rewards) forQualifying.push_back(reward);
        EXPECT_EQ(player.tournaments.ActivateReward(id, forQualifying).GetItemAmount("ImmortalityBuff"), 600);
        // No answer has come yet, so it is the local state that remembers the prize as taken.
        EXPECT_TRUE(player.tournaments.ActivateReward(id, forQualifying).IsEmpty());
        // A fresh state from the server is laid over the local one here, and the prize must still
        // count as taken.
        EXPECT_TRUE(player.Ask());
        EXPECT_FALSE(player.tournaments.IsQualificationRewardAvailable());
        player.Save();
    }
    // Hour 120 lies past hour 96, when the next round begins, so the first one is over.
    SetDate(firstMonday + 5 * wholeDay);
    server.lost = 0;
    Player again(server, folder / "");
    again.Settle();
    const auto over = again.tournaments.CompleteTournament();
    ASSERT_EQ(IdOf(over), id);
    EXPECT_NE(IdOf(again.tournaments.ActiveTournament()), id);
    EXPECT_EQ(again.tournaments.CurrentScore(), 0);
    const CashData prize = again.TakeAll(over);
    EXPECT_EQ(prize.GetItemAmount("CrystalCurrency"), 6);   // of the first place
    EXPECT_LT(prize.GetItemAmount("ImmortalityBuff"), 2 * 1200) << "what he has had for qualifying is not in it";
    again.Settle();
    EXPECT_TRUE(again.Ask());
    // The tournament stays the completed one after all is taken, only with nothing left in it.
    EXPECT_TRUE(again.TakeAll(again.tournaments.CompleteTournament()).IsEmpty());
    // The finished round keeps the league it was played in, while the profile already names the
    // next.
    EXPECT_EQ(again.tournaments.GetTournamentLeague(*again.tournaments.CompleteTournament()), League::Iron);
    EXPECT_EQ(again.tournaments.LocalState()->profile->likesLeague, League::Bronze);
    // Each event may be logged once: the first line that holds it is cut out, and the same text
    // must not turn up again in the rest of the log.
    for (const char* told : {"tournament_start {", "tournament_finish {"}) {
        const std::size_t first = log.text.find(told);
        ASSERT_NE(first, std::string::npos) << told;
        const std::size_t line = log.text.find('\n', first);
        EXPECT_EQ(log.text.find(log.text.substr(first, line - first), line), std::string::npos) << told;
    }
}

// The clock jumps three weeks ahead, the round seems over and its prize is taken; then the clock
// goes back into the round. The round has to go on with its score, yet its prize must not come a
// second time.
TEST_F(TournamentsTest, GoOnAfterTheClockWasWeeksAhead) {
    Player player(server, folder / "");
    player.Win(600);
    player.Settle();
    const std::string id = IdOf(player.tournaments.ActiveTournament());
    SetDate(firstMonday + 21 * wholeDay);
    EXPECT_TRUE(player.Ask());
    EXPECT_FALSE(player.TakeAll(player.tournaments.CompleteTournament()).IsEmpty());
    player.Settle();
    SetDate(firstMonday + 2 * wholeDay);
    EXPECT_TRUE(player.Ask());
    // The same tournament has moved back from completed to active, with its 600 points: 100 more
    // make 700.
    ASSERT_EQ(IdOf(player.tournaments.ActiveTournament()), id);
    EXPECT_FALSE(player.tournaments.CompleteTournament());
    player.Win(100);
    player.Settle();
    EXPECT_EQ(player.tournaments.CurrentScore(), 700);
    // Now the round ends a second time. The marks on taken prizes must have lasted from completed
    // to active and back.
    SetDate(firstMonday + 5 * wholeDay);
    EXPECT_TRUE(player.Ask());
    const auto over = player.tournaments.CompleteTournament();
    ASSERT_EQ(IdOf(over), id);
    EXPECT_EQ(player.TakeAll(over).GetItemAmount("CrystalCurrency"), 0) << "he has had the prize of his place";
}

TEST_F(TournamentsTest, RemindOfTheirEndAndOfTheNextOne) {
    Player player(server, folder / "");
    const auto told = [&] {
        std::vector<NotificationTimeData> reminders;
        player.game->Get<TournamentReminders>().AddPushNotificationsData(reminders);
        std::string all;
        // Gives whole hours since the round began, so 96 is the start of day four and 93 lies
        // three hours before it.
        for (const NotificationTimeData& each : reminders) all += Format("{0} {1}, ", each.id, (each.time.UnixSeconds() - firstMonday) / 3600);
        return all;
    };
    EXPECT_EQ(told(), "TournamentLikesEnd 93, TournamentSmilesStart 96, ");
    player.game->Get<ProgressControllerFacade>()["Core"]->BonusSetLevel({0, 3, 0});
    EXPECT_EQ(told(), "TournamentLikesEnd 93, TopGradeStart 96, SkyVoyageStart 264, ") << "the last hotel has letters and balloons in turn";
}

// Points won offline must not follow the player into another save that is loaded over his own.
TEST_F(TournamentsTest, BelongToTheSaveThatHasWonThem) {
    Player player(server, folder / "");
    player.Win(40);
    player.Settle();
    // Without a network the 60 stay unsent, and the score still shows 40 + 60 = 100.
    player.game->Get<INetworkInfoProvider>().SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    player.Win(60);
    EXPECT_EQ(player.tournaments.CurrentScore(), 100);

    // The other save is a copy with new union data, so its score and prizes can't be told apart by
    // progress, only by who it belongs to.
    PlayerState other = player.game->Get<IStateProvider>().State();
    other.unionData = New<UnionData>();
    other.unionData->userId = std::string(36, 'b');
    EXPECT_TRUE(player.Wait(player.game->Get<GameState>().TakeOver(other)));
    player.game->Get<INetworkInfoProvider>().SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);
    // Settling before and after the question gives points that were wrongly kept time to be sent
    // and to come back in the score.
    player.Settle();
    EXPECT_TRUE(player.Ask());
    player.Settle();
    EXPECT_EQ(player.tournaments.CurrentScore(), 0);
}

TEST_F(TournamentsTest, AskTheServerSeldomWhileNobodyPlays) {
    Player player(server, folder / "");
    player.Win(40);
    player.Settle();
    // Leaves out the calls made while starting and reporting.
    server.calls = 0;
    constexpr int minutes = 30;
    // The clock moves by hand, one second for every two frames, so half an hour passes as fast as
    // the frames can run.
    for (int second = 0; second < minutes * 60; ++second) {
        Clock::Advance(1);
        server.now = player.game->Get<TimeController>().UnixTimeNowSeconds();
        player.Frame();
        player.Frame();
    }
    // The lower bound shows that the game does keep asking: over 30 calls in 30 minutes, and at
    // most 90.
    EXPECT_GT(server.calls, minutes);
    EXPECT_LE(server.calls, 3 * minutes);
}

}
