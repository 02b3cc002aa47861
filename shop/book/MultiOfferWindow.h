#pragma once
#include "shop/Offer.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AnalyticsController;
class OffersContentController;
class PurchaseButton;
class ShowableTooltipWidget;
class SimpleRewardWidget;
class Text;
class WalletController;
struct Holiday_EndEvent;

/// One lot of a book of offers. It can have several prices, such as crystals and the currency of a holiday: each is an offer.
class DoublePriceOfferWidget : public Component {
public:
    void Describe(Fields& f) override;
    void AddOffer(OfferPtr offer, const std::string& source);
    const std::string& LotPlace() const { return lotPlace; }

private:
    static bool IsAvatarAlreadyBought(const Offer& offer);
    void FailedSpecialBuy(const Offer& offer);

    std::string lotPlace;
    Ref<Text> title;
    Ref<Node> lotImage, alreadyBoughtGO;
    Ref<SimpleRewardWidget> goods;
    std::vector<Ref<PurchaseButton>> purchasesButtons;
    Ref<ShowableTooltipWidget> specialButtonTooltip;   // how much is missing
    Ref<Text> lackText;
    int offerCount = 0;
    WalletController& wallet = Inject();
};

/// How such a book looks.
class MultiOfferView : public Component {
public:
    void Describe(Fields& f) override;
    /// One whose place the book has not got is left out.
    void AddOffers(const std::vector<OfferPtr>& offers, const std::string& source);
    Ref<Button> cancelBtn;
    std::vector<Ref<DoublePriceOfferWidget>> offersPlaces;
};

/// Offers as a book: those that belong together, or all that run.
class MultiOfferWindow : public WindowController {
public:
    /// The first one says how the book looks. `source` is for the statistics.
    void Setup(std::vector<OfferPtr> offers, std::string source);
    /// All that runs now, a tile for each.
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnPurchaseComplete() { Hide(true); }   // the reward has a window of its own
    void OnHolidayEnd(const Holiday_EndEvent& e);

    void Open(const std::string& look);

    Ref<Node> content;
    Ref<MultiOfferView> view;
    std::string firstOfferId;
    OffersContentController& looks = Inject();
    AnalyticsController& analytics = Inject();
};

}
