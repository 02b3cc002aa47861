#pragma once
#include "engine/asset/Texts.h"
#include "level/offers/GroupSalePremiumHotelOfferFacade.h"
#include "level/offers/HotelOpenOfferFacade.h"
#include "level/offers/HotelSaleOfferFacade.h"
#include "shop/TimedOfferWindow.h"
#include "ui/items/ItemVisualData.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class BlueprintProgressWidget;
class PurchaseButton;
class SimpleRewardWidget;
class VideoTooltipCommon;

/// One thing in such a window.
class HotelOfferLotView : public Component {
public:
    void Describe(Fields& f) override;
    void Set(std::vector<ItemVisualData> items, int discount);
    /// What is in it pops up later, when it is unpacked.
    void SetInitialLotState();
    void StartLotDisplayAnim(float delay);

protected:
    void OnEnable() override;

private:
    void PlayFilm();

    std::string hotel;   // none: it is something else
    Ref<Node> contents;
    Ref<SimpleRewardWidget> goods;
    Ref<Text> title;   // of a hotel, or how much there is of it
    Ref<Node> saleObject;
    Ref<Text> saleText;
    Ref<Button> filmButton;
};

/// What all of them may show. A look in assets/widgets/offers/hotels places what it needs.
class HotelOfferWindowView : public TimedOfferView {
public:
    void Describe(Fields& f) override;
    void Show(const HotelOffers& offers, const HotelOffers::ActiveOffer& offer, const std::string& source);
    /// In the order of the data. One whose look has no sample is left out.
    void AddLot(const HotelOfferLotData& lot, HotelSaleOfferLotType look, std::vector<ItemVisualData> items);
    /// Shows what a hotel is like inside, beside this.
    void PlayFilm(const std::string& hotel, const Ref<Node>& anchor);
    /// Who has enough keys opens the hotel with them.
    void ShowKeys(ExternalBranchHotelFacadeBase& branch, const std::string& hotel);

    Ref<Text> title, descriptionTmpText;
    Ref<Image> hotelImage;
    Ref<Node> lotViewsHolder;
    Ref<Button> infoButton, buttonUnlock, filmButton;
    std::vector<Ref<HotelOfferLotView>> lotViews;

private:
    Ref<Node> lotSamples, timerWidget, unlocksWidget, salePurchaseObject, lockedLock, unlockedLock;
    Ref<Text> saleText;
    Ref<BlueprintProgressWidget> unlocksProgressWidget;
    Ref<PurchaseButton> purchaseButton;
    Ref<VideoTooltipCommon> videoTooltip;
};

/// Sells an offer about hotels that runs. It closes as soon as one of its kind has ended.
class HotelOfferWindowBase : public TimedOfferWindow {
public:
    /// `source` is for the statistics.
    void Setup(std::string scheduleId, std::string source);

protected:
    virtual HotelOffers& Facade() = 0;
    virtual std::string OfferSource(OfferType type) const { return std::string(ToText(type)); }   // of its purchases
    virtual EventParameters Statistics(const HotelOffers::ActiveOffer& offer) const = 0;
    virtual void Fill(const HotelOffers::ActiveOffer& offer) = 0;
    void OnEnable() override;
    bool IsOver() const override { return hasEnded || TimedOfferWindow::IsOver(); }

    std::string scheduleId, showingSource;
    Ref<HotelOfferWindowView> view;

private:
    void OnOfferFinished() { hasEnded = true; }
    bool hasEnded = false;
};

/// Sells a special hotel. On the map the player may open it with keys as well.
class HotelSaleOfferWindowBase : public HotelOfferWindowBase {
protected:
    void OnEnable() override;

private:
    std::string OfferSource(OfferType) const override { return "HotelOffer"; }
    EventParameters Statistics(const HotelOffers::ActiveOffer& offer) const override {
        return {{"type", "hotel_sale_offer"}, {"sub_source", HotelSaleOfferFacadeBase::Sale(offer).subType}};
    }
    void Fill(const HotelOffers::ActiveOffer& offer) override;
    void ShowKeys();
    void ShowInfo();
    void PlayFilm();
    void OpenHotel();

    std::string hotel;
    bool withKeys = false;
};

struct HotelSaleOfferWindow : HotelSaleOfferWindowBase {
    HotelOffers& Facade() override { return facade; }
    BonusHotelSaleOfferFacade& facade = Inject();
};
struct AlternativeHotelSaleOfferWindow : HotelSaleOfferWindowBase {
    HotelOffers& Facade() override { return facade; }
    AlternativeHotelSaleOfferFacade& facade = Inject();
};
struct RenovationHotelSaleOfferWindow : HotelSaleOfferWindowBase {
    HotelOffers& Facade() override { return facade; }
    RenovationHotelSaleOfferFacade& facade = Inject();
};

/// Tells the ways into the hotels of a branch.
class HotelSaleOfferInfoWindow : public TournamentInfoWindow {
public:
    void Setup(std::string branch);
};

/// Furnishes the hotel that is played. Who closes it when it came by itself sees it fly into the journal.
class HotelOpenOfferWindow : public HotelOfferWindowBase {
public:
    using HotelOfferWindowBase::Hide;
    void Hide(bool force = false) override;

private:
    HotelOffers& Facade() override { return facade; }
    EventParameters Statistics(const HotelOffers::ActiveOffer&) const override { return {{"type", "hotel_open_offer"}}; }
    void Fill(const HotelOffers::ActiveOffer& offer) override;
    Ref<Node> FindTile() const override;

    HotelOpenOfferFacade& facade = Inject();
};

/// Several hotels come in on a train.
class GroupSalePremiumHotelOfferWindow : public HotelOfferWindowBase {
protected:
    void OnEnable() override;

private:
    HotelOffers& Facade() override { return facade; }
    EventParameters Statistics(const HotelOffers::ActiveOffer&) const override { return {{"type", "group_sale_premium_hotel_offer"}}; }
    void Fill(const HotelOffers::ActiveOffer& offer) override;
    Task<> StartOpenViewAnimation();

    GroupSalePremiumHotelOfferFacade& facade = Inject();
};

/// The window of that kind of offer.
void ShowHotelOffer(OfferType type, const std::string& scheduleId, const std::string& source);

}
