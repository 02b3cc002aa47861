/*
 * Runs the window that offers another try after a lost level. When enabled it binds its buttons,
 * looks for an offer and lays itself out around the result: with an offer the bubble and the lower
 * part sell it, without one they give advice and may lead to the journal. The layout depends on
 * loseOffer, so a change to it must be followed by UpdateLoseOfferView. Restart and GoToJournal
 * lock the buttons before they close the window.
 */
#include "level/windows/RetryLevelWindow.h"
#include "core/events/PurchaseEvents.h"
#include "core/settings/FtueService.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/RecommendationController.h"
#include "level/upgrades/ShowJournal.h"
#include "level/windows/ObjectivesWidgetView.h"
#include "shop/OffersController.h"
#include "shop/personal/OfferWindow.h"
#include "shop/personal/WinLoseOffers.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/LocksController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/LivesController.h"
#include "ui/items/ItemWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/lobby/IOwnLives.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<RetryLevelWindow> retryLevel;

void RetryLevelWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(headerText, recommendationNotificationText, objectivesWidget, restartLevelButton, goToJournalButton));
    f(FIELDS(loseOfferButton, loseOfferPrice, adviceIcon, loseOfferRewardContainer, loseOfferDiscountMarker, loseOfferDiscount,
             loseOfferReward));
}

void RetryLevelWindow::OnEnable() {
    Listen<&RetryLevelWindow::Restart>(restartLevelButton->OnClick);
    Listen<&RetryLevelWindow::GoToJournal>(goToJournalButton->OnClick);
    // Restart and GoToJournal leave the buttons locked, so a window that is shown again must
    // unlock them.
    SetInteractable(true);
    // Levels count from zero inside: level 4 is titled 5.
    headerText->SetTerm("Windows/RedesignUX/WinLvL/Title/Text1", {{"LEVEL", progress.CurrentProgress().CurrentLevelId().level + 1}});
    objectivesWidget->UpdateView(true);
    Listen<&RetryLevelWindow::ShowLoseOffer>(loseOfferButton->OnClick);
    Listen<&RetryLevelWindow::OnPayoutsCredited>();
    const bool isOffered = !IOwnLives::Here() && loseOffers.Running().empty();   // it holds hearts; one that runs has a tile in the lobby
    // Null stands for "nothing to sell", and the rest of the window tests just that.
    loseOffer = isOffered ? loseOffers.GetOffer() : nullptr;
    UpdateLoseOfferView();
}

void RetryLevelWindow::SetInteractable(bool is) {
    for (const Ref<Button>& each : {restartLevelButton, goToJournalButton, HideButton}) each->SetInteractable(is);
}

/// The upgrade that would help most. False when none is due.
bool RetryLevelWindow::ShowUpgradeAdvice() {
    const auto advice = recommendations.RecommendationInfo();
    // With the FTUE service disabled, only a critical recommendation gets into the bubble. On
    // false the bubble is untouched, and the caller fills it with general advice.
    if (!advice || !(ftue.IsEnabled() || advice->RecommendationType == RecommendationType::Critical)) return false;
    Texts& texts = Inject();
    // An enabled FTUE service decides first, whatever the upgrade's type. Otherwise a coin upgrade
    // gets text 1 and other types text 2.
    const int text = ftue.IsEnabled() ? 3 : advice->UpgradeType == RecommendationUpgradeType::Coin ? 1 : 2;
    recommendationNotificationText->SetTerm(Format("Windows/RetryLevel/Bubble/Text{0}", text),
                                            {{"UPGRADE", texts.Get("Upgrades/" + advice->UpgradeId + "/Name")}});
    return true;
}

/// Before the first level is won there is no lobby, so the next try would begin behind it; and at a race nobody buys anything.
bool RetryLevelWindow::HasJournal() const {
    const LocksController& locks = Inject();
    const SuperHardLevelController& levels = Inject();
    // A level without info counts as no race, so then the lock of the main menu alone decides.
    const LevelInfo* level = levels.FindCurrentLevelInfo();
    return !locks.IsLocked("MainMenu") && !(level && level->IsGrandPrix);
}

