#pragma once
#include "events/cake/WinStreakCakeDataSet.h"
#include "meta/track/StreakEvent.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

class AdsController;
namespace state::win_streak_cake {
struct WinStreakCakeData;
struct WinStreakCakeEventData;
}

/// The cake: each won level bakes it higher, and a present waits on each of its tiers. A lost level takes it back to the last whole one.
class WinStreakCakeFacade : public StreakEvent {
public:
    explicit WinStreakCakeFacade(ApplicationConfig<WinStreakCakeDataSet>& cakes = Inject());

    /// Its part of the player's state. Ask for it anew each time.
    state::win_streak_cake::WinStreakCakeData& Saved() const;
    /// What is saved of this cake, or nothing.
    state::win_streak_cake::WinStreakCakeEventData* SavedEvent() const;
    /// Of this cake; null when nothing runs.
    const WinStreakCakeEventConfigData* Settings() const;

    bool IsAvailableCurrentRegion() const;
    /// So many tiers are whole, and so much of the next.
    float Height(float points) const;
    float Height() const { return Height(float(Score())); }

    // The present of a tier, and what an ad adds to it
    const CashData& BonusOf(int mark) const;
    CashData RewardOf(int mark) const override;
    /// Of all tiers whose presents wait.
    CashData AvailableBonus() const;
    /// True when the ad was seen, and all of both is the player's.
    Task<bool> TryReceiveAdsRewardAsync();
    std::vector<ItemVisualData> SortRewardByPriority(std::vector<ItemVisualData> items) const;

    /// For testers: just there, and what waits from there on has not been taken.
    void DebugGoTo(int mark);

private:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    EventMarks SavedMarks(const std::string& eventId) const override;
    std::optional<TrackRecord> SavedTrack(const std::string& eventId, bool orNew) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    void ForgetEvents() override;
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event) override;
    Hotels CountedHotels() const override { return Hotels::NewestOfItsLine; }
    int Worth(const LevelInfo& level, std::string_view branch) const override;
    int Floor() const override;
    WalletFlowMessage RewardSource(int mark) const override;

    const WinStreakCakeDataSet& cakes;
    int markByAd = -1;   // which is paid just now, after an ad
    AdsController& ads = Inject();
};

}
