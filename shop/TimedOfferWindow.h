#pragma once
#include "shop/OfferWindowBase.h"

namespace velmora {

class GivingOutAwardsController;
class OffersContentController;
class PrettyTimer;
class PurchasingAnalyticsController;
class TimedOffer;
struct Offer;
class TimeController;

/// What such an offer looks like, for windows that have several looks.
class TimedOfferView : public Component {
public:
    void Describe(Fields& f) override;
    Ref<PrettyTimer> timer;
    Ref<Button> xButton;
};

/// The window of a TimedOffer: it counts down, and closes into its tile when there is nothing more to be had.
class TimedOfferWindow : public OfferWindowBase {
protected:
    /// In Setup: whose time the timer shows.
    void CountsDown(TimedOffer& shownOffer, Ref<PrettyTimer> shownTimer);
    /// The same with a look from offers/RecursiveOffersContentConfig.json, made anew. An unknown one looks like `otherwise`.
    template <class View> Ref<View> ShowLook(TimedOffer& shownOffer, const std::string& name, const std::string& otherwise) {
        return MakeLook(shownOffer, name, otherwise).template Get<View>();
    }
    /// Each such window tells that it was seen. `first` is the lot that stands for all.
    void TellShown(const Offer& first, const std::string& source, EventParameters more);
    virtual bool IsOver() const;
    void OnEnable() override;

    GivingOutAwardsController& awards = Inject();

private:
    Node& MakeLook(TimedOffer& shownOffer, const std::string& name, const std::string& otherwise);
    void ShowTimeLeft();
    Task<> Watch();

    TimedOffer* offer = nullptr;   // a service
    Ref<PrettyTimer> timer;
    Ref<Node> look;
    OffersContentController& looks = Inject();
    TimeController& time = Inject();
    PurchasingAnalyticsController& analytics = Inject();
};

}
