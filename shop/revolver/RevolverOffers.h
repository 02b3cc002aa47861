#pragma once
#include "core/settings/RemoteSwitch.h"
#include "core/time/TimeDataExtensions.h"
#include "messages/RevolverOfferState.h"
#include "shop/OfferKind.h"
#include "shop/revolver/RevolverOffersDataSet.h"

namespace velmora {

class AnalyticsController;
class IStateProvider;
class OffersContentController;
class OffersFiltersController;
class PurchasesController;
class TimeController;

/// Where a kind keeps what it knows: `return RevolverRecord(state.State().offers.OrNew().dizerUzuzaCyclicOffer.OrNew());`
struct RevolverRecord {
    RevolverOfferState& current;
    Values<std::string>& excluded;
    Shared<TimeData>& cooldownEnd;
    Shared<TimeData>& lastShownDay;

    template <class Saved>
    explicit RevolverRecord(Saved& saved)
        : current(saved.currentOffer.OrNew()),
          excluded(saved.excludedOffers),
          cooldownEnd(saved.cooldownEndDate),
          lastShownDay(saved.lastAutoShowWindowDailyLocalTime) {}
};

/// An offer of several lots that runs for its time, or until all is bought, and then rests. The next one is the first in the data that fits
/// the player. Once a second outside of levels it ends what is over and begins what may begin.
///
/// A kind is its names, its data, its place in the save, and answers to a few questions.
class RevolverOffers : public Object, public OfferKind {
public:
    OfferType Type() const { return type; }
    std::string_view KindName() const override { return ToText(type); }
    const std::string& AnalyticsName() const { return analyticsName; }

    bool IsActive() const;
    const RevolverOfferOfferConfig* Current() const;   // null: none runs, or the data have lost it
    DateTime EndDate() const;
    std::vector<const RevolverOfferLotConfig*> Lots() const;
    int PurchaseCount(const RevolverOfferLotConfig& lot) const;
    bool IsSoldOut(const RevolverOfferLotConfig& lot) const { return PurchaseCount(lot) >= lot.quantity; }

    /// With which lot the window opens: all that are left take turns, by chance.
    int ChooseShownLot();
    /// In their ring. -1: no other is left.
    int NearestLotLeft(int from) const;

    /// Its window opens by itself once a day, and once in a run of the game.
    bool MayOpenByItself() const;
    bool IsNewThisTime() const;   // it runs, and its window hasn't opened by itself since the game began
    void OnDisplayOffer();

    void Step();
    /// For testers: this one runs now, whoever it is for. Without a length as long as for players.
    void DebugRun(const std::string& offerId, std::optional<TimeSpan> length = {});
    void DebugClear();
    std::vector<std::string> DebugIds() const;
    /// While its window is open it does not end.
    int openWindows = 0;

    void List(std::vector<Offer>& offers) override;
    std::vector<RunningOffer> Running() override;
    void OfferPurchased(const Offer& offer) override;

protected:
    /// `eventName` and `analyticsName` are for the statistics.
    template <class T>
    RevolverOffers(OfferType type, std::string remoteKey, std::string eventName, std::string analyticsName,
                   const RevolverOfferDataSet<T>& data)
        : RevolverOffers(type, std::move(remoteKey), std::move(eventName), std::move(analyticsName), data.groupConfigs, data.lotConfigs,
                         [&data] {
                             std::vector<const RevolverOfferOfferConfig*> all;
                             for (const auto& [id, offer] : data.offerConfigs) all.push_back(&offer);
                             return all;
                         }) {}

    virtual RevolverRecord Saved() const = 0;
    virtual bool MayBegin() const { return true; }
    virtual bool IsAppropriate(const RevolverOfferOfferConfig&) const { return true; }
    /// Why it ends before its time; empty: it goes on.
    virtual std::string EndsEarly() const { return ""; }
    virtual bool NeedsCooldown(std::string_view /*reason*/) const { return true; }

    bool IsEnabled() const { return remote.State() == SwitchState::On || remote.State() == SwitchState::Paused; }
    IStateProvider& state = Inject();

private:
    using AllOffers = std::function<std::vector<const RevolverOfferOfferConfig*>()>;
    RevolverOffers(OfferType type, std::string remoteKey, std::string eventName, std::string analyticsName,
                   const OrderedMap<std::string, RevolverOfferGroupConfig>& groups,
                   const OrderedMap<std::string, RevolverOfferLotConfig>& lots, AllOffers offers);

    bool IsStarted() const { return !Saved().current.offerId.empty(); }
    bool IsPaymentOpen() const;
    void MendClock();
    std::string WhyOver() const;
    void TryBegin();
    void Begin(const RevolverOfferOfferConfig& offer, bool isForTester = false);
    void Finish(const std::string& reason);
    void Rest();
    std::vector<int> LotsToShow() const;
    void TellChange();

    const OfferType type;
    const std::string eventName, analyticsName;
    const OrderedMap<std::string, RevolverOfferGroupConfig>& groups;
    const OrderedMap<std::string, RevolverOfferLotConfig>& lots;
    const AllOffers offers;
    std::string shownThisTime;   // the offer whose window has opened by itself since the game began
    RemoteSwitch remote;
    TimeController& time = Inject();
    AnalyticsController& analytics = Inject();
    OffersFiltersController& filters = Inject();
    OffersContentController& looks = Inject();
    Lazy<PurchasesController> purchases = Inject();
};

}
