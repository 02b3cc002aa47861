#pragma once
#include "shop/OfferWindowBase.h"
#include "shop/ShopButtonProvider.h"

namespace velmora {

class OffersContentController;
class PurchasingAnalyticsController;
class TimeController;
struct Animation_Glint;

/// All that is said of one offer, in its own look.
class OfferView : public ShopButtonProvider {
public:
    void Describe(Fields& f) override;
    void Refresh() override;
    Ref<Button> cancelBtn;

private:
    std::optional<TimeSpan> TimeLeft() const override;
    Sold HowManySold() const override;

    TimeController& time = Inject();
    OffersController& offers = Inject();
};

/// Lets its animator play when a glint of that name goes over the window, and may send one on.
class OfferTimerAnimationHelper : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(listeningEvent, sendingEvent)); }
    void SendEvent();   // for animations

protected:
    void OnEnable() override;

private:
    void OnGlint(const Animation_Glint& event);
    std::string listeningEvent, sendingEvent;
};

/// An offer of the player's own.
class OfferWindow : public OfferWindowBase {
public:
    /// `onDropOffer`: he doesn't want it.
    void Setup(OfferPtr offer, std::string source, std::function<void()> onDropOffer = {});
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override;
    void BackgroundClicked() override { CustomHide(); }

protected:
    void OnEnable() override;

private:
    Task<> Watch();
    Task<> Glint();
    Task<> CustomHide();
    void DropOffer();
    void OnPurchaseComplete() { WindowController::Hide(true); }   // the reward has a window of its own

    Ref<Node> content;
    Ref<OfferView> offerView;
    std::function<void()> onDropOffer;
    OffersContentController& looks = Inject();
    PurchasingAnalyticsController& analytics = Inject();
    OffersController& offers = Inject();
    WindowManager& windows = Inject();
};

/// Asks whether he really doesn't want an offer that won't wait.
class OfferRejectWindow : public WindowController {
public:
    void Setup(std::shared_ptr<bool> isRejected = {}) { answer = std::move(isRejected); }
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Reject();

    Ref<Button> yesBtn;
    std::shared_ptr<bool> answer;
};

}
