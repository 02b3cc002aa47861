#pragma once
#include "meta/schedule/LiveEvent.h"
#include "state/wallet/WalletFlowMessage.h"
#include "tournaments/local/LocalFakeLeaderBoard.h"

namespace velmora {

class LevelInPlay;
class WalletController;
namespace state::tournaments {
struct TournamentsModelData;
}

/// A tournament that the game runs by itself, at the dates of a live event, against opponents who don't exist.
///
/// When its time is over and no level of it is played any more, the place is kept for the lobby, which pays its prize with
/// ReceiveAllRewards. Whatever nobody has taken is credited before the next one ends.
class LocalTournamentsModel : public LiveEvent {
public:
    LocalTournamentsModel(std::string name, EventSchedule schedule, const LocalTournamentModelConfig& config);

    int FeatureScore() const override { return Score(); }
    int Score() const { return IsActive() && board ? board->Score() : 0; }
    /// Nobody before the player has scored.
    std::vector<Ranking::Row> Board() const;
    std::map<int, CashData> PlacePrizes() const { return Tournament().PlacePrizes(); }
    void HandleScoreEarned(int score, const WalletFlowMessage& message);

    // The one that ended last
    std::string CompletedId() const;   // empty: none
    std::vector<Ranking::Row> CompletedBoard() const;
    int CompletedPlace() const;   // -1: he had no points
    /// The player has not heard yet how it has ended.
    bool IsResultNew() const;
    void SetResultShown();
    bool IsAnyRewardAvailable() const { return !PlaceReward().IsEmpty(); }
    CashData PlaceReward() const;   // that waits
    /// Credits it. Gives what came.
    CashData ReceiveAllRewards();

    CallbackList<ItemCountDiff> OnScoreEarned;
    CallbackList<> OnRoomIdReceived;   // the player is on the board
    CallbackList<> OnTournamentFinished;
    LocalFakeLeaderBoard* LeaderBoard() { return board.get(); }   // null: nothing runs

protected:
    virtual state::tournaments::TournamentsModelData& SavedTournaments() const = 0;
    virtual bool IsLevelPlayed() const = 0;   // one of its own
    virtual bool HasLives() const = 0;
    virtual WalletFlowMessage LeaderBoardRewardsFlowMessage() const = 0;
    /// It may end now: somebody who held it up is done.
    void CheckEnd();

    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    void Refreshed() override;
    void StateReplaced() override { board = nullptr; }
    void ForgetEvents() override;

    WalletController& wallet = Inject();

private:
    std::string SettingId() const;
    const LocalTournamentConfig& Tournament() const { return config.FindTournamentConfig(SettingId()); }
    void OnBoardUpdated() { OnDataUpdated(); }
    void Finish();

    const LocalTournamentModelConfig& config;
    std::unique_ptr<LocalFakeLeaderBoard> board;
    std::string boardId;
    TimeController& time = Inject();
};

}
