#pragma once
#include "events/marathon/ShoppingMarathonDataSet.h"
#include "meta/track/TrackEvent.h"
#include "shop/Offer.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class OffersFiltersController;
class PurchasesController;
struct Payment;
struct PurchaseRequest;
namespace state::shopping_marathonData {
struct ShoppingMarathonData;
}

struct ShoppingMarathonScheduleSet : ScheduleDataSet {};

/// The courier runs on with each purchase for money. One counts for the marathon in which it was pressed, however late it is paid.
class ShoppingMarathonModel : public TrackEvent {
public:
    explicit ShoppingMarathonModel(ApplicationConfig<ShoppingMarathonDataSet>& tracks = Inject());

    /// Its part of the player's state. Ask for it anew each time.
    state::shopping_marathonData::ShoppingMarathonData& Saved() const;
    bool IsRunning() const { return IsActive() && !IsTimeOver(); }
    /// How far he was when the player last looked.
    int ShownScore() const;
    void SetShown();
    /// Something has happened on the road since then.
    bool HasUnshownProgress() const { return IsRunning() && (ShownScore() != Score() || HasAvailableRewards()); }
    /// The road that he would get if one began now.
    int CurrentPlayerTier() const;

    std::optional<OwedReward> Owed() override;

private:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    std::optional<TrackRecord> SavedTrack(const std::string& eventId, bool orNew) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData& event) override;
    void SetReceived(int mark) override;
    void LevelStarted(const LevelInfo*) override {}   // levels are worth nothing here
    void TimeOver() override;
    void ForgetEvents() override;

    void ReadMilestones();
    void WriteMilestones();
    void OnPurchaseSuccess(const OfferPtr& offer, const PurchaseRequest& request, const Payment& payment);
    void OnPurchaseFinished();
    void PayLate();

    const ShoppingMarathonDataSet& tracks;
    PurchasesController& purchases = Inject();
    OffersFiltersController& filters = Inject();
    DateTime pressedAt;   // the purchase that is being credited
};

}
