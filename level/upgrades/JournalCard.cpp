/*
 * Fills the journal's card for one upgrade and handles its three buttons. SetCard stores the id;
 * Refresh reads the shop and the upgrades controller anew and switches the card between locked,
 * awaiting payment, for sale, on its way and complete. Timer, tier, delivery and purchase events
 * also lead to Refresh, so the card follows changes made elsewhere. The buttons act on the stored
 * id through UpgradesController, and lead to the bank when crystals are lacking or to the exchange
 * window when coins are.
 */
#include "level/upgrades/JournalCard.h"
#include "core/events/ProgressEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "level/upgrades/ExchangeWindow.h"
#include "level/upgrades/JournalUpgradeBar.h"
#include "level/upgrades/UpgradesController.h"
#include "messages/UpgradeState.h"
#include "shop/ads/AdButtons.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <cmath>

namespace velmora {

void JournalCard::Describe(Fields& f) {
    f(FIELDS(title, description, upgradeCostCoins, upgradeCostCryst, deliveryLabel, planeDeliveryLabel, payoffBtnText, lockedCardText,
             maxRate, art, journalTimerBar, timer, allDone));
    f(FIELDS(upgradeButton, payoffBtn, adButton, adText, upgradeRoot, deliveryRoot, specLayout, upgradeBars));
}

void JournalCard::OnEnable() {
    Listen<&JournalCard::OnUpgrade>(upgradeButton->OnClick);
    Listen<&JournalCard::OnPayoff>(payoffBtn->OnClick);
    Listen<&JournalCard::OnAdButton>(adButton->OnClick);
    Listen<Upgrades_TimerChange, &JournalCard::Refresh>();
    Listen<Upgrades_UpgradeTierChange, &JournalCard::Refresh>();
    Listen<Upgrades_UpgradeDelivered, &JournalCard::Refresh>();
    Listen<ExpressOfferPurchased, &JournalCard::Refresh>();
}

void JournalCard::SetCard(const std::string& id) {
    // Another upgrade starts with an empty delivery bar; setting the same id again, as a refresh
    // of the window does, does not reset it.
    if (upgradeId != id) journalTimerBar->Init(0, 1);
    upgradeId = id;
    Refresh();
}

void JournalCard::Refresh() {
    std::optional<UpgradeShop::Item> item = shop.GetItem(upgradeId);
    UpgradeState* saved = item ? shop.GetUpgradeData(upgradeId) : nullptr;
    // With no such item or no saved state, the card keeps what it last showed.
    if (!saved) return;
    const bool isLocked = item->IsJournalLocked(), isOnItsWay = !isLocked && upgrades.IsOnItsWay(*saved);
    const bool isComplete = item->Tier() >= item->LastTier(), isStillToBePaid = upgrades.IsStillToBePaid(upgradeId);
    title->SetTerm("Upgrades/" + upgradeId + "/Name");
    description->SetTerm("Upgrades/" + upgradeId + "/Body");
    art->SetSprite(GetUpgradePicture(upgradeId, isLocked ? 0 : item->NextTier()));
    specLayout->SetActive(!isLocked);
    // One label serves two cases, and a pending payment takes precedence over the lock text. The
    // unlock level is shown one higher than it is stored, so 4 reads as 5.
    lockedCardText->SetActive(isLocked || isStillToBePaid);
    if (isStillToBePaid) lockedCardText->SetTerm("Windows/Journal/StillToBePaid");
    else lockedCardText->SetTerm("Windows/Journal/Unlock", {{"LEVEL", item->Data().Tiers.front().UnlocksAtLevel + 1}});
    maxRate->SetActive(isComplete && !isLocked);
    // Hidden things do not count, since the journal does not list them.
    allDone->SetActive(isComplete && !isLocked && std::ranges::all_of(shop.Items(), [](const UpgradeShop::Item& each) {
                           return each.Data().Hidden || each.Tier() >= each.LastTier();
                       }));
    deliveryRoot->SetActive(isOnItsWay);
    upgradeRoot->SetActive(!isLocked && !isOnItsWay && !isComplete && !isStillToBePaid);
    if (!isLocked) ShowSpecs(*item);
    ShowPrice(*item);
    if (isOnItsWay) ShowDelivery(*saved);
}

void JournalCard::ShowSpecs(const UpgradeShop::Item& item) {
    const std::vector<UpgradeSpec> specs = GetUpgradeSpecs(item.Data());
    for (std::size_t i = 0; i < upgradeBars.size(); ++i) {
        upgradeBars[i]->SetActive(i < specs.size());
        // A tier below 0 is raised to 0, because the bar uses it as an index into the spec's
        // values.
        if (i < specs.size()) upgradeBars[i]->Set(specs[i], std::clamp(item.Tier(), 0, item.LastTier()), item.NextTier());
    }
}

void JournalCard::ShowPrice(const UpgradeShop::Item& item) {
    const TimeSpan delivery = upgrades.GetDeliveryTime(item.Next());
    const int crystals = item.Price().GetCrystals();
    upgradeCostCoins->SetText(Format("{0}", item.Price().GetCoins()));
    upgradeCostCryst->SetText(Format("{0}", crystals));
    upgradeCostCryst->SetActive(crystals > 0);
    if (delivery > TimeSpan()) deliveryLabel->SetTerm("Windows/Journal/Delivery", {{"TIME", ToPrettyLocalizedSeconds(delivery, texts)}});
    else deliveryLabel->SetTerm("Windows/Journal/InstantDelivery");
    planeDeliveryLabel->node->Parent()->SetActive(delivery > TimeSpan());
    planeDeliveryLabel->SetText(ToPrettyLocalizedSeconds(upgrades.GetDeliveryTime(item.Next(), true), texts));
}

// The upgrade must have a timer; Refresh calls this only for one that is on its way.
void JournalCard::ShowDelivery(const UpgradeState& upgrade) {
    const TimeSpan left = upgrades.GetTimeLeft(upgrade), total = OffTimerDataUtils::GetDeltaTime(*upgrade.timer);
    timer->Set(left);
    // The bar shows elapsed time: with 600 seconds in total and 150 left, it stands at 450 of 600.
    // The minimum of 1 keeps its length above zero.
    const double length = std::max(total.TotalSeconds(), 1.0);
    Run(journalTimerBar->InitAsync(float(length - left.TotalSeconds()), float(length)));
    const int price = upgrades.GetPayoffPrice(upgrade);
    payoffBtnText->SetText(Format("{0}", price));
    const TimeSpan speedup = upgrades.GetSpeedupTime(upgrade);
    // When the ad's speedup covers all the time left, say 30 minutes against 20, the text names no
    // time.
    if (speedup >= left) adText->SetTerm("Advertising/JournalButton2");
    else adText->SetTerm("Advertising/JournalButton1", {{"TIME", ToPrettyLocalized(speedup, texts)}});
}

void JournalCard::OnUpgrade() {
    std::optional<UpgradeShop::Item> item = shop.GetItem(upgradeId);
    // If the tier was not raised, missing crystals are looked for first; only a player who has
    // enough of them for the price is offered an exchange for coins.
    if (upgrades.RaiseTier(upgradeId)) return Refresh();
    if (item && upgrades.Crystals() < item->Price().GetCrystals()) IBankUIProvider::ShowBank("upgrade_buying");
    else if (item && item->CanBuyNext()) OfferExchange(*item);
    Refresh();
}

void JournalCard::OfferExchange(const UpgradeShop::Item& item) {
    LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    int rate = hotel->Balance().Main.ExchangeRate;
    // The rate is a divisor below, so zero or less is logged and replaced.
    if (rate <= 0) {
        Log::Error("[Upgrades] {0} ExchangeRate is zero!", hotel->Name);
        rate = 1700;
    }
    const int price = item.Price().GetCoins(), lack = price - upgrades.Coins();
    if (lack <= 0) return;
    // Rounds up to whole crystals, then adds the item's own crystal price. With a rate of 1700, a
    // lack of 3500 gives 3499 / 1700 + 1 = 3, while 3400 gives 2. The rounding relies on a lack of
    // at least 1.
    const int crystals = (lack - 1) / rate + 1 + item.Price().GetCrystals();
    windows.ShowWindow<ExchangeWindow>("journal", item.Id(), price, lack, crystals);
}

void JournalCard::OnAdButton() { upgrades.SpeedUpByAd(upgradeId); }

void JournalCard::OnPayoff() {
    const UpgradeState* saved = shop.GetUpgradeData(upgradeId);
    if (saved && upgrades.Crystals() < upgrades.GetPayoffPrice(*saved)) return IBankUIProvider::ShowBank("upgrade_delivery_buyout");
    upgrades.PayoffTimer(upgradeId);
    Refresh();
}

}
