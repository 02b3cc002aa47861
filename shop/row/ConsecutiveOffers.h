#pragma once
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Component.h"
#include "shop/TimedOffer.h"
#include "shop/row/ConsecutiveOfferContent.h"
#include "state/configs/ConfigFilter.h"
#include "state/wallet/CashData.h"

namespace velmora {

class AdsController;
class AnalyticsController;
class GivingOutAwardsController;
class WalletController;

ENUM(ConsecutiveOfferLotGainType, Free, Ad, Paid);
ENUM(ConsecutiveOfferLotState, None, Locked, Available, Gained);

struct ConsecutiveOfferLotConfig {
    std::string lotId;   // of a paid one also its offer
    ConsecutiveOfferLotGainType type{};
    CashData price, reward;
    ConfigFilter filter;
    ConditionContainers conditions;
    int discount = 0;
    bool isCyclic = false;   // comes again and again when the others are taken
    std::string image;
    void Describe(Fields& f) { f(FIELDS(lotId, type, price, reward, filter, conditions, discount, isCyclic, image)); }
};

/// Lots that the player takes strictly one after another: presents, things for money, things for a look at an ad.
class ConsecutiveOffers : public TimedOffer {
public:
    using Lots = std::vector<const ConsecutiveOfferLotConfig*>;

    Lots CurrentLotConfigs() const;
    int CurrentStep() const { return Saved().step; }
    const ConsecutiveOfferLotConfig* LotAt(int step) const;   // null behind the last one, where none comes again
    ConsecutiveOfferLotState GetLotState(int lotStep) const;

    /// Takes the lot that is next, if it is one of these. False for any other, and on a second press.
    bool GainFreeSlot(const ConsecutiveOfferLotConfig& lot);
    /// Shows an ad, if there is one, and then what the lot gives. It pays also when the offer has ended meanwhile.
    Task<> TryShowRewardedAd(ConsecutiveOfferLotConfig lot);

    // How it looks
    virtual std::string CurrentLayout() const = 0;   // names of rows, with commas between them
    virtual const ConsecutiveOfferContentInfo& ContentInfo() const = 0;
    virtual std::string AnalyticsName() const = 0;
    virtual std::string HeaderTerm() const = 0;

    /// Whether its window may open by itself now; `isFirst` since the start, it needs no rest before.
    bool IsWindowDue(bool isFirst) const;
    void OnWindowShown();

    /// As long as one of them is there to be seen, an offer that is over stays.
    std::vector<Ref<Component>> EventFinishBlockers;

    void DebugSkip(int lots) { Saved().step += lots; }

    void List(std::vector<Offer>& offers) override;
    std::vector<RunningOffer> Running() override;
    void OfferPurchased(const Offer& offer) override;

protected:
    using TimedOffer::TimedOffer;
    void MendSaved() override;

    /// What the save has of it.
    struct Progress {
        std::string& scheduleId;
        Values<std::string>& lots;
        Shared<TimeData>& startTime;
        Shared<TimeData>& lastShownWindowTime;
        int& step;
        int& purchasedLotsCount;
    };
    template <class State> static Progress ProgressOf(State& saved) {
        return {saved.scheduleId, saved.lots, saved.startTime, saved.lastShownWindowTime, saved.step, saved.purchasedLotsCount};
    }
    virtual Progress Saved() const = 0;
    virtual void Clear() = 0;
    virtual const std::vector<ConsecutiveOfferLotConfig>& AllLots() const = 0;
    virtual Lots LotsFor(const LiveopsConfigData& schedule) const = 0;   // in their order
    virtual int WindowCooldownHours() const = 0;
    /// Whether this purchase takes the lot that is next.
    virtual bool MovesRow(const Offer& bought, const ConsecutiveOfferLotConfig& next) const { return bought.OfferId == next.lotId; }

private:
    std::string& ScheduleId() const override { return Saved().scheduleId; }
    bool Begin(const LiveopsConfigData& next) override;
    void End() override;
    bool IsOver() const override;
    bool MustStay() const override;
    bool IsNext(const ConsecutiveOfferLotConfig& lot) const;
    void Pay(const ConsecutiveOfferLotConfig& lot);
    void GoOn();

    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
    Lazy<AdsController> ads = Inject();
    Lazy<GivingOutAwardsController> awards = Inject();
};

}
