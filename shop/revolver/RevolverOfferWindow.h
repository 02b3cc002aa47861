#pragma once
#include "shop/ShopButtonProvider.h"
#include "shop/TimedOfferWindow.h"
#include "shop/revolver/RevolverOffers.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class RevolverUI;

/// One lot of such an offer.
class RevolverOfferWindowLotView : public ShopButtonProvider {
public:
    void Describe(Fields& f) override;
    void Set(RevolverOffers& running, const RevolverOfferLotConfig& shown, const std::string& source);
    /// Bought out, and not marked yet.
    bool IsNew() const;
    Task<> BecomeGained();

private:
    Sold HowManySold() const override;
    Ref<Node> purchasedNode;
    Ref<RevolverOffers> offers;
    std::string lotId;
    const RevolverOfferLotConfig* Lot() const;
};

/// Its lots in a ring.
class RevolverOfferWindowView : public TimedOfferView {
public:
    void Describe(Fields& f) override;
    void Show(RevolverOffers& running, const std::string& source);
    bool HasNewLots() const;
    /// Marks what was bought out, and turns to what is left.
    Task<> CompleteLots();

private:
    RevolverOfferWindowLotView& SampleFor(const std::string& visual) const;

    Ref<Text> titleLabel;
    Ref<RevolverUI> revolverUI;
    std::vector<Ref<RevolverOfferWindowLotView>> samples, lots;
    Ref<RevolverOffers> offers;
};

/// The window of a revolver offer. A kind's own is one line:
/// `struct AtticOfferWindow : Of<AtticOffers, RevolverOfferWindow> {};`
class RevolverOfferWindow : public TimedOfferWindow {
public:
    /// `source` is for the statistics. Only while the offer runs.
    void Setup(std::string source);

protected:
    explicit RevolverOfferWindow(RevolverOffers& offers) : offers(offers) {}
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnChanged();
    Task<> GoOn();

    RevolverOffers& offers;
    Ref<RevolverOfferWindowView> view;
    Task<> goingOn;
};

/// The lobby opens it by itself once a day.
template <class Offers, class Window> class ShowRevolverOfferActivity : public LobbyStep {
public:
    bool IsWanted() const override { return IBankUIProvider::IsStoreReady() && offers->MayOpenByItself(); }
    Task<> Show() override {
        offers->OnDisplayOffer();
        return windows.ShowWindowCoroutine<Window>("lobby", std::string("auto_show"));
    }

protected:
    Lazy<Offers> offers = Inject();
};

}
