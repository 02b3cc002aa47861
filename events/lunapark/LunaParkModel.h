#pragma once
#include "events/lunapark/LunaParkDataSet.h"
#include "meta/schedule/EventBonusModel.h"
#include "meta/track/StreakEvent.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class TimeController;
namespace state::luna_park {
struct LunaParkData;
struct LunaParkEventModelData;
}

/// The luna park: each won level drives the player's car on by a pin, from present to present. A lost one rolls it back to the gate
/// behind it, unless he has the better car, which brakes.
///
/// Its track has a mark for each pin. Each milestone begins with a gate, which has no present; the last mark is the road's end.
class LunaParkModel : public StreakEvent {
public:
    explicit LunaParkModel(ApplicationConfig<LunaParkDataSet>& parks = Inject());

    /// Its part of the player's state. Ask for it anew each time.
    state::luna_park::LunaParkData& Saved() const;

    // The road
    int PinAt(int score) const;   // the last that it reaches; -1: there is no road
    int CurrentPin() const { return PinAt(Score()); }
    float Place() const;   // the same, and how much of the way to the next
    int RoadEnd() const { return int(Marks().size()) - 1; }
    /// Counted from its gate.
    int PinInMilestone(int mark) const;
    /// Of its milestone.
    int LastPin(int mark) const;
    /// The furthest one that has a present for the player; -1: none. The road's end is not asked.
    int LastWaitingPin() const;
    int AvailableToReceiveRewardsCount() const;
    /// As with a lost level.
    void HandleScoreLost(const WalletFlowMessage& message) { SetScore(Floor(), message); }
    bool IsMainRewardReceived() const { return !Marks().empty() && IsReceived(RoadEnd()); }
    bool IsReceived(int mark) const override;

    // The better car, for one occurrence
    bool IsBonusActivated() const { return bonus.IsBonusActivated(EventId()); }
    /// For the occurrence that the save names, also before it is ready. When that has no use for it any more, for the next.
    void ActivateBonus(const WalletFlowMessage& message);
    EventBonusModel bonus;
    /// It stopped a car that would have rolled back, and the player has not seen that.
    bool hasBraked = false;

    /// The player goes through it as long as he is not at its end.
    bool IsUIActive() const { return IsOpen() && !IsTimeOver() && !IsMainRewardReceived(); }
    /// He has everything, and was not told yet how it ended.
    bool IsEndDue() const;
    void HandleEndShown();
    std::optional<OwedReward> Owed() override;

private:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    EventMarks SavedMarks(const std::string& eventId) const override;
    std::optional<TrackRecord> SavedTrack(const std::string& eventId, bool orNew) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    void ForgetEvents() override;
    bool IsFinished(const std::string& eventId) const override;
    void TimeOver() override;

    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event) override;
    CashData Prizes(const LiveopsConfigData& event) const override;
    int Worth(const LevelInfo& level, std::string_view branch) const override;
    int Floor() const override { return IsBonusActivated() ? Score() : Gate(); }
    int Gate() const;
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override;

    void OnStarted();
    void OnReady();
    void OnLevelEnd(const Level_End& level);

    const LunaParkDataSet& parks;
    TimeController& time = Inject();
};

}
