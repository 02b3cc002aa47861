#pragma once
#include "shop/OfferWindowBase.h"

namespace velmora {

class GivingOutAwardsController;
class PrettyTimer;
class PurchasingAnalyticsController;
class TimedOffer;
struct Offer;
class TimeController;

/// The window of a TimedOffer: it counts down, and closes into its tile when there is nothing more to be had.
class TimedOfferWindow : public OfferWindowBase {
protected:
    /// In Setup: whose time the timer shows.
    void CountsDown(TimedOffer& shownOffer, Ref<PrettyTimer> shownTimer);
    /// Each such window tells that it was seen. `first` is the lot that stands for all.
    void TellShown(const Offer& first, const std::string& source, EventParameters more);
    virtual bool IsOver() const;
    void OnEnable() override;

    GivingOutAwardsController& awards = Inject();

private:
    void ShowTimeLeft();
    Task<> Watch();

    TimedOffer* offer = nullptr;   // a service
    Ref<PrettyTimer> timer;
    TimeController& time = Inject();
    PurchasingAnalyticsController& analytics = Inject();
};

}
