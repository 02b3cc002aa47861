/*
 * Gives the balance plate its sources: coins of a region, items by id, and currencies. Each source
 * says through ActualBalance how much there is and through Takes which ids belong to it, and its
 * change events lead to UpdateBalance in the base class. The base's OnEnable already reads the
 * balance, so a plate is right from the moment it is enabled, and the listeners only have to
 * follow changes.
 */
#include "ui/widgets/BalancePlates.h"
#include "core/events/ProgressEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/ActualCoinIconProvider.h"

namespace velmora {

template struct Components<BalanceItemWidget, BalanceCoinsWidget, BalanceCrystalWidget, BalanceSecondChanceCouponWidget>;

void BalanceCoinsWidget::Describe(Fields& f) {
    BalanceWidget::Describe(f);
    f(FIELDS(targetProgressId, overrideRegionNum));
}

void BalanceCoinsWidget::OnEnable() {
    BalanceWidget::OnEnable();
    Listen<Coins_CountChange, &BalanceCoinsWidget::UpdateBalance>();
    Listen<ProgressLocationUpdated, &BalanceCoinsWidget::Refresh>();
    // Clears the chosen branch before the switch, so the Refresh that follows it reads the coins
    // of the new branch. The region number stays as it was.
    Listen<&BalanceCoinsWidget::ResetTargetBranch>(progress.StartSwitchProgressStrategy);
    Listen<&BalanceCoinsWidget::Refresh>(progress.OnSwitchProgressStrategy);
    Listen<&BalanceCoinsWidget::UpdateIcon>(coinIcons.OnCoinsLoaded);
    UpdateIcon();
}

void BalanceCoinsWidget::Refresh() {
    UpdateIcon();
    UpdateBalance();
}

void BalanceCoinsWidget::UpdateIcon() {
    // Without a coin the last picture stays.
    if (const std::optional<HotelCoin> coin = Coin())
        icon->box.sprite = coinIcons.GetCoinSprite(CoinSpriteResource::BalanceCoinsWidget, *coin);
}

void BalanceCoinsWidget::UpdateOverrideRegion(std::string branch, int region) {
    targetProgressId = std::move(branch);
    // Current is replaced by Actual here only; OverrideRegionFunc takes its number as it is. The
    // branch has to be set first, because that call refreshes the plate at once.
    OverrideRegionFunc(region == int(ItemIds::CoinsRegionsConstants::Current) ? int(ItemIds::CoinsRegionsConstants::Actual) : region);
}

void BalanceCoinsWidget::OverrideRegionFunc(int region) {
    overrideRegionNum = region;
    Refresh();
}

std::optional<HotelCoin> BalanceCoinsWidget::Coin() const {
    const HotelActualCoinStrategy* coins = actualCoins[targetProgressId.empty() ? progress.CurrentProgress().Id() : targetProgressId];
    const bool isCurrent = overrideRegionNum == int(ItemIds::CoinsRegionsConstants::Current);
    // A branch without a coin strategy has no coin, which the callers show as a balance of 0 and
    // an unchanged picture.
    return coins ? std::optional(coins->GetCoin(overrideRegionNum, isCurrent)) : std::nullopt;
}

bool BalanceCoinsWidget::Counts(std::string_view itemId, const WalletTarget& target) const {
    const std::optional<HotelCoin> coin = actualCoins.FindCoin(itemId, target);
    // Two empty optionals are equal, so without the first test a plate that has no coin would
    // accept ids that are no coins either.
    return coin && coin == Coin();
}

int BalanceCoinsWidget::ActualBalance() const {
    const std::optional<HotelCoin> coin = Coin();
    return coin ? actualCoins[coin->branch]->GetAmount(*coin).value_or(0) : 0;
}

void BalanceItemWidget::Describe(Fields& f) {
    BalanceWidget::Describe(f);
    f(FIELDS(itemId));
}

void BalanceItemWidget::OnEnable() {
    BalanceWidget::OnEnable();
    Listen<&BalanceItemWidget::OnItemChanged>(wallet.OnInventoryItemChanged);
}

void BalanceItemWidget::OnItemChanged(const ItemCountDiff& change) {
    if (change.itemName == itemId) UpdateBalance();
}

int BalanceItemWidget::ActualBalance() const { return wallet.GetItemCount(itemId); }

void BalanceCurrencyWidget::OnEnable() {
    BalanceWidget::OnEnable();
    // The event is known from the handler's parameter. It comes for other currencies too, which
    // the handler passes over.
    Listen<&BalanceCurrencyWidget::OnCurrencyChange>();
}

bool BalanceCurrencyWidget::Takes(std::string_view itemId) const { return ItemIds::TryGetCurrencyName(itemId) == Currency(); }
int BalanceCurrencyWidget::ActualBalance() const { return wallet.Commons.GetCurrencyValue(Currency()); }

void BalanceCurrencyWidget::OnCurrencyChange(const Currency_CountChange& event) {
    if (event.CurrencyName == Currency()) UpdateBalance();
}

void BalanceCrystalWidget::Describe(Fields& f) {
    BalanceCurrencyWidget::Describe(f);
    f(FIELDS(ignoreClick, plus, news));
}

void BalanceCrystalWidget::OnEnable() {
    BalanceCurrencyWidget::OnEnable();
    // The plate's own button leads to the shop as well, besides the beat it gets from the base
    // class.
    for (const Ref<Button>& pressed : {button, plus}) Listen<&BalanceCrystalWidget::ShowShopWindow>(pressed->OnClick);
    for (IBankUIProvider& bank : banks) Listen<&BalanceCrystalWidget::UpdatePlus>(bank.OnBankAvailableChanged);
    UpdatePlus();
}

void BalanceCrystalWidget::UpdatePlus() {
    const bool leadsToBank = !ignoreClick && IBankUIProvider::IsStoreReady();
    plus->SetActive(leadsToBank);
    // Set before the loop, which does not run when there is no bank; the news would otherwise keep
    // its former state.
    news->SetActive(false);
    for (IBankUIProvider& bank : banks) {
        plus->SetSkin(bank.HasCrystalSale() ? "purple" : "green");
        news->SetActive(leadsToBank && bank.HasNews());
    }
}

void BalanceCrystalWidget::ShowShopWindow() {
    // Asked again at the click, because the plate's own button can still be pressed when the plus
    // is hidden.
    if (!ignoreClick) IBankUIProvider::ShowBank("lobby_to_bank");
}

}
