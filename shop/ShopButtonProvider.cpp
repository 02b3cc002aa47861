/*
 * Fills a shop lot from its offer. Init stores the offer, sets what depends on that alone and ends
 * in Refresh, which can be called again to bring goods, timer and quantity up to date. Subclasses
 * steer the result through TimeLeft, HowManySold and IsBestPrice.
 */
#include "shop/ShopButtonProvider.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "shop/OffersController.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/sales/OffersSaleController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

static const TimeSpan soonOver = TimeSpan::FromHours(2), almostOver = TimeSpan::FromSeconds(60);

void ShopButtonProvider::Describe(Fields& f) {
    f(FIELDS(title, amount, usualAmount, lotImage, purchaseButton, goods, timerRoot, quantityRoot, bestFlag, playersChoice, benefitSticker,
             hurrySticker, saleFlag, timer, quantityAmountText, saleText));
}

void ShopButtonProvider::Init(OfferPtr newOffer, std::string source, std::string subSource) {
    ShopButtonProviderBase::Init(newOffer, source, subSource);
    node->name = newOffer->OfferId;
    title->SetTerm("Monetization/Title/" + newOffer->OfferId);
    const std::string& image = newOffer->NewImage.empty() ? newOffer->Image : newOffer->NewImage;
    if (!image.empty()) lotImage->box.sprite = image;
    purchaseButton->SetOffer({.offer = newOffer, .source = source, .subSource = subSource, .shouldShowFullPrice = newOffer->Discount > 0});
    Refresh();
}

void ShopButtonProvider::ShowGoods() {
    const CashData reward = offers.Reward(*Offer());
    // All that follows, stickers included, is redone only when the reward differs from the one
    // last shown.
    if (shownReward == reward) return;
    shownReward = reward;
    amount->SetActive(reward.GetCrystals() > 0);
    amount->SetText(std::to_string(reward.GetCrystals()));
    usualAmount->SetActive(!SaleLabel().empty());
    usualAmount->SetText(std::to_string(Offer()->DefaultReward.GetCrystals()));
    goods->SetReward(reward);
    ShowStickers();
}

// The crystal sale takes precedence over the factor of the other sales. Empty means that neither
// applies: a factor of 3 gives "x3", a factor of 0 nothing.
std::string ShopButtonProvider::SaleLabel() const {
    if (crystalSale.CanUseSale(*Offer())) return BankCrystalSaleUtils::ConvertMultiplierToUiFormat(crystalSale.MultiplierPercent());
    const int factor = sales.FactorFor(*Offer());
    return factor > 0 ? Format("x{0}", factor) : "";
}

void ShopButtonProvider::ShowStickers() {
    const velmora::Offer& shown = *Offer();
    playersChoice->SetActive(shown.Stickers.Get(StickerType::PlayersChoice));
    benefitSticker->SetActive(shown.Stickers.Get(StickerType::BenefitSticker));
    const std::string sale = SaleLabel();
    saleFlag->SetActive(!sale.empty() || shown.Discount > 0);
    // A sale hides the discount: with "x2" and a discount of 30 the text is "x2", without the sale
    // "-30%".
    saleText->SetText(sale.empty() ? Format("-{0}%", shown.Discount) : sale);
}

void ShopButtonProvider::Refresh() {
    ShowGoods();
    bestFlag->SetActive(IsBestPrice());
    const std::optional<TimeSpan> left = TimeLeft();
    timerRoot->SetActive(left.has_value());
    // Time that has run out may come as a negative span, so the timer stops at zero.
    if (left) timer->Set(std::max(*left, TimeSpan()));
    timer->SetInk(left && *left <= TimeSpan() ? Color{255, 0, 0} : Color{0, 0, 0, 0});
    // The offer's own sticker is enough; otherwise it shows below two hours, not at exactly two.
    hurrySticker->SetActive(Offer()->Stickers.Get(StickerType::Hurry) || (left && *left < soonOver));
    const Sold sold = HowManySold();
    quantityRoot->SetActive(sold.quantity > 0);
    quantityAmountText->SetText(Format("{0} / {1}", sold.count, sold.quantity));
    // Refresh may come many times in the last 60 seconds; the check for a running tween keeps it
    // from starting a second pulse on the same node.
    if (!left || *left > almostOver || pulseTween.IsActive()) return;
    pulseTween = Tween::Scale(timerRoot, 1.2f, 0.5f);
    pulseTween.Repeat().BackAndForth().Play();
}

}
