/*
 * Fills the tile of a bank lot with its colours, goods, stickers, timer and count, and makes the
 * "more" tile open the big half. Init stores the offer and sets what stays the same. Refresh then
 * updates the time left and the number bought, and ShopView calls it again while the tile is
 * shown. The "more" tile does not sell; it sends an event that the window listens for.
 */
#include "shop/bank/ShopButtonProvider.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "shop/OffersController.h"
#include "shop/bank/BankOffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/items/ItemWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

// Registers both types during static initialisation; the comma expression just gives the constant
// a value.
static const bool areKnown = (ComponentTypes::Add<ShopButtonProvider, ShopButtonProvider_More>(), true);

// By the presets of the data set
static constexpr std::string_view titleSkins[] = {"blue", "red", "orange", "violet", "purple"};
// SetColours uses the number of the enum as the index: Yellow is 1 and gives "lot-yellow". Entries
// must keep the order of the enum, and a new preset needs a new entry, or the index runs past the
// end.
static constexpr std::string_view backSkins[] = {"lot-orange", "lot-yellow", "lot-blue", "lot-purple"};
static constexpr std::string_view buttonSkins[] = {"green", "gold"};

void ShopButtonProvider::Describe(Fields& f) {
    f(FIELDS(title, amount, lotImage, purchaseButton, layout, consSlot, timerRoot, quantityRoot, bestFlag, playersChoice, benefitSticker,
             saleFlag, timer, quantityAmountText, saleText));
}

void ShopButtonProvider::Init(OfferPtr newOffer, std::string source, std::string bankSource) {
    // Must come first: it stores the offer that ShowGoods, ShowStickers and Refresh read through
    // Offer().
    ShopButtonProviderBase::Init(newOffer, source, bankSource);
    node->name = newOffer->OfferId;
    ApplicationConfig<BankOffersDataSet>& config = Inject();
    SetColours(config.DataSet().GetBankOfferPreset(newOffer->OfferId));
    title->SetTerm("Monetization/Title/" + newOffer->OfferId);
    // NewImage goes before Image. If both are empty, the sprite of the template stays.
    const std::string& image = newOffer->NewImage.empty() ? newOffer->Image : newOffer->NewImage;
    if (!image.empty()) lotImage->box.sprite = image;
    purchaseButton->SetOffer({.offer = newOffer, .source = source, .subSource = bankSource, .shouldShowFullPrice = newOffer->Discount > 0});
    ShowGoods();
    ShowStickers();
    Refresh();
}

void ShopButtonProvider::SetColours(const BankOfferPresets& presets) {
    title->node->box.skin = titleSkins[int(presets.bankOfferTitlePreset)];
    node->box.skin = backSkins[int(presets.bankOfferBackPreset)];
    purchaseButton->node->box.skin = buttonSkins[int(presets.bankOfferButtonPreset)];
}

// Crystals are shown as a number, the other goods as copies of consSlot, which itself stays hidden
// as their pattern. With crystals alone the whole layout is switched off.
void ShopButtonProvider::ShowGoods() {
    UICashDataProvider& visuals = Inject();
    const CashData reward = offers.Reward(*Offer());
    amount->SetActive(reward.GetCrystals() > 0);
    amount->SetText(std::to_string(reward.GetCrystals()));
    consSlot->SetActive(false);
    // The copies of an earlier call are destroyed first, or the goods would be there twice.
    for (const Ref<ItemWidgetSimple>& old : std::exchange(slots, {})) old->node->Destroy();
    for (const ItemVisualData& item : visuals.GetItemsVisualData(reward)) {
        if (item.ItemName == ItemIds::Crystals) continue;
        slots.push_back(&Templates::Copy(*consSlot, *layout));
        slots.back()->SetItemVisualData(item);
        slots.back()->SetActive(true);
    }
    layout->SetActive(!slots.empty());
}

void ShopButtonProvider::ShowStickers() {
    // The namespace is needed because the method Offer() hides the type's name inside this class.
    const velmora::Offer& shown = *Offer();
    bestFlag->SetActive(shown.Stickers.Get(StickerType::BestPrice));
    playersChoice->SetActive(shown.Stickers.Get(StickerType::PlayersChoice));
    benefitSticker->SetActive(shown.Stickers.Get(StickerType::BenefitSticker));
    saleFlag->SetActive(shown.Discount > 0);
    saleText->SetText(Format("-{0}%", shown.Discount));
}

void ShopButtonProvider::Refresh() {
    const velmora::Offer& shown = *Offer();
    // Lifetime and Cooldown must both be at least 1: a lot with a Lifetime of 30 and no Cooldown
    // shows no timer.
    timerRoot->SetActive(BankOffersController::HasTimer(shown));
    timer->Set(bankOffers.RemainingTime(shown));
    quantityRoot->SetActive(BankOffersController::HasQuantity(shown));
    // Counts what is bought, not what is left: after one purchase of two it reads "1 / 2".
    quantityAmountText->SetText(Format("{0} / {1}", bankOffers.GetPurchaseCount(shown), shown.Quantity));
    // Refresh comes about once a second, so a pulse that is already running must not be started
    // again on top of itself.
    if (!timerRoot->IsActive() || !bankOffers.IsOfferInFinalStage(shown) || pulseTween.IsActive()) return;
    pulseTween = Tween::Scale(timerRoot, 1.2f, 0.5f);
    pulseTween.Repeat().BackAndForth().Play();
}

void ShopButtonProvider_More::Describe(Fields& f) { f(FIELDS(btn)); }

void ShopButtonProvider_More::OnEnable() {
    onMoreClickedOnce = false;
    Listen<&ShopButtonProvider_More::OnBtnClick>(btn->OnClick);
}

void ShopButtonProvider_More::OnBtnClick() {
    // exchange returns the old value: the first click gets false and fires, later ones get true
    // and do nothing until OnEnable resets the flag.
    if (!std::exchange(onMoreClickedOnce, true)) EventManager::Fire(ShowBigBank{});
}

}