// Runs on opening and again after a purchase, so it sets the parts for both cases and clears what
// the last run left behind.
void RetryLevelWindow::UpdateLoseOfferView() {
    // ShowUpgradeAdvice is a test and an action in one: when it returns true, the text is already
    // set. Advice by goal type comes last.
    if (loseOffer) ShowAdvice("Monetization/Lose/ReplOffer");
    else if (!ShowUpgradeAdvice()) ShowAdvice(Format("LoseWindow/Lose/ReplAdvice/{0}", objectives.ScoreObjective.Type()));
    goToJournalButton->node->SetActive(!loseOffer && HasJournal());
    adviceIcon->SetActive(!loseOffer);
    for (const Ref<Node>& each : {loseOfferButton->node, loseOfferRewardContainer}) each->SetActive(bool(loseOffer));
    // This one is the template. It stays hidden, and the copies made from it below are switched on
    // one by one.
    loseOfferReward->SetActive(false);
    // The exchange empties the member before the nodes are destroyed, so the list keeps no widgets
    // of the previous run.
    for (const Ref<ItemWidgetSimple>& old : std::exchange(loseOfferRewards, {})) old->node->Destroy();
    // From here on the offer is dereferenced.
    if (!loseOffer) return;
    loseOfferPrice->SetText(purchases.PriceText(*loseOffer));
    loseOfferDiscountMarker->SetActive(loseOffer->Discount > 0);
    loseOfferDiscount->SetText(Format("-{0}%", loseOffer->Discount));
    UICashDataProvider& visuals = Inject();
    for (const ItemVisualData& item : visuals.GetItemsInShowingOrder(offers.Reward(*loseOffer))) {
        loseOfferRewards.push_back(&Templates::Copy(*loseOfferReward, *loseOfferRewardContainer));
        loseOfferRewards.back()->SetItemVisualData(item);
        loseOfferRewards.back()->SetActive(true);
    }
}

void RetryLevelWindow::ShowLoseOffer() {
    WindowManager& windows = Inject();
    // If no offer runs any more when the button is pressed, nothing opens.
    if (!loseOffers.Running().empty()) windows.ShowWindow<OfferWindow>("lose_window", loseOffer, std::string("lose_window"));
}

void RetryLevelWindow::OnPayoutsCredited(const PurchasePayoutsCredited& event) {
    // Payouts of other offers do not concern this window. Once its own is credited, the offer is
    // dropped before the update, which turns the window back to advice.
    if (!loseOffer || event.OfferId != loseOffer->OfferId) return;
    loseOffer = nullptr;
    UpdateLoseOfferView();
}

/// One of those texts: "LoseWindow/Lose/ReplAdvice/Gold/1" and on.
void RetryLevelWindow::ShowAdvice(const std::string& category) {
    Texts& texts = Inject();
    // Counts from 1 up to the first missing key, so the texts must be numbered without gaps: with
    // 1, 2 and 4 present, the count is 2 and the fourth is not used.
    int count = 0;
    while (texts.Has(Format("{0}/{1}", category, count + 1))) ++count;
    // Without a first text the bubble keeps what it had, and the log names the category.
    if (count < 1) return Log::Error("no localization key found {0}", category);
    recommendationNotificationText->SetTerm(Format("{0}/{1}", category, Random::Shared().Int(1, count + 1)));
}

void RetryLevelWindow::Restart() {
    if (!starter) return;
    const IOwnLives* own = IOwnLives::Here();
    // Where the scene has lives of its own, they decide alone and the wallet is not asked.
    // Otherwise at least one life is needed. On refusal the buttons are still unlocked, so the
    // player can try again from here.
    if (own ? !own->CanStartLevel() : lives.Lives() < 1) {
        WindowManager& windows = Inject();
        return windows.ShowWindow<AdditionalWindow>("lose_window");
    }
    // Locked before hiding begins, so that a second tap cannot start the level twice.
    SetInteractable(false);
    ForceHide();
    starter->RetryLevel();
}

/// It need not open once more in the lobby.
void RetryLevelWindow::GoToJournal() {
    SetInteractable(false);
    ShowJournal& inLobby = Inject();
    WindowManager& windows = Inject();
    inLobby.Cancel();
    windows.ShowWindow<JournalWindow>("lose_window", recommendations.RecommendedUpgradeId());
    ForceHide();
}

}
