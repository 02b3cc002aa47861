/*
 * Shows the current offer with its price and passes the player's answer on to
 * SecondChanceController. Setup() fills the texts and action pictures from the offer and opens the
 * offer page; after that the wallet's change event keeps the price up to date. Buying closes the
 * window directly, while closing it by hand leads through the warning page first.
 */
#include "level/secondchance/SecondChanceWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/goals/Objectives.h"
#include "level/secondchance/SecondChanceController.h"
#include "level/windows/ObjectivesWidgetView.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<SecondChanceWindow> secondChanceWindow;

void SecondChanceActionItem::Describe(Fields& f) { f(FIELDS(plusItemPrototype, icon, amount)); }

void SecondChanceActionItem::Set(const SheetOfferActionData& action, bool isFirst) {
    // The plus sign stands between items, so the first one has none.
    plusItemPrototype->SetActive(!isFirst);
    BoosterName booster{};
    if (FromText(action.Name, booster)) icon->SetSprite(ItemPicture(ItemIds::BoosterItemIds().Get(booster)));
    else
        icon->SetSprite(action.Action == "add_time"    ? "pictures/icons/clock"
                        : action.Action == "add_guest" ? "pictures/icons/suitcase"
                                                       : "🤝");
    // An amount of 30 reads "+30 s" for time and "+30" for anything else. Actions without an
    // amount, such as a pardon, show no label.
    amount->SetText(action.Action == "add_time" ? Format("+{0} s", action.Amount) : Format("+{0}", action.Amount));
    amount->SetActive(action.Amount > 0);
}

void SecondChanceWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(offerPage, finalWarningPage, title, description, objectivesWidget, actionItems, actionItem, purchaseButton, priceIcon,
             priceLabel, crystalBalanceWidget, couponBalanceWidget));
}

/// Time and guests come together: one picture says both.
static std::vector<SheetOfferActionData> WithoutRepeats(const std::vector<SheetOfferActionData>& actions) {
    // Time and guests get the same kind, so for add_time, add_guest and forgive_mistakes the first
    // and the last are shown. The picture and amount are those of whichever came first.
    auto kind = [](const SheetOfferActionData& action) {
        return action.Action == "add_time" || action.Action == "add_guest" ? "guest_time" : action.Action;
    };
    std::vector<SheetOfferActionData> shown;
    for (const SheetOfferActionData& action : actions)
        if (std::ranges::none_of(shown, [&](const SheetOfferActionData& other) { return kind(other) == kind(action); }))
            shown.push_back(action);
    return shown;
}

void SecondChanceWindow::Setup() {
    const std::vector<SheetOfferActionData> offer = secondChance.CurrentAvailableOffer();
    if (const ILevelObjective* stopping = secondChance.StoppingObjective())
        title->SetTerm(Format("SecondChance/Title/{0}", stopping->Type()));
    const bool forgives = std::ranges::count(offer, "forgive_mistakes", &SheetOfferActionData::Action) > 0;
    description->SetTerm(forgives ? "SecondChance/UseSecondChance/NewWindow/Common/Disc"
                                  : "SecondChance/UseSecondChance/NewWindow/Guests/Disc_2");
    objectivesWidget->UpdateView(true);

    // This item is only the pattern for the copies below. It stays hidden, which is why each copy
    // is activated after it is filled.
    actionItem->SetActive(false);
    // Setup() can run again, so the copies of the last run are destroyed. The list must be empty
    // before the loop, since its emptiness tells Set() which item is first.
    for (const Ref<SecondChanceActionItem>& old : std::exchange(shownItems, {})) old->node->Destroy();
    for (const SheetOfferActionData& action : WithoutRepeats(offer)) {
        SecondChanceActionItem& item = Templates::Copy(*actionItem, *actionItems);
        item.Set(action, shownItems.empty());
        item.SetActive(true);
        shownItems.push_back(&item);
    }
    ShowPage(false);
    UpdatePrice();
}

void SecondChanceWindow::OnEnable() {
    Listen<&SecondChanceWindow::UseSecondChance>(purchaseButton->OnClick);
    // The player may gain currency while the window is open, for example from the bank, and a
    // coupon gained then replaces the crystal price.
    Listen<&SecondChanceWindow::UpdatePrice>(wallet.OnCurrencyChanged);
}

void SecondChanceWindow::ShowPage(bool isFinalWarning) {
    offerPage->SetActive(!isFinalWarning);
    finalWarningPage->SetActive(isFinalWarning);
}

void SecondChanceWindow::UpdatePrice() {
    const bool isCoupon = secondChance.CanAffordSecondChanceCoupon();
    crystalBalanceWidget->SetActive(!isCoupon);
    couponBalanceWidget->SetActive(isCoupon);
    const CashData price = secondChance.Price();
    for (const auto& [item, amount] : price.Items()) {
        priceLabel->SetText(Format("{0}", amount));
        priceIcon->SetSprite(ItemPicture(item));
    }
}

void SecondChanceWindow::UseSecondChance() {
    if (!secondChance.CanPurchase()) return IBankUIProvider::ShowBank("second_chance");
    // The base Hide() is called by name, because this class's own would turn to the final warning
    // instead of closing. After a failed purchase the window stays open.
    if (secondChance.UseSecondChance()) WindowController::Hide();
}

/// The first press on the cross only asks again, however early it comes. The second of two quick taps is no answer to that.
void SecondChanceWindow::Hide(bool force) {
    // A forced close, or one while the window takes no input, skips the warning.
    if (force || !IsInteractable()) return WindowController::Hide(force);
    if (offerPage->IsActive()) {
        // This starts the half second in which the next press on the cross is ignored by the
        // IsUnread() test below.
        BeginReading(0.5);
        return ShowPage(true);
    }
    if (!IsUnread()) WindowController::Hide();
}

}
