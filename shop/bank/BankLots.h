/*
 * Declares the kinds of lots that the bank shows: packs for sale, a crystal for an ad, the way to
 * the offerwall and the way to the big bank. The pack lot extends ShopButtonProvider and overrides
 * its questions about time, count and price, while the other three build on the plainer
 * ShopButtonProviderBase and mostly react to clicks. Controllers are injected as references, so
 * the lots own none of them.
 */
#pragma once
#include "shop/ShopButtonProvider.h"

namespace velmora {

class AdButton;
class AdsGiveRewardController;
class BankOffersController;
class BankCrystalSaleFacade;
class Button;
class IOfferwallController;
class OffersSaleController;
class ResourceFlyingController;
class TimeController;
class WindowManager;
struct Ads_RewardedEvent;
struct RunningOffer;

/// A lot of the bank. The bank's data set gives it its colours.
class ShopButtonProviderBankBase : public ShopButtonProvider {
public:
    void Init(OfferPtr newOffer, std::string source, std::string bankSource) override;

private:
    std::optional<TimeSpan> TimeLeft() const override;
    Sold HowManySold() const override;
    bool IsBestPrice() const override;
    // Empty unless the player's cyclic offer with this lot's OfferId is running; both TimeLeft and
    // HowManySold depend on it.
    std::optional<RunningOffer> Cyclic() const;

    BankOffersController& bankOffers = Inject();
    OffersController& offers = Inject();
    BankCrystalSaleFacade& crystalSale = Inject();
    TimeController& time = Inject();
};

/// A crystal for a look at an ad.
class ShopButtonProvider_BankAd : public ShopButtonProviderBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void OnBtnClick();
    void OnRewarded(const Ads_RewardedEvent& event);

    Ref<Node> img;
    Ref<AdButton> btn;
    AdsGiveRewardController& ads = Inject();
    ResourceFlyingController& flying = Inject();
};

/// The way to the offerwall.
class ShopButtonProvider_Offerwall : public ShopButtonProviderBase {
public:
    void Describe(Fields& f) override;
    void Init(OfferPtr newOffer, std::string source, std::string bankSource) override;
    void Refresh() override;

protected:
    void OnEnable() override;

private:
    void OnBtnClick();
    void OnInfoClick();

    Ref<Button> btn, infoButton;
    Ref<Node> saleLabel;
    Ref<Text> saleLabelText;
    // Kept from Init, since the click that hands it to the offerwall comes later.
    std::string bankSource;
    IOfferwallController& offerwall = Inject();
    OffersSaleController& sales = Inject();
    WindowManager& windows = Inject();
};

/// Leads to the big half of the bank.
class ShopButtonProvider_More : public ShopButtonProviderBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnBtnClick();

    Ref<Button> btn;
    // Set by the first click and cleared in OnEnable, so repeated clicks don't fire the event
    // again.
    bool onMoreClickedOnce = false;
};

}
