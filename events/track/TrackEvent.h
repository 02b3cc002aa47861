#pragma once
#include "events/schedule/LiveEvent.h"
#include "events/track/TrackEventDataSet.h"

namespace velmora {

class PlayerCommonStatsProvider;
namespace state::floret {
struct FloretData;
struct FloretEventModelData;
}
struct Level_Started;

/// A live event in which each won level leads on along a track, from chest to chest. The growing flower is the first of them.
///
/// One is a schedule, a data set with tracks, and where it is saved; docs/events.md shows it whole. What the player has not taken
/// when its time is over is credited then, and what he is owed when it is switched off waits for him in the lobby.
class TrackEvent : public LiveEvent, public RewardTrack {
public:
    TrackEvent(std::string name, EventSchedule schedule, const TrackEventDataSet& tracks);

    const TrackEventDataSet& Tracks() const { return tracks; }
    /// Its part of the player's state. Ask for it anew each time.
    virtual state::floret::FloretData& Saved() const = 0;

    // Each occurrence is announced once, in the lobby. Only then does it count.
    bool WindowShowed() const;
    bool NeedShowAnnounceWindow() const;
    void HandleAnnounceShown();
    bool WindowShowedThisSession() const { return windowShowedThisSession; }

    int Score() const override;
    void HandleScoreEarned(int count, const WalletFlowMessage& message);
    CallbackList<ItemCountDiff> OnScoreChanged;
    CallbackList<int, int> OnProgressMilestoneChanged;   // the one in progress before, and now

    /// Which milestone is shown: the one in progress, or the last when all are complete; -1: none.
    int ActualMilestoneIndex() const;
    /// By how many wins a day the player's track was chosen; -1: nothing runs.
    int UserGroup() const;
    bool IsReceived(int mark) const override;
    bool Receive(int mark) override;

    /// What the player is owed from an event that was switched off.
    CashData DisabledEventRewards() const;
    void ApplyDisabledEventRewards();

protected:
    /// Points for a won level; 0: it does not count. Asked when the level starts.
    virtual int Worth() const;

private:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    EventMarks SavedMarks(const std::string& eventId) const override;
    bool IsFinished(const std::string& eventId) const override;
    void Refreshed() override;
    void StateReplaced() override { ShowTrack(nullptr); }
    void TimeOver() override;
    void ForgetEvents() override;
    void SwitchedOff() override;
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override;

    state::floret::FloretEventModelData* FindRecord(const std::string& eventId) const;
    state::floret::FloretEventModelData& Record(const std::string& eventId) const;   // made when it is not there
    void ShowTrack(const LiveopsConfigData* event);
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event);
    int RewardKey(int mark) const;
    void OnLevelStarted() { levelWorth = Worth(); }
    void OnLevelEnd(const Level_End& event);
    void OnBeforeEnd();

    const TrackEventDataSet& tracks;
    PlayerCommonStatsProvider& stats = Inject();
    IProgressControllerFacade& progress = Inject();
    std::string trackId;   // the occurrence whose track it is
    int levelWorth = 0;
    bool windowShowedThisSession = false;
};

}
