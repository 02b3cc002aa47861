#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Alarm.h"
#include "meta/ranking/Ranking.h"
#include "tournaments/local/LocalLeaderBoardConfig.h"
#include <functional>

namespace velmora {

class LocalLeaderBoardLogger;
struct Game_SecondChanceUsed;
struct Level_End;
struct PurchaseFinished;
namespace state::tournaments {
struct FakeLeaderboardData;
struct FakeLeaderboardParticipantData;
}

/// In their order. Nobody before the player has scored.
std::vector<Ranking::Row> RowsOf(const state::tournaments::FakeLeaderboardData& board);

/// What the board asks of whose it is.
struct LeaderBoardOwner {
    std::function<state::tournaments::FakeLeaderboardData&()> saved;
    std::function<DateTime()> now;   // its clock
    std::function<bool()> hasLives;
    std::string name;   // of the log for testers
};

/// Opponents who don't exist. Each plays a level from time to time, also while the game is closed, but not at night. Nobody gets away:
/// who leads the player by a day's work rests. They begin when the player has his first points.
class LocalFakeLeaderBoard : public Object {
public:
    LocalFakeLeaderBoard(const LocalLeaderBoardConfig& config, LeaderBoardOwner owner);
    ~LocalFakeLeaderBoard() override;

    /// Goes on with who is there, or invites others.
    void Start(DateTime end);
    void Stop();
    /// Lets them play what they have missed.
    void Advance();

    std::vector<Ranking::Row> GetOrderedParticipants() const { return RowsOf(owner.saved()); }
    int Score() const;
    void SetLocalPlayerScore(int score);
    std::string GroupId() const;
    CallbackList<> OnLeaderBoardUpdated;

    // For testers
    void DebugSetBotScore(int index, int score);
    bool IsLogged() const { return bool(logger); }
    void SetLogged(bool is);
    std::string LogFile() const;

private:
    using Participant = state::tournaments::FakeLeaderboardParticipantData;
    Participant* Me() const;
    void Invite();
    const FakeLeaderboardParticipantsGroupConfig& Group() const;
    TimeSpan GetOnlineAttemptsInterval() const;
    void CompleteLevels(DateTime moment);
    std::string TryToCompleteLevel(Participant& bot, int index, DateTime moment, int& earned);
    void RecalculateParticipants();
    void SetAlarm();
    void Pause(std::int64_t ticks);
    void Note(std::string_view action, DateTime moment, const std::string& result, const Participant* who = nullptr, int earned = 0);
    void OnSecondChance() { Pause(config.pauseBySecondChanceSpanTicks); }
    void OnPurchase(const PurchaseFinished& purchase);
    void OnLevelEnd(const Level_End& level);

    const LocalLeaderBoardConfig& config;
    const LeaderBoardOwner owner;
    DateTime end;   // DateTime::Min: it doesn't run
    int playerLoseStreak = 0;
    Alarm alarm;
    std::unique_ptr<LocalLeaderBoardLogger> logger;
};

}
