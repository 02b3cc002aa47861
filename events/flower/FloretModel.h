#pragma once
#include "events/flower/FloretDataSet.h"
#include "meta/track/TrackEvent.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class PlayerCommonStatsProvider;
namespace state::floret {
struct FloretData;
}

struct FloretScheduleSet : ScheduleDataSet {};

/// The growing flower: each won level lets it grow, and opens chests on the way. Who wins more levels a day has a longer track.
class FloretModel : public TrackEvent {
public:
    explicit FloretModel(ApplicationConfig<FloretDataSet>& tracks = Inject());

    /// Its part of the player's state. Ask for it anew each time.
    state::floret::FloretData& Saved() const;
    const FloretDataSet& Tracks() const { return tracks; }
    /// By how many wins a day the player's track was chosen; -1: nothing runs.
    int UserGroup() const;

    /// What the player is owed from a flower that was switched off.
    CashData DisabledEventRewards() const;
    void ApplyDisabledEventRewards();
    std::optional<OwedReward> Owed() override;

private:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    EventMarks SavedMarks(const std::string& eventId) const override;
    std::optional<TrackRecord> SavedTrack(const std::string& eventId, bool orNew) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event) override;
    CashData Prizes(const LiveopsConfigData& event) const override;
    void SettleDisabledEvent(const CashData& owed) override;
    void ForgetEvents() override;
    void SwitchedOff() override;

    const FloretDataSet& tracks;
    PlayerCommonStatsProvider& stats = Inject();
};

}
