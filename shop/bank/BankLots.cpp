/*
 * Drives the lots of the bank: colours, timers, counts and the best price sign for packs, and the
 * clicks of the ad, offerwall and More lots. For a pack, Init takes the offer and its presets, and
 * the overrides then answer from the bank's own offers, the player's cyclic offer or the crystal
 * sale. The other lots listen to their buttons and pass control on, to the ads controller, the
 * offerwall, a window or an event that asks for the big bank.
 */
#include "shop/bank/BankLots.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "shop/OffersController.h"
#include "shop/ads/AdButtons.h"
#include "shop/ads/AdsGiveRewardController.h"
#include "shop/bank/BankOffersController.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "shop/offerwall/OfferwallController.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/sales/OffersSaleController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/ItemIds.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<ShopButtonProviderBankBase, ShopButtonProvider_BankAd, ShopButtonProvider_Offerwall, ShopButtonProvider_More>;

// By the presets of the data set
static constexpr std::string_view titleSkins[] = {"blue", "red", "orange", "violet", "purple"};
// The preset's number is the index here and isn't checked, so the order and length of these arrays
// must follow the preset enums.
static constexpr std::string_view backSkins[] = {"lot-orange", "lot-yellow", "lot-blue", "lot-purple"};
static constexpr std::string_view buttonSkins[] = {"green", "gold"};

void ShopButtonProviderBankBase::Init(OfferPtr newOffer, std::string source, std::string bankSource) {
    // The base takes the offer over first; newOffer is moved from here on, so the lines below must
    // read it through Offer().
    ShopButtonProvider::Init(std::move(newOffer), std::move(source), std::move(bankSource));
    ApplicationConfig<BankOffersDataSet>& config = Inject();
    const BankOfferPresets presets = config.DataSet().GetBankOfferPreset(Offer()->OfferId);
    title->node->box.skin = titleSkins[int(presets.bankOfferTitlePreset)];
    node->box.skin = backSkins[int(presets.bankOfferBackPreset)];
    purchaseButton->SetSkin(std::string(buttonSkins[int(presets.bankOfferButtonPreset)]));
}

/// The bank sells the player's own offer, too, while it runs.
std::optional<RunningOffer> ShopButtonProviderBankBase::Cyclic() const {
    return offers.FindRunning(Offer()->OfferId, OfferType::CyclicOffer);
}

std::optional<TimeSpan> ShopButtonProviderBankBase::TimeLeft() const {
    // The first source that applies wins: the bank's own timer, then the end of the cyclic offer,
    // then the crystal sale. A lot with none of them has no time to show.
    if (BankOffersController::HasTimer(*Offer())) return bankOffers.RemainingTime(*Offer());
    if (const std::optional<RunningOffer> cyclic = Cyclic()) return cyclic->end - time.DateTimeNowUtc();
    if (crystalSale.CanUseSale(*Offer())) return crystalSale.TimeLeft();
    return {};
}

/// No other pack brings more crystals for the money just now: a sale moves the sign to another one.
bool ShopButtonProviderBankBase::IsBestPrice() const {
    auto crystalsPerDollar = [this](const velmora::Offer& pack) {
        // A pack of 500 crystals for 5 dollars counts 100 a dollar. Packs that aren't in-app
        // purchases, or have no dollar price, count 0, which also avoids a division by zero.
        return pack.IsInApp() && pack.Price.DollarPrice > 0 ? double(offers.Reward(pack).GetCrystals()) / pack.Price.DollarPrice : 0;
    };
    const double here = crystalsPerDollar(*Offer());
    // The comparison is strict, so packs with equal value all keep the sign, and this pack, if it
    // is in the list itself, doesn't beat itself. A lot worth 0 never gets it.
    return here > 0 && std::ranges::none_of(bankOffers.GetOffers(), [&](const OfferPtr& pack) { return crystalsPerDollar(*pack) > here; });
}

ShopButtonProvider::Sold ShopButtonProviderBankBase::HowManySold() const {
    // A running cyclic offer brings its own count and quantity, which go before those of the bank.
    // A lot without a limit returns an empty Sold.
    if (const std::optional<RunningOffer> cyclic = Cyclic()) return {cyclic->purchaseCount, cyclic->offer->Quantity};
    if (!BankOffersController::HasQuantity(*Offer())) return {};
    return {bankOffers.GetPurchaseCount(*Offer()), Offer()->Quantity};
}

void ShopButtonProvider_BankAd::Describe(Fields& f) { f(FIELDS(img, btn)); }

void ShopButtonProvider_BankAd::OnCreate() {   // the bank closes for the ad
    Listen<&ShopButtonProvider_BankAd::OnBtnClick>(btn->OnClick);
    Listen<&ShopButtonProvider_BankAd::OnRewarded>();
}

void ShopButtonProvider_BankAd::OnBtnClick() { ads.BankAds(); }

/// It is paid in this frame, too.
void ShopButtonProvider_BankAd::OnRewarded(const Ads_RewardedEvent& event) {
    // Rewards for other kinds of ads come through the same event and must not launch a crystal
    // from this lot.
    if (event.Type == AdTypes::BankAds) flying.Launch(ItemIds::Crystals, 1, Layout::OnScreen(*img).Centre());
}

void ShopButtonProvider_Offerwall::Describe(Fields& f) { f(FIELDS(btn, infoButton, saleLabel, saleLabelText)); }

void ShopButtonProvider_Offerwall::Init(OfferPtr newOffer, std::string source, std::string newBankSource) {
    // The base gets a copy of newBankSource, because the next line moves the string into the field
    // that OnBtnClick reads later.
    ShopButtonProviderBase::Init(std::move(newOffer), std::move(source), newBankSource);
    bankSource = std::move(newBankSource);
    Refresh();
}

void ShopButtonProvider_Offerwall::Refresh() {
    const int factor = sales.FactorFor(*Offer());
    // A factor of 0 means no sale: the label is hidden, and the "x0" written below isn't seen.
    saleLabel->SetActive(factor > 0);
    saleLabelText->SetText(Format("x{0}", factor));
}

void ShopButtonProvider_Offerwall::OnEnable() {
    Listen<&ShopButtonProvider_Offerwall::OnBtnClick>(btn->OnClick);
    Listen<&ShopButtonProvider_Offerwall::OnInfoClick>(infoButton->OnClick);
}

void ShopButtonProvider_Offerwall::OnBtnClick() { offerwall.ShowOfferWall(bankSource); }

void ShopButtonProvider_Offerwall::OnInfoClick() { windows.ShowWindow<TournamentInfoWindow>("bank", "Offerwall"); }

void ShopButtonProvider_More::Describe(Fields& f) { f(FIELDS(btn)); }

void ShopButtonProvider_More::OnEnable() {
    // Each time the lot is enabled it may ask for the big bank once more.
    onMoreClickedOnce = false;
    Listen<&ShopButtonProvider_More::OnBtnClick>(btn->OnClick);
}

void ShopButtonProvider_More::OnBtnClick() {
    // exchange returns the old value while it sets the flag, so only the first click fires the
    // event; later ones do nothing until OnEnable clears it.
    if (!std::exchange(onMoreClickedOnce, true)) EventManager::Fire(ShowBigBank{});
}

}
