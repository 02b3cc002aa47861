#pragma once
#include "engine/record/Fields.h"
#include "state/wallet/WalletFlowMessage.h"
#include "ui/lobby/IOwnLives.h"

namespace velmora {

class BalanceWidgetRetainedStorage;
class IStateProvider;
class LivesWalletController;
class Ticker;
class TimeController;
class WalletController;
struct LevelInfo;
struct Level_End;
struct Level_Started;

struct LivesModelConfig {
    std::vector<int> ticketsCooldownSeconds;   // until the next one, by how many there are; the last counts for all beyond
    int restoreCountThreshold = 0;             // no more than that come back
    int freeLivesCountAtStart = 0;
    int restoreLivesPrice = 0, restoreLivesCount = 0;   // what the event asks for a refill, and what it gives

    TimeSpan GetLiveCooldown(int currentLivesCount) const;
    void Describe(Fields& f);
    void Check();
};

/// Where an event saves what belongs to its lives. Their number is in the wallet.
struct LivesProfile {
    std::int32_t& freeLivesCount;
    std::int64_t& liveRestoreStartUnixSeconds;
    std::string& livesLastEventId;
};

/// The lives for the levels of an event, which has some of its own. Starting a level takes one, winning it gives that back, and those
/// that are missing return one by one. Who has a free life starts with that instead, and keeps it until he wins.
///
/// The lives of the hotel levels are LivesController's.
class LivesModel : public Object, public IOwnLives {
public:
    LivesModel(LivesWalletController& livesWallet, LivesModelConfig config);

    int GetLivesCount() const;
    const std::string& LiveItemId() const;
    bool HasFreeLive() const { return Saved().freeLivesCount != 0; }
    bool CanStartLevel() const override { return HasFreeLive() || GetLivesCount() > 0; }
    bool CheckCanStartRestoreLives() const;
    DateTime GetLiveRestoreTimeUtc() const;   // DateTime::Max: none is on its way

    /// A negative number takes some, as far as there are.
    void AddLives(int count, const WalletFlowMessage& message);
    virtual void ClearProfileData();

    int LivesCount() const override { return GetLivesCount(); }
    bool IsMaxLives() const override { return GetLivesCount() >= GetRestoreLivesCountThreshold(); }
    TimeSpan LiveRestoreTimer() const override;
    TimeSpan InfiniteLivesTimer() const override { return {}; }

    bool AreHere() const override { return false; }
    bool IsLiveAtStake() const override { return levelLiveConsumed; }
    std::string Picture() const override;
    int SoldAtOnce() const override { return config.restoreLivesCount; }
    CashData Price() const override;
    bool Buy() override;

protected:
    /// Its owner calls this once it can be asked everything below.
    virtual void Start();
    virtual LivesProfile Saved() const = 0;
    virtual bool CheckLevelMatch(const LevelInfo& level) const = 0;
    virtual bool IsRestoring() const { return true; }
    virtual int GetRestoreLivesCountThreshold() const { return config.restoreCountThreshold; }
    virtual bool IsGivenBackForWin() const { return true; }
    virtual WalletFlowMessage LiveConsumedOnLevelStartFlowMsg() const { return {"level_start", "live_consumed"}; }
    virtual WalletFlowMessage LevelEndLiveRestoredFlowMsg() const { return {"level_end_live_restored", "levels_model"}; }

    void SetFreeLivesCount(int count);
    void RefillToThreshold(const WalletFlowMessage& message);
    /// Also after a change of the threshold.
    void RestoreLives();

    const LivesModelConfig config;

private:
    void SetRestoreStart(std::int64_t unixSeconds);
    void OnLivesCountChanged();
    void OnLevelStarted(const Level_Started& event);
    void OnLevelEnd(const Level_End& event);

    LivesWalletController& livesWallet;
    BalanceWidgetRetainedStorage& balanceWidgetRetainedStorage = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    Lazy<WalletController> wallet = Inject();
    bool isCycleRunning = false, levelLiveConsumed = false;
};

/// They begin anew with each occurrence of the event, and come back only while one runs.
class EventLivesModel : public LivesModel {
public:
    using LivesModel::LivesModel;
    void ClearProfileData() override;

protected:
    virtual std::string CurrentEventId() const = 0;   // empty: none runs
    /// Who knows of the event calls this when one has started or ended.
    void CheckEvent();
    void Start() override;
    bool IsRestoring() const override { return !CurrentEventId().empty(); }
    virtual WalletFlowMessage RestoreLivesOnTournamentStartedMsg() const { return {"lives_model", "tournament_started"}; }
    virtual WalletFlowMessage RestoreLivesOnTournamentFinishedMsg() const { return {"lives_model", "tournament_finished"}; }
};

}
