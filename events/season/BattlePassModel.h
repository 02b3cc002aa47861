#pragma once
#include "core/settings/RemoteSwitch.h"
#include "events/season/BattlePassDataSet.h"
#include "events/season/BattlePassSkinInfo.h"
#include "meta/schedule/LiveEvent.h"
#include "state/configs/ApplicationConfig.h"
#include <algorithm>

namespace velmora {

class AdsController;
class BattlePassPersistentDataProvider;
class BuffController;
class LivesController;
class PlayerCommonStatsProvider;
class PurchasesController;
namespace state::battle_pass {
struct BattlePassProfileData;
struct BattlePassEventProfileData;
}

struct BattlePassScheduleSet : ScheduleDataSet {};

/// The season: won levels bring points, and those lead along a road of presents for four weeks. Its last present, for ticket holders,
/// comes again and again.
///
/// What the player has reached and not taken when a season is over is his all the same: the lobby hands it out, and if it never comes
/// to that, the next season does before it begins.
class BattlePassModel : public LiveEvent, public Pass {
public:
    explicit BattlePassModel(ApplicationConfig<BattlePassDataSet>& data = Inject());

    // The road
    int MarksCount() const { return int(marks.size()); }   // with the one that comes again, which is the last
    bool IsRepeated(int mark) const { return mark >= MarksCount() - 1; }
    PassMark Mark(int index) const override;
    int Score() const override;
    bool HasTicket() const override;
    bool IsTaken(int index, PassLine line) const override;
    const BattlePassDataSet& Data() const { return data; }
    const BattlePassEventInfo* EventInfo() const;   // of this season, or none
    DataFile<BattlePassSkinInfo> Skin() const { return SkinId(); }

    // Points and ticket
    bool CheckCanApplyScore() const { return IsActive() && !IsTimeOver(); }
    bool HandleScoreEarned(int count, const WalletFlowMessage& message);
    /// For the season whose road is open. Without one, or when that has a ticket, it is for the next.
    void HandleTicketPurchased(const WalletFlowMessage& message);
    // For testers
    void ClearTickets();
    void UndoReceiveAllRewards();
    /// Points from anywhere: what no season takes becomes something else, and waits as long as nobody knows whether one runs.
    void Credit(int points, const WalletFlowMessage& message);
    /// What they would become; nothing while a season takes them.
    CashData ExchangeOf(int points) const;
    CallbackList<ItemCountDiff> OnScoreEarned, OnTicketActivated;
    CallbackList<int> OnMilestoneCompleted;   // the mark

    /// The player knows of the season: its tile and widgets may show.
    bool IsBattlePassUIActive() const { return IsOpen() && canShowUI; }
    bool IsTicketOnSale() const { return IsBattlePassUIActive() && !HasTicket() && !IsTooLateForTicket(); }
    /// In the last hour it is sold for presents that wait, and not for the first alone.
    bool IsTooLateForTicket() const { return IsTimeOver() || (IsLastHour() && Count(PassState::NeedsTicket) < 2); }
    bool IsLastHour() const { return EventEndTimeSpan() < TimeSpan::FromHours(1); }
    /// So many may still bring something.
    int MarksInReach() const { return IsLastHour() ? std::min(ReachedMarks(), MarksCount()) : MarksCount(); }
    /// A free present may be followed by another one for an ad, as long as there is no ticket.
    bool IsActiveBonusRewardFree() const;
    /// Whether an ad for a present is offered in a window of its own.
    bool NeedShowAdPopupForFreeReward() const;
    int FeatureScore() const override { return Score(); }

    // Hotels whose levels bring twice the points, in all seasons
    bool HasHotelDoubleScoreBonus(const std::string& hotel) const;
    void SetHotelDoubleScoreBonus(const std::string& hotel, bool has);

    /// Its time is over, and no ticket for it is on its way. Nobody waits for one longer than some days.
    bool CanFinish() const;
    /// Then all that is Ready becomes the player's, and the next season may begin. Gives what it was.
    CashData Finish();

private:
    state::battle_pass::BattlePassProfileData& Profile() const;
    state::battle_pass::BattlePassEventProfileData& Saved() const;
    static state::battle_pass::BattlePassProfileData& ProfileOf(state::PlayerState& state);
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    bool HasTakenPart() const override { return Score() > 0; }
    bool MayStart(const LiveopsConfigData& event) const override;
    void Refreshed() override;
    void StateReplaced() override { ShowRoad(""); }
    void TimeOver() override { OnPassChanged(); }
    void SwitchedOff() override { Settle(); }
    void ForgetEvents() override;
    CashData Prizes(const LiveopsConfigData& event) const override;

    void SetTaken(int index, PassLine line) override;
    bool IsOffered(int index, PassLine line) const override;
    WalletFlowMessage RewardSource(int index, PassLine line) const override;

    bool IsRunning() const { return !Scheduler().EventId().empty() && !IsTimeOver(); }   // also while its pictures are on their way
    void Begin(const std::string& eventId);
    void Settle();
    void End();
    bool GoOn();
    void Reset();
    void ForgetPresents();
    void ShowRoad(const std::string& eventId);
    PassReward MakeReward(const BattlePassRewardConfig& config, int mark, bool isPaid, const CashData& more = {}) const;
    void NoteReached(int from);
    void TakeWaitingScore();
    void OnReady();
    void TakeFirstPaidReward();
    int MoreLives() const;

    const BattlePassDataSet& data;
    RandomRewardProvider& randomRewards = Inject();
    ConditionProvider& conditions = Inject();
    BattlePassPersistentDataProvider& shownData = Inject();
    PlayerCommonStatsProvider& stats = Inject();
    TimeController& time = Inject();
    AdsController& ads = Inject();
    LivesController& lives = Inject();
    BuffController& buffs = Inject();
    Lazy<PurchasesController> purchases = Inject();
    RemoteSwitch freeRewardWithAds{"BattlePassFreeRewardWithAds"}, bonusRewards{"BattlePassBonusRewards"};
    std::string roadId;   // the season whose road it is
    std::vector<PassMark> marks;
    std::vector<std::pair<int, PassLine>> presentsOfLives;   // the lives ask in each frame
    bool canShowUI = false;                                  // not when the game started after its end
};

}
