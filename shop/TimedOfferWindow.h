#pragma once
#include "engine/time/DateTime.h"
#include "shop/OfferWindowBase.h"
#include <functional>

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

/// What a window counts down: the time of something with a tile.
struct ShownTime {
    OfferType type{};
    std::function<DateTime()> end;   // asked again and again; DateTime::Max: it has none
    std::string id;                  // of the tile; empty: the first of its type

    ShownTime(OfferType type, std::function<DateTime()> end, std::string id) : type(type), end(std::move(end)), id(std::move(id)) {}
    ShownTime(TimedOffer& offer);
};

/// The window of a TimedOffer: it counts down, and closes into its tile when there is nothing more to be had.
class TimedOfferWindow : public OfferWindowBase {
protected:
    /// In Setup: whose time the timer shows.
    void CountsDown(ShownTime shownTime, Ref<PrettyTimer> shownTimer);
    /// The same with a look from offers/RecursiveOffersContentConfig.json, made anew. An unknown one looks like `otherwise`.
    template <class View> Ref<View> ShowLook(ShownTime shownTime, const std::string& name, const std::string& otherwise) {
        return MakeLook(std::move(shownTime), name, otherwise).template Get<View>();
    }
    /// Each such window tells that it was seen. `first` is the lot that stands for all.
    void TellShown(const Offer& first, const std::string& source, EventParameters more);
    virtual bool IsOver() const;
    void OnEnable() override;

    GivingOutAwardsController& awards = Inject();

private:
    Node& MakeLook(ShownTime shownTime, const std::string& name, const std::string& otherwise);
    void ShowTimeLeft();
    Task<> Watch();

    std::optional<ShownTime> shown;
    Ref<PrettyTimer> timer;
    Ref<Node> look;
    OffersContentController& looks = Inject();
    TimeController& time = Inject();
    PurchasingAnalyticsController& analytics = Inject();
};

}
