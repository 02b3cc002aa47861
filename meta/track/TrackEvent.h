#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "engine/message/Records.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/rewards/RewardTrack.h"
#include "meta/schedule/LiveEvent.h"

namespace velmora {

class ProgressControllerFacade;
struct LevelInfo;

/// Where the way of the player through one occurrence is saved.
struct TrackRecord {
    int& score;
    Values<int>& rewards;         // which he has taken
    bool* isFinished = nullptr;   // the whole track; none: then the event answers IsFinished itself
    int* best = nullptr;          // the highest score so far: what it has reached stays. None: when the score falls, that is credited
};

/// A live event in which won levels lead along a track, from chest to chest: a growing flower, a cake, a road.
///
/// One is a schedule, its tracks, and where it is saved; docs/events.md shows it whole. What the player has not taken when its time is
/// over is credited then.
class TrackEvent : public LiveEvent, public RewardTrack {
public:
    TrackEvent(std::string name, EventSchedule schedule, std::string featureKey = "", std::string remoteKey = "");

    bool NeedShowAnnounceWindow() const override { return LiveEvent::NeedShowAnnounceWindow() && !Marks().empty(); }

    int Score() const override;
    int FeatureScore() const override { return Score(); }
    void HandleScoreEarned(int count, const WalletFlowMessage& message);
    CallbackList<ItemCountDiff> OnScoreChanged;
    CallbackList<int, int> OnProgressMilestoneChanged;   // the one in progress before, and now; -1: none

    /// Which milestone is shown: the one in progress, or the last when all are complete; -1: none.
    int ActualMilestoneIndex() const;
    bool IsReached(int mark) const override;
    bool IsReceived(int mark) const override;
    bool Receive(int mark) override;

    /// How the player sees a reward of this event.
    RewardDisplayingModel Present(CashData reward) const;
    /// What he has reached and not taken.
    virtual std::optional<OwedReward> Owed();

protected:
    /// The track of an occurrence, which stays the same until it ends.
    virtual std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event) = 0;
    /// Without `orNew` only when there is one.
    virtual std::optional<TrackRecord> SavedTrack(const std::string& eventId, bool orNew) const = 0;
    bool HasTakenPart() const override { return Score() > 0; }
    virtual Hotels CountedHotels() const { return Hotels::NewestOfItsLine; }
    /// Points for winning one of their levels. Asked when it starts: whatever changes until its end, that is what the player gets.
    virtual int Worth(const LevelInfo&, std::string_view) const { return 1; }
    virtual void LevelStarted(const LevelInfo* level);
    virtual void LevelEnded(bool isWon);
    /// May be less than before.
    void SetScore(int score, const WalletFlowMessage& message);
    OwedReward OwedPresent(CashData reward, std::function<void()> pay) const;
    /// The event was switched off, and this had been reached. It is credited, or waits for the player.
    virtual void SettleDisabledEvent(const CashData& owed);

    LevelInPlay& played = Inject();
    std::string trackId;   // the occurrence whose track it is
    ProgressControllerFacade& progress = Inject();

    void SetReceived(int mark) override { SavedTrack(trackId, true)->rewards.Add(RewardKey(mark)); }
    bool IsFinished(const std::string& eventId) const override;
    void TimeOver() override;
    void ForgetEvents() override { ShowTrack(nullptr); }
    void SwitchedOff() override;

private:
    void Refreshed() override { ShowTrack(CurrentEventConfig()); }
    void StateReplaced() override { ShowTrack(nullptr); }
    WalletFlowMessage RewardSource(int mark) const override;

    void ShowTrack(const LiveopsConfigData* event);
    int RewardKey(int mark) const;
    void OnLevelStarted(const Level_Started& level);
    /// A clock that is set back ends it early, and it may not be seen again.
    void OnBeforeEnd() { ReceiveAllAvailableRewards(); }

    int worth = 0;   // of the level that is played
};

/// For OwedRewards. The event is made when the game is ready for it, which may be after the lobby.
template <class Event> std::optional<OwedReward> OwedBy() {
    DependenciesOfOptionalFeatures& needed = Inject();
    if (!needed.AreReady()) return {};
    Event& event = Inject();
    return event.Owed();
}

}
